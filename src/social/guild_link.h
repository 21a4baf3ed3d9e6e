#pragma once
#include "engine/base/signal.h"

// Where the guild meets the chat and the profiles.

// Raised by the guild when the player has founded, joined, left or lost one. The chat then looks for its channel anew.
inline engine::Signal<> OwnGuildChanged;

// Applies to the guild that a profile shows, and tells the player how it went.
void Guild_Join(const std::string& guild_name);
bool IsOwnGuild(const std::string& guild_name);
