#include "backend/session.h"
#include "guild/membership/guild_buffs.h"
#include "modes/hub/mode_visits.h"
#include "progress/mission.h"
#include "server/game_clock.h"
#include "stand/late_player.h"

namespace {

// He has taken the first of today's online rewards.
const LateLines kGuild(LateTurn::Features, [](GameManager& game) {
  game.Of<Mission>().Guild_MyCoin = 9'400;
  game.Of<Mission>().Guild_Online_Time = 48;
  game.Of<Mission>().EveryDay_First_Online_Time = NextMidnight();
  std::fill_n(game.Of<Mission>().Guild_Online_Rewards_Received.begin(), 3, true);
  game.Of<ModeVisits>().GuildRade_UI = game.Of<ModeVisits>().GuildWar_UI = 1;
});

// He leads a guild of level 7 with this week's buffs, and is alone in it. A second late player of the same service
// finds its name taken, and is in none.
const LateRequests kOwnGuild(LateTurn::Features, [](backend::Session& session) {
  using namespace backend;
  using enum Guild_Add_Buff;
  const auto option = [](Guild_Add_Buff kind, int points) {
    return Add_Buff_srt{kind, Guild_Add_Buff_Data(kind, points)};
  };
  const std::vector options{option(골드획득량, 3), option(최종경험치획득량_플러스, 12),
                            option(찢어진비급서획득확률, 2)};
  const std::string end = Buff_Add_End_Time().ToText();
  session.Call(Transaction({CreateGuild("Dawn Blades", "We raid together every day.", "All to Kalia this week!", true),
                            ContributeGoods(guild::kExp, 13'400'000), ContributeGoods(guild::kCoins, 48'200),
                            ContributeGoods(guild::kGemstones, 712'500),
                            ModifyGuild({{"New_GuildBuff_Index", GuildBuff::길드레이드},
                                         {"New_GuildBuff_Time", end},
                                         {"Add_Buff_Json", ToJson(options).dump()},
                                         {"Add_Buff_EndTime", end}})}));
});

}  // namespace
