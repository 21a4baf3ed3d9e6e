#include "growth/jobs/job_change.h"
#include "growth/jobs/job_skills.h"
#include "player/player_info.h"
#include "stand/feature.h"
#include "stand/habit.h"

namespace {

// Takes each job at once, and fills the physical branch before the magic one.
struct Jobs : Habit {
  using Habit::Habit;

  void Often() override {
    while (CanChangeJob(CurrentJob() + 1) && ChangeJobTo(CurrentJob() + 1)) continue;
    for (const JobBranch branch : {JobBranch::Physical, JobBranch::Magic}) {
      for (const JobSkillNode& node : JobSkillNodes(branch)) {
        while (node.CanBuy() && node.GetPoint()) continue;
      }
    }
  }
  void Report(Json& line) const override { line["job"] = CurrentJob(); }
};

const HabitEntry kJobs(HabitTurn::Spend, MakeHabit<Jobs>);

int JobSkillLevels() {
  return Sum(JobSkillNodes(JobBranch::Physical), &JobSkillNode::MaxLevel) +
         Sum(JobSkillNodes(JobBranch::Magic), &JobSkillNode::MaxLevel);
}
const FeatureEntry kJobFeatures([]() -> Features {
  return {
      {.name = "jobs", .progress = CurrentJob, .top = [] { return Count(Game().Of<PlayerInfo>().jobInfos) - 1; }},
      {.name = "job skills", .progress = SpentJobPoints, .top = JobSkillLevels},
  };
});

}  // namespace
