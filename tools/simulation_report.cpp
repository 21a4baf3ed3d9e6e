#include "simulation_report.h"

#include "battle/stage/stage.h"
#include "engine/base/enum_name.h"
#include "engine/base/log.h"
#include "goods/goods_kinds.h"
#include "growth/abilities/ability_state.h"
#include "growth/armour/armour_piece.h"
#include "growth/weapon/weapon.h"
#include "growth/weapon/weapon_texts.h"
#include "modes/hub/hub_tile.h"
#include "modes/hub/mode_entry.h"
#include "player/player_info.h"
#include "player/potential_actions.h"
#include "player/stats/calculate_manager.h"

using namespace engine;

namespace {

// A growth system is used once a habit's figure for it has moved.
struct Growth {
  const char *name, *figure;
  int level = 0, tier = 0;      // that open it
  const char* after = nullptr;  // or it opens with another one's end, which isn't timed
};
constexpr Growth kGrowth[]{
    {"stat shop", "stat_levels"},
    {"weapon", "weapon_tier"},
    {"techniques", "technique"},
    {"jobs", "job"},
    {"Radu", "radu"},
    {"relics", "relic_tier"},
    {"armour", "armour_levels"},
    {"manuals", "manual_levels"},
    {.name = "abilities", .figure = "ability_grade", .tier = AbilityState::kFromWeaponTier},
    {.name = "weapon awakening", .figure = "awakening", .tier = kAwakeningTier},
    {.name = "mercenaries", .figure = "mercenary_levels", .level = 1500},
    {.name = "gems", .figure = "gems", .level = 2000},
    {.name = "armour stars", .figure = "armour_stars", .level = kReinforceFromLevel},
    {.name = "arcana", .figure = "card_passive", .level = 20'000},
    {.name = "glyphs", .figure = "glyph_set_grade", .level = 80'000},
    {.name = "potential", .figure = "potential_levels", .level = kPotentialLevel},
    {.name = "ruins", .figure = "relic_entry", .after = "relics"},
    {.name = "Mori", .figure = "mori", .after = "Radu"},
    {.name = "secret arts", .figure = "art_points", .after = "manuals"},
    {.name = "crystal polishing", .figure = "stone_levels", .after = "gems"},
};

}  // namespace

SimulationReport::SimulationReport(ScriptedGame& run) : run_(run) {
  FollowGoods();
  following_restarts_ = run.Restarted.Follow([this] { FollowGoods(); });
  following_modes_ = ModeEntered.Follow([this](const HubTile* mode) {
    for (const char* event : {"opened", "used"}) Note(mode->Name(), event, true);
  });
  run.Report(first_figures_);
}

// In days since the start; null for what hasn't happened.
void SimulationReport::Note(const std::string& feature, const char* event, bool has_happened) {
  Json& day = features_[feature][event];
  if (has_happened && day.is_null()) day = std::round(run_.Played() / 86.4) / 1000;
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

Json SimulationReport::Line() {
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

  for (const HubTile* mode : HubTile::Shown()) {
    Note(mode->Name(), "opened", mode->IsOpen());
    Note(mode->Name(), "used", false);
  }
  for (const Growth& growth : kGrowth) {
    if (growth.after) {
      features_[growth.name]["after"] = growth.after;
    } else {
      Note(growth.name, "opened",
           game.playerInfo->swordsmanship_Level >= growth.level && game.weapon->Weapon_Type >= growth.tier);
    }
    Note(growth.name, "used", line.value(growth.figure, Json()) != first_figures_.value(growth.figure, Json()));
  }
  return line;
}

Json SimulationReport::Whole() {
  Json line = Line();
  line["features"] = features_;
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
