#pragma once
#include "prelude.h"

#define BOOST_ASIO_DISABLE_CO_AWAIT
#include <boost/asio/ip/tcp.hpp>

#include "backend/backend.h"
#include "backend/database.h"
#include "service/server_process.h"

using Steady = std::chrono::steady_clock;
using Seconds = std::chrono::duration<double>;

constexpr int kTables = 9;     // of a save, as large as a late player's
constexpr int kTogether = 16;  // threads for what is done at full speed

// What the server has to know of the players' game.
backend::Options LoadedGame();

// One game, with a connection that stays open. Lighter than the game's own line, of which thousands wouldn't fit.
class Player {
 public:
  // Signs in, by an invitation where the server asks for one, and makes his rows.
  Player(int port, int number, std::string invitation);

  void Connect();  // anew
  backend::Answer Ask(const backend::Request& request);
  // Takes the answer without a look at it, which on one machine would cost the server's time.
  void Bother(const backend::Request& request);
  // Has the request sent on a connection of its own, from which he takes nothing.
  boost::asio::ip::tcp::socket AskDeaf(const backend::Request& request) const;

  backend::Request Save() const;
  void JoinChat(const std::string& channel);
  backend::Request Poll(size_t room) const;
  backend::Request Say() const;
  bool HasGuild() const { return rooms_.size() > kHall; }
  const std::string& Row(int table) const { return rows_[table]; }

  static constexpr size_t kSquare = 0, kHall = 1;  // the rooms of the public and of the guild's chat
  std::string token, id;

 private:
  struct Room {
    std::string channel;
    std::atomic<int64_t> heard = 0;  // the channel's number at his last poll
  };

  std::string PostOf(backend::Request request) const;
  std::string Reply(const backend::Request& request);  // empty when he has lost his patience
  std::string Exchange(const std::string& post);

  const int port_;
  const std::string invitation_;
  std::mutex mutex_;
  std::optional<boost::asio::ip::tcp::socket> socket_;
  std::vector<std::string> rows_;
  std::deque<Room> rooms_;
};
using Players = std::vector<std::unique_ptr<Player>>;

std::string TableName(int table);
// For filling the database, which may take long.
std::unique_ptr<backend::Database> Unhurried(const std::string& address);
Players SignIn(const ServerProcess& server, int count);
// What lets players in there.
std::string InvitationTo(const ServerProcess& server);
// Puts every second player into a guild, and fills one channel after the other. Each has heard of the others' coming,
// as if they had been there for a while.
void BringTogether(const Players& players, backend::Database& database);

// How long requests took that were due from some time on.
class Tally {
 public:
  explicit Tally(Steady::time_point from = Steady::now()) : from_(from) {}
  void Add(Steady::time_point begun, const backend::Answer& answer);
  // Returns the errors.
  int Print(const std::string& what);
  double Rate() const { return static_cast<double>(times_.size()) / Seconds(Steady::now() - from_).count(); }

 private:
  const Steady::time_point from_;
  std::mutex mutex_;
  std::vector<double> times_;
  std::map<std::string, int> errors_;  // by their code
};

long MostMemory(const ServerProcess& server);  // bytes that it has ever had
double MachineLoad();

// Calls `each` for 0, 1, … in this order, on several threads.
void Spread(int threads, size_t count, const std::function<void(size_t)>& each);

// Ordinary play for so many seconds: each player's game saves, writes logs, asks for what is new in the chat, the guild
// and the mail, looks at a ranking, and now and then says something.
void Play(const Players& players, double seconds, Tally& tally);
