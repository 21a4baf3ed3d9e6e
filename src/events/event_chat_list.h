#pragma once
#include "prelude.h"

// The lines of the event's characters.
class Event_ChatList {
 public:
  enum class ChatType { 공용, 복날의김첨지, 김첨지 };
  struct ChatData {
    ChatType Type{};
    std::string ChatContent;
  };

  std::vector<ChatData> ChatDatas;
};
