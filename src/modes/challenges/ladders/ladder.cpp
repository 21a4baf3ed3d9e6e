#include "modes/challenges/ladders/ladder.h"

#include "modes/challenges/challenge_rankings.h"
#include "modes/hub/hub_tile.h"
#include "modes/hub/mode_entry.h"
#include "player/player_info.h"
#include "shell/game_manager.h"
#include "shell/parts/cards.h"

using namespace engine;

TileState NextFloor(const Ladder& ladder) {
  return {.text = ladder.FloorName(std::min(*ladder.floor(), ladder.floors() - 1) + 1)};
}
TileState WhileTheJobDoes(const Ladder& ladder) {
  const int next = ladder.floor();
  if (ladder.IsAtTop()) return {.text = LadderText("최고층", ladder.FloorName(next)), .open = false};
  return TileState::Available(ladder.HasJobFor(next) ? "" : GameManager::EnumToString(ladder.boss(next).Condition));
}
std::string NeedsAJob() {
  return *Game().Of<PlayerInfo>().Current_Job > ChangeJob::방랑자 ? "" : LadderText("전직조건");
}

bool Ladder::HasJobFor(int number) const { return *Game().Of<PlayerInfo>().Current_Job >= boss(number).Condition; }

bool Ladder::Admits(int number) const { return number < floors() && HasJobFor(number) && !(post && IsMondayMorning()); }

MonsterLook Ladder::LookOf(const LadderFloor& row) const { return row.look ? *row.look : tile.row.look.Body(); }

std::string Ladder::FloorName(int from_1) const { return LadderText(unit, from_1); }

std::string Ladder::FullName(int from_1) const { return LadderText("현재층", tile.Name(), FloorName(from_1)); }

bool Ladder::Enter(int number, PaidAction entry) const {
  const bool exists = number >= 0 && number < floors();
  entry.conditions.insert(entry.conditions.begin(), {{exists, InfoType::보스최고층도달},
                                                     {exists && HasJobFor(number), InfoType::조건부족},
                                                     {exists && (!is_open || is_open(number)), InfoType::선택불가},
                                                     {!post || !IsMondayMorning(), InfoType::입장불가}});
  if (!EnterMode(tile, scene, std::move(entry))) return false;
  if (post) floor() = number;
  return true;
}

std::string Ladder::WorthOf(int number) const {
  const std::string now = worth(best()), then = worth(std::max(number + 1, best()));
  return NowAndNext(now, then == now ? "" : then);
}

LadderClear Ladder::Win(float seconds_left) const {
  const int won = floor();
  if (post) {
    const std::string gained = worth && won + 1 > best() ? "\n" + WorthOf(won) : "";
    const Upload upload = post(seconds_left);
    constexpr std::array kNotes{"점수갱신실패_최고층이하", "점수갱신완료", "점수갱신실패_그외"};
    const std::string note = LadderText(kNotes[std::to_underlying(upload)]);
    const bool counts = upload != Upload::BelowBest;
    return {.floor = won + 1, .note = counts ? note + gained : note, .counts = counts};
  }
  PaidAction clear = pay(won);
  clear.change = [this, more = std::move(clear.change)] {
    ++floor();
    if (more) more();
  };
  clear.Run();
  return {.floor = won + 1, .goods = clear.gain, .note = prize ? prize(won) : ""};
}
