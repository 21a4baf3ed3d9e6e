#pragma once
#include "backend/subject.h"

namespace backend {

// A player's place in his guild.
struct Membership {
  enum Office { kMember, kViceMaster, kMaster };
  explicit operator bool() const { return !guild.empty(); }

  std::string guild;  // its id; empty for a player in none
  Office office = kMember;
  Utc since = {};
};
Membership MembershipOf(Context& context, const std::string& player);
// Empty for a player in no guild.
std::string GuildNameOf(Context& context, const std::string& player);

// The membership of the player who asks. The first refuses with 412 without one, the second with 403 below that office.
Membership AsMember(Context& context);
Membership InOffice(Context& context, Membership::Office least);
// The id of the guild that a request names, or of the own one where it names none.
std::string GuildAskedFor(Context& context, const Input& input);
// When the operator blocks a player, his applications end, and another member follows him as master: first one who
// still plays, then by office and time. Returns what the operator should know.
std::string FollowShutOut(Context& context, const std::string& player);
// Refuses with 403 unless the player buys the guild's support package by the same transaction. Within the process there
// is nobody from whom he could take it.
void RequireSupport(Context& context);
// The option points that the guild has bought.
int BoughtPoints(Context& context, const std::string& guild);
void SetBoughtPoints(Context& context, const std::string& guild, int points);
// Lets the members' games load the guild anew.
void NoteGuildChange(Context& context, const std::string& guild);
// Of a guild that ends, and of a member who goes; what he has given stays with the guild. Both are still paid for a
// week that has ended.
void ForgetGoods(Context& context, const std::string& guild);
void ForgetShares(Context& context, const std::string& guild, const std::string& player);
// Keeps a guild's level and capacity in step with its EXP.
void NoteGuildExp(Context& context, const std::string& guild, int64_t exp);

}  // namespace backend
