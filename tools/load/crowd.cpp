#include "load/crowd.h"

#include <poll.h>

#include <boost/asio/write.hpp>
// These call what the standard library has deprecated.
#pragma clang diagnostic push
#pragma clang diagnostic ignored "-Wdeprecated-declarations"
#include <boost/beast/core/flat_buffer.hpp>
#include <boost/beast/http.hpp>
#pragma clang diagnostic pop

#include "backend/requests/chat.h"
#include "backend/requests/guilds.h"
#include "backend/secrets.h"
#include "backend/subject.h"
#include "backend/wire.h"
#include "host/postgres.h"

using namespace backend;

namespace asio = boost::asio;
namespace http = boost::beast::http;

namespace {

constexpr int kColumns = 20;
constexpr int kInAChannel = 150;
constexpr int kPatience = 10'000;  // milliseconds

Json Columns() {
  thread_local std::minstd_rand random(std::random_device{}());
  Json::object_t columns;
  columns.reserve(kColumns);
  for (int i = 0; i < kColumns; ++i) columns.emplace_back("Column_" + std::to_string(i), std::to_string(random()));
  return columns;
}

// The rest of the first line that begins so.
std::string LineOf(const std::filesystem::path& path, std::string_view beginning) {
  std::ifstream file(path);
  std::string line;
  while (std::getline(file, line) && !line.starts_with(beginning)) {
  }
  return line.substr(std::min(line.size(), beginning.size()));
}

asio::ip::tcp::socket NewSocket(int port) {
  static asio::io_context io;
  asio::ip::tcp::socket socket(io);
  socket.connect({asio::ip::address_v4::loopback(), static_cast<uint16_t>(port)});
  socket.set_option(asio::ip::tcp::no_delay(true));
  return socket;
}

}  // namespace

std::string TableName(int table) { return "Table" + std::to_string(table); }

std::unique_ptr<Database> Unhurried(const std::string& address) {
  std::unique_ptr<Database> database = host::ConnectToPostgres(address);
  database->Script("SET statement_timeout = 0");
  return database;
}

Options LoadedGame() {
  Options game{.rankings = {{.id = "tower",
                             .score = "Floor",
                             .extra = {"Team"},
                             .season = Season::Day,
                             .mail = "the tower's reward",
                             .rewards = {{10, {"spinel", 100}}, {std::numeric_limits<int>::max(), {"spinel", 10}}}},
                            {.id = "raid",
                             .score = guild::ScoreOf(guild::kRaid),
                             .season = Season::Week,
                             .mail = "the raid's reward",
                             .rewards = {{std::numeric_limits<int>::max(), {"spinel", 10}}},
                             .of_guilds = true}}};
  for (int table = 0; table < kTables; ++table) game.tables.push_back({TableName(table)});
  return game;
}

Player::Player(int port, int number, std::string invitation) : port_(port), invitation_(std::move(invitation)) {
  Connect();
  const Json welcome = Ask({"signIn", {{"id", std::to_string(number)}, {"secret", RandomText()}}}).body;
  token = welcome.at("token");
  id = welcome.at("inDate");
  token = Ask(SetNickname("P" + std::to_string(number))).body.at("token");
  std::vector<Request> inserts;
  for (int table = 0; table < kTables; ++table) inserts.push_back(Insert(TableName(table), Columns()));
  for (const Json& row : Ask(Transaction(inserts)).body.at("Responses")) rows_.push_back(row.at("inDate"));
}

void Player::Connect() {
  const std::lock_guard lock(mutex_);
  socket_.emplace(NewSocket(port_));
}

Request Player::Save() const {
  std::vector<Request> updates;
  for (int table = 0; table < kTables; ++table) updates.push_back(Update(TableName(table), rows_[table], Columns()));
  return Transaction(std::move(updates));
}

void Player::JoinChat(const std::string& channel) {
  rooms_.emplace_back(channel);
  Ask(ChatJoin(channel));
}
Request Player::Poll(size_t room) const { return ChatPoll(rooms_.at(room).channel, rooms_.at(room).heard); }
Request Player::Say() const {
  return ChatSend(rooms_.at(kSquare).channel, "Does anybody know where the cover stones come from?");
}

