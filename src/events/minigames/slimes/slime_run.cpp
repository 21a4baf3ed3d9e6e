#include "events/minigames/slimes/slime_run.h"

#include "engine/base/numbers.h"
#include "engine/base/random.h"
#include "events/minigames/slimes/slime_evasion.h"
#include "server/rankings.h"
#include "shell/game_manager.h"
#include "shell/public_library.h"

using namespace engine;
using Run = SlimeEvasionManager;
using enum Run::아이템종류;

constexpr Attraction kSlimeEvasion{.popup = "슬라임피하기입장",
                                   .texts = "슬라임피하기입장",
                                   .look = {fair::kMeadow, "minigames/slime?58C8F0", engine::Color::Hex(0x6fe0c0)},
                                   .price = 100,
                                   .closes = 3,
                                   .opens = 6};
constexpr GameRanking kSlimeRanking{
    .id = "SlimeEvasion", .table = "WelcomeFall_2", .column = "Slime_TotalScore", .places = 100};
static const RankingEntry kSlimePrizes([] { return kSlimeRanking.Describe("슬라임피하기 보상"); });

namespace {

const RecordOf<SlimeEvasion> kRecord;

struct SlimeEvasion_Data {
  double Percentage;  // its share of what falls
  float FallSpeed;    // times gravity
  std::optional<Reword> goods = {};
  int amount = 0;
};
// By kind. Fast slimes come by a rule of their own.
constexpr SlimeEvasion_Data kItemDatas[]{{85, 1},
                                         {0, 7},
                                         {1.5, 1.5f, Reword::스피넬, 250},
                                         {1.5, 1.5f, Reword::영혼석, 350},
                                         {1.5, 1.5f, Reword::유물잔해, 6},
                                         {1.5, 1.5f, Reword::어빌리티석, 5},
                                         {1.5, 1.5f, Reword::찢어진비급서, 25},
                                         {1.5, 1.5f, Reword::용병의징표, 3},
                                         {6, 0.5f}};
const SlimeEvasion_Data& DataOf(Run::아이템종류 type) { return kItemDatas[std::to_underlying(type)]; }

constexpr float kGravity = 9.81f;
constexpr int kReward_Score = 50;
constexpr size_t kPool = 48;
// What harms is met only when it is really on him; what he wants is caught from further off.
constexpr float kHeroHeight = 1.6f, kHarmReach = 0.52f, kCatchReach = 0.8f;

float SpawnInterval(float running) {
  constexpr float kFirst = 0.5f, kShorter = 0.02f, kEvery = 5, kShortest = 0.08f;
  return std::max(kFirst - kShorter * std::floor(running / kEvery), kShortest);
}

float WarningTime(float running) { return std::max(2 - 0.06f * running, 0.3f); }

float RandomPlace() {
  constexpr int 아이템생성간격 = 50;  // hundredths
  const auto hundredths = static_cast<int>(std::lround(Chance("slimes").Range(-Run::kField, Run::kField) * 100));
  return static_cast<float>(hundredths - hundredths % 아이템생성간격) / 100;
}

}  // namespace

float Run::Item::Height() const {
  return age <= 0 ? 떨어지는높이 : 떨어지는높이 - kGravity * DataOf(type).FallSpeed * age * age / 2;
}

std::span<const Perk<Run>> Run::Perks() {
  static constexpr Perk<Run> kPerks[]{{50, [](Run& run) { run.GeneralSlime_Score += 2; }},
                                      {100, [](Run& run) { run.SwiftSlime_Score += 10; }},
                                      {200, [](Run& run) { run.GoldSlime_Score = 130; }},
                                      {350, [](Run& run) { run.GeneralSlime_Score += 3; }}};
  return kPerks;
}

std::optional<Reword> Run::GoodsOf(아이템종류 type) { return DataOf(type).goods; }

Run::SlimeEvasionManager(int plays) {
  ApplyPerks(*this, Perks(), plays);
  items.reserve(kPool);
}

void Run::Step(float seconds, float hero_x) {
  if (!isDeathEvent) {
    RunningTime += seconds;
    아이템생성시간 += seconds;
    if (아이템생성시간 >= SpawnInterval(RunningTime)) Spawn();
  }
  for (auto item = items.begin(); item != items.end();) {
    item = Fall(*item, seconds, hero_x) ? items.erase(item) : item + 1;
  }
}

void Run::Spawn() {
  constexpr double kFastPercent = 20;
  아이템생성시간 = 0;
  if (items.size() + 2 > kPool) return;
  items.push_back({static_cast<아이템종류>(Chance("slimes").PickWeighted(kItemDatas, &SlimeEvasion_Data::Percentage)),
                   RandomPlace()});
  if (Chance("slimes").Happens(kFastPercent)) items.push_back({날쌘슬라임, RandomPlace(), -WarningTime(RunningTime)});
}

bool Run::Fall(Item& item, float seconds, float hero_x) {
  item.age += seconds;
  const bool harms = item.type == 일반슬라임 || item.type == 날쌘슬라임;
  // He is asked before the ground, so what has passed all of him within one step has still met him.
  const bool meets = item.Height() < kHeroHeight && std::abs(item.x - hero_x) < (harms ? kHarmReach : kCatchReach);
  if (meets && !isDeathEvent) {
    isDeathEvent = harms;
    harms ? Landed(item) : Catch(item);
    return true;
  }
  if (item.Height() > 0) return false;
  if (harms && !isDeathEvent) {
    TotalScore = AddClamped(TotalScore, item.type == 일반슬라임 ? GeneralSlime_Score : SwiftSlime_Score);
  }
  Landed(item);
  return true;
}

void Run::Catch(const Item& item) {
  if (item.type == 황금슬라임) {
    TotalScore = ClampTo<int64_t>((BigInteger(TotalScore) * GoldSlime_Score + 99) / 100);
  } else {
    TotalScore = AddClamped(TotalScore, kReward_Score);
    ++caught_[item.type];
  }
  Caught(item);
}

std::vector<_Reword_Item> Run::Prize() const {
  std::vector<_Reword_Item> prize;
  for (const auto& [type, count] : caught_) prize.push_back({*GoodsOf(type), BigInteger(count) * DataOf(type).amount});
  return prize;
}

GameRanking::Posted Run::Finish() const {
  Json log = Json::object();
  for (const SlimeEvasion_Data& data : kItemDatas) {
    if (data.goods) log[EnumName(*data.goods)] = 0;
  }
  for (const _Reword_Item& item : Prize()) log[EnumName(item.reword)] = ClampTo<int64_t>(item.Count);
  log["획득점수"] = TotalScore;
  log["진행시간"] = Format("{0:0.00}초", RunningTime);
  SlimeEvasion& record = Game().Of<SlimeEvasion>();
  PaidAction{.change = [&] { ++record.PlayCount; }, .gain = Prize(), .log_after = {EventLogName(), log}}.Run();
  return kSlimeRanking.PostBest(record.TotalScore, TotalScore);
}

bool EnterSlimeEvasion() {
  SlimeEvasion& record = Game().Of<SlimeEvasion>();
  const Json log{{"슬라임입장", record.PlayCount}, {"zu코인", EventCoins()}};
  return EnterGame(kSlimeEvasion, ReadInto(record.TotalScore, kSlimeRanking), {.log = {EventLogName(), log}},
                   "SlimeEvasion");
}
