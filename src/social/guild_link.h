#pragma once
#include "engine/base/signal.h"

// Where the guild meets the chat and the profiles.

// Raised by the guild when the player has founded, joined, left or lost one. The chat then looks for its channel anew.
inline engine::Signal<> OwnGuildChanged;

// How a profile applies to the guild that it shows; the action checks all and tells the player how it went. Until the
// guild has registered one, profiles have no such button.
//
//   const GuildApplication kFromProfiles(ApplyToGuildNamed);
struct GuildApplication {
  explicit GuildApplication(void (*action)(const std::string& guild_name)) { apply = action; }
  static inline void (*apply)(const std::string& guild_name) = nullptr;
};
