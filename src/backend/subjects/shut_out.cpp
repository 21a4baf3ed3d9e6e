// Players whom the operator has blocked, of whom nothing is deleted but all hidden until he lifts that.
#include "backend/subjects/accounts.h"
#include "backend/subjects/chat.h"
#include "backend/subjects/guilds.h"
#include "backend/subjects/invitations.h"
#include "backend/subjects/rankings.h"

namespace backend {
namespace {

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
  if (context.Run("INSERT INTO shut_out VALUES ($1, $2) ON CONFLICT DO NOTHING", player, LastLetIn(context, player))
          .changed == 0) {
    throw std::invalid_argument(name + " is blocked already");
  }
  context.Run("DELETE FROM tokens WHERE player = $1", player);
  ShutOutOfChat(context, player, true);
  HideScores(context, player, true);
  return name + " is signed out for good, and nobody reads his lines, his scores or his guild's words\n" +
         kMayComeAgain + FollowShutOut(context, player);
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
    .commands = {{"block", {"[PLAYER]"}, Block}, {"unblock", {"PLAYER"}, Unblock}},
    .of_player = {"DELETE FROM shut_out WHERE player = $1"},
});

}  // namespace
}  // namespace backend
