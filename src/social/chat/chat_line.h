#pragma once
#include "engine/objects/time.h"
#include "player/costume/costume.h"
#include "player/job.h"

constexpr int kLongestChatLine = 100;  // letters

// A line of the chat, checked.
struct Chat_Struct {
  std::string NickName, Owner_InDate;  // these two and the time as the service has stamped them
  engine::ServerTime Time;
  Current_Costume costume;
  int Popularity = 0, TestTowerRanking = 0;
  std::optional<ChangeJob> job;  // none: it is a notice of the game
  std::string Context;
};

// A line travels as 14 fields between "|||": hair, eyes, top, bottom, weapon, the id of the row "PlayerInfo", the
// player's id, likes, tower floor, tower rank, time, job or "알림", the text, and the chat window.
std::string Add_Info_Message(const std::string& message, bool Is_Notice);
// From a row of the service; none where it doesn't parse.
std::optional<Chat_Struct> Set_Chat_Struct(const Json& row);

// Which of the nine borders a rank in the tower earns, the best first.
size_t RankingToSprite(int rank);
// How long ago that was: "just now", "6 min ago".
std::string SetLastLoginString(engine::ServerTime time);
