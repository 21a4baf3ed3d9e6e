#include "growth/passives/passive_nodes.h"
#include "player/player_info.h"
#include "player/stats/stat_shop.h"
#include "server/game_clock.h"
#include "server/tables/table.h"
#include "server/time_away.h"

namespace {

// The hero's level has no end. Nobody comes near this one, and sums with it still fit.
constexpr int kMostLevel = 1'000'000'000;

// Players from before there was a selection get the basic form of what they had learned.
Swordsmanship DefaultSword() {
  const int learned = std::to_underlying(*Game().Of<PlayerInfo>().Current_Swordsmanship);
  return static_cast<Swordsmanship>(BaseTechnique(learned));
}

// A list; once it was the JSON text of an object with 25 numbered members.
void ReadCollections(PlayerInfo& player, const Json& json) {
  const Json stored = ParseText(json);
  if (!stored.is_object()) return FromJson(stored, player.Collections_Index);
  for (int i = 0; i < 25; ++i) {
    const auto member = stored.find("Collections_Index_" + std::to_string(i + 1));
    player.Collections_Index[i] = member == stored.end() ? 0 : ReadWhole<int>(*member);
  }
}

std::vector<int> WritePassives(PlayerInfo& player) {
  std::vector<int> list;
  for (int i = 0; i < PlayerInfo::kPassives; ++i) list.push_back(player.Passive(i).Get());
  return list;
}

void ReadPassives(PlayerInfo& player, const Json& json) {
  std::vector<int> stored;
  FromJson(json, stored);
  for (const PassiveNode& node : PassiveNode::All()) {
    if (node.position < stored.size()) CheckRange(stored[node.position], 0, node.maxCount);
  }
  player.Load_Passive_Count(stored);
}

void AfterPlayerInfo(PlayerInfo& player, const Json& row) {
  // A row without it is older than the refund of the passives, which it gets once.
  if (!row.contains("Repayment")) player.Get_Passive_Point();
  // The minutes since the row was last written come on top of those that were not claimed then.
  const auto updated = row.find("updatedAt");
  const auto time = updated == row.end() ? std::nullopt : engine::ServerTime::Parse(TextOf(*updated));
  if (!time) return;
  engine::Property<double>& away = Game().Of<TimeAway>().unpaid;
  constexpr double kLeastOffered = 10;  // fewer don't add up
  away = (away >= kLeastOffered ? away.Get() : 0) + std::max(Now() - *time, 0.0) / 60;
}

int WriteMinutesAway(PlayerInfo&) { return static_cast<int>(Game().Of<TimeAway>().unpaid.Get()); }

void SetMinutesAway(int minutes) { Game().Of<TimeAway>().unpaid = minutes; }

const TableRules kPlayerInfoRules{"PlayerInfo",
                                  {.order = 203,
                                   .after = {"ChallengeStage"},
                                   .percent = 25,
                                   .open = {"swordsmanship_Level", "New_SwordType", "Job", "Property"}}};
const TableOf<PlayerInfo> kPlayerInfo("PlayerInfo", [](auto& table) {
  table.Column("gold", &PlayerInfo::gold)
      .AtLeast(0)
      .Column("platinum", &PlayerInfo::platinum)
      .AtLeast(0)
      .Column("spinel", &PlayerInfo::spinel)
      .AtLeast(0)
      .Column("coverStone", &PlayerInfo::coverStone)
      .AtLeast(0)
      .Column("soulStone", &PlayerInfo::SoulStone)
      .AtLeast(0)
      .Column("swordPaper", &PlayerInfo::SwordPaper)
      .AtLeast(0)
      .Column("abilityStone", &PlayerInfo::AbilityStone)
      .AtLeast(0)
      .Column("soliderMark", &PlayerInfo::SoliderMark)
      .AtLeast(0)
      .Column("accelerant", &PlayerInfo::Accelerant)
      .AtLeast(0)
      .Column("mysteryegg", &PlayerInfo::MysteriousEgg)
      .AtLeast(0)
      .Column("mineCrystal", &PlayerInfo::Mine_Crystal)
      .AtLeast(0)
      .Column("swordsmanship_Level", &PlayerInfo::swordsmanship_Level, 1)
      .Within(1, kMostLevel)
      .Column("New_SwordType", &PlayerInfo::Current_Swordsmanship, Swordsmanship::기본공격)
      .Column("Strong_Sword", &PlayerInfo::Strong_Sword)
      .Column("Fast_Sword", &PlayerInfo::Fast_Sword)
      .Column("Defence_Sword", &PlayerInfo::Defense_Sword)
      .Column("Basic_Damage_Sword", &PlayerInfo::Basic_Sword_Damage)
      .Column("Basic_Speed_Sword", &PlayerInfo::Basic_Sword_Speed)
      .Column("Fast_Sword_Damage", &PlayerInfo::Fast_Sword_Damage)
      .Column("Job", &PlayerInfo::Current_Job, ChangeJob::방랑자)
      .Column("JobPoint", &PlayerInfo::Job_Point)
      .AtLeast(0)
      .Column("JobSkillInit", &PlayerInfo::Job_Init_Ticket)
      .AtLeast(0)
      .Column("JobDamage", &PlayerInfo::Job_Damage)
      .AtLeast(0)
      .template Column<NumberText>("Exp", &PlayerInfo::exp)
      .Custom(
          "Collect", [](auto& player) { return player.Collections_Index; }, ReadCollections,
          [](auto& player) { player.Collections_Index = {}; })
      .AtLeast(0)
      .Custom("Passive", WritePassives, ReadPassives, [](auto& player) { player.Load_Passive_Count(); })
      .AtLeast(0)
      .Custom(
          "Repayment", [](auto&) { return true; }, [](auto&, const Json&) {}, [](auto&) {})
      .Object("Property",
              [](auto& property) {
                property.Column("Select_Sword", &PlayerInfo::SelectSword, DefaultSword)
                    .Column("Fire", &PlayerInfo::FireExp)
                    .AtLeast(0)
                    .Column("Water", &PlayerInfo::WaterExp)
                    .AtLeast(0)
                    .Column("Earth", &PlayerInfo::EarthExp)
                    .AtLeast(0)
                    .Column("Wind", &PlayerInfo::WindExp)
                    .AtLeast(0);
              })
      .Column("Ether", &PlayerInfo::Ether)
      .AtLeast(0)
      .Custom(
          "OfflineMinutes", WriteMinutesAway, [](auto&, const Json& json) { SetMinutesAway(ReadWhole<int>(json)); },
          [](auto&) { SetMinutesAway(0); })
      .Within(0, TimeAway::kMostMinutes)
      .AfterRead(AfterPlayerInfo);
});

const TableRules kPlayerStatRules{"PlayerStat",
                                  {.order = 202,
                                   .after = {"ChallengeStage"},
                                   .percent = 20,
                                   .open = {"StatDamage", "SoulDamage", "FinalSoulDamage"}}};
const TableOf<PlayerStat> kPlayerStat("PlayerStat", [](TableOf<PlayerStat>& table) {
  constexpr std::pair<const char*, engine::Property<int> PlayerStat::*> kLevels[] = {
      {"damage", &PlayerStat::damage_Level},
      {"critical_Rate", &PlayerStat::critical_Rate_Level},
      {"critical_Damage", &PlayerStat::critical_Damage_Level},
      {"Hp", &PlayerStat::Hp_Level},
      {"Armor", &PlayerStat::Armor_Level},
      {"StatDamage", &PlayerStat::StatDamage_Level},
      {"SoulDamage", &PlayerStat::SoulDamage_Level},
      {"FinalSoulDamage", &PlayerStat::Final_SoulDamage_Level},
      {"FinalStatDamageUp", &PlayerStat::Final_statDamage_Up_Level},
      {"FinalCriDamageUp", &PlayerStat::Final_Critical_Dmg_Up_Level},
      {"FinalHPUp", &PlayerStat::Final_Final_HP_UP_Level},
  };
  for (const auto& [name, level] : kLevels) {
    table.Column(name, level).Within(0, std::ranges::find(StatShop(), level, &StatShopRow::level)->most);
  }
});

}  // namespace
