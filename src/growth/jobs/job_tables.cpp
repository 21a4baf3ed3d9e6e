#include "growth/jobs/job_skill_state.h"
#include "server/tables/table.h"

namespace {

const TableOf<JobSkillState> kJobSkills({TableList::Contents, 1}, [](auto& table) {
  table.Object("Contents_JobSkill", [](auto& object) {
    object.Each(Numbered("Physical_Skill_", 15), &JobSkillState::Job_Physical_Skill)
        .Each(Numbered("Physical_Skill_Two_", 13), &JobSkillState::Job_Physical_Skill_Two)
        .Each(Numbered("Physical_Skill_Three_", 2), &JobSkillState::Job_Physical_Skill_Three)
        .Each(Numbered("Magic_Skill_", 15), &JobSkillState::Job_Magic_Skill)
        .Each(Numbered("Magic_Skill_Two_", 13), &JobSkillState::Job_Magic_Skill_Two)
        .Each(Numbered("Magic_Skill_Three_", 1), &JobSkillState::Job_Magic_Skill_Three);
  });
});

}  // namespace
