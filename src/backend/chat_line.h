#pragma once
#include "prelude.h"

// What the game and the service must agree on about a line of the chat: it is fields between "|||", of which the last
// three before the end are its title, its text and the window in which it stands.
namespace backend {

struct ChatFields {
  static constexpr std::string_view kBetween = "|||";
  // Those before the text. The title is the sender's job.
  enum Front { kHair, kEyes, kTop, kBottom, kWeapon, kRow, kPlayer, kLikes, kFloor, kRank, kTime, kTitle, kFronts };

  std::string Line() const;

  std::array<std::string_view, kFronts> front;
  std::string_view text, last;
};
// None where some are missing, or no numbers though the games need them. The text may hold the separator, so it is what
// the others leave.
std::optional<ChatFields> ChatFieldsOf(std::string_view line);

// The title of a line that the game itself has to say, in place of the sender's job.
constexpr std::string_view kChatNotice = "알림";
// Whether it is one of the known ones, in which "{0}" stands for an amount. Anybody can send a line with that title.
bool IsKnownNotice(std::string_view text, std::span<const std::string> known);

}  // namespace backend
