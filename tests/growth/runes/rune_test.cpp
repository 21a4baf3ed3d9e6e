#include "growth/relics/relic_fixture.h"
#include "growth/runes/rune_workshops.h"

namespace {

using RuneTest = RelicFixture;

TEST_F(RuneTest, ACompleteItemRaisesItsOwnPiecesByTheirRule) {
  for (const RuneWorkshop& workshop : RuneWorkshop::kAll) {
    std::ranges::fill(workshop.State().조각, 7);
    workshop.State().아이템[0] = workshop.State().아이템[2] = true;
  }
  EXPECT_EQ(slots().rune_Stat_Damage_Up, 1774);
  EXPECT_EQ(slots().rune_Stat_SoulDamage, 833);  // of the second item
  EXPECT_FLOAT_EQ(slots().rune_FinalbonusAttack_Damage, 163.8f);
  EXPECT_EQ(slots().rune_Awakend_Awakened_Weapon_Critical_Dmg, 163);
  relics().침식된_Rune.조각[0] = 30;
  EXPECT_EQ(slots().Corrosion_룬가공소_영혼공격력_1, BigInteger("33333333333333300000000000000000000") * 39);
}

TEST_F(RuneTest, AnItemTakesFourPiecesAtTheirHighestLevel) {
  SignIn();
  BeRich();
  const RuneWorkshop& corroded = RuneWorkshop::kAll[3];
  std::ranges::fill(corroded.State().조각, 30);
  corroded.State().조각[7] = 29;
  EXPECT_FALSE(corroded.Complete(1, true).Run());
  EXPECT_FALSE(corroded.LevelUp(7).Run());
  ASSERT_TRUE(corroded.Places().Open(7).Run());
  EXPECT_TRUE(corroded.LevelUp(7).Run());
  EXPECT_FALSE(corroded.LevelUp(7).Run());
  Have(Reword::빛나는제련석, 20);
  EXPECT_TRUE(corroded.Complete(1, true).Run());
  EXPECT_FALSE(corroded.Complete(1, true).Run());
  Wait(1);
  KillAndRestart();
  EXPECT_EQ(Held(Reword::빛나는제련석), 10);
  EXPECT_EQ(slots().Corrosion_룬가공소_각성된스테이지피해량_2, 39);
}

}  // namespace
