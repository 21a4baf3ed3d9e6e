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
  // Signs in and makes his rows. The server takes him to be at `sender`; each number has an address of its own.
  Player(int port, int number, int sender);
  Player(int port, int number) : Player(port, number, number) {}

  void Connect();  // anew
  backend::Answer Ask(const backend::Request& request);
  // Takes the answer without a look at it, which on one machine would cost the server's time.
  void Bother(const backend::Request& request);
  // Has the request sent on a connection of its own, from which he takes nothing.
  boost::asio::ip::tcp::socket AskDeaf(const backend::Request& request) const;

  backend::Request Save() const;
  void JoinChat(const std::string& channel);
  backend::Request Poll() const;
  backend::Request Say() const;
  const std::string& Row(int table) const { return rows_[table]; }

  std::string token, id;

 private:
  std::string PostOf(backend::Request request) const;
  std::string Reply(const backend::Request& request);  // empty when he has lost his patience

  const int port_;
  const std::string address_;
  std::mutex mutex_;
  std::optional<boost::asio::ip::tcp::socket> socket_;
  std::vector<std::string> rows_;
  std::string channel_;
  std::atomic<int64_t> heard_ = 0;  // the channel's number at his last poll
};
using Players = std::vector<std::unique_ptr<Player>>;

std::string TableName(int table);
// For filling the database, which may take long.
std::unique_ptr<backend::Database> Unhurried(const std::string& address);
Players SignIn(int port, int count);
// Fills channel after channel. Each has heard of the others' coming, as if they had been there for a while.
void FillChat(const Players& players, const std::string& database);

// How long requests took.
class Tally {
 public:
  void Add(Steady::time_point begun, const backend::Answer& answer);
  // Returns the errors.
  int Print(const std::string& what);
  double Rate() const { return static_cast<double>(times_.size()) / Seconds(Steady::now() - begun_).count(); }

 private:
  const Steady::time_point begun_ = Steady::now();
  std::mutex mutex_;
  std::vector<double> times_;
  int errors_ = 0;
};

long MostMemory(const ServerProcess& server);  // bytes that it has ever had
double MachineLoad();

// Calls `each` for 0, 1, … in this order, on several threads.
void Spread(int threads, size_t count, const std::function<void(size_t)>& each);

// Ordinary play for so many seconds: each player saves, writes a log, polls the chat, looks at a ranking, and now and
// then says something.
void Play(const Players& players, double seconds, Tally& tally);
