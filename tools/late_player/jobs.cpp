#include "growth/jobs/job_skills.h"
#include "player/player_info.h"
#include "stand/late_player.h"

namespace {

// All that holding a job gives, and the first nodes of all four lines. He follows the physical branch.
const LateLines kJobs(LateTurn::Features, [](GameManager& game) {
  game.Of<PlayerInfo>().Current_Job = ChangeJob::무영1급;
  game.Of<PlayerInfo>().Job_Point = 40;
  const auto fill = [](JobBranch branch, size_t of_main_line, size_t of_second_line) {
    const std::span<const JobSkillNode> nodes = JobSkillNodes(branch);
    for (const JobSkillNode& node : nodes.first(of_main_line)) node.Level() = node.MaxLevel();
    for (const JobSkillNode& node : nodes.subspan(kMainLineNodes, of_second_line)) node.Level() = node.MaxLevel();
  };
  fill(JobBranch::Physical, 7, 5);
  fill(JobBranch::Magic, 6, 2);
});

}  // namespace
