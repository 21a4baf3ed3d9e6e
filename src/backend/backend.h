#pragma once
#include "backend/line.h"
#include "backend/recovery.h"
#include "backend/session.h"

namespace backend {

class Database;

// Read-only game data that all players share.
struct Chart {
  std::string name;
  int version = 1;             // by which a game knows whether it has the same rows
  std::function<Json()> rows;  // a list of objects
  std::string file_id = {};    // by which it is read; empty: made of name and version
};

// A table in which players keep rows.
struct PlayerTable {
  std::string name;
  bool open = false;                    // other players may read it
  int64_t bytes = 256 << 10;            // of a row's columns as JSON
  std::vector<std::string> shown = {};  // the only columns that they read then; empty: all
};

// Goods by the names that mail has for them.
struct MailItem {
  std::string item;
  int64_t count = 0;
};

// Goods that an operator may give, and the names under which players know them.
struct GoodsName {
  std::string item;  // as mail has it
  std::vector<std::string> known_as;
};

// A season ends every day, on Monday or on the first of a month, by the server's clock.
enum class Season { Endless, Day, Week, Month };

// Players in the order of a score; who reached the same score first stands above. At the end of a season its rewards
// are sent and its scores deleted.
struct Ranking {
  struct Reward {
    int last_rank = 0;
    MailItem item;
  };
  std::string id;
  std::string score;                    // the column that holds it
  std::vector<std::string> extra = {};  // columns that its rows show too
  Season season = Season::Endless;
  int end_hour = 0;                  // of the day on which a season ends
  std::string mail = {};             // the title of the rewards' mail
  std::vector<Reward> rewards = {};  // the best rank first
  bool of_guilds = false;            // ranks guilds, so the players' operations and seasons leave it alone
  int64_t most = std::numeric_limits<int64_t>::max();  // what its content can give at once; more is refused
  // An extra column with a number from 1 to `groups`, such as a team, by which the scores are also counted.
  std::string group = {};
  int groups = 0;
};

// The machine's date lies too far from the last one that the data knows.
struct DoubtedDate {
  Utc says, last;
  bool is_new;  // `last` is the day on which this version was made
  std::string InWords() const;
};

// "1.10.2" as numbers, by which versions compare; none for what isn't a version.
std::optional<std::vector<int>> VersionOf(std::string_view text);

struct Options {
  std::filesystem::path path;  // the service's file; ":memory:" keeps all in memory
  // The machine's clocks, which other threads ask too: its date, and how long it runs since `boot`. See `Calendar`.
  std::function<Utc()> now = DeviceTime;
  std::function<bool()> is_right = IsSetByNetwork;  // the date, for sure
  std::function<std::chrono::milliseconds()> uptime = Uptime;
  std::string boot = BootId();
  Utc built = {};  // when this version was made, which no right date precedes
  // By which days and seasons end: so far ahead of UTC. A player's own clock may change to summer time meanwhile.
  std::function<std::chrono::minutes()> clock = [] { return std::chrono::hours(9); };

  // --- What the game tells its service ---

  std::vector<Chart> charts = {};
  std::vector<Ranking> rankings = {};
  std::string latest_version = "1.0.0";  // this one; also the latest for players, until the operator sets another
  std::vector<PlayerTable> tables = {};  // none: every name is one of an open table
  std::vector<GoodsName> goods = {};     // for the operator's mail and coupons; none: any item by its stored name
  Json rules = Json::object();           // what else a subject needs of the game, under a name of its choice

  // --- How it is run ---

  // The operator's commands with which a service begins. Each is run once, so new ones go to the end.
  std::vector<std::vector<std::string>> opening = {};
  bool shared = false;         // it is a server's: other processes use the same data
  bool by_invitation = false;  // new players need one
  bool serves = true;          // else it is for a command, and leaves the tables as they are
  bool may_begin = true;       // a new game where there is no data
  std::function<std::unique_ptr<Database>(bool may_begin)> connect = {};  // to another database than the file
  int connections = 1;                                                    // how many of them may be open
  std::function<void(const std::string&)> report = {};                    // takes what a failed answer must not tell
  double time_out = 60;                                                   // the seconds after which a request fails
  std::chrono::minutes token_life = std::chrono::hours(24);
  std::chrono::days mail_life = std::chrono::days(30);
  std::chrono::days log_life = std::chrono::days(90);
};

// Who is let in.
struct Guest {
  std::string device;  // a mark of it; empty for one that has to sign in
  bool plays = false;  // else he is a newcomer, who needs an invitation: has no name yet, or was removed or blocked
  Utc since = {};      // when he was given his token
};

// The whole game service: it keeps every player's data and checks what a player may do. Its operations are those of
// the subjects (`subject.h`). Any thread may call it.
class Backend final : public Line {
 public:
  // Throws when the data can't be opened, as when another game uses the file.
  explicit Backend(Options options);
  ~Backend() override;
  Backend(const Backend&) = delete;

  // Carries out a request, as one transaction, for the player to whom `token` was given. Who joins a server may need an
  // `invitation`.
  Answer Handle(const Request& request, const std::string& token, const std::string& invitation = {});
  // Deletes what is too old to be kept. The start does so too.
  void Sweep();
  // Does a part of what takes long, such as paying everybody in a ranking. Returns whether there may be more.
  bool DoPortion();
  std::string Place();  // where the data lies
  // Hears what the operator has changed about who may come in, and whether players can save. A server does so every
  // second, as what follows asks no database.
  void Watch();
  bool IsHealthy() const;
  // Who comes with these; nothing for a stranger.
  std::optional<Guest> LetIn(const std::string& token, const std::string& invitation) const;
  // The first words to the operator: how players join, who reach it at this address, and what they may store. Only
  // where he has named the address, it takes the place of another one.
  std::string Open(const std::string& address, bool is_named);
  // " Rowan 2026-12-26T05:03:26.120000Z" for a log: who has this token. Empty where nobody can be found.
  std::string WhoHas(const std::string& token);

  // Runs a command of the operator, such as {"set", "serverStatus", "2"}, and returns what it tells. Throws
  // std::invalid_argument for a wrong one, which changes nothing.
  std::string Command(const std::vector<std::string>& words);
  static void CheckCommand(const std::string& name);  // throws std::invalid_argument where there is none
  static std::string Commands();                      // how they are written, one a line
  // Mail for the player with this id, or with none for every player there is.
  void SendMail(const std::string& player, const std::string& title, const std::vector<MailItem>& items);
  // The logs of this title, the oldest first: {"player", "inDate", "content"}.
  Json Logs(const std::string& title);

  // The machine's date, where it doesn't count until the player has said that it is right.
  std::optional<DoubtedDate> DateInDoubt() const;
  void TrustDate();
  bool DateWasAhead() const;  // and has been set right since the machine's start

  // For the game's own file, and the game's thread; see `recovery.h`.
  void KeepCopy();
  Json KeptRow(const std::string& player, const std::string& table);
  void RestoreRows(const std::string& player, const std::string& table, bool many = false);
  void TakeBack(const Account& account);
  // What was mended since this was last asked, which the player should know; mostly nothing.
  std::optional<Recovery> TakeRecovery();

  std::vector<Answer> Carry(std::span<const Request* const> requests, const std::string& token,
                            const std::function<bool()>& give_up) override;
  bool IsFar() const override { return false; }
  Utc Now() const override;
  double TimeOut() const override;

 private:
  class Service;
  std::unique_ptr<Service> service_;
};

}  // namespace backend
