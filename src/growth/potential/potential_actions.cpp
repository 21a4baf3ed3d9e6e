#include "growth/potential/potential_actions.h"

#include "goods/paid_action.h"
#include "growth/potential/potential.h"
#include "growth/relics/relics.h"
#include "modes/challenges/challenge_stage.h"
#include "shell/game_manager.h"
#include "shell/public_library.h"
#include "shell/texts_of.h"

PaidAction PotentialAwakening() {
  Potential& potential = Game().Of<Potential>();
  return {
      .conditions = {{!potential.잠재능력최대각성(), TextsOf{LocalTableType::잠재능력}("알림_최대각성단계")},
                     {potential.잠재능력강화총합() >= potential.잠재능력강화종합_각성조건(), InfoType::조건부족}},
      .price = {{Reword::시험의탑메달, potential.보유시험의탑메달_각성조건()}},
      .log = {"잠재능력",
              {{"각성단계", *potential.잠재능력각성단계},
               {"시험의탑메달", *Game().Of<ChallengeStage>().TestTower_Medal}}},
      .change = [&potential] { ++potential.잠재능력각성단계; },
  };
}

PaidAction StatReinforce(size_t index) {
  Potential& potential = Game().Of<Potential>();
  auto& level = potential.잠재능력_강화단계들.at(index);
  const int medal_cost = Potential::강화당_시험의탑메달(level), debris_cost = Potential::강화당_잔해가공품(level);
  return {
      .conditions = {{level < potential.잠재능력현재각성정보().MaxStats, InfoType::최대강화}},
      .price = {{Reword::시험의탑메달, medal_cost}, {Reword::잔해가공품, debris_cost}},
      .price_first = true,
      .log = {"잠재능력",
              {{"인덱스", index},
               {"강화단계", *level},
               {"필요시험의탑메달", medal_cost},
               {"필요잔해가공품", debris_cost},
               {"시험의탑메달", std::to_string(*Game().Of<ChallengeStage>().TestTower_Medal)},
               {"잔해가공품", std::to_string(*Game().Of<Relics>().Artifacts)}}},
      .change = [&level] { ++level; },
      .save_soon = true,
  };
}
