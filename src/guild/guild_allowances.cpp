#include "guild/guild_allowances.h"

#include "guild/guild_battle.h"
#include "guild/guild_state.h"
#include "modes/challenges/challenge_stage.h"
#include "server/game_clock.h"
#include "shell/game_manager.h"

const Allowance kGuildRaidEntry({.instant = [] { return &Game().Of<GuildState>().GuildRade_Enter_InitTime; },
                                 .refill = [] { Game().Of<GuildState>().Guild_Rade_Check = false; }});

const Allowance kGuildWarEntry({.instant = [] { return &Challenges().Guildwar_InitDate; },
                                .refill = [] { Challenges().Guildwar_EnterCheck = false; }});

const Allowance kGuildBattleEntry({.instant = [] { return &Game().Of<GuildBattle>().InitTime; },
                                   .refill = [] { Game().Of<GuildBattle>().CanEntry = true; }});