std::string Player::PostOf(Request request) const {
  if (request.id.empty()) request.id = RandomText().substr(0, 24);
  http::request<http::string_body> post(http::verb::post, std::string(wire::kPath), 11);
  wire::Append(post.body(), wire::Write(request));
  if (post.body().size() >= wire::kWorthPacking) {
    post.body() = wire::Gzip(post.body());
    post.set(http::field::content_encoding, "gzip");
  }
  post.set(http::field::authorization, "Bearer " + token);
  post.set("Invitation", invitation_);
  post.prepare_payload();
  return (std::ostringstream() << post).str();
}

std::string Player::Reply(const Request& request) {
  const std::string post = PostOf(request);
  const std::lock_guard lock(mutex_);
  try {
    return Exchange(post);
  } catch (const boost::system::system_error&) {
    socket_.emplace(NewSocket(port_));  // the server hangs up on who is silent, and a game then comes again
    return Exchange(post);
  }
}

std::string Player::Exchange(const std::string& post) {
  asio::write(*socket_, asio::buffer(post));
  if (pollfd reply{socket_->native_handle(), POLLIN}; poll(&reply, 1, kPatience) != 1) {
    socket_.emplace(NewSocket(port_));
    return "";
  }
  boost::beast::flat_buffer buffer;
  http::response_parser<http::string_body> reply;
  reply.body_limit(boost::none);
  http::read(*socket_, buffer, reply);
  return std::move(reply.get().body());
}

void Player::Bother(const Request& request) try { Reply(request); } catch (const std::exception&) {
  // The server has hung up.
}

Answer Player::Ask(const Request& request) try {
  constexpr size_t kLargest = 64 << 20;
  std::string reply = Reply(request);
  if (!reply.starts_with('[')) reply = wire::Gunzip(reply, kLargest).value();
  Answer answer = wire::ReadAnswers(reply).value().front();
  if (request.operation == "chatPoll" || request.operation == "chatJoin") {
    const auto room = std::ranges::find(rooms_, request.body.at("channel").get<std::string>(), &Room::channel);
    if (answer.Success()) room->heard = answer.body.at("number");
    if (answer.code == "NotJoined") return Ask(ChatJoin(room->channel));  // he was silent for too long
  }
  return answer;
} catch (const std::exception& error) {
  return {503, "Unreachable", error.what()};
}

asio::ip::tcp::socket Player::AskDeaf(const Request& request) const {
  asio::ip::tcp::socket socket = NewSocket(port_);
  asio::write(socket, asio::buffer(PostOf(request)));
  return socket;
}

std::string InvitationTo(const ServerProcess& server) {
  const std::string told = server.Command({"invite"});
  const size_t begin = told.find('#') + 1;
  return told.substr(begin, told.find('\n') - begin);
}

Players SignIn(const ServerProcess& server, int count) {
  server.Command({"set", "mostPlayers", "1000000"});
  const std::string invitation = InvitationTo(server);
  Players players(count);
  Spread(kTogether, players.size(),
         [&](size_t i) { players[i] = std::make_unique<Player>(server.port, static_cast<int>(i), invitation); });
  return players;
}

void BringTogether(const Players& players, Database& database) {
  const auto add_channel = [&](const std::string& id, const std::string& guild) {
    database.Run("INSERT INTO chat_channels VALUES ($1, $2, 0)", id, guild);
  };
  const size_t squares = (players.size() + kInAChannel - 1) / kInAChannel;
  for (size_t i = 0; i < squares; ++i) add_channel("square" + std::to_string(i), "");
  const auto guild_of = [](size_t player) { return "guild" + std::to_string(player / (2 * guild::kMostMembers)); };
  for (size_t i = 0; i < players.size(); i += 2) {
    const bool founds = i % (2 * guild::kMostMembers) == 0;
    if (founds) {
      database.Run("INSERT INTO guilds (in_date, name, level, capacity, extra) VALUES ($1, $1, 9, 20, '{}')",
                   guild_of(i));
      add_channel("hall of " + guild_of(i), guild_of(i));
    }
    database.Run("INSERT INTO guild_members VALUES ($1, $2, $3, $4)", players[i]->id, guild_of(i), founds ? 2 : 0,
                 players[i]->id);
  }
  Spread(kTogether, players.size(), [&](size_t i) {
    players[i]->JoinChat("square" + std::to_string(i % squares));
    if (i % 2 == 0) players[i]->JoinChat("hall of " + guild_of(i));
  });
  database.Script("ANALYZE");  // as the database does by itself within a minute
  Spread(kTogether, players.size(), [&](size_t i) {
    for (const size_t room : {Player::kSquare, Player::kHall}) {
      if (room == Player::kSquare || players[i]->HasGuild()) players[i]->Ask(players[i]->Poll(room));
    }
  });
  // A poll renews its player's place every 20 s, and real players don't all come at once. An id ends in milliseconds.
  constexpr int kRenewal = 20;
  const Utc now = std::chrono::floor<std::chrono::milliseconds>(std::chrono::system_clock::now());
  for (int ago = 0; ago < kRenewal; ++ago) {
    database.Run("UPDATE chat_members SET seen_at = $1 WHERE CAST(substr(player, 21, 3) AS BIGINT) % $2 = $3",
                 ToText(now - std::chrono::seconds(ago)), kRenewal, ago);
  }
}

