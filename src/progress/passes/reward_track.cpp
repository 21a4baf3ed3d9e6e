#include "progress/passes/reward_track.h"

#include "engine/base/format.h"
#include "goods/paid_action.h"
#include "progress/claims.h"

std::string RewardTrack::Amount(const BigInteger& progress) const { return engine::Format("{0:N0}", progress); }

size_t RewardTrack::Reached() const {
  const BigInteger progress = Progress();
  size_t steps = 0;
  while (steps < Steps() && Needs(steps) <= progress) ++steps;
  return steps;
}

bool RewardTrack::Waits(size_t step, Lane lane) const {
  return !IsClaimed(step, lane) && (lane == Lane::Free || IsBought()) && Needs(step) <= Progress();
}

std::vector<RewardTrack::Prize> RewardTrack::Due(std::span<const Lane> lanes) const {
  std::vector<Prize> due;
  for (size_t step = 0, reached = Reached(); step < reached; ++step) {
    for (const Lane lane : lanes) {
      if (Waits(step, lane)) due.push_back({step, lane, Reward(step, lane)});
    }
  }
  return due;
}

std::vector<_Reword_Item> RewardTrack::TakeDue() const {
  std::vector<_Reword_Item> goods;
  for (const Prize& prize : Due()) {
    SetClaimed(prize.step, prize.lane);
    goods.push_back(prize.goods);
  }
  return goods;
}

bool RewardTrack::Get_All_Reward(std::span<const Lane> lanes) const {
  const std::vector<Prize> due = Due(lanes);
  if (due.empty()) return false;
  PaidAction action{
      .log = {LogName()},
      .change =
          [&] {
            for (const Prize& prize : due) SetClaimed(prize.step, prize.lane);
          },
      .tell = [&] { TellClaimed(action.gain); },
  };
  if (!rules.mark.empty()) action.log.content[rules.mark] = "O";
  for (const auto& [step, lane, goods] : due) {
    const auto keys = static_cast<size_t>(lane);
    action.log.content[rules.goods_keys[keys] + std::to_string(step)] = engine::EnumName(goods.reword);
    action.log.content[rules.amount_keys[keys] + std::to_string(step)] = goods.Count.str();
    action.gain.push_back(goods);
  }
  return action.Run();
}
