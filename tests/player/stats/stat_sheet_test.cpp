#include "player/stats/stat_sheet.h"

#include <gtest/gtest.h>

#include "engine/base/texts.h"
#include "growth/weapon/weapon.h"
#include "player/stats/calculate_manager.h"
#include "shell/game_manager.h"

namespace {

TEST(StatSheet, ShowsEachKindOfNumber) {
  GameManager game;
  game.Of<Weapon>().weaponinfo_list = {{.attack = 200, .criticaldmg = 1234, .hp = 100}};
  CalculateManager& stats = game.Of<CalculateManager>();
  const auto text = [&](std::string_view name) {
    return std::ranges::find(kStatSheet, name, &StatRow::name)->text(stats);
  };
  for (const auto& [value, shown] :
       {std::pair{0.0, "0%"}, {0.5, "0.50%"}, {99.5, "99.50%"}, {100.0, "100%"}, {1234.6, "1,235%"}}) {
    stats.ability_Final_Damage = value;
    EXPECT_EQ(text("최종공격력"), shown);
  }
  EXPECT_EQ(text("무기치명타피해량"), "1,234");
  EXPECT_EQ(text("종합최종공격력"), "1234%") << "short units keep the whole part";
  stats.smeltery_ArmorDown = 20;
  EXPECT_EQ(text("몬스터방어력감소"), "20.00");
}

TEST(StatSheet, EveryRowHasAValueAndALabelInBothLanguages) {
  GameManager game;
  game.Of<Weapon>().weaponinfo_list = {{.attack = 200, .hp = 100}};
  for (const StatRow& row : kStatSheet) {
    EXPECT_NE(row.text(game.Of<CalculateManager>()), "") << row.name;
    EXPECT_TRUE(engine::Texts::Get().Has("캐릭터_0723", row.name)) << row.name;
  }
}

}  // namespace
