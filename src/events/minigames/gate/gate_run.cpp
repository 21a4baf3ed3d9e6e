#include "events/minigames/gate/gate_run.h"

#include "engine/base/random.h"
#include "server/game_clock.h"
#include "server/rankings.h"
#include "server/save.h"
#include "shell/game_manager.h"
#include "shell/public_library.h"
#include "shell/red_dot.h"
#include "shell/texts_of.h"

using namespace engine;

constexpr Attraction kGate{.popup = "SecretGate_Info",
                           .texts = "비밀관문",
                           .look = {fair::kNight, "minigames/swirl?8A34C8,FFB8F4", engine::Color::Hex(0xb89aff)},
                           .opens = 6};
static std::string FloorInRanking(int64_t score) { return TextsOf{LocalTableType::랭킹}("층", score); }
constexpr std::array<GameRanking, 3> kGateRankings{
    {{"SecretGate10", "SecretGate", "SecretGate_BestFloor10", 10, backend::Season::Day, FloorInRanking, 100},
     {"SecretGate15", "SecretGate", "SecretGate_BestFloor15", 15, backend::Season::Day, FloorInRanking, 100},
     {"SecretGate20", "SecretGate", "SecretGate_BestFloor20", 20, backend::Season::Day, FloorInRanking, 100}}};
// Daily, or a course that somebody has cleared would stay shut.
template <size_t kCourse>
static backend::Ranking Daily() {
  static constexpr GameRanking::Band kPrizes[]{
      {1, Reword::스피넬, 20'000}, {10, Reword::스피넬, 10'000}, {GameRanking::kAllOthers, Reword::스피넬, 3'000}};
  return kGateRankings[kCourse].Describe("비밀관문 보상", kPrizes);
}
static const RankingEntry kPrizes[]{RankingEntry(Daily<0>), RankingEntry(Daily<1>), RankingEntry(Daily<2>)};

namespace {

constexpr const char* kLog = "비밀관문";

SecretGate& Gate() { return Game().Of<SecretGate>(); }

int& BestFloor(GateCourse course) {
  constexpr std::array kBest{&SecretGate::BestFloor10, &SecretGate::BestFloor15, &SecretGate::BestFloor20};
  return Gate().*kBest.at(std::to_underlying(course));
}

void Init(ServerTime last_run) {
  Gate().IsPlay = false;
  Gate().ClearTime = last_run;
  Gate().BestFloor10 = Gate().BestFloor15 = Gate().BestFloor20 = 0;
}

const DotRule kDot(kGate.popup, [] { return HasGateEntry() && !kGate.IsClosed(); });

}  // namespace

const GameRanking& RankingOf(GateCourse course) { return kGateRankings.at(std::to_underlying(course)); }

int RightPortal(ServerTime day, GateCourse course, int floor) {
  const uint64_t date = day.Year() * 1000 + day.DayOfYear();
  return Random((date * 10 + std::to_underlying(course)) * 100 + floor).Range(0, kPortals);
}

bool HasGateEntry() { return Now() > Gate().ClearTime.Date().AddDays(1); }

bool EnterSecretGate(GateCourse course) {
  const std::optional<int64_t> top = RankingOf(course).TopScore();
  const Json log{{Format("비밀관문{0}", std::to_underlying(course)), "입장"}, {"입장가능", "True"}};
  const auto use_entry = [course] {
    Init(Gate().ClearTime);
    Gate().IsPlay = true;
    Gate().Selected_Rank = course;
  };
  return EnterGame(
      kGate, [&] { return top.has_value(); },
      {.conditions = {{HasGateEntry() && top.value_or(0) < FloorsOf(course), InfoType::입장불가}},
       .log = {kLog, log},
       .change = use_entry},
      "SecretGate");
}

GateRun::GateRun() : course(Gate().Selected_Rank) {}

void GateRun::Portal_Movement(int potal_Index) {
  if (end != End::None) return;
  if (potal_Index != RightPortal(Now(), course, Current_Floor)) return Finish(End::Failed);
  if (Current_Floor == FloorsOf(course)) return Finish(End::Cleared);
  ++Current_Floor;
}

void GateRun::Finish(End how) {
  end = how;
  const ServerTime now = ExactNow();
  const Json log{{"클리어시간", now.ToText()}, {"선택층", EnumName(course)}, {"마지막층", Current_Floor}};
  Publiclibrary::Queue_Log(kLog, log);
  const std::optional<int64_t> top = how == End::Failed ? RankingOf(course).TopScore() : 0;
  Gate().IsPlay = false;
  Gate().ClearTime = now.Date();
  BestFloor(course) = Passed();
  posted = RankingOf(course).Post(Passed());
  re_entry = top.value_or(0) >= FloorsOf(course);
  if (re_entry) Init(now.Date().AddDays(-1));
  Save();
}
