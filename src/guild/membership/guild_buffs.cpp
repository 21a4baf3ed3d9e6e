#include "guild/membership/guild_buffs.h"

#include "engine/base/random.h"
#include "guild/guild_state.h"
#include "modes/hub/hub_tile.h"
#include "player/stats/calculate_manager.h"
#include "server/game_clock.h"
#include "shell/game_manager.h"
#include "shell/texts_of.h"

using namespace engine;
using backend::guild::kEachPoint;

namespace {

// By GuildBuff, from 1.
constexpr struct {
  int CalculateManager::* slot;
  int value;
  const char* picture;
} kMainBuffs[]{{&CalculateManager::guild_Coin_Plus_Percent, backend::guild::kCoinBuff, "guild/coin"},
               {&CalculateManager::guild_Rade_Plus_Percent, 30, "🐲"},
               {&CalculateManager::guild_War_Plus, 50, "🚩"},
               {&CalculateManager::guild_Exp_Plus, 600, "📈"}};
static_assert(std::size(kMainBuffs) == backend::guild::kMainBuffs);

}  // namespace

void GuildBuff_Apply(const Info_Guild* guild) {
  GuildState& state = Game().Of<GuildState>();
  CalculateManager& stats = Game().Of<CalculateManager>();
  state.GuildBuff_Index = guild ? guild->GuildBuff_Index : 0;
  state.Guild_Add_buff_List = guild ? guild->options : std::vector<Add_Buff_srt>();
  stats.guild_Exp = guild ? Guild_Level_Benefits_EXP(guild->Level) : 0;
  for (int index = 1; const auto& buff : kMainBuffs)
    stats.*buff.slot = state.GuildBuff_Index == index++ ? buff.value : 0;
  stats.Guild_Add_Buff_Setting(state.Guild_Add_buff_List);
}

MainBuff GuildBuff_Func(int Index) {
  if (Index < 1 || Index > std::ssize(kMainBuffs)) return {"-", 0, "💤"};
  const auto& buff = kMainBuffs[Index - 1];
  return {TextsOf{LocalTableType::길드공지사항}(Format("길드버프_종류_{0}", Index - 1), buff.value), buff.value,
          buff.picture};
}

bool HasGuildBuff(GuildBuff buff) { return Game().Of<GuildState>().GuildBuff_Index == std::to_underlying(buff); }

float Guild_Add_Buff_Data(Guild_Add_Buff Type, int Step) {
  const auto kind = static_cast<size_t>(Type);
  return kind < std::size(kEachPoint) ? kEachPoint[kind] * static_cast<float>(Step) : 0;
}

int PointsOf(const Add_Buff_srt& option) {
  constexpr double kRounding = 1e-3;  // 7 × 0.3 is a little more than 2.1
  const double each = Guild_Add_Buff_Data(option.guild_Add_Buff, 1);
  return each > 0 ? Truncate<int>(std::ceil(option.vlaue / each - kRounding)) : 0;
}

std::vector<Add_Buff_srt> RollGuildOptions(int points) {
  using backend::guild::kOptions;
  std::vector<Add_Buff_srt> options;
  for (int left = points - kOptions; options.size() < kOptions;) {
    const int more = options.size() + 1 < kOptions ? Chance("guild buffs").Range(0, left + 1) : left;
    left -= more;
    const auto kind = static_cast<Guild_Add_Buff>(Chance("guild buffs").Range(1, backend::guild::kOptionKinds + 1));
    options.push_back({kind, Guild_Add_Buff_Data(kind, 1 + more)});
  }
  return options;
}

ServerTime Buff_Add_End_Time() { return (IsMondayMorning() ? Now().Date() : NextMonday()).AddHours(9); }
