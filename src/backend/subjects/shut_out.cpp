// Players whom the operator has blocked, of whom nothing is deleted but all hidden until he lifts that; and how players
// are removed with all that is theirs.
#include "backend/subjects/accounts.h"
#include "backend/subjects/chat.h"
#include "backend/subjects/guilds.h"
#include "backend/subjects/invitations.h"
#include "backend/subjects/rankings.h"

namespace backend {
namespace {

std::string Called(Context& context, const std::string& player) {
  const std::string nickname = NicknameOf(context, player);
  return nickname.empty() ? player : nickname;
}

constexpr const char* kMayComeAgain = "with the invitation he can join anew, unless you make another: invite --new\n";

std::string Block(Context& context, Words& words) {
  if (words.Empty()) {
    std::string told;
    for (auto row = context.Run("SELECT nickname, player, since FROM shut_out JOIN players ON in_date = player "
                                "ORDER BY since");
         row; row.Next()) {
      told += row.Text(0) + "\t" + row.Text(1) + "\tsince " + row.Text(2) + "\n";
    }
    return told.empty() ? "nobody is blocked\n" : told;
  }
  const std::string player = NextPlayer(context, words), name = Called(context, player);
  if (context.Run("INSERT INTO shut_out VALUES ($1, $2) ON CONFLICT DO NOTHING", player, ToText(context.now)).changed ==
      0) {
    throw std::invalid_argument(name + " is blocked already");
  }
  context.Run("DELETE FROM tokens WHERE player = $1", player);
  ShutOutOfChat(context, player, true);
  HideScores(context, player, true);
  return name + " is signed out for good, and nobody reads his lines, his scores or his guild's words\n" +
         kMayComeAgain + FollowShutOut(context, player);
}

// Returns what the operator should know.
std::string RemovePlayer(Context& context, const std::string& player) {
  ShutOutOfChat(context, player, true);
  ForgetScores(context, player);
  std::string told = LeaveForGood(context, player);
  LeaveDevice(context, player, false);
  for (const auto& [_, subject] : Subjects()) {
    for (const char* sql : subject.of_player) context.Run(sql, player);
  }
  return told;
}

std::string Remove(Context& context, Words& words) {
  const std::string player = NextPlayer(context, words), name = Called(context, player);
  const std::string told = RemovePlayer(context, player);
  return name + " is removed, with all that was his\n" + told + kMayComeAgain;
}

// Who never took a name hasn't begun to play. A server removes one after the other, as players wait for that.
bool RemoveNameless(Context& context) {
  constexpr auto kTimeForAName = std::chrono::days(7);
  if (!context.options.shared) return false;
  const Query nameless = context.Run(
      "SELECT in_date FROM players WHERE nickname IS NULL AND in_date < $1 AND in_date NOT IN (SELECT player FROM "
      "shut_out) LIMIT 1",
      ToText(context.now - kTimeForAName));
  if (nameless) RemovePlayer(context, nameless.Text(0));
  return bool(nameless);
}

std::string Unblock(Context& context, Words& words) {
  const std::string player = NextPlayer(context, words), name = Called(context, player);
  if (context.Run("DELETE FROM shut_out WHERE player = $1", player).changed == 0) {
    throw std::invalid_argument(name + " isn't blocked");
  }
  ShutOutOfChat(context, player, false);
  HideScores(context, player, false);
  return name + " may play again\n";
}

const SubjectEntry kShutOut({
    .name = "shut out",
    .schema = {"CREATE TABLE shut_out (player TEXT PRIMARY KEY, since TEXT NOT NULL)"},
    .commands = {{"block", {"[PLAYER]"}, Block}, {"unblock", {"PLAYER"}, Unblock}, {"remove", {"PLAYER"}, Remove}},
    .of_player = {"DELETE FROM shut_out WHERE player = $1"},
    .portion = RemoveNameless,
});

}  // namespace
}  // namespace backend
