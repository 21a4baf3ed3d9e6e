#include "guild/guild_battle.h"
#include "guild/guild_state.h"
#include "modes/challenges/challenge_stage.h"
#include "progress/mission.h"
#include "server/game_clock.h"
#include "server/tables/daily.h"
#include "server/tables/table.h"

namespace {

const TableOf<GuildState> kGuild({"Contents", 3}, [](TableOf<GuildState>& table) {
  table.Column<DayEnd>("Guild_ET_InitTime", &GuildState::GuildRade_Enter_InitTime, Now)
      .Column("Guild_Rejoin_Time", &GuildState::Guild_Rejoin_Time, [] { return Now().AddDays(-1); })
      .Column("Guild_Rade_Check", &GuildState::Guild_Rade_Check);
});

const TableOf<ChallengeStage> kWar({"ChallengeStage", 1}, [](TableOf<ChallengeStage>& table) {
  table.Column<DayEnd>("GuildWar_InitTime", &ChallengeStage::Guildwar_InitDate, Now)
      .Column("GuildWar_Check", &ChallengeStage::Guildwar_EnterCheck);
});

const TableRules kGuildMissionRules{"Guild_Mission", {.order = 302, .after = {"PlayerInfo"}, .percent = 36}};
const TableOf<Mission> kGuildMission("Guild_Mission", [](TableOf<Mission>& table) {
  table.Column<DayEnd>("EveryDay_First_Online_Time", &Mission::EveryDay_First_Online_Time, Now)
      .Column("Online_Time_Updated", &Mission::Online_Time_Updated)
      .Column("Guild_Online_Time", &Mission::Guild_Online_Time)
      .AtLeast(0)
      .Column("Guild_MyCoin", &Mission::Guild_MyCoin)
      .AtLeast(0)
      .Column<FullLength<OxList>>("Guild_Online_Rewards_Received", &Mission::Guild_Online_Rewards_Received,
                                  std::vector<bool>(Mission::Guild_Online_Rewards_Count));
});

const TableRules kGuildBattleRules{"GuildBattle", {.order = 707, .open = {"Def"}}};
const TableOf<GuildBattle> kGuildBattle("GuildBattle", [](TableOf<GuildBattle>& table) {
  table.Column<JsonText>("Atk", &GuildBattle::AttackSettingNames)
      .Column<JsonText>("Def", &GuildBattle::DefenseSettingNames)
      .Column("Entry", &GuildBattle::CanEntry)
      .Column<DayEnd>("InitTime", &GuildBattle::InitTime, [] { return Now().AddDays(-2); });
});

}  // namespace
