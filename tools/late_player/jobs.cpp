#include "growth/jobs/job_skills.h"
#include "player/player_info.h"
#include "stand/late_player.h"

namespace {

// All that holding a job gives, and the first nodes of both physical lines.
const LateLines kJobs(LateTurn::Features, [](GameManager& game) {
  game.playerInfo->Current_Job = ChangeJob::무영1급;
  game.playerInfo->Job_Point = 40;
  const std::span<const JobSkillNode> nodes = JobSkillNodes(JobBranch::Physical);
  for (const JobSkillNode& node : nodes.first(7)) node.Level() = node.MaxLevel();
  for (const JobSkillNode& node : nodes.subspan(kMainLineNodes, 5)) node.Level() = node.MaxLevel();
});

}  // namespace
