#pragma once
#include "backend/guild_rules.h"

// Guilds and players are named by their ids. What needs a guild of one's own is answered with 412 without one, and
// what needs an office in it with 403.
namespace backend {

// --- Reading ---

// {"guild"}: "guildName", "inDate", "masterNickname", "masterInDate", "memberCount", "level", and those keys of
// `ModifyGuild` that were set. Of the own guild also "changes" and, for its officers, how many "applicants" wait.
inline Request MyGuild() { return {"myGuild"}; }
inline Request GuildInfo(const std::string& guild) { return {"guildInfo", {{"guild", guild}}}; }
// {"guildInDate", "guild"}, or 404.
inline Request FindGuild(const std::string& name) { return {"findGuild", {{"name", name}}}; }
// {"rows"}: up to ten guilds with room, each as "guild" above, those nearest to this level first.
inline Request RandomGuilds(int level) { return {"randomGuilds", {{"level", level}}}; }
// {"goods"}: "totalGoods1Amount" and so on, and for a member "goods1UserList" and so on, of "nickname", "inDate",
// "totalAmount" and "updatedAt". No id is the own guild.
inline Request GuildGoods(const std::string& guild = {}) { return {"guildGoods", {{"guild", guild}}}; }
// {"rows"} of "nickname", "gamerInDate", "position" ("master", "viceMaster", "member") and "inDate", when he joined.
inline Request GuildMembers(const std::string& guild = {}) { return {"guildMembers", {{"guild", guild}}}; }

// {"rows"} of "inDate", "kind" (see guild_rules.h) and "guildName": what others have decided about the player, until
// `heard` names the last that he was told. "guild" is his own, whose "changes" count what its members see; without one
// "applies" tells whether an application still waits, and "appliedTo" with which guilds.
inline Request GuildNews(const std::string& heard = {}) { return {"guildNews", {{"heard", heard}}}; }

// --- Coming and going ---

// 400 for a name or text that can't be used, 409 when the name is taken, 412 in a guild.
inline Request CreateGuild(const std::string& name, const std::string& introduction, const std::string& notice,
                           bool immediate) {
  return {
      "createGuild",
      {{"name", name},
       {"keys", {{"Introduction", introduction}, {"Notification", notice}, {"_immediateRegistration", immediate}}}}};
}
// {"joined"}: at once, without approval. 403 "RejoinWait" or "GuildFull", 409 the second time, 412 in a guild.
inline Request ApplyToGuild(const std::string& guild) { return {"applyToGuild", {{"guild", guild}}}; }
// The master only as the last member, which ends the guild.
inline Request LeaveGuild() { return {"leaveGuild"}; }

// --- For the master and his two vice masters ---

inline Request Applicants() { return {"applicants"}; }  // {"rows"} of "nickname", "inDate"
inline Request Approve(const std::string& player) { return {"approve", {{"player", player}}}; }  // 409 when full
inline Request Reject(const std::string& player) { return {"reject", {{"player", player}}}; }
inline Request Expel(const std::string& player) { return {"expel", {{"player", player}}}; }  // one of a lower office

// --- For the master ---

inline Request NominateMaster(const std::string& player) { return {"nominateMaster", {{"player", player}}}; }
inline Request NominateVice(const std::string& player) { return {"nominateVice", {{"player", player}}}; }
inline Request ReleaseVice(const std::string& player) { return {"releaseVice", {{"player", player}}}; }
// Sets "Introduction", "Notification", "_immediateRegistration", "New_GuildBuff_Index",
// "New_GuildBuff_Time", "Add_Buff_Json" or "Add_Buff_EndTime". A member sets "Buy_Support" to true when he buys it.
inline Request ModifyGuild(Json keys) { return {"modifyGuild", {{"keys", std::move(keys)}}}; }
// Coins, dice or gemstones; 409 when there are too few.
inline Request UseGoods(guild::Slot slot, int64_t amount) { return {"useGoods", {{"slot", slot}, {"amount", amount}}}; }

// One of `guild::kPurchases`.
inline Request BuyForGuild(int64_t purchase) { return {"buyForGuild", {{"purchase", purchase}}}; }

// --- For every member ---

// Coins or gemstones, as many as his game can have earned, and EXP with the package that he buys for it.
inline Request ContributeGoods(guild::Slot slot, int64_t amount) {
  return {"contributeGoods", {{"slot", slot}, {"amount", amount}}};
}
// The end of a run, which also brings the guild EXP. 403 outside the opening hours, and for the raid and the war on a
// member's first day.
inline Request ContributeScore(const std::string& ranking, int64_t score) {
  return {"contributeScore", {{"ranking", ranking}, {"score", score}}};
}
// {"rows"} of "guildName", "guildInDate", "score" and "rank".
inline Request GuildRankingPage(const std::string& ranking, int limit = 50, int offset = 0) {
  return {"guildRankingPage", {{"ranking", ranking}, {"limit", limit}, {"offset", offset}}};
}
// The own guild's place among up to `gap` rows on each side; 404 without a score.
inline Request OwnGuildRank(const std::string& ranking, int gap = 0) {
  return {"ownGuildRank", {{"ranking", ranking}, {"gap", gap}}};
}

}  // namespace backend
