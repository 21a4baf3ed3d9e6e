#include "events/minigames/excavation/digging.h"

#include "engine/base/numbers.h"
#include "engine/base/random.h"
#include "events/minigames/attractions.h"
#include "events/minigames/excavation/relic_excavation.h"
#include "events/season/season.h"
#include "goods/paid_action.h"
#include "shell/game_manager.h"

using namespace engine;

constexpr Attraction kRelicExcavation{
    .popup = "RelicExcavation_Info", .texts = "유물발굴", .look = {fair::kDesert, "⛏️", engine::Color::Hex(0xf0b860)}};

namespace {

bool IsDug(int cell) { return Site().RelicExcavationStatus_List.at(cell).IsOpen; }

std::vector<const DigReward*> RewardsWhere(const std::function<bool(const DigReward&)>& fits) {
  std::vector<const DigReward*> found;
  for (const DigReward& reward : Site().RelicExcavationRewardChart_List) {
    if (fits(reward)) found.push_back(&reward);
  }
  return found;
}

const DigReward* RollForCell(bool success) {
  const auto rows = RewardsWhere([&](const DigReward& row) { return row.Space == 1 && row.IsSuccess == success; });
  return rows.empty() ? nullptr : rows[Chance("excavation").PickWeighted(rows, &DigReward::Rate)];
}

// One of the limited rewards while there are any, and then the one that comes again and again.
const DigReward* RollForTreasure(int space) {
  const auto limited =
      RewardsWhere([&](const DigReward& row) { return row.Space == space && TakeCount(row) < row.TakeMaxCount; });
  if (!limited.empty()) return Chance("excavation").Pick(limited);
  const auto repeated = RewardsWhere([&](const DigReward& row) { return row.Space == space && row.TakeMaxCount == 0; });
  return repeated.empty() ? nullptr : repeated.front();
}

const OnNewSeason kNewSeason([] { ResetColumns("RelicExcavation", {"TakeList"}); });

}  // namespace

const Treasure* TreasureUnder(int cell) {
  for (const Treasure& treasure : Site().RelicExcavationTreasureStatus_List) {
    if (std::ranges::count(treasure.SpaceIndices, cell) > 0) return &treasure;
  }
  return nullptr;
}

bool IsDugOut(const Treasure& treasure) { return std::ranges::all_of(treasure.SpaceIndices, IsDug); }
bool AreAllTreasuresFound() { return std::ranges::all_of(Site().RelicExcavationTreasureStatus_List, IsDugOut); }
int TakeCount(const DigReward& reward) {
  return Site().RelicExcavationTreasureGainStatus_List.at(reward.Index).TakeCount;
}

std::optional<std::vector<_Reword_Item>> Dig(int cell) {
  const Treasure* treasure = TreasureUnder(cell);
  const bool completes =
      treasure && std::ranges::all_of(treasure->SpaceIndices, [&](int part) { return part == cell || IsDug(part); });
  const DigReward* great = completes ? RollForTreasure(treasure->Space) : nullptr;
  std::vector<_Reword_Item> goods;
  for (const DigReward* row : {RollForCell(treasure != nullptr), great}) {
    if (row) goods.push_back({row->Reward, row->ItemCount});
  }
  std::string board;
  for (const auto& place : Site().RelicExcavationStatus_List)
    board += Format("[{0}:{1}]", place.SpaceIndex, int{place.IsOpen});
  const auto dig = [&] {
    Site().RelicExcavationStatus_List.at(cell).IsOpen = true;
    if (great)
      Site().RelicExcavationTreasureGainStatus_List.at(great->Index).TakeCount = AddClamped(TakeCount(*great), 1);
  };
  const PaidAction action{
      .conditions = {{!IsDug(cell), kRelicExcavation.Say("알림_이미개방")},
                     {!AreAllTreasuresFound(), InfoType::모두개방}},
      .price = {{Reword::이벤트코인, 발굴비용}},
      .log = {EventLogName(), {{"zu유물발굴", "O"}, {"zu코인", EventCoins()}, {"선택", cell}, {"유물판", board}}},
      .change = dig,
      .gain = goods};
  return action.Run() ? std::optional(goods) : std::nullopt;
}

bool LayNewDigBoard() {
  return PaidAction{.conditions = {{AreAllTreasuresFound(), InfoType::조건부족}},
                    .change = [] { Site().RelicExcavationStatus_Init(); }}
      .Run();
}
