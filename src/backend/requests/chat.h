#pragma once
#include "backend/request.h"

namespace backend {

// The groups of channels: those that all players share, and that of the player's guild.
inline constexpr const char* kPublicChat = "신규채널";
inline constexpr const char* kGuildChat = "길드채널";
constexpr int kChannelHasRoomBelow = 190;  // players; the last ten places are for those who were on their way

inline constexpr const char* kChatOff = "ChatOff";  // the code of an answer while the operator has switched it off

inline Request ChatStatus() { return {"chatStatus"}; }  // {"chatServerStatus": {"chatServer": "y"}}, or "n"
// {"rows"} of "inDate" (the channel's id) and "joinedUserCount". 412 for the guild's group without a guild.
inline Request ChatChannels(const std::string& group) { return {"chatChannels", {{"group", group}}}; }
// The last 20 lines, as `ChatPoll` gives them. 403 without a nickname and for another guild's channel, 409 when full.
inline Request ChatJoin(const std::string& channel) { return {"chatJoin", {{"channel", channel}}}; }
inline Request ChatLeave(const std::string& channel) { return {"chatLeave", {{"channel", channel}}}; }
// 400 above 1,000 bytes, 403 for who isn't in the channel, 429 after five lines in ten seconds, 409 after five notices.
inline Request ChatSend(const std::string& channel, const std::string& message) {
  return {"chatSend", {{"channel", channel}, {"message", message}}};
}
// {"number", "rows"}: the channel's running number, and what came after `after`, the oldest first: "nickname",
// "gamerInDate", "sentAt" and "message", which is empty where he has joined. A row without a nickname tells that the
// operator has blocked him. 403 for who is out: he hasn't polled for 40 to 60 seconds, or has left the guild.
inline Request ChatPoll(const std::string& channel, int64_t after) {
  return {"chatPoll", {{"channel", channel}, {"after", after}}};
}

// Whose lines the player doesn't get, by their ids. 400 for himself and beyond 100, 404 for who isn't there.
inline Request Block(const std::string& player) { return {"block", {{"player", player}}}; }
inline Request Unblock(const std::string& player) { return {"unblock", {{"player", player}}}; }
inline Request BlockList() { return {"blockList"}; }  // {"rows"} of "nickname", "gamerInDate"

}  // namespace backend
