#include "growth/manuals/awakening_sword_info.h"
#include "growth/manuals/specific_sword_info.h"
#include "server/tables/table.h"

namespace {

const TableRules kSpecificSwordRules{"SpecificSword", {.order = 613, .open = {"SkillLevels"}}};
const TableOf<Specific_SwordInfo> kSpecificSword("SpecificSword", [](TableOf<Specific_SwordInfo>& table) {
  table.Column<JsonText>("SkillLevels", &Specific_SwordInfo::SkillLevels).Within(0, Specific_SwordInfo::kMostLevel);
});

// The members stand in the order in which the arts came into the game.
void AddArts(TableOf<Awakening_SwordInfo>& object) {
  using enum Awakening_Kind;
  const auto add = [&](std::string name, Awakening_Kind kind, int level) {
    object.Column(std::move(name), [=](Awakening_SwordInfo& arts) -> auto& {
      return arts.강화개수(kind, static_cast<Awakening_Level>(level));
    });
    object.Within(0, Awakening_SwordInfo::Get_MaxLevel(Awakening_Level::Lv14));
  };
  const auto add_level = [&](int level, std::initializer_list<Awakening_Kind> kinds) {
    for (const Awakening_Kind kind : kinds)
      add("Lv" + std::to_string(level) + "_" + engine::EnumName(kind), kind, level);
  };
  for (int level = 1; level <= 14; ++level) {
    if (level == 1) {
      add_level(level, {진보, 쾌속, 근본, 견고});
    } else if (level % 2 == 1) {
      add_level(level, {진보, 쾌속, 근본, 심검, 혈맹, 견고});
    } else {
      add_level(level, {연격, 광기, 혈검, 강속, 추격});
      if (level > 8) add_level(level, {섬격});
    }
    if (level == 7) {
      add("Passive_폭검", 폭검, 4);
      add("Passive_환검", 환검, 4);
    } else if (level == 8) {
      for (const int earlier : {4, 6, 8}) add_level(earlier, {섬격});
      add("Passive_폭검_Lv3", 폭검, 6);
      add("Passive_환검_Lv3", 환검, 6);
    }
  }
}

const TableRules kAwakeningSwordRules{"AwakeningSword", {.order = 612, .open = {"Add_Score"}}};
const TableOf<Awakening_SwordInfo> kAwakeningSword("AwakeningSword", [](auto& table) {
  table.Each({"First_Option", "Second_Option", "Third_Option"}, &Awakening_SwordInfo::Option)
      .Object("Awakening_List", AddArts)
      .Column("Init_Ticket", &Awakening_SwordInfo::Awakening_Init_Ticket, 3)
      .AtLeast(0)
      .Column("Add_Score", &Awakening_SwordInfo::Awakening_AddScore)
      .Within(0, Awakening_SwordInfo::kMostAddScore);
});

}  // namespace
