#pragma once
#include "backend/subject.h"

namespace backend {

// What lets a player in. It is asked before anything looks into the database, so a server has it in its memory.
struct Door {
  std::string key;                   // seals the tokens
  std::string invitation;            // for everybody who has it
  std::vector<std::string> for_one;  // hashes of those that bring one player to his next device
};
Door DoorOf(Context& context);

// A token that shows, also when it is too old, that this service has given it to the device with this account.
std::string NewToken(Context& context, const std::string& account);
// What such a token says of its account; empty for a forged one.
std::string SealedIn(const Door& door, const std::string& token);

bool IsInvited(const Door& door, const std::string& invitation);  // by what is for everybody

// Brings a player to the first device that signs in with his invitation. Returns whether this one has come so.
bool MoveInvited(Context& context, const std::string& account, const std::string& secret_hash);
// Refuses an account that is new here, unless somebody has invited it and there is room.
void CheckNewcomer(Context& context, const std::string& account);
// From now on, the tokens of a player's device don't bring it back. Where he has `moved` on, no invitation for
// everybody does either, or that device would begin anew with what it knows of his hero.
void LeaveDevice(Context& context, const std::string& player, bool moved);

constexpr int64_t kDiskOfPlayer = 8 << 20;  // bytes; what he may store, with all that a database adds to it
int64_t MostPlayers(Context& context);

}  // namespace backend
