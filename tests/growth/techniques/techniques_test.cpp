#include "game_test.h"
#include "growth/techniques/technique_actions.h"
#include "modes/hub/mode_visits.h"
#include "player/player_info.h"
#include "player/stats/calculate_manager.h"
#include "progress/quests/quest_finger.h"
#include "shell/public_library.h"
#include "shell/red_dot.h"

namespace {

using TechniquesTest = GameTest;

TEST_F(TechniquesTest, ANewPlayerLearnsAndEquipsHisFirstTechnique) {
  StartInMainScene();
  StopTheFight();
  game.Of<PlayerInfo>().swordsmanship_Level = TechniqueInfo(1).Level - 1;
  Tap("스킬");
  Wait(0.3);
  const engine::Object& ladder = *world.FindName("검술배우기");
  Tap(ladder, "배우기");
  EXPECT_EQ(Notice(), GameManager::Get_InfoPopUp(InfoType::조건부족));
  EXPECT_FALSE(DotRule::Waits("스킬"));

  const CalculateManager& stats = game.Of<CalculateManager>();
  const BigInteger percent = stats.sword_Damage_Percent;
  ++game.Of<PlayerInfo>().swordsmanship_Level;
  EXPECT_TRUE(DotRule::Waits("검술배우기"));
  Tap(ladder, "배우기");
  EXPECT_EQ(game.Of<PlayerInfo>().Current_Swordsmanship, Swordsmanship::더블어택);
  EXPECT_EQ(stats.sword_Damage_Count, 2) << "as its name says";
  EXPECT_GT(stats.sword_Damage_Percent * stats.sword_Damage_Count, percent);
  EXPECT_TRUE(DotRule::Waits("검술장착"));

  Tap("장착");
  Tap("장착하기");
  EXPECT_TRUE(game.IsChangingScene());
  EXPECT_FALSE(DotRule::Waits("검술장착"));
  WaitUntil([&] { return game.Of<PlayerInfo>().FireExp > 0; }, 30);

  KillAndRestart();
  EXPECT_EQ(game.Of<PlayerInfo>().Current_Swordsmanship, Swordsmanship::더블어택);
  EXPECT_EQ(game.Of<PlayerInfo>().SelectSword, Swordsmanship::더블어택);
  EXPECT_TRUE(game.Of<ModeVisits>().Fisrt_SetEffect);
}

TEST_F(TechniquesTest, TheCardPromisesWhatAStrongHeroGets) {
  StartInMainScene();
  StopTheFight();
  game.Of<PlayerInfo>().swordsmanship_Level = TechniqueInfo(1).Level + 3 * TechniqueInfo(1).Interval;
  Tap("스킬");
  Wait(0.3);
  const Sword_Struct& third = TechniqueInfo(1, 3);
  EXPECT_TRUE(ShowsPart(Publiclibrary::Change_Unit(third.Percent * third.Count) + "%"));
  EXPECT_TRUE(Shows("8단계"));  // the third after the five of the basic attack
  EXPECT_TRUE(LearnTechnique(1));
  EXPECT_EQ(game.Of<CalculateManager>().sword_Damage_Percent, third.Percent);
}

TEST_F(TechniquesTest, TheLadderIsClimbedRungByRungToItsEnd) {
  StartInMainScene();
  game.Of<PlayerInfo>().swordsmanship_Level = TechniqueInfo(kLastTechnique).Level;
  game.Of<PlayerInfo>().Current_Swordsmanship = static_cast<Swordsmanship>(kLastTechnique - 2);
  EXPECT_FALSE(LearnTechnique(kLastTechnique));
  EXPECT_TRUE(LearnTechnique(kLastTechnique - 1));
  EXPECT_TRUE(LearnTechnique(kLastTechnique));
  EXPECT_FALSE(LearnTechnique(kLastTechnique + 1));
  EXPECT_FALSE(DotRule::Waits("검술배우기") || DotRule::Waits("검술장착"));

  EXPECT_FALSE(EquipTechnique(36)) << "only base techniques";
  EXPECT_TRUE(EquipTechnique(7));
  EXPECT_FALSE(EquipTechnique(8)) << "one for each reload";
}

TEST_F(TechniquesTest, TheDotLeadsThroughThePopupToTheNewestTechnique) {
  StartInMainScene();
  constexpr int kNewest = 8;  // of the wind, whose tiles come last
  game.Of<PlayerInfo>().Current_Swordsmanship = static_cast<Swordsmanship>(kNewest);
  Open("검술속성");
  Wait(0.5);
  const std::vector<RedDot*> dots = PopupManager::Top()->GetAllBelow<RedDot>();
  ASSERT_EQ(dots.size(), 1);
  engine::Button& tile = *dots[0]->object().GetAbove<engine::Button>();
  EXPECT_TRUE(dots[0]->dot->IsOn() && CanBeTapped(tile));
  Tap(tile);
  Wait(0.1);
  EXPECT_EQ(game.Of<PlayerInfo>().SelectSword, static_cast<Swordsmanship>(kNewest));
  EXPECT_FALSE(dots[0]->dot->IsOn());
}

TEST_F(TechniquesTest, ThePopupEquipsWhatIsLearnedWithoutAReload) {
  StartInMainScene();
  game.Of<PlayerInfo>().Current_Swordsmanship = Swordsmanship::샤이닝어썰트;
  Tap("스킬");
  Wait(0.3);
  Tap("검술 속성");
  Tap("블러디서클");
  EXPECT_TRUE(Notice().contains(engine::Format("Lv.{0}", TechniqueInfo(7).Level))) << "a lock says what opens it";
  EXPECT_EQ(game.Of<PlayerInfo>().SelectSword, Swordsmanship::기본공격);
  Tap("샤이닝어썰트");
  EXPECT_EQ(game.Of<PlayerInfo>().SelectSword, Swordsmanship::샤이닝어썰트);
  EXPECT_FALSE(game.IsChangingScene());
  Tap("시너지 효과 보기");
  EXPECT_EQ(TopPopup(), "Propertysynergy_Info");
}

TEST_F(TechniquesTest, ASynergyShowsAsSoonAsItsLastLevelIsReached) {
  StartInMainScene();
  StopTheFight();
  game.Of<PlayerInfo>().FireExp = 24'999'999;
  game.Of<PlayerInfo>().WindExp = 25'000'000;
  Tap("스킬");
  Wait(0.3);
  Tap("숙련도");
  EXPECT_TRUE(Shows("타오르는 깨달음") && Shows("검술 숙련도 : Lv.19") && !Shows("적용 중"));
  const double exp_gain = game.Of<CalculateManager>().Get_Exp_Cal();
  ++game.Of<PlayerInfo>().FireExp;
  EXPECT_EQ(game.Of<CalculateManager>().SwordProperty_Buff_경험치획득량증가(), 100);
  world.FindName("속성숙련도")->GetBelow<engine::Scroll>()->SetPlace(1);
  EXPECT_TRUE(Shows("타오르는 깨달음") && Shows("적용 중")) << "it has moved to the end";
  Tap("숙련도 버프");
  EXPECT_TRUE(Shows("+ 100%") && !Shows("골드 획득량"));
  Tap("캐릭터");
  Wait(0.3);
  Tap("상세 정보");
  const std::vector<engine::Text*> sheet = world.FindAll<engine::Text>();
  const auto label = std::ranges::find(sheet, "종합 경험치 획득량", &engine::Text::Get);
  ASSERT_NE(label, sheet.end());
  EXPECT_EQ(label[1]->Get(), engine::Format("{0:#,0}%", exp_gain + 100));
  --game.Of<PlayerInfo>().FireExp;
  game.Of<PlayerInfo>().All_Synergy_Check();
  Wait(1.1);
  EXPECT_EQ(label[1]->Get(), engine::Format("{0:#,0}%", exp_gain)) << "he sees what changes meanwhile";
}

}  // namespace
