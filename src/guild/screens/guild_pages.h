#pragma once
#include "guild/screens/guild_widgets.h"

// The pages of the window "길드", each in a file of its own.

// Is told of each load of the guild, also while it is hidden. `members` may lack who couldn't be read.
struct GuildPage : engine::Component {
  virtual void Show(const LoadedGuild& guild, const LoadedMembers& members) = 0;
};

engine::Object* LobbyPage(engine::Ui& ui);
engine::Object* MembersPage(engine::Ui& ui);
engine::Object* ShopPage(engine::Ui& ui);

// What waits on a page, for the dots on the way there.
constexpr const char *kLobbyDot = "길드로비", *kApplicantsDot = "길드가입신청";

// For a player without a guild.
engine::Object* FindPage(engine::Ui& ui);
engine::Object* CreatePage(engine::Ui& ui);

constexpr engine::Box kGuildPage{.flow = engine::Flow::Column, .gap = 10, .fill = true};
