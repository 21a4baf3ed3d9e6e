#pragma once
#include "prelude.h"

// The lines of the event's characters.
class Event_ChatList {
 public:
  enum class ChatType { 공용, 복날의김첨지, 김첨지 };
  struct ChatData {
    ChatType Type{};
    std::string ChatContent;  // a key of the text table "김첨지대사"
  };

  // The speaker's own lines and the common ones, in the selected language.
  std::vector<std::string> Get_ChatDatas(ChatType speaker) const;

  std::vector<ChatData> ChatDatas;
};
