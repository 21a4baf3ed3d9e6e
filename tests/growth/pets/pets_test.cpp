#include "growth/pets/pets.h"

#include "battle/hero/companions.h"
#include "game_test.h"
#include "growth/armour/armour_state.h"
#include "growth/pets/pet_figure.h"
#include "growth/pets/pet_state.h"
#include "growth/relics/relics.h"
#include "legibility.h"
#include "player/stats/calculate_manager.h"
#include "server/tables/table.h"
#include "shell/parts/cards.h"
#include "shell/public_library.h"
#include "shell/red_dot.h"
#include "stand/scripted_game.h"

using namespace engine;

namespace {

const PetRules& Radu() { return PetRules::Of(펫타입::zu); }
const PetRules& Mori() { return PetRules::Of(펫타입::모리); }

void Complete(SmelteryState::Smelter& smelter) {
  for (auto& item : smelter.Items) item.Current_progress = std::string(10, 'O');
}

struct PetsTest : GameTest {
  PetsTest() {
    StartInMainScene();
    StopTheFight();
  }
  PetState& pets() { return game.Of<PetState>(); }
  static void Have(Reword kind, int count) { Publiclibrary::재화값변동(kind, count - Held(kind)); }
  static void Own(const PetRules& rules, int level) {
    rules.State().Is_Pet_Oepn = true;
    rules.State().Pet_Count = level;
    Have(Reword::스피넬, 100'000'000);
    Have(Reword::바친제물, 100'000);
  }
  void OpenPets() {
    Tap("동행");
    Tap("펫");
  }
};

TEST_F(PetsTest, RaduIsBoughtRaisedAndKept) {
  GoTo("MainScene");
  EXPECT_FALSE(world.Find<PetFigure>());
  Have(Reword::스피넬, 10'000);
  OpenPets();
  Tap("데려오기");
  EXPECT_EQ(Held(Reword::스피넬), 0);
  EXPECT_TRUE(world.FindName("Player")->GetBelow<PetFigure>());

  StopTheFight();
  Have(Reword::스피넬, 50'000);
  Have(Reword::바친제물, 1);
  Tap("강화하기");
  Tap("+30");
  for (int press = 0; press < 5 && pets().Radu.Pet_Count < 16; ++press) {
    Tap("강화");
    Wait(2.7);
  }
  const int level = pets().Radu.Pet_Count, failures = pets().Radu.Pet_Fail_Count;
  ASSERT_GT(level, 15);
  EXPECT_TRUE(DotRule::Waits("펫팝업"));
  Tap("×");
  Tap("특수 능력");
  Tap(PopupManager::Top()->GetAllBelow<LevelCell>().at(4)->object(), "+", 2);
  EXPECT_TRUE(Shows("30% → 60%"));
  EXPECT_FALSE(DotRule::Waits("펫팝업"));
  EXPECT_EQ(IllegibleTexts(), std::vector<std::string>());

  Restart();
  EXPECT_EQ(pets().Radu.Pet_Count, level);
  EXPECT_EQ(pets().Radu.Pet_Fail_Count, failures);
  EXPECT_EQ(pets().Radu.Pet_Skill_Point, 0);
  EXPECT_EQ(game.Of<CalculateManager>().pet_Critical_Dmg, pets().Radu.Pet_Data[level].Critical_Dmg);
  EXPECT_EQ(game.Of<CalculateManager>().pet_Ability_Up, 30);
}

TEST_F(PetsTest, ChancesFallWithinACycleAndRiseWithFailures) {
  const struct {
    const PetRules& pet;
    int level, failures, chance;
  } rows[]{{Radu(), 1, 0, 80},   {Radu(), 16, 0, 50}, {Radu(), 29, 2, 30}, {Radu(), 29, 30, 100},
           {Radu(), 45, 0, 100}, {Mori(), 21, 0, 70}, {Mori(), 19, 5, 39}, {Mori(), 40, 0, 100}};
  for (const auto& row : rows) {
    row.pet.State().Pet_Fail_Count = row.failures;
    EXPECT_EQ(row.pet.Pet_Get_Rate(row.level), row.chance) << row.level;
  }
}

TEST_F(PetsTest, ABatchStopsBeforeAnOfferingWhichBringsThePoint) {
  Own(Radu(), 13);
  const AttemptRun run = Radu().Upgarde_Pet(30).Run();
  EXPECT_EQ(pets().Radu.Pet_Count, 14);
  EXPECT_EQ(100'000'000 - Held(Reword::스피넬), pets().Radu.Pet_Data[14].Cost_spinel * run.results.size());

  const struct {
    const PetRules& pet;
    int level, points;
  } rows[]{{Radu(), 14, 1}, {Radu(), 449, 1}, {Mori(), 19, 1}};
  for (const auto& row : rows) {
    Own(row.pet, row.level);
    row.pet.State().Pet_Skill_Point = 0;
    row.pet.Upgarde_Pet(1).Run();
    EXPECT_EQ(row.pet.State().Pet_Skill_Point, row.points) << row.level;
    EXPECT_EQ(Held(Reword::바친제물), 100'000 - row.pet.State().Pet_Data[row.level + 1].Sacrifice_count);
  }

  CutOff();
  EXPECT_TRUE(Mori().Upgarde_Pet(5).Run().results.empty());
  EXPECT_EQ(Held(Reword::스피넬), 100'000'000);
}

TEST_F(PetsTest, EachCapRefusesAndThenOpens) {
  Relics& relics = game.Of<Relics>();
  const struct {
    const PetRules& pet;
    int level;
    std::function<void()> lift;
  } rows[]{{Radu(), 450, [&] { game.Of<ArmourState>().Armor_Count[7] = 200; }},
           {Radu(), 550,
            [&] {
              for (size_t i = 0; i < 16; ++i) relics.New_find.Levels[i] = Relics::NewFindCap(i);
            }},
           {Radu(), 700, [&] { Complete(relics.Smeltery); }},
           {Radu(), 850, [&] { Complete(relics.MiddleSmeltery); }},
           {Mori(), 200, [&] {
              for (auto& bottle : relics.Awakened_Soulbowl_Items) bottle.UnSeal_Rate = bottle.Soul_Infusion = 100;
            }}};
  for (const auto& row : rows) {
    Own(row.pet, row.level - 1);
    row.pet.Upgarde_Pet(30).Run();
    EXPECT_EQ(row.pet.State().Pet_Count, row.level);
    EXPECT_TRUE(row.pet.Upgarde_Pet(1).Run().results.empty()) << row.level;
    EXPECT_NE(Notice(), "");
    EXPECT_EQ(Notice(), row.pet.NoticeOf({row.level}));
    row.lift();
    EXPECT_FALSE(row.pet.Upgarde_Pet(1).Run().results.empty()) << row.level;
  }

  // Beyond level 1000 only every other offering brings a point.
  for (const auto& [level, points] : {std::pair{989, 1}, {1004, 0}, {1019, 1}}) {
    Own(Radu(), level);
    pets().Radu.Pet_Skill_Point = 0;
    Radu().Upgarde_Pet(1).Run();
    EXPECT_EQ(pets().Radu.Pet_Skill_Point, points) << level;
  }
}

TEST_F(PetsTest, AbilitiesHaveTheirConditions) {
  Own(Radu(), 449);
  EXPECT_FALSE(RaiseRaduAbility(12));
  EXPECT_TRUE(Told(InfoType::포인트부족));
  pets().Radu.Pet_Skill_Point = 20;
  for (const int ability : {12, 13, 14}) EXPECT_FALSE(RaiseRaduAbility(ability)) << ability;
  pets().Radu.Pet_Count = 450;
  EXPECT_TRUE(RaiseRaduAbility(14));
  EXPECT_FALSE(RaiseRaduAbility(13));
  game.Of<CalculateManager>().jobSKill_Physical_1_3_Skilled_Critical_Rate = 1;
  EXPECT_TRUE(RaiseRaduAbility(13));
  while (RaiseRaduAbility(3)) continue;
  EXPECT_EQ(game.Of<CalculateManager>().pet_Challenge_Cave_Plus, 200);
  EXPECT_EQ(pets().Radu.Pet_Skill_Point, 13);
}

TEST_F(PetsTest, ATicketGivesBackWhatWasSpentAndOnlyOnce) {
  Own(Radu(), 300);
  pets().Radu.Pet_Skill_Point = 2;
  pets().Radu_SKill[0] = 7;
  pets().Radu_SKill[14] = 3;  // far below what is in sight
  OpenPets();
  Tap("특수 능력");
  Tap("초기화");
  Tap("초기화하기");
  EXPECT_TRUE(Told(InfoType::재화부족));
  Have(Reword::펫초기화권, 2);
  Tap("초기화하기");
  EXPECT_EQ(TopPopup(), "펫팝업");
  EXPECT_EQ(game.Of<CalculateManager>().pet_Final_SoldierMax_Damage, 0);
  EXPECT_FALSE(Radu().Use_TicketInit()) << "nothing is spent";
  KillAndRestart();
  EXPECT_EQ(pets().Radu.Pet_Skill_Point, 12);
  EXPECT_EQ(pets().Pet_Init_Ticket, 1);
}

TEST_F(PetsTest, MoriComesAfterRaduAndChanceDividesHisPoints) {
  Own(Radu(), 1299);
  OpenPets();
  Tap("모리");
  EXPECT_FALSE(Shows("데려오기"));
  pets().Radu.Pet_Count = 1300;
  Tap("모리");
  Tap("데려오기");
  EXPECT_TRUE(Told(InfoType::조건부족));
  Complete(game.Of<Relics>().NewSmeltery);
  Tap("데려오기");
  EXPECT_EQ(Held(Reword::바친제물), 95'000);

  std::ranges::copy(std::array{10, 10, 4, 10, 9}, pets().MoRi_SKill.begin());
  pets().MoRi.Pet_Skill_Point = 9;
  Tap("특수 능력");
  Tap("분배");
  Tap("분배하기");
  Open("게임종료");  // comes to lie over the division, and must stay
  WaitUntil([&] { return !world.FindName("모리특수능력분배"); });
  EXPECT_EQ(TopPopup(), "게임종료");
  KillAndRestart();
  EXPECT_EQ(pets().MoRi.Pet_Skill_Point, 2);
  EXPECT_EQ(game.Of<CalculateManager>().pet_MoRi_Skill_Final_Critical_Dmg_Up, 4760);
  EXPECT_EQ(BeginDivision(), Division::NothingToDivide);
}

TEST_F(PetsTest, TheDotLeadsToThePetWhoHasAPoint) {
  Own(Radu(), 1300);
  Own(Mori(), 20);
  OpenPets();
  const auto drawn = [] { return PopupManager::Top()->GetAllBelow<Graphic>().size(); };
  const size_t without_dot = drawn();
  pets().MoRi.Pet_Skill_Point = 1;  // his page is hidden behind Radu's
  EXPECT_GT(drawn(), without_dot);
}

TEST_F(PetsTest, TheFigureGrowsAndPouncesOnceAtATime) {
  Own(Radu(), 799);
  Object& hero = world.Scene().NewChild("hero", AddPets);
  PetFigure& radu = *hero.GetBelow<PetFigure>();
  EXPECT_EQ(radu.Form(), 3);
  pets().Radu.Pet_Count = 800;
  EXPECT_EQ(radu.Form(), 4);
  EXPECT_EQ(radu.object().position.y, 0.5f);

  Player_Pet::펫공격이벤트();
  Wait(0.3);
  Player_Pet::펫공격이벤트();
  EXPECT_TRUE(radu.IsPouncing());
  Wait(0.2);
  EXPECT_FALSE(radu.IsPouncing());
}

TEST_F(PetsTest, StoredLevelsAreChecked) {
  const auto read = [](const std::string& radu) { Table::Of("Pet").Read({{"RaDu", radu}}); };
  read(Json{{"Is_Pet_Oepn", true}, {"Pet_Count", pets().Radu.Pet_Data.size()}}.dump());
  EXPECT_EQ(game.Of<CalculateManager>().pet_HP, pets().Radu.Pet_Data.back().Stat_HP);
  EXPECT_TRUE(Radu().Upgarde_Pet(1).Run().results.empty());
  EXPECT_THROW(read(R"({"Pet_Count": -1})"), BadValue);
  EXPECT_THROW(read(R"({"Pet_Count": 9999})"), BadValue);
  EXPECT_THROW(read(R"({"SkillList": [0, 7, 6]})"), BadValue);
}

TEST(PetHabitsTest, TheScriptedPlayerBuysAndRaisesMori) {
  ScriptedGame player({}, ScriptedGame::Pace::NeverStops, PlayerKind::Late);
  PetState::Pet& mori = player.game.Of<PetState>().MoRi;
  mori.Is_Pet_Oepn = false;
  mori.Pet_Count = 0;
  ASSERT_TRUE(PetRules::Of(펫타입::모리).MayBeBought());
  player.PlayUntil(1);
  EXPECT_TRUE(*mori.Is_Pet_Oepn);
  EXPECT_GT(*mori.Pet_Count, 0);
}

}  // namespace
