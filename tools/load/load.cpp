// ./dev load: plays game-like traffic against a server with PostgreSQL, both of its own and on this machine.
#define BOOST_ASIO_DISABLE_CO_AWAIT
#include <sys/resource.h>

#include <boost/asio/ip/tcp.hpp>
#include <boost/beast/core/flat_buffer.hpp>
#include <boost/beast/http.hpp>

#include "backend/description.h"
#include "backend/requests/chat.h"
#include "backend/secrets.h"
#include "backend/subject.h"
#include "backend/wire.h"
#include "host/postgres.h"
#include "service/scratch_postgres.h"
#include "service/server_process.h"

using namespace backend;

namespace {

namespace asio = boost::asio;
namespace http = boost::beast::http;
using Steady = std::chrono::steady_clock;
using Seconds = std::chrono::duration<double>;

constexpr int kTables = 9, kColumns = 20;  // of a save, as large as a late player's
constexpr int kSavers = 16;                // who save without a pause
constexpr int kScores = 100'000;
constexpr int kInAChannel = 150;

std::string TableName(int table) { return "Table" + std::to_string(table); }

Json Columns() {
  thread_local std::minstd_rand random(std::random_device{}());
  Json::object_t columns;
  columns.reserve(kColumns);
  for (int i = 0; i < kColumns; ++i) columns.emplace_back("Column_" + std::to_string(i), std::to_string(random()));
  return columns;
}

// One game, with a connection that stays open. Lighter than the game's own line, of which thousands wouldn't fit.
class Player {
 public:
  Player(asio::io_context& io, int port, int number)
      : socket_(io), address_(asio::ip::address_v4((10u << 24) + number).to_string()) {
    socket_.connect({asio::ip::address_v4::loopback(), static_cast<uint16_t>(port)});
    socket_.set_option(asio::ip::tcp::no_delay(true));
    const Json welcome = Ask({"signIn", {{"id", std::to_string(number)}, {"secret", RandomText()}}}).body;
    token = welcome.at("token");
    id = welcome.at("inDate");
    Ask(SetNickname("P" + std::to_string(number)));
    std::vector<Request> inserts;
    for (int table = 0; table < kTables; ++table) inserts.push_back(Insert(TableName(table), Columns()));
    for (const Json& row : Ask(Transaction(inserts)).body.at("Responses")) rows_.push_back(row.at("inDate"));
  }

  Request Save() const {
    std::vector<Request> updates;
    for (int table = 0; table < kTables; ++table) updates.push_back(Update(TableName(table), rows_[table], Columns()));
    return Transaction(std::move(updates));
  }

  void JoinChat(const std::string& channel) {
    channel_ = channel;
    heard_ = Ask(ChatJoin(channel)).body.at("number");
  }
  Request Poll() const { return ChatPoll(channel_, heard_); }
  Request Say() const { return ChatSend(channel_, "Does anybody know where the cover stones come from?"); }

  Answer Ask(Request request) try {
    request.id = RandomText().substr(0, 24);
    http::request<http::string_body> post(http::verb::post, std::string(wire::kPath), 11);
    wire::Append(post.body(), wire::Write(request));
    if (post.body().size() >= wire::kWorthPacking) {
      post.body() = wire::Gzip(post.body());
      post.set(http::field::content_encoding, "gzip");
    }
    post.set(http::field::authorization, "Bearer " + token);
    post.set("X-Forwarded-For", address_);  // each has an address of his own, as behind a proxy
    post.prepare_payload();
    const std::lock_guard lock(mutex_);
    http::write(socket_, post);
    boost::beast::flat_buffer buffer;
    http::response<http::string_body> reply;
    http::read(socket_, buffer, reply);
    Answer answer = wire::ReadAnswers(reply.body()).value().front();
    if (request.operation == "chatPoll" && answer.Success()) heard_ = answer.body.at("number");
    return answer;
  } catch (const std::exception& error) {
    return {503, "Unreachable", error.what()};
  }

