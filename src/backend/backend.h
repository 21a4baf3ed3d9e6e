#pragma once
#include "backend/session.h"

namespace backend {

// Read-only game data that all players share.
struct Chart {
  std::string name;
  int version = 1;             // a new one has the rows made again
  std::function<Json()> rows;  // a list of objects
  std::string file_id = {};    // by which it is read; empty: made of name and version
};

// Goods by the names that mail has for them.
struct MailItem {
  std::string item;
  int64_t count = 0;
};

// A season ends at midnight of the server's clock; then its rewards are sent and its scores deleted.
enum class Season { Endless, Day, Week, Month };

// Players in the order of a score; who reached the same score first stands above.
struct Ranking {
  struct Reward {
    int last_rank = 0;
    MailItem item;
  };
  std::string id;
  std::string score;                    // the column that holds it
  std::vector<std::string> extra = {};  // columns that its rows show too
  Season season = Season::Endless;
  std::string mail = {};             // the title of the rewards' mail
  std::vector<Reward> rewards = {};  // the best rank first
};

struct Options {
  std::filesystem::path path;     // the service's file; ":memory:" keeps all in memory
  std::function<Utc()> now = {};  // the current time, also asked by the worker thread; empty: the device's
  std::vector<Chart> charts = {};
  std::vector<Ranking> rankings = {};
  std::string latest_version = "1.0.0";
  double time_out = 60;  // the seconds after which a request fails
  std::chrono::minutes token_life = std::chrono::hours(24);
  std::chrono::days mail_life = std::chrono::days(30);
  std::chrono::days log_life = std::chrono::days(90);  // older game logs are deleted at the start
};

// The whole game service in the process: it keeps every player's rows in one file, checks what a player may do, and
// carries out one request at a time.
class Backend {
 public:
  // The code of an answer to a token that is unknown or too old.
  static constexpr std::string_view kBadToken = "BadToken";

  // Throws when another process uses the file.
  explicit Backend(Options options);
  ~Backend();
  Backend(const Backend&) = delete;

  // What the player should know about his data, such as that a damaged file was set aside; mostly empty.
  const std::string& Notice() const;
  Utc Now() const;
  double TimeOut() const;

  // Carries out a request for the player to whom `token` was given. `Session` does this for the game.
  Answer Handle(const Request& request, const std::string& token);

  // Does what would hold up a request for some milliseconds. A session's worker calls it when it has nothing to do.
  void TidyUp();

  // For the operator: settings stay in the file. "serverStatus": 2 is maintenance; "badClientDate": 1 refuses everyone.
  void Set(const std::string& setting, int value);
  // For the operator: mail for the player with this id, or for every player there is.
  void SendMail(const std::string& player, const std::string& title, const std::vector<MailItem>& items);
  void SendMailToAll(const std::string& title, const std::vector<MailItem>& items);
  // For the operator: the logs of this title, the oldest first: {"player", "inDate", "content"}.
  Json Logs(const std::string& title);

 private:
  class Service;
  std::unique_ptr<Service> service_;
};

}  // namespace backend