void Tally::Add(Steady::time_point begun, const Answer& answer) {
  if (begun < from_) return;
  const double milliseconds = Seconds(Steady::now() - begun).count() * 1000;
  const std::lock_guard lock(mutex_);
  times_.push_back(milliseconds);
  if (!answer.Success()) ++errors_[answer.code];
}

int Tally::Print(const std::string& what) {
  if (times_.empty()) {
    std::printf("%-28s nobody was answered\n", what.c_str());
    return 1;
  }
  std::ranges::sort(times_);
  std::printf("%-28s %7.0f a second, median %6.2f ms, 99 %% within %7.2f ms, all within %7.0f ms", what.c_str(), Rate(),
              times_.at(times_.size() / 2), times_.at(times_.size() * 99 / 100), times_.back());
  int all = 0;
  for (const auto& [code, times] : errors_) {
    std::printf(", %d x %s", times, code.c_str());
    all += times;
  }
  std::puts(all == 0 ? ", no errors" : "");
  std::fflush(stdout);
  return all;
}

long MostMemory(const ServerProcess& server) {
  return std::stol(LineOf("/proc/" + std::to_string(server.process->Id()) + "/status", "VmHWM:")) << 10;
}
double MachineLoad() { return std::stod(LineOf("/proc/loadavg", "")); }

void Spread(int threads, size_t count, const std::function<void(size_t)>& each) {
  std::atomic<size_t> next = 0;
  std::vector<std::jthread> all;
  for (int i = 0; i < threads; ++i) {
    all.emplace_back([&] {
      for (size_t own = next++; own < count; own = next++) each(own);
    });
  }
}

void Play(const Players& players, double seconds, Tally& tally) {
  const struct {
    double every;  // seconds
    Request (*make)(const Player&);
    bool of_members = false;  // of a guild
  } habits[] = {
      {60, [](const Player& player) { return player.Save(); }},
      {30, [](const Player&) { return Log("황금동굴입장", {{"티켓개수", 3}, {"보상전골드", "123456789012"}}); }},
      {5, [](const Player& player) { return player.Poll(Player::kSquare); }},
      {60, [](const Player&) { return ServerTime(); }},
      {120, [](const Player&) { return RankingPage("tower"); }},
      {3600, [](const Player&) { return MailList(MailKind::Operator); }},
      {3600, [](const Player&) { return MailList(MailKind::Ranking); }},
      {300, [](const Player&) { return CheckToken(); }},
      {1800, [](const Player& player) { return player.Say(); }},
      {4, [](const Player&) { return GuildNews(); }, true},
      {5, [](const Player& player) { return player.Poll(Player::kHall); }, true},
      {300, [](const Player&) { return Transaction({MyGuild(), GuildMembers(), GuildGoods()}); }, true}};
  struct Event {
    double at;
    Player* player;
    Request (*make)(const Player&);
  };
  std::vector<Event> events;
  std::mt19937 random(1);
  for (const auto& player : players) {
    for (const auto& [every, make, of_members] : habits) {
      if (of_members && !player->HasGuild()) continue;
      for (double at = std::uniform_real_distribution(0.0, every)(random); at < seconds; at += every) {
        events.push_back({at, player.get(), make});
      }
    }
  }
  std::ranges::sort(events, {}, &Event::at);
  const Steady::time_point begun = Steady::now();
  Spread(512, events.size(), [&](size_t i) {
    // Counted from when it was due, so that a server that falls behind can't hide it.
    const auto due = begun + std::chrono::duration_cast<Steady::duration>(Seconds(events[i].at));
    Request request = events[i].make(*events[i].player);
    std::this_thread::sleep_until(due);
    tally.Add(due, events[i].player->Ask(std::move(request)));
  });
}
