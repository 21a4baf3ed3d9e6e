#pragma once
#include "engine/base/signal.h"

// What features have to say in the public chat.
struct ChatNotices {
  // Raised with a notice line. The chat follows it while its channel is connected; otherwise the line is dropped.
  engine::Signal<std::string> NoticeChat;
  engine::Signal<std::string /*id*/> Blocked;  // a player, whose lines go
};