  std::string token, id;

 private:
  std::mutex mutex_;
  asio::ip::tcp::socket socket_;
  const std::string address_;
  std::vector<std::string> rows_;
  std::string channel_;
  std::atomic<int64_t> heard_ = 0;  // the channel's number at his last poll
};
using Players = std::vector<std::unique_ptr<Player>>;

// How long requests took.
class Tally {
 public:
  void Add(Steady::time_point begun, const Answer& answer) {
    const double milliseconds = Seconds(Steady::now() - begun).count() * 1000;
    const std::lock_guard lock(mutex_);
    times_.push_back(milliseconds);
    errors_ += !answer.Success();
  }
  // Returns the errors.
  int Print(const char* what) {
    std::ranges::sort(times_);
    std::printf("%-28s %7.0f a second, median %6.2f ms, 99 %% within %7.2f ms, %d errors\n", what, Rate(),
                times_.at(times_.size() / 2), times_.at(times_.size() * 99 / 100), errors_);
    return errors_;
  }
  double Rate() const { return static_cast<double>(times_.size()) / Seconds(Steady::now() - begun_).count(); }

 private:
  const Steady::time_point begun_ = Steady::now();
  std::mutex mutex_;
  std::vector<double> times_;
  int errors_ = 0;
};

// Calls `each` for 0, 1, … in this order, on several threads.
void Spread(int threads, size_t count, const std::function<void(size_t)>& each) {
  std::atomic<size_t> next = 0;
  std::vector<std::jthread> all;
  for (int i = 0; i < threads; ++i) {
    all.emplace_back([&] {
      for (size_t own = next++; own < count; own = next++) each(own);
    });
  }
}

// Fills channel after channel. Each has heard of the others' coming, as if they had been there for a while.
void FillChat(const Players& players, const std::string& address) {
  const std::unique_ptr<Database> database = host::ConnectToPostgres(address);
  const size_t channels = (players.size() + kInAChannel - 1) / kInAChannel;
  database->Run("INSERT INTO chat_channels SELECT 'c' || n, '', 0 FROM generate_series(1, $1) AS n",
                static_cast<int64_t>(channels));
  Spread(kSavers, players.size(), [&](size_t i) { players[i]->JoinChat("c" + std::to_string(1 + i % channels)); });
  database->Script("ANALYZE");  // as the database does by itself within a minute
  Spread(kSavers, players.size(), [&](size_t i) { players[i]->Ask(players[i]->Poll()); });
  // A poll renews its player's place every 20 s, and real players don't all come at once.
  constexpr int kRenewal = 20;
  const Utc now = std::chrono::floor<std::chrono::milliseconds>(std::chrono::system_clock::now());
  for (int ago = 0; ago < kRenewal; ++ago) {
    database->Run("UPDATE chat_members SET seen_at = $1 WHERE abs(hashtext(player)) % $2 = $3",
                  ToText(now - std::chrono::seconds(ago)), kRenewal, ago);
  }
}

// Each player saves, writes a log, polls the chat, and now and then says something.
int Crowd(const Players& players, double seconds) {
  const struct {
    double every;  // seconds
    Request (*make)(const Player&);
  } habits[] = {
      {60, [](const Player& player) { return player.Save(); }},
      {30, [](const Player&) { return Log("황금동굴입장", {{"티켓개수", 3}, {"보상전골드", "123456789012"}}); }},
      {5, [](const Player& player) { return player.Poll(); }},
      {1800, [](const Player& player) { return player.Say(); }}};
  struct Event {
    double at;
    Player* player;
    Request (*make)(const Player&);
  };
  std::vector<Event> events;
  std::mt19937 random(1);
  for (const auto& player : players) {
    for (const auto& [every, make] : habits) {
      for (double at = std::uniform_real_distribution(0.0, every)(random); at < seconds; at += every) {
        events.push_back({at, player.get(), make});
      }
    }
  }
  std::ranges::sort(events, {}, &Event::at);
  Tally tally;
  const Steady::time_point begun = Steady::now();
  Spread(128, events.size(), [&](size_t i) {
    // Counted from when it was due, so that a server that falls behind can't hide it.
    const auto due = begun + std::chrono::duration_cast<Steady::duration>(Seconds(events[i].at));
    Request request = events[i].make(*events[i].player);
    std::this_thread::sleep_until(due);
    tally.Add(due, events[i].player->Ask(std::move(request)));
  });
  return tally.Print((std::to_string(players.size()) + " players").c_str());
}

// Passes statements on, and writes them down as pgbench takes them, with their values as its variables.
class Recorder final : public Database {
 public:
  struct Notes {
    std::string script;
    std::vector<std::string> variables;
  };
  static constexpr std::string_view kRequestId = "the id";

