#include "growth/jobs/job_skill_state.h"
#include "growth/jobs/job_skills.h"
#include "server/tables/table.h"

namespace {

// The third lines are stored but have no nodes; they end like the longest one.
int MaxLevelOf(std::string_view name) {
  int longest = 0;
  for (const JobBranch branch : {JobBranch::Physical, JobBranch::Magic}) {
    for (const JobSkillNode& node : JobSkillNodes(branch)) {
      if (node.name == name) return node.MaxLevel();
      longest = std::max(longest, node.MaxLevel());
    }
  }
  return longest;
}

template <size_t nodes>
void AddLine(TableOf<JobSkillState>& object, std::string_view prefix,
             std::array<engine::Property<int>, nodes> JobSkillState::* line) {
  for (size_t i = 0; const std::string& name : Numbered(prefix, nodes)) {
    object.Column(name, ItemOf(line, i++)).Within(0, [name] { return MaxLevelOf(name); });
  }
}

const TableRules kContentsRules{"Contents", {.open = {"Contents_JobSkill"}}};
const TableOf<JobSkillState> kJobSkills({"Contents", 1}, [](auto& table) {
  table.Object("Contents_JobSkill", [](auto& object) {
    AddLine(object, "Physical_Skill_", &JobSkillState::Job_Physical_Skill);
    AddLine(object, "Physical_Skill_Two_", &JobSkillState::Job_Physical_Skill_Two);
    AddLine(object, "Physical_Skill_Three_", &JobSkillState::Job_Physical_Skill_Three);
    AddLine(object, "Magic_Skill_", &JobSkillState::Job_Magic_Skill);
    AddLine(object, "Magic_Skill_Two_", &JobSkillState::Job_Magic_Skill_Two);
    AddLine(object, "Magic_Skill_Three_", &JobSkillState::Job_Magic_Skill_Three);
  });
});

}  // namespace
