#include "load/hostile.h"

#include <openssl/ssl.h>
#include <sys/prctl.h>
#include <sys/resource.h>
#include <sys/wait.h>

#include <boost/asio/write.hpp>

#include "backend/description.h"
#include "backend/remote.h"
#include "backend/requests/guilds.h"
#include "backend/secrets.h"
#include "backend/wire.h"
#include "host/postgres.h"
#include "load/crowd.h"
#include "service/scratch_postgres.h"
#include "service/server_process.h"

using namespace backend;
using namespace std::chrono_literals;

namespace asio = boost::asio;

namespace {

constexpr int kPlayers = 1000;
constexpr int kAccounts = 48;                                        // of one who was invited
constexpr int64_t kScores = 10'000, kGuilds = 1'000, kFighters = 8;  // in each guild
constexpr int64_t kRaidOfFirstWeek = 102;                            // the slot of those scores
constexpr int64_t kLadder = 1'000'000;                               // scores in a ranking without an end
constexpr size_t kDeafConnections = 30;                              // of each account
constexpr int kFirstAccount = 1'000'000;
constexpr double kBeforeThem = 3;  // seconds

// --- What they send ---

// Reads the same row again and again, and changes something, so that the answer is kept.
Request ManyTimes(const Player& player, int times) {
  std::vector<Request> parts(times, ReadOwnRows(TableName(0), 1));
  parts.push_back(Update(TableName(1), player.Row(1), {{"n", 1}}));
  return Transaction(std::move(parts));
}

struct Attack {
  const char* name;
  std::function<void(Player&)> prepare;
  std::function<void(Player&)> act;  // again and again
};

// As large as the game's largest.
Chart LargestChart() {
  return {"bosses", 1, [] {
            constexpr int kStages = 8400;
            Json rows = Json::array();
            for (int stage = 1; stage <= kStages; ++stage) {
              const std::string power(stage / 40, '0');
              rows.push_back({{"hp", std::to_string(1000 + stage) + power}, {"gold", std::to_string(stage) + power}});
            }
            return rows;
          }};
}

// Takes nothing of what comes, on ever new connections.
void StayDeaf(const Player& player, const Request& request) {
  thread_local std::deque<asio::ip::tcp::socket> deaf;
  deaf.push_back(player.AskDeaf(request));
  if (deaf.size() > kDeafConnections) deaf.pop_front();
  std::this_thread::sleep_for(100ms);
}

std::string PostOf(const std::string& headers, const std::string& body, size_t promised = 0) {
  return "POST /v1/requests HTTP/1.1\r\nConnection: close\r\n" + headers +
         "Content-Length: " + std::to_string(std::max(promised, body.size())) + "\r\n\r\n" + body;
}

// Without an invitation: whatever may cost the server something.
std::vector<std::string> Uninvited() {
  return {PostOf("Authorization: Bearer " + std::string(80, 'a') + "\r\n", std::string(100'000, '['), 900'000),
          "GET /health HTTP/1.1\r\nConnection: close\r\n\r\n", "POST /v1"};
}

std::string Questions(int count) {
  std::string all;
  for (; count > 0; --count) wire::Append(all, R"({"operation":"serverStatus","body":{}})");
  return all;
}

// As much as a post may hold, packed: once in questions, and once in values.
std::vector<std::string> Packed(const std::string& headers) {
  std::string values;
  for (int i = 0; i < 500'000; ++i) wire::Append(values, "0");
  std::vector<std::string> posts;
  for (const std::string& body : {Questions(20'000), R"([{"operation":"serverStatus","body":{"a":)" + values + "}}]"}) {
    posts.push_back(PostOf(headers + "Content-Encoding: gzip\r\n", wire::Gzip(body)));
  }
  return posts;
}

// With it, but before a sign-in: much, and as little as a newcomer's post.
std::vector<std::string> Unsigned(const std::string& invitation) {
  const std::string invited = "Invitation: " + invitation + "\r\n";
  std::vector<std::string> posts = Packed(invited);
  posts.push_back(PostOf(invited, Questions(20)));
  return posts;
}

// Sends each on a connection of its own, and may wait for the replies.
void Knock(int port, const std::vector<std::string>& messages, bool waits) {
  asio::io_context io;
  std::deque<asio::ip::tcp::socket> open;
  for (const std::string& bytes : messages) {
    boost::system::error_code failed;
    open.emplace_back(io).connect({asio::ip::address_v4::loopback(), static_cast<uint16_t>(port)}, failed);
    asio::write(open.back(), asio::buffer(bytes), failed);
  }
  std::array<char, 4096> reply;
  for (asio::ip::tcp::socket& socket : open) {
    for (boost::system::error_code end; waits && !end;) socket.read_some(asio::buffer(reply), end);
  }
}

std::vector<Attack> Attacks(int port, const std::string& invitation) {
  const auto fill = [](Json columns) {
    return [columns = std::move(columns)](Player& player) {
      player.Ask(Delete(TableName(0), player.Row(0)));
      player.Ask(Insert(TableName(0), columns));
    };
  };
  const auto large = fill({{"text", std::string(250'000, 'a')}});
  return {{"strangers", {}, [port, all = Uninvited()](Player&) { Knock(port, all, false); }},
          {"rows of small values", fill({{"values", Json::array_t(7'900, Json::object())}}),
           [](Player& player) {
             Request request = ManyTimes(player, 4);
             request.id = "again";
             player.Bother(request);
           }},
          {"answers of 1 MB, kept", large, [](Player& player) { player.Bother(ManyTimes(player, 4)); }},
          {"answers that nobody takes",
           [fill](Player& player) {
             std::string text;
             while (text.size() < 250'000) text += RandomText();
             fill({{"text", text}})(player);
           },
           [](Player& player) { StayDeaf(player, Transaction(std::vector(4, ReadOwnRows(TableName(0), 1)))); }},
          {"a chart that nobody takes", {}, [](Player& player) { StayDeaf(player, ChartRows("bosses.1")); }},
          {"posts before the sign-in", {}, [port, all = Unsigned(invitation)](Player&) { Knock(port, all, true); }},
          {"posts that take long to read",
           {},
           [port](Player& player) {
             thread_local const std::vector<std::string> posts =
                 Packed("Authorization: Bearer " + player.token + "\r\n");
             Knock(port, posts, true);
           }},
          {"logs of 64 KB",
           {},
           [](Player& player) { player.Bother(Transaction(std::vector(15, Log("log", std::string(64'000, 'a'))))); }},
          {"transactions of 200 parts",
           {},
           [](Player& player) { player.Bother(Transaction(std::vector(200, Log("log", 0)))); }},
          {"wide places in a ranking",
           [team = Json::array_t(300, Json::object())](Player& player) {
             player.Ask(PostScore("tower", TableName(2), player.Row(2), {{"Floor", 9'000'000}, {"Team", team}}));
           },
           [](Player& player) { player.Bother(RankingPage("tower", 500)); }},
          {"the last places of a ranking",
           {},
           [](Player& player) { player.Bother(RankingPage("ladder", 50, kLadder - 100)); }},
          {"guilds to join", {}, [](Player& player) { player.Bother(RandomGuilds(7)); }}};
}

// --- The machine ---

void Certify(const std::filesystem::path& folder) {
  Process making({{"/usr/bin/openssl", "req", "-x509", "-newkey", "rsa:3072", "-nodes", "-subj", "/CN=test", "-addext",
                   "subjectAltName=IP:127.0.0.1", "-out", folder / "certificate.pem", "-keyout", folder / "key.pem"},
                  folder / "openssl.log"});
  if (making.End(0) != 0) throw std::runtime_error("openssl failed: " + making.Output());
}

// Where a server keeps its data.
struct Store {
  const char* name;
  std::vector<std::string> words;  // by which the server finds it
  std::function<std::unique_ptr<Database>()> connect;
  const char* tidy_up;  // SQL for after much has been written
  std::function<int64_t(Database&)> size;
};

Store InPostgres(const std::string& address) {
  return {"PostgreSQL",
          {"--database", address},
          [=] { return Unhurried(address); },
          "VACUUM ANALYZE",
          [](Database& database) { return database.Run("SELECT pg_database_size(current_database())").Number(0); }};
}

Store InAFile(const std::filesystem::path& folder) {
  const std::filesystem::path file = folder / "service.db";
  return {"the simple file",
          {"--data", folder},
          [=] { return OpenFile(file, true); },
          "ANALYZE",
          [=](Database&) { return static_cast<int64_t>(std::filesystem::file_size(file)); }};
}

// A game that has been played by many for years. In the week that is to end, each guild has fought.
void FillData(const Store& store) {
  // Makes the tables.
  Backend({.rankings = LoadedGame().rankings, .shared = true, .connect = [&](bool) { return store.connect(); }});
  const std::unique_ptr<Database> database = store.connect();
  database->Script("BEGIN; CREATE TABLE numbers_to (n BIGINT)");
  database->Run(
      "INSERT INTO numbers_to WITH RECURSIVE numbers(n) AS (SELECT 0 UNION ALL SELECT n + 1 FROM numbers "
      "WHERE n < $1) SELECT n FROM numbers",
      kScores - 1);
  database->Script(
      "INSERT INTO players (in_date, account, secret_hash, look) SELECT 'p' || n, 'p' || n, '', 'look ' || n FROM "
      "numbers_to");
  database->Script("INSERT INTO scores SELECT 'tower', 'p' || n, 1 + n % 5000, '', '{}' FROM numbers_to");
  for (int64_t part = 0; part < kLadder / kScores; ++part) {
    database->Run("INSERT INTO scores SELECT 'ladder', 'p' || n || ' ' || $1, 1 + n % 5000, '', '{}' FROM numbers_to",
                  part);
  }
  database->Run(
      "INSERT INTO guilds (in_date, name, level, capacity, extra) SELECT '2026-01-01T00:00:' || "
      "substr((100 + n / 1000) || '', 2) || '.' || substr((1000 + n % 1000) || '', 2) || 'Z', "
      "'G' || n, 1 + n % 15, 10 + n % 11, '{}' FROM numbers_to WHERE n < $1",
      kGuilds);
  database->Script("INSERT INTO guild_members SELECT 'p' || row_number() OVER (), in_date, 2, '' FROM guilds");
  database->Run("INSERT INTO guild_goods SELECT in_date, $1, level, '' FROM guilds", kRaidOfFirstWeek);
  database->Run(
      "INSERT INTO guild_shares SELECT guild, player || ' and ' || n, $1, 1, '' FROM guild_members, numbers_to "
      "WHERE n < $2",
      kRaidOfFirstWeek, kFighters);
  database->Script("DROP TABLE numbers_to; COMMIT");
  database->Script(store.tidy_up);
}

// --- Ways that need more than requests ---

// Does the strangers' work until this object ends. They would have machines of their own, so it is a process of its own
// that takes only what the players and the server leave of the cores.
class Elsewhere {
 public:
  explicit Elsewhere(const std::function<void()>& work) : id_(fork()) {
    constexpr int kLeaveToOthers = 10;
    if (id_ < 0) throw std::runtime_error("can't start a process");
    if (id_ > 0) return;
    prctl(PR_SET_PDEATHSIG, SIGKILL);
    setpriority(PRIO_PROCESS, 0, getpriority(PRIO_PROCESS, 0) + kLeaveToOthers);
    work();
    _exit(EXIT_SUCCESS);
  }
  ~Elsewhere() {
    kill(id_, SIGKILL);
    waitpid(id_, nullptr, 0);
  }
  Elsewhere(const Elsewhere&) = delete;

 private:
  const pid_t id_;
};

// Begins to speak TLS, and leaves it at that.
class HalfOpen {
 public:
  explicit HalfOpen(int port) : port_(port) {
    const std::unique_ptr<SSL_CTX, decltype(&SSL_CTX_free)> context(SSL_CTX_new(TLS_client_method()), SSL_CTX_free);
    const std::unique_ptr<SSL, decltype(&SSL_free)> ssl(SSL_new(context.get()), SSL_free);
    BIO* out = BIO_new(BIO_s_mem());
    SSL_set_bio(ssl.get(), BIO_new(BIO_s_mem()), out);
    SSL_connect(ssl.get());
    char* bytes = nullptr;
    const long size = BIO_get_mem_data(out, &bytes);
    hello_.assign(bytes, size);
  }

  void Begin() {
    constexpr size_t kOpen = 256;
    if (open_.size() == kOpen) open_.pop_front();
    asio::ip::tcp::socket& socket = open_.emplace_back(io_);
    boost::system::error_code failed;
    socket.connect({asio::ip::address_v4::loopback(), static_cast<uint16_t>(port_)}, failed);
    asio::write(socket, asio::buffer(hello_), failed);
  }

 private:
  const int port_;
  std::string hello_;
  asio::io_context io_;
  std::deque<asio::ip::tcp::socket> open_;
};

// A new player's first question.
void Come(Remote::Options to, Tally& tally) {
  std::this_thread::sleep_for(200ms);
  const auto begun = Steady::now();
  Remote line(std::move(to));
  const Request request = ServerStatus();
  const std::vector<Answer> answers = line.Carry(std::array{&request}, "", [] { return false; });
  tally.Add(begun, answers.empty() ? Answer{503, "Unavailable"} : answers.front());
}

void NewPlayerBesideHalfOpenHandshakes(const ServerProcess& server, const std::string& authority, int seconds) {
  constexpr int kStrangers = 12;
  const std::string invitation = InvitationTo(server);
  for (const bool attacked : {false, true}) {
    std::vector<std::jthread> strangers;
    for (int i = 0; attacked && i < kStrangers; ++i) {
      strangers.emplace_back([&](std::stop_token stop) {
        for (HalfOpen own(server.port); !stop.stop_requested(); std::this_thread::sleep_for(2ms)) own.Begin();
      });
    }
    Tally tally;
    for (const auto end = Steady::now() + std::chrono::seconds(seconds); Steady::now() < end;) {
      Come({.address = server.address, .invitation = invitation, .authorities = {authority}}, tally);
    }
    tally.Print(attacked ? "  beside half-open handshakes" : "a new player, by TLS");
  }
}

int Besiege(const Store& store, const std::filesystem::path& folder, int seconds) {
  std::printf("--- Strangers, with %s ---\n", store.name);
  FillData(store);
  const std::unique_ptr<Database> database = store.connect();
  std::vector<std::string> words{"--game", folder / "game.json", "--address", "https://play.example.org"};
  words.insert(words.end(), store.words.begin(), store.words.end());
  ServerProcess server(folder, words);
  const std::string first = InvitationTo(server);

  const Players players = SignIn(server, kPlayers);
  BringTogether(players, *database);
  Players guests, removed;
  std::vector<std::string> removal{"remove"};
  for (int i = 0; i < kAccounts; ++i) {
    guests.push_back(std::make_unique<Player>(server.port, kFirstAccount + i, first));
    removed.push_back(std::make_unique<Player>(server.port, kFirstAccount + kAccounts + i, first));
    removal.push_back(removed.back()->id);
  }
  server.Command(removal);
  server.Command({"invite", "--new"});
  const std::string invitation = InvitationTo(server);
  const std::vector<Attack> attacks = Attacks(server.port, invitation);
  // It knows them all again, as one that has run for a while does.
  const auto start_server = [&] {
    server.Start();
    for (const Players* all : std::initializer_list<const Players*>{&players, &guests}) {
      Spread(kTogether, all->size(), [&](size_t i) {
        (*all)[i]->Connect();
        (*all)[i]->Ask(CheckToken());
      });
    }
  };
  int errors = 0;
  const auto play = [&](const std::string& beside, std::span<const Attack> together, const Players& by) {
    const int64_t before = store.size(*database);
    // They find the play under way, or a server and players that have just begun would seem slow because of them.
    const auto they_come = Steady::now() + std::chrono::duration_cast<Steady::duration>(Seconds(kBeforeThem));
    Tally tally(they_come), joining(they_come);
    {
      std::optional<Elsewhere> elsewhere;
      const auto attack_together = [&] {
        Spread(kAccounts, kAccounts, [&](size_t i) {
          std::this_thread::sleep_until(they_come);
          const Attack& attack = together[i % together.size()];
          if (attack.prepare) attack.prepare(*by[i]);
          for (;;) {
            try {
              attack.act(*by[i]);
            } catch (const std::exception&) {
              std::this_thread::sleep_for(10ms);  // nobody can connect
            }
          }
        });
      };
      if (!together.empty()) elsewhere.emplace(attack_together);
      {
        const std::jthread newcomers([&](std::stop_token stop) {
          while (!stop.stop_requested()) Come({.address = server.address, .invitation = invitation}, joining);
        });
        Play(players, kBeforeThem + seconds, tally);
      }
      errors += tally.Print(beside) + joining.Print("  newcomers");
      if (!server.process->Runs()) throw std::runtime_error("the server has ended: " + server.process->Output());
      std::printf("%-28s %7ld MB more on the disk, %ld MB of memory\n", "", (store.size(*database) - before) >> 20,
                  MostMemory(server) >> 20);
      // Or the next way would meet a server that still has to do with this one.
      server.process->End(SIGKILL);
    }
    start_server();
  };
  play("1000 players by themselves", {}, guests);
  for (const Attack& attack : attacks) play(attack.name, std::span(&attack, 1), guests);
  play("all of that together", attacks, guests);
  play("the same by who was removed", attacks, removed);
  {
    removal = {"remove"};
    for (const auto& guest : guests) removal.push_back(guest->id);
    const std::jthread operation([&] {
      std::this_thread::sleep_for(Seconds(kBeforeThem + seconds / 3.0));
      const auto begun = Steady::now();
      server.Command(removal);
      std::printf("%-28s %7.1f s\n", "to remove them took", Seconds(Steady::now() - begun).count());
    });
    play("removed while they attack", attacks, guests);
  }

  // All seasons end while the operator sends mail to everybody.
  server.process->End(SIGKILL);
  database->Run("UPDATE seasons SET end_at = $1",
                ToText(DeviceTime() + std::chrono::seconds(static_cast<int>(kBeforeThem) + (seconds / 3))));
  start_server();
  const std::jthread mail([&] {
    const auto begun = Steady::now();
    server.Command({"mail", "--all", "Thanks", "gold=1"});
    std::printf("%-28s %7.1f s\n", "mail to a million took", Seconds(Steady::now() - begun).count());
  });
  play("all seasons end, mail to all", {}, guests);
  return errors;
}

}  // namespace

int Hostile(int seconds) {
  const engine::TemporaryFolder folder;
  Certify(folder.path);
  Options game = LoadedGame();
  game.rankings.push_back({.id = "ladder", .score = "Floor"});
  game.charts = {LargestChart()};
  WriteDescription(game, folder.path / "game.json");
  ScratchPostgres postgres;  // doesn't wait for the disk, which others use too
  const int errors = Besiege(InPostgres(postgres.NewPlace()), folder.path, seconds) +
                     Besiege(InAFile(folder.path / "data"), folder.path, seconds);
  const ServerProcess open(folder.path, {"--game", folder.path / "game.json", "--data", folder.path / "data",
                                         "--address", "https://play.example.org", "--certificate",
                                         folder.path / "certificate.pem", "--key", folder.path / "key.pem"});
  NewPlayerBesideHalfOpenHandshakes(open, folder.path / "certificate.pem", seconds);
  return errors;
}