  Recorder(std::unique_ptr<Database> real, Notes& notes) : real_(std::move(real)), notes_(notes) {}
  void Script(const std::string& sql) override { real_->Script(sql); }
  void Begin(Turn turn) override { real_->Begin(turn); }
  void Commit() override { real_->Commit(); }
  void RollBack() noexcept override { real_->RollBack(); }
  int64_t NextNumber(int64_t least) override { return real_->NextNumber(least); }

 private:
  Query Execute(const char* sql, std::span<const Value> values) override {
    std::string line = sql;
    for (size_t place = values.size(); place > 0; --place) {
      const Value& value = values[place - 1];
      const std::string text =
          value.index() == 0 ? std::to_string(std::get<0>(value)) : std::string(std::get<1>(value));
      const std::string name = text == kRequestId ? "id" : "v" + std::to_string(notes_.variables.size());
      notes_.variables.push_back("-D" + name + "=" + text);
      const std::string mark = "$" + std::to_string(place);
      for (size_t at = 0; (at = line.find(mark)) != std::string::npos;) line.replace(at, mark.size(), ":" + name);
    }
    notes_.script += line + ";\n";
    return real_->RunWith(sql, values);
  }

  const std::unique_ptr<Database> real_;
  Notes& notes_;
};

// The saves a second of the database alone, with the statements that the service runs for these players.
double BareSaves(const Players& players, const std::string& address, const std::filesystem::path& folder, int seconds) {
  Recorder::Notes notes;
  Backend service({.connect = [&] { return std::make_unique<Recorder>(host::ConnectToPostgres(address), notes); }});
  service.Handle(ServerStatus(), "");
  notes = {"\\set id random(1, 1000000000000000000)\nBEGIN ISOLATION LEVEL SERIALIZABLE;\n"};
  for (int i = 0; i < kSavers; ++i) {
    Request save = players[i]->Save();
    save.id = Recorder::kRequestId;
    notes.script += "\\if :client_id = " + std::to_string(i) + "\n";
    service.Handle(save, players[i]->token);
    notes.script += "\\endif\n";
  }
  std::ofstream(folder / "save.sql") << notes.script << "COMMIT;\n";
  std::vector<std::string> words{ScratchPostgres::Program("pgbench"), "--no-vacuum", "--protocol=prepared",
                                 "--max-tries=100"};
  words.insert(words.end(),
               {"-c", std::to_string(kSavers), "-j", std::to_string(kSavers), "-T", std::to_string(seconds)});
  words.insert(words.end(), notes.variables.begin(), notes.variables.end());
  words.insert(words.end(), {"-f", folder / "save.sql", address});
  Process pgbench({words, folder / "pgbench.log"});
  if (pgbench.End(0) != 0) throw std::runtime_error("pgbench failed: " + pgbench.Output());
  const std::string told = pgbench.Output();
  return std::stod(told.substr(told.find("tps = ") + std::strlen("tps = ")));
}

// Each of the players in turn, so that nobody asks more than a stranger may.
int Saves(const Players& players, int seconds, double bare) {
  Tally tally;
  const auto end = Steady::now() + std::chrono::seconds(seconds);
  Spread(kSavers, kSavers, [&](size_t first) {
    for (size_t i = first; Steady::now() < end; i += kSavers) {
      Player& player = *players[i % players.size()];
      Request save = player.Save();
      const Steady::time_point begun = Steady::now();
      tally.Add(begun, player.Ask(std::move(save)));
    }
  });
  const double rate = tally.Rate();
  const int errors = tally.Print("saves without a pause");
  std::printf("%-28s %7.0f a second, so the server reaches %.0f %%\n", "the same by pgbench", bare, 100 * rate / bare);
  return errors;
}

// Of the last place, below all others.
int OwnRanks(Player& player, const std::string& address) {
  const std::unique_ptr<Database> database = host::ConnectToPostgres(address);
  database->Run("INSERT INTO scores SELECT 'tower', 'p' || n, 1 + n % 5000, '', '{}' FROM generate_series(2, $1) AS n",
                kScores);
  database->Run("INSERT INTO scores VALUES ('tower', $1, 0, '', '{}')", player.id);
  const Backend counts_them({.connect = [&] { return host::ConnectToPostgres(address); }});
  database->Script("VACUUM ANALYZE scores");  // as the database does by itself within a minute
  Tally tally;
  for (int i = 0; i < 200; ++i) {
    const Steady::time_point begun = Steady::now();
    tally.Add(begun, player.Ask(OwnRank("tower", 50)));
  }
  return tally.Print("own rank among 100,000");
}

std::string LineOf(const std::filesystem::path& path, std::string_view beginning) {
  std::ifstream file(path);
  std::string line;
  while (std::getline(file, line) && !line.starts_with(beginning)) {
  }
  return line.substr(std::min(line.size(), beginning.size()));
}

int Run(Words words) {
  const int64_t count =
      std::clamp<int64_t>(Words::Number(words.Option("--players").value_or("10000")), kSavers, 25'000);
  const int64_t seconds = std::clamp<int64_t>(Words::Number(words.Option("--seconds").value_or("30")), 5, 3600);
  if (!words.Empty()) throw std::invalid_argument("usage: ./dev load [--players N] [--seconds N]");
  rlimit files{};
  getrlimit(RLIMIT_NOFILE, &files);
  files.rlim_cur = files.rlim_max;
  setrlimit(RLIMIT_NOFILE, &files);

  const engine::TemporaryFolder folder;
  Options game{.rankings = {{.id = "tower", .score = "Floor"}}};
  for (int table = 0; table < kTables; ++table) game.tables.push_back({TableName(table)});
  WriteDescription(game, folder.path / "game.json");
  ScratchPostgres postgres(true);
  const std::string address = postgres.NewPlace();
  ServerProcess server(folder.path, {"--game", folder.path / "game.json", "--database", address, "--behind-proxy"});

  asio::io_context io;
  Players players(count);
  Spread(kSavers, players.size(),
         [&](size_t i) { players[i] = std::make_unique<Player>(io, server.port, static_cast<int>(i)); });
  FillChat(players, address);
  int errors = Crowd(players, static_cast<double>(seconds));
  const std::string status = "/proc/" + std::to_string(server.process->Id()) + "/status";
  std::printf("%-28s %7ld MB at the most\n", "the server's memory", std::stol(LineOf(status, "VmHWM:")) / 1024);
  const int part = static_cast<int>(std::min<int64_t>(seconds / 3, 10));
  errors += Saves(players, part, BareSaves(players, address, folder.path, part));
  errors += OwnRanks(*players.front(), address);
  std::printf("%-28s %7.1f on %u cores\n", "the machine's load", std::stod(LineOf("/proc/loadavg", "")),
              std::thread::hardware_concurrency());
  return errors == 0 ? 0 : 1;
}

}  // namespace

int main(int count, char** texts) {
  try {
    return Run(Words(std::vector<std::string>(texts + 1, texts + count)));
  } catch (const std::exception& error) {
    std::cerr << error.what() << '\n';
    return 2;
  }
}
