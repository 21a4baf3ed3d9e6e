#include "growth/jobs/job_skill_state.h"
#include "server/tables/table.h"

namespace {

// Far above any node's, since a level beyond that is kept and only gives nothing.
constexpr int kMostLevel = 1'000'000;

const TableOf<JobSkillState> kJobSkills({TableList::Contents, 1}, [](auto& table) {
  table.Object("Contents_JobSkill", [](auto& object) {
    object.Each(Numbered("Physical_Skill_", 15), &JobSkillState::Job_Physical_Skill)
        .Within(0, kMostLevel)
        .Each(Numbered("Physical_Skill_Two_", 13), &JobSkillState::Job_Physical_Skill_Two)
        .Within(0, kMostLevel)
        .Each(Numbered("Physical_Skill_Three_", 2), &JobSkillState::Job_Physical_Skill_Three)
        .Within(0, kMostLevel)
        .Each(Numbered("Magic_Skill_", 15), &JobSkillState::Job_Magic_Skill)
        .Within(0, kMostLevel)
        .Each(Numbered("Magic_Skill_Two_", 13), &JobSkillState::Job_Magic_Skill_Two)
        .Within(0, kMostLevel)
        .Each(Numbered("Magic_Skill_Three_", 1), &JobSkillState::Job_Magic_Skill_Three)
        .Within(0, kMostLevel);
  });
});

}  // namespace
