#include "progress/achievements.h"

#include "progress/achievements/achieve.h"
#include "progress/mission.h"
#include "server/data_manager.h"
#include "shell/game_manager.h"

namespace {

using enum AchievementType;

// How a kind counts. Those without a row count once, and only until they are claimed.
struct Counting {
  AchievementType type;
  int cap = 1;
  bool after_claim = false;
};
constexpr int kNoCap = std::numeric_limits<int>::max();
constexpr Counting kCountings[] = {
    {.type = 스피넬의기적, .cap = kNoCap},
    {.type = 영혼석의기적, .cap = kNoCap},
    {.type = 용병의징표의기적, .cap = kNoCap},
    {.type = 광산숙련가, .cap = 10},
    {.type = 광산전문가, .cap = 25},
    {.type = 완벽한광산, .cap = 10},
    {.type = 광부왕, .cap = 50},
    {.type = 광산관리인, .cap = 100},
    {.type = 어빌리티갑부, .cap = kNoCap, .after_claim = true},
    {.type = 수련생, .after_claim = true},
    {.type = 수련가, .after_claim = true},
    {.type = 수련왕, .after_claim = true},
    {.type = 수련광, .after_claim = true},
    {.type = 코디네이터, .after_claim = true},
    {.type = 협동레이드소방차, .after_claim = true},
    {.type = 클리너, .after_claim = true},
    {.type = 파랑이좋겠군, .after_claim = true},
    {.type = 고수들, .after_claim = true},
    {.type = 속성검사, .after_claim = true},
    {.type = 속성전문가, .after_claim = true},
    {.type = 검성, .after_claim = true},
    {.type = 검제, .after_claim = true},
    {.type = 검신, .after_claim = true},
};

Counting CountingOf(AchievementType type) {
  const auto row = std::ranges::find(kCountings, type, &Counting::type);
  return row == std::end(kCountings) ? Counting{type} : *row;
}

}  // namespace

bool Achievements::Raise(AchievementType type) {
  const Counting counting = CountingOf(type);
  Achievement& achievement = Of(type);
  if (achievement.Count >= counting.cap || (achievement.IsClear && !counting.after_claim)) return false;
  ++achievement.Count;
  return true;
}

bool Achieve(AchievementType type) {
  if (!Game().Of<Mission>().Raise(type)) return false;
  DataManager::instance->Server_Save();
  return true;
}

bool Achievements::Set(AchievementType type, int count) {
  Achievement& achievement = Of(type);
  if (achievement.IsClear && !CountingOf(type).after_claim) count = 0;
  return std::exchange(achievement.Count, count) != count;
}
