#include "modes/challenges/challenge_stage.h"

#include "engine/base/numbers.h"
#include "modes/challenges/adventurer_grade.h"
#include "player/player_info.h"
#include "player/stats/calculate_manager.h"
#include "server/play.h"
#include "server/save.h"
#include "shell/game_manager.h"
#include "shell/hooks.h"

namespace {

void SaveWhenLoaded() {
  if (IsInPlay()) Save();
}

void FillPathSlot(int64_t score) {
  const 모험가_등급 grade = Get_SwordsmanRank(Game().Of<PlayerInfo>().swordsmanship_Level);
  Game().Of<CalculateManager>().Swordsman_Exp = 검사의길경험치버프(grade, Change_To_Floor(score));
}

const SlotsAfterLoad kSlots([] {
  ChallengeStage::SumBenefits(Challenges().Challenge_CurrentNumber);
  FillPathSlot(Challenges().Swordsman_BestFloor);
});

}  // namespace

ChallengeStage::ChallengeStage() {
  Challenge_CurrentNumber.SetEffect([](int& floors) {
    SumBenefits(floors);
    SaveWhenLoaded();
  });
  Darkness_Floor.SetEffect([](int&) { SaveWhenLoaded(); });
  TestTower_BeforeFloor.SetEffect([](int&) { SaveWhenLoaded(); });
  Swordsman_BeforeFloor.SetEffect([](int&) { SaveWhenLoaded(); });
  Swordsman_BestFloor.SetEffect([](int64_t& score) { FillPathSlot(score); });
}

void ChallengeStage::SumBenefits(int value) {
  struct Band {
    int from, gold, exp;
  };
  static constexpr Band kBands[]{{0, 0, 0},       {40, 20, 0},     {80, 20, 20},    {120, 40, 20},   {150, 40, 40},
                                 {180, 65, 40},   {200, 65, 65},   {220, 90, 65},   {240, 90, 90},   {260, 120, 90},
                                 {280, 120, 120}, {300, 150, 120}, {330, 150, 150}, {360, 180, 150}, {390, 180, 180},
                                 {420, 210, 180}, {450, 210, 210}, {480, 240, 210}, {510, 240, 240}, {540, 270, 240},
                                 {570, 270, 270}, {600, 300, 300}, {630, 330, 300}, {660, 330, 330}, {690, 360, 330},
                                 {720, 360, 360}, {750, 390, 360}, {780, 390, 390}, {800, 400, 400}};
  const Band& band = *std::prev(std::ranges::upper_bound(kBands, std::max(value, 0), {}, &Band::from));
  Game().Of<CalculateManager>().Challenge_Gold = band.gold;
  Game().Of<CalculateManager>().challenge_Exp = band.exp;
}

// A server's chart may name any number, but has no more levels or floors than rows.
static int Highest(const std::vector<TestTowerMonster_Struct>& rows, int TestTowerMonster_Struct::* number) {
  int highest = 0;
  for (const TestTowerMonster_Struct& monster : rows) highest = std::max(highest, monster.*number);
  return std::min(highest, static_cast<int>(rows.size()));
}

int ChallengeStage::TestTowerFloors() const { return Highest(TestTowerMonsters, &TestTowerMonster_Struct::Floor); }
int ChallengeStage::TestTowerLevels() const { return Highest(TestTowerMonsters, &TestTowerMonster_Struct::Level); }

ChallengeStage::TeacherBuff ChallengeStage::Teacher_Get_Buff() const {
  struct Floor {
    int digits, zeros;  // of the pure attack
    int boss, adventurer;
  };
  // clang-format off
  static constexpr Floor kFloors[] = {
      {},
      {1, 11, 0, 0}, {2, 12, 0, 0}, {11, 13, 0, 0}, {2, 21, 0, 0}, {45, 21, 0, 0},
      {22, 22, 0, 0}, {6, 23, 0, 0}, {6, 23, 20, 0}, {14, 23, 20, 0}, {2, 24, 20, 0},
      {2, 24, 40, 0}, {2, 24, 60, 0}, {25, 24, 60, 0}, {18, 27, 60, 0}, {18, 27, 100, 0},
      {1, 29, 100, 0}, {1, 29, 130, 0}, {1, 29, 160, 0}, {1, 29, 190, 0}, {1, 29, 230, 0},
      {1, 29, 300, 0}, {1, 29, 300, 30}, {1, 29, 300, 65}, {1, 29, 300, 110}, {1, 29, 300, 170},
      {1, 29, 300, 240}, {1, 29, 300, 330}, {1, 29, 300, 440}, {1, 29, 300, 570}, {2, 29, 300, 630},
      {5, 29, 300, 660}, {1, 30, 300, 690}, {15, 29, 300, 720}, {2, 30, 300, 750}, {25, 29, 300, 800},
      {3, 30, 300, 850}, {35, 29, 300, 900}, {4, 30, 300, 950}, {45, 29, 300, 1000},
  };
  // clang-format on
  constexpr int kLast = std::size(kFloors);
  const int floor = std::max<int>(Teacher_Floor, 0);
  if (floor >= kLast) return {5 * engine::Power(10, 30), 300, engine::ClampTo<int>(int64_t{50} * floor - 900)};
  const auto& [digits, zeros, boss, adventurer] = kFloors[floor];
  return {digits * engine::Power(10, zeros), boss, adventurer};
}
