#pragma once
#include "engine/base/property.h"

// The levels of the job skill nodes. Entry i is node i + 1; setting one fills its node's slots (job_skills.h).
struct JobSkillState {
  JobSkillState();

  std::array<engine::Property<int>, 15> Job_Physical_Skill;
  std::array<engine::Property<int>, 13> Job_Physical_Skill_Two;
  std::array<engine::Property<int>, 2> Job_Physical_Skill_Three;
  std::array<engine::Property<int>, 15> Job_Magic_Skill;
  std::array<engine::Property<int>, 13> Job_Magic_Skill_Two;
  std::array<engine::Property<int>, 1> Job_Magic_Skill_Three;

  // Whether he follows the physical branch: its first two lines are learned at least as far as the magic ones.
  bool Job_Type_Check() const {
    const auto sum = [](const auto& nodes) { return std::accumulate(nodes.begin(), nodes.end(), 0); };
    return sum(Job_Physical_Skill) + sum(Job_Physical_Skill_Two) >= sum(Job_Magic_Skill) + sum(Job_Magic_Skill_Two);
  }
  // The same for another player, by his column "Contents_JobSkill". Here the third lines count too.
  static bool IsPhysical(const Json& column);
};
