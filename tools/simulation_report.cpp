#include "simulation_report.h"

#include "battle/stage/stage.h"
#include "engine/base/enum_name.h"
#include "engine/base/log.h"
#include "goods/goods_kinds.h"
#include "player/player_info.h"
#include "player/stats/calculate_manager.h"

using namespace engine;

SimulationReport::SimulationReport(ScriptedGame& run) : run_(run) {
  FollowGoods();
  following_restarts_ = run.Restarted.Follow([this] { FollowGoods(); });
}

void SimulationReport::FollowGoods() {
  following_goods_.clear();
  const auto follow = [this](Account& account, auto& amount) {
    account.held = static_cast<double>(amount.Get());
    following_goods_.push_back(amount.Changed.Follow([this, &account, &amount](const auto&) {
      const auto held = static_cast<double>(amount.Get());
      const double change = held - std::exchange(account.held, held);
      if (change != 0) (change > 0 ? account.in : account.out)[run_.Doing()] += std::abs(change);
    }));
  };
  for (const GoodsKind& kind : GoodsKind::All()) {
    kind.WithAmount([&](auto& amount) { follow(goods_[kind.kind], amount); });
  }
  follow(goods_[Reword::EXP], run_.game.playerInfo->swordsmanship_Level);  // counted in levels
}

Json SimulationReport::Line() const {
  const GameManager& game = run_.game;
  Json line{{"seconds", std::llround(run_.Played())},
            {"seconds_in_game", std::llround(run_.InGame())},
            {"stage", game.stage->current_Stage.Get()},
            {"level", game.playerInfo->swordsmanship_Level.Get()},
            {"kills", run_.Kills()},
            {"gold", static_cast<double>(game.playerInfo->gold.Get())},
            {"attack", static_cast<double>(game.calculateManager->Get_Damage(false, false))}};
  run_.Report(line);
  line["visits_in_vain"] = run_.VisitsInVain();
  line["errors"] = ErrorCount();
  return line;
}

Json SimulationReport::Whole() const {
  Json line = Line();
  const auto with_sum = [](const ByHabit& amounts) {
    Json all{{"all", 0.0}};
    for (const auto& [habit, amount] : amounts) {
      all["all"] = all["all"].get<double>() + amount;
      all[std::string(habit)] = amount;
    }
    return all;
  };
  for (const auto& [kind, account] : goods_) {
    line["goods"][EnumName(kind)] = {{"in", with_sum(account.in)}, {"out", with_sum(account.out)}};
  }
  line["real_seconds"] = std::chrono::duration<double>(std::chrono::steady_clock::now() - begin_).count();
  return line;
}
