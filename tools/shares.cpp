// `./dev balance --shares`: what of his strength a player owes to each growth system, in powers of ten. A year is
// played once. At each of the times he loads his own rows again, each time without one system, and strikes at a boss
// and at the damage test's dummy. With `--days 0` a saved player is weighed as he is.
#include "battle/monsters/create_monster.h"
#include "battle/run/contents_manager.h"
#include "battle/stage/stage.h"
#include "battle/stage/stage_monster.h"
#include "engine/base/random.h"
#include "modes/dungeons/damage_test/damage_test.h"
#include "player/stats/calculate_manager.h"
#include "server/charts/curves.h"
#include "server/tables/table.h"
#include "shell/hooks.h"
#include "simulation_report.h"
#include "workbench.h"

using namespace engine;

namespace {

// Where a system's state is stored: in the columns that begin so and belong to none of the rows above.
constexpr std::string_view kNone;
struct Place {
  std::string_view system;
  TableName table;
  std::string_view column = {};
};
constexpr Place kPlaces[]{
    {"weapon", "Weapon", "weapon_Type"},
    {"weapon", "Weapon", "reinforce_Level"},
    {"weapon awakening", "Weapon"},
    {"weapon traits", "Specificity", "Specificity_Json"},
    {"weapon enhancement", "Specificity"},
    {"techniques", "PlayerInfo", "New_SwordType"},
    {"techniques", "PlayerInfo", "Property.Select_Sword"},
    {"elements", "PlayerInfo", "Property"},
    {"jobs", "PlayerInfo", "Job"},
    {"job skills", "Contents", "Contents_JobSkill"},
    {"manuals", "PlayerInfo", "Strong_Sword"},
    {"manuals", "PlayerInfo", "Fast_Sword"},
    {"manuals", "PlayerInfo", "Defence_Sword"},
    {"manuals", "PlayerInfo", "Basic_"},
    {"secret arts", "AwakeningSword"},
    {"manual traits", "SpecificSword"},
    {"passives", "PlayerInfo", "Passive"},
    {"collections", "PlayerInfo", "Collect"},
    {"level", "PlayerInfo", "swordsmanship_Level"},
    {"gold stats", "PlayerStat"},
    {"armour", "Contents", "Contents_Armor"},
    {"armour", "ArmorTranscendence"},
    {"abilities", "Ability", "ability_"},
    {"limit breaks", "Ability"},
    {"relics", "Relics", "Finds"},
    {"relics", "Relics", "NewFinds"},
    {"relics", "Corrosion", "Corrosion_Finds"},
    {"relics", "RelicsMaterial", "Item_List"},
    {"offerings", "RelicsMaterial"},
    {"novelties", "Novelties"},
    {"potential", "Potential"},
    {"statues", "Contents", "Statue"},
    {"soul bottles", "Relics", "Soulbowl"},
    {"soul bottles", "Relics", "ImprovedSoulbowl"},
    {"soul bottles", "Relics", "AwakenedSoulbowl"},
    {"soul bottles", "Corrosion", "CorrosionSoulbowl"},
    {"smelteries", "Relics"},
    {"runes", "Rune"},
    {"runes", "Corrosion"},
    {"gems", "MineRenewal"},
    {"polishing", "CrystalPave"},
    {"mercenary at his side", "Soldier", "Index"},
    {"mercenary at his side", "Soldier", "Soldier_SlotList"},
    {"mercenaries", "Soldier"},
    {"mercenary equipment", "SoldierEquipment"},
    {"mercenary promotion", "SoldierPromotion"},
    {"pets", "Pet"},
    {"arcana", "Arcana"},
    {"glyphs", "Artifact"},
    {"costumes", "Costume"},
    {"ladders", "ChallengeStage"},
    {"teacher's wisdom", "TeacherWisdom"},
    {"co-op raid", "AllRade"},
    {kNone, "PlayerInfo"},  // goods, mostly
    {kNone, "Stage"},
    {kNone, "Quest"},
};

// All else gives nothing, unless it holds a new system, which needs its row above.
std::string_view SystemOf(const Table& table, std::string_view column) {
  const auto place = std::ranges::find_if(
      kPlaces, [&](const Place& one) { return one.table == table.Id() && column.starts_with(one.column); });
  return place == std::end(kPlaces) ? "all else" : place->system;
}

// Of a column with an object, the members count as "column.member".
Json Without(std::string_view system, const Table& table, const Json& row, const std::string& inside = {}) {
  Json left = Json::object();
  for (const auto& [name, value] : row.items()) {
    if (SystemOf(table, inside + name) == system) continue;
    left[name] = inside.empty() && value.is_object() ? Without(system, table, value, name + ".") : value;
  }
  return left;
}

// His powers, in the order of their names. In the modes he has company, his secret arts, glyphs and cards, and is
// struck.
constexpr std::array kGains{"damage", "in_modes", "gold", "exp", "health"};
using Powers = std::array<double, kGains.size()>;
constexpr int kFrames = 30 * 60;

double MeasureInModes(ScriptedGame& run) {
  constexpr double kBlow = 0.025;  // of the planned hero's health, each second
  const int stage = run.game.Of<Stage>().current_Stage;
  DPS_Measurement& dummy = DPS_Measurement::Settings();
  dummy.PlayTime = 60;
  dummy.Monster_AttackDamage = curves::BlowOf(stage, kBlow);
  dummy.Monster_Armor = curves::ArmorAt(stage);
  dummy.Monster_MagicArmor = curves::MagicArmorAt(stage);
  run.GoTo("DPS_Measurement");
  SeedChance(1);  // so that only the systems differ
  run.Frames(kFrames);
  return Power(run.world.Find<ContentsManager>()->TotalDamage);
}

// Builds the main scene anew, with a boss that nothing ends, and lets him strike at it.
Powers Measure(ScriptedGame& run) {
  auto& stage = run.game.Of<Stage>();
  stage.current_Stage.Quiet(std::min(*stage.current_Stage, stage.MaxStage - 1));  // the last one has no boss
  run.GoTo("MainScene");
  SeedChance(1);
  CreateMonster& spawner = *run.world.Find<CreateMonster>();
  if (spawner.CurrentMonster) spawner.CurrentMonster->object().Hide();
  Boss_Monster& boss = spawner.object().NewChild<Boss_Monster>(
      {}, [&](Object& made, Boss_Monster&) { made.position = spawner.SpawnPoint; });
  spawner.CurrentMonster = &boss;
  boss.Health = boss.MaxHealth = curves::FromPower(400);
  run.Frames(kFrames);
  const double on_stage = Power(boss.MaxHealth - *boss.Health);
  const CalculateManager& stats = run.game.Of<CalculateManager>();
  return {on_stage, MeasureInModes(run), Power(stats.Get_Gold(curves::FromPower(20), false)),
          std::log10(stats.Get_Exp(1'000'000'000'000, false, false)), Power(stats.Get_HP())};
}

Json Weigh(ScriptedGame& run) {
  std::map<const Table*, Json> rows;
  std::set<std::string_view> systems;
  for (const auto& [id, table] : Table::All()) {
    Json& row = rows[table] = table->Write();
    for (const auto& [name, value] : row.items()) {
      Json object = Json::parse(TextOf(value), nullptr, false);
      if (object.is_object()) value = std::move(object);
      systems.insert(SystemOf(*table, name));
    }
  }
  systems.erase(kNone);

  const Powers all = Measure(run);
  Json shares{{"powers", std::lround(all[0])}, {"powers_in_modes", std::lround(all[1])}};
  const auto weigh = [&](std::string_view system) {
    const Powers left = Measure(run);
    for (size_t i = 0; i < kGains.size(); ++i) {
      shares["systems"][std::string(system)][kGains[i]] = std::round((all[i] - left[i]) * 100) / 100 + 0.0;
    }
  };
  CalculateManager& stats = run.game.Of<CalculateManager>();
  const CalculateManager slots = stats;
  for (const std::string_view system : systems) {
    const auto load = [&](bool without) {
      EndPlay();  // so that nothing but the slots follows
      for (const auto& [table, row] : rows) {
        if (const Json left = Without(system, *table, row); left != row) table->Read(without ? left : row);
      }
      BeginPlay();
    };
    load(true);
    SlotsAfterLoad::Run();
    weigh(system);
    load(false);
    stats = slots;
  }
  // The service keeps it, so it is in none of his rows.
  stats.VisitSlots([](std::string_view name, auto& slot) {
    if (name.starts_with("guild_")) slot = std::decay_t<decltype(slot)>();
  });
  weigh("guild");
  stats = slots;
  run.GoTo("MainScene");
  return shares;
}

void Print(const Json& shares) {
  std::cout << "powers of damage, damage in modes, gold, exp and health\n" << std::left << std::setw(24) << "system";
  for (const auto& [time, all] : shares.items()) {
    std::cout << std::setw(35) << Format("{0} (of {1})", time, all["powers"].get<int>());
  }
  for (const auto& [system, _] : shares.front()["systems"].items()) {
    std::cout << "\n" << std::setw(24) << system;
    for (const Json& all : shares) {
      for (const Json& powers : all["systems"][system]) std::cout << std::setw(7) << powers.get<double>();
    }
  }
  std::cout << "\n" << shares.dump() << std::endl;
}

}  // namespace

int Shares(const Arguments& arguments) {
  constexpr std::pair<const char*, int> kTimes[]{{"week", 7}, {"month", 30}, {"100 days", 100}, {"year", 365}};
  const StandOptions options = arguments.ForStand();
  ScriptedGame run(options, ScriptedGame::Pace::ThreeVisitsADay);
  Json shares;
  if (arguments.Number("days", 365) == 0) shares["now"] = Weigh(run);
  for (const auto& [time, days] : kTimes) {
    if (days > arguments.Number("days", 365)) break;
    run.PlayUntil(days * 86'400.0);
    shares[time] = Weigh(run);
    SeedChance(options.seed + days);
  }
  Print(shares);
  return 0;
}
