#include "host/http.h"

#include <sys/resource.h>
#include <unistd.h>

#define BOOST_ASIO_DISABLE_CO_AWAIT
#include <boost/asio/ip/tcp.hpp>
#include <boost/asio/signal_set.hpp>
#include <boost/asio/strand.hpp>
#include <boost/asio/thread_pool.hpp>
#include <boost/beast/core/flat_buffer.hpp>
#include <boost/beast/core/tcp_stream.hpp>
#include <boost/beast/http.hpp>
#include <boost/beast/ssl/ssl_stream.hpp>
#include <condition_variable>

#include "backend/throttle.h"
#include "host/log.h"
#include "host/senders.h"
#include "host/workers.h"

namespace host {
namespace {

namespace asio = boost::asio;
namespace beast = boost::beast;
namespace http = beast::http;
using asio::ip::tcp;
using beast::error_code;
using Steady = std::chrono::steady_clock;
using namespace std::chrono_literals;

constexpr auto kTimeToArrive = 10s;  // from a request's first byte to its last
constexpr auto kTimeInQueue = 10s, kTimeToLeave = 60s, kTimeToHangUp = 2s;
constexpr auto kTimeToEnd = 15s;     // for all that is under way when the server is told to stop
constexpr auto kIdleTime = 100s;     // a game asks for the time every minute
constexpr auto kBetweenLooks = 10s;  // at whether the certificate was renewed
constexpr int kWaitingThreads = 4;   // which also encrypt
constexpr int kAcceptedTogether = 32;
// What one address may take. A school or a carrier puts many players behind one.
constexpr int kMostConnections = 256;  // then its idlest one goes
constexpr double kHandshakesAtOnce = 200, kHandshakesASecond = 50;
constexpr double kManyAtOnce = 300, kManyASecond = 300;  // handshakes of all addresses; while they begin more,
constexpr double kFewAtOnce = 3, kFewASecond = 1;        // each may only begin so many
constexpr int kHandshakesTogether = 32;                  // more than he can leave half open for long
constexpr auto kTimeToShake = 3s;
constexpr double kWorkAtOnce = 30, kWorkASecond = 0.5;  // seconds of a thread, beside what each player may have
constexpr double kPlayersWorkAtOnce = 1, kPlayersWorkASecond = 0.01;
constexpr double kPlayersLittleAtOnce = 0.01,
                 kPlayersLittleASecond = 0.002;                 // then his neighbours' work counts for him
constexpr double kLittleAtOnce = 0.05, kLittleASecond = 0.003;  // more than most players need
constexpr double kMuchAtOnce = 0.012, kMuchASecond = 0.006;     // of each thread; then it waits for who asks for less
constexpr int64_t kMostUnderWay = 16 << 20;  // bytes of posts and of replies that it hasn't taken yet
constexpr int64_t kLeastUnderWay = 1 << 20;  // the most while all together hold much; enough to load the game
constexpr int64_t kSmall = 64 << 10;         // doesn't count, so that his neighbours can play on
// The posts of a player, however little they ask for; more than his game sends in play. Beyond these, those of an
// address; then it shares some more with all others, or has to pause.
constexpr double kPlayersPostsAtOnce = 30, kPlayersPostsASecond = 1;
constexpr double kPostsAtOnce = 200, kPostsASecond = 20;
constexpr double kMorePostsAtOnce = 2000, kMorePostsASecond = 2000;
// So many may wait of those who ask for little, and as many others. Then the connection with the first is closed, as
// one whose post waits makes room for nobody: neither for a neighbour, nor for others where half of all are taken.
constexpr size_t kPostsInWait = 120, kPostsInWaitByProxy = 2000, kPostsInWaitOfMany = 50;
constexpr double kStrangePostsAtOnce = 40, kStrangePostsASecond = 5;  // of who isn't signed in; a newcomer sends a few

// Whoever rents an IPv6 network has up to so much of an address to himself, and can change the rest with each request.
constexpr size_t kBytesOfNetwork = 48 / 8;

// By what a sender is counted: his address, or of IPv6 the network.
std::string SenderOf(asio::ip::address address) {
  if (address.is_v6() && address.to_v6().is_v4_mapped()) {
    address = asio::ip::make_address_v4(asio::ip::v4_mapped, address.to_v6());
  }
  if (address.is_v4() || address.is_loopback()) return address.to_string();
  auto bytes = address.to_v6().to_bytes();
  std::fill(bytes.begin() + kBytesOfNetwork, bytes.end(), 0);
  return asio::ip::address_v6(bytes).to_string();
}

// Reads an address as proxies write it, some with the port: 192.0.2.1:5000, [2001:db8::1]:5000.
std::optional<asio::ip::address> ReadAddress(std::string_view text) {
  if (text.starts_with('[')) {
    text = text.substr(1, text.find(']') - 1);
  } else if (std::ranges::count(text, ':') == 1) {
    text = text.substr(0, text.find(':'));
  }
  error_code error;
  const auto address = asio::ip::make_address(text, error);
  return error ? std::nullopt : std::optional(address);
}

bool IsThisMachine(const std::string& sender) { return sender.starts_with("127.") || sender == "::1"; }

int64_t MemoryOfSystem() {
  static const int64_t bytes = int64_t{sysconf(_SC_PHYS_PAGES)} * sysconf(_SC_PAGESIZE);
  return bytes;
}

// Any thread may use it.
class Server {
 public:
  explicit Server(const HttpOptions& options);
  void Run();

  // Has the request answered on a thread. Who has had less goes before who came a little earlier.
  void Answer(std::shared_ptr<HttpRequest> request, std::function<void(HttpReply)> then) {
    const std::string& sender = request->address;
    const Steady::time_point arrived = Steady::now();
    request->player = options.player(*request);
    const bool asks_for_little = AsksForLittle(*request);
    Turns& turns = asks_for_little ? small_ : quick_;
    const std::chrono::duration<double> owed(asks_for_little ? 0 : lately_.Owed(sender));
    const auto turn = arrived + std::chrono::duration_cast<Steady::duration>(owed);
    const auto work = [this, arrived, request, then = std::move(then)] {
      HttpReply reply = Work(*request, arrived);
      if (reply.takes_long) return false;
      then(std::move(reply));
      return true;
    };
    const auto work_long = [=, this] {
      request->in_a_hurry = false;
      workers_.Post(Group::Demanding, turn, work);
    };
    const bool takes_turns = !IsThisMachine(sender);
    const auto work_quickly = [=, this, &turns] {
      request->in_a_hurry = true;
      const Group group = GroupOf(*request);
      workers_.Post(group, group == Group::Strangers ? turn + StandsBack(sender) : turn, [=, this, &turns] {
        const bool is_done = !AsksForMuch(*request) && work();
        if (takes_turns) EndTurn(turns, request->address, request->player);
        if (!is_done) work_long();
      });
    };
    takes_turns ? turns.Begin(sender, work_quickly, MostPostsInWait()) : work_quickly();
  }

  // A connection begins to wait for its other side. Until it goes on, `hang_up` may be called: at the server's end,
  // and, also within a request, where another needs its room. Returns its number among those who wait.
  using HangUp = std::function<void(bool also_within_a_request)>;
  int64_t Wait(const std::string& peer, const HangUp& hang_up) {
    const std::lock_guard lock(mutex_);
    ++last_number_;
    for (const std::string& whose : {peer, kAll}) waiting_[{whose, last_number_}] = {peer, hang_up};
    return last_number_;
  }
  void GoOn(const std::string& peer, int64_t number) {
    const std::lock_guard lock(mutex_);
    for (const std::string& whose : {peer, kAll}) waiting_.erase({whose, number});
  }

  static inline const std::string kAll;  // among the peers
  static HttpReply Refused(int status, const std::string& sender) {
    TellSome(std::to_string(status) + " http", [&] { return sender; });
    return {status};
  }

  const HttpOptions& options;
  std::atomic<bool> stopping = false;
  Holdings connections, bytes_under_way;
  Turns handshakes{kHandshakesTogether};  // or who leaves his half open keeps others waiting
  std::optional<asio::ssl::context> tls;
  asio::io_context io;

 private:
  Group GroupOf(const HttpRequest& request) {
    if (!options.knows(request)) return Group::Strangers;
    return AsksForLittle(request) || little_.Take(request.address, 0) ? Group::Modest : Group::Busy;
  }
  // Beside a flood from hundreds of networks, who has made few lately still gets in.
  bool MayShakeHands(const std::string& peer) {
    if (!tls || options.behind_proxy) return true;
    return handshakes_.Take(peer, 1) && (all_handshakes_.Take(kAll, 1) || few_handshakes_.Take(peer, 1));
  }
  // Also where a thousand players behind his address take much together.
  bool AsksForLittle(const HttpRequest& request) {
    return IsThisMachine(request.address) || (!request.player.empty() && little_of_player_.Take(request.player, 0));
  }
  bool AsksForMuch(const HttpRequest& request) { return !AsksForLittle(request) && !lately_.Take(request.address, 0); }

  // How far a stranger stands back for those who have sent less. He takes little time himself, but it may be one of
  // dozens who sign in again and again, while a newcomer waits.
  Steady::duration StandsBack(const std::string& sender) {
    const std::chrono::duration<double> owed(IsThisMachine(sender) ? 0 : strange_posts_.Owed(sender));
    strange_posts_.Take(sender, 1);
    return std::chrono::duration_cast<Steady::duration>(owed);
  }

  // Hundreds of connections that ask for next to nothing, and at once again, would keep the few threads busy that read
  // and write for all. A thousand players behind one address send as much, but each of them only his part.
  void EndTurn(Turns& turns, const std::string& sender, const std::string& player) {
    const bool plays = !player.empty() && posts_of_player_.Take(player, 1);
    if (stopping || plays || posts_.Take(sender, 1) || more_posts_.Take(kAll, 1)) return turns.End(sender);
    constexpr std::chrono::duration<double> kPause(1 / kPostsASecond);
    const auto pause = std::make_shared<asio::steady_timer>(io, std::chrono::duration_cast<Steady::duration>(kPause));
    pause->async_wait([&turns, sender, pause](error_code) { turns.End(sender); });
  }

  size_t MostPostsInWait() {
    if (!connections.Change(kAll, 0, MostConnections() / 2)) return kPostsInWaitOfMany;
    return options.behind_proxy ? kPostsInWaitByProxy : kPostsInWait;
  }

  HttpReply Work(HttpRequest& request, Steady::time_point arrived) {
    const Steady::time_point begun = Steady::now();
    const bool limited = !IsThisMachine(request.address);
    const std::string& player = request.player;
    const bool asks_for_little = AsksForLittle(request),
               is_his_own = !player.empty() && work_of_player_.Take(player, 0);
    if (begun - arrived > kTimeInQueue) return Refused(503, request.address);
    if (limited && !is_his_own && !work_.Take(request.address, 0)) return Refused(429, request.address);
    HttpReply reply;
    backend::waited = 0;
    try {
      reply = options.answer(request);
    } catch (const std::exception&) {
      reply = Refused(500, request.address);
    }
    const double seconds = std::chrono::duration<double>(Steady::now() - begun).count() - backend::waited;
    if (!limited) return reply;
    if (!player.empty()) {
      for (backend::Throttle* throttle : {&work_of_player_, &little_of_player_}) throttle->Charge(player, seconds);
    }
    little_.Charge(request.address, seconds);
    if (!asks_for_little) lately_.Charge(request.address, seconds);
    if (!is_his_own) work_.Charge(request.address, seconds);
    return reply;
  }
  void Accept();
  void Admit(tcp::socket socket);
  int64_t MostConnections() const;
  bool MakeRoom(const std::string& whose);
  void ReadCertificate();  // if it has changed
  void LookForCertificate();
  void Stop();

  // One at a time, or who sends many at once has them all begun before it is known what they cost. Players who ask for
  // little don't wait for what their neighbours ask.
  Turns quick_{1}, small_{1};
  std::array<std::filesystem::file_time_type, 2> certificate_written_;
  Steady::time_point next_look_;

  backend::Throttle handshakes_{kHandshakesAtOnce, kHandshakesASecond}, few_handshakes_{kFewAtOnce, kFewASecond};
  backend::Throttle all_handshakes_{kManyAtOnce, kManyASecond}, work_{kWorkAtOnce, kWorkASecond};
  backend::Throttle posts_of_player_{kPlayersPostsAtOnce, kPlayersPostsASecond};
  backend::Throttle work_of_player_{kPlayersWorkAtOnce, kPlayersWorkASecond};
  backend::Throttle little_of_player_{kPlayersLittleAtOnce, kPlayersLittleASecond};
  backend::Throttle posts_{kPostsAtOnce, kPostsASecond}, more_posts_{kMorePostsAtOnce, kMorePostsASecond};
  backend::Throttle strange_posts_{kStrangePostsAtOnce, kStrangePostsASecond};
  backend::Throttle little_{kLittleAtOnce, kLittleASecond};
  backend::Throttle lately_{(options.threads * kMuchAtOnce), (options.threads * kMuchASecond)};
  std::mutex mutex_;
  struct Guest {
    std::string peer;
    HangUp hang_up;
  };
  std::map<std::pair<std::string, int64_t>, Guest> waiting_;  // by peer and number, and all together
  int64_t last_number_ = 0;
  asio::strand<asio::io_context::executor_type> turn_{io.get_executor()};
  tcp::acceptor acceptor_{turn_};
  asio::steady_timer pause_{turn_};
  std::jthread end_;
  Workers workers_{options.threads};
};

// Reads a request, has it answered, writes the reply, and begins again. It lives as long as one of these is under way.
// Its steps are one after the other, on whichever of the waiting threads is free.
template <typename Stream>
class Connection : public std::enable_shared_from_this<Connection<Stream>> {
 public:
  template <typename... A>
  Connection(Server& server, std::string peer, A&&... parts)
      : server_(server), peer_(std::move(peer)), stream_(std::forward<A>(parts)...) {}
  ~Connection() {
    Hold(0);
    GoOn();
    for (const std::string& whose : {peer_, Server::kAll}) server_.connections.Change(whose, -1);
  }
  Connection(const Connection&) = delete;

  void Begin() {
    WaitForPeer();
    if constexpr (std::same_as<Stream, beast::tcp_stream>) {
      Wait(kTimeToArrive);
    } else {
      server_.handshakes.Begin(peer_, [this, self = this->shared_from_this()] {
        if (server_.stopping) return server_.handshakes.End(peer_);
        asio::post(stream_.get_executor(), [this, self] {
          Tcp().expires_after(kTimeToShake);
          stream_.async_handshake(asio::ssl::stream_base::server, [this, self](error_code error) {
            server_.handshakes.End(peer_);
            if (!error) Wait(kTimeToArrive);
          });
        });
      });
    }
  }

 private:
  using Then = std::function<void(error_code, size_t)>;
  static constexpr size_t kFirstBytes = 512;

  beast::tcp_stream& Tcp() { return beast::get_lowest_layer(stream_); }
  Then Step(void (Connection::*step)(error_code, size_t)) { return std::bind_front(step, this->shared_from_this()); }

  // Keeps count of what this connection has under way. Whether its sender may have that much.
  bool Hold(int64_t bytes) {
    if (bytes <= kSmall) bytes = 0;
    if (bytes == held_) return true;
    const int64_t more = bytes - std::exchange(held_, bytes);
    // Accounts are free, so hundreds of addresses may ask for large replies and take none of them.
    const bool is_room = server_.bytes_under_way.Change(Server::kAll, more, MemoryOfSystem() / 8);
    return server_.bytes_under_way.Change(sender_, more, is_room ? kMostUnderWay : kLeastUnderWay);
  }

  void WaitForPeer() {
    GoOn();
    number_ = server_.Wait(peer_, [weak = this->weak_from_this()](bool also_within_a_request) {
      auto self = weak.lock();
      if (!self) return;
      const auto executor = self->stream_.get_executor();
      asio::post(executor, [self = std::move(self), also_within_a_request] {
        if (self->rests_ || (also_within_a_request && self->number_ != 0)) self->Tcp().close();
      });
    });
  }
  void GoOn() {
    if (number_ != 0) server_.GoOn(peer_, std::exchange(number_, 0));
  }

  void Wait(std::chrono::seconds longest) {
    if (buffer_.size() > 0) return Read({}, 0);  // also when the server is to end: this one has begun before
    buffer_.shrink_to_fit();
    rests_ = true;
    WaitForPeer();
    if (server_.stopping) return;
    Tcp().expires_after(longest);
    stream_.async_read_some(buffer_.prepare(kFirstBytes), Step(&Connection::Read));
  }

  void Read(error_code error, size_t bytes) {
    rests_ = false;
    if (error) return;
    buffer_.commit(bytes);
    parser_.emplace().body_limit(server_.options.largest_body);
    Tcp().expires_after(kTimeToArrive);
    // The header by itself: where the body came with it, Beast 1.74 would overlook its limit.
    http::async_read_header(stream_, buffer_, *parser_, Step(&Connection::ReadBody));
  }

  void ReadBody(error_code error, size_t) {
    // Beast takes a body in an unknown form for none, and its bytes for the next request.
    const size_t forms = parser_->get().count(http::field::transfer_encoding);
    const bool has_header = !error || error == http::error::body_limit;
    sender_ = has_header ? Sender(parser_->get()) : peer_;
    if (!error && forms != (parser_->chunked() ? 1 : 0)) error = http::error::bad_transfer_encoding;
    if (error || parser_->is_done()) return HandOver(error, 0);
    const uint64_t size = std::min<uint64_t>(parser_->content_length().value_or(server_.options.largest_body),
                                             server_.options.largest_body);
    if (!Hold(static_cast<int64_t>(size)) && !IsThisMachine(sender_)) {
      return Write(Server::Refused(429, sender_), false);
    }
    http::async_read(stream_, buffer_, *parser_, Step(&Connection::HandOver));
  }

  void HandOver(error_code error, size_t) {
    GoOn();
    if (error) {
      const bool large = error == http::error::body_limit || error == http::error::header_limit ||
                         error == http::error::buffer_overflow;
      return Write(Server::Refused(large ? 413 : error == beast::error::timeout ? 408 : 400, sender_), false);
    }
    auto message = parser_->release();
    parser_.reset();
    HttpRequest request{.method = std::string(message.method_string()),
                        .target = std::string(message.target()),
                        .authorization = std::string(message[http::field::authorization]),
                        .content_encoding = std::string(message[http::field::content_encoding]),
                        .takes_gzip = http::token_list(message[http::field::accept_encoding]).exists("gzip"),
                        .address = sender_,
                        .body = std::move(message.body())};
    server_.Answer(std::make_shared<HttpRequest>(std::move(request)), [this, self = this->shared_from_this(),
                                                                       busy = asio::make_work_guard(server_.io),
                                                                       again = message.keep_alive()](HttpReply reply) {
      asio::post(stream_.get_executor(),
                 [this, self, reply = std::move(reply), again]() mutable { Write(std::move(reply), again); });
    });
  }

  // A proxy adds its peer at the end; all before that is the sender's own claim.
  std::string Sender(const http::request<http::string_body>& message) const {
    if (!server_.options.behind_proxy) return peer_;
    std::string list;
    for (auto [field, end] = message.equal_range("X-Forwarded-For"); field != end; ++field) {
      list = std::string(field->value());
    }
    if (const auto address = ReadAddress(list.substr(list.find_last_of(", ") + 1))) return SenderOf(*address);
    if (message.method() == http::verb::post) {  // else the proxy itself asks for the server's health
      TellSome("no sender in X-Forwarded-For, so the limits take all such players for one; the proxy is",
               [this] { return peer_; });
    }
    return peer_;
  }

  void Write(HttpReply reply, bool again) {
    if (!Hold(std::ssize(reply.body)) && !IsThisMachine(sender_)) reply = Server::Refused(429, sender_);
    WaitForPeer();
    reply_.emplace(static_cast<http::status>(reply.status), 11, std::move(reply.body));
    reply_->set(http::field::content_type, "application/json");
    if (reply.gzip) reply_->set(http::field::content_encoding, "gzip");
    reply_->keep_alive(again && !server_.stopping);
    reply_->prepare_payload();
    Tcp().expires_after(server_.stopping ? kTimeToArrive : kTimeToLeave);
    http::async_write(stream_, *reply_, Step(&Connection::Written));
  }

  void Written(error_code error, size_t) {
    const bool again = reply_->keep_alive();
    reply_.reset();
    Hold(0);
    if (error) return;
    if (again) return Wait(kIdleTime);
    Tcp().socket().shutdown(tcp::socket::shutdown_send, error);
    Tcp().expires_after(kTimeToHangUp);
    Drain({}, 0);
  }

  // Closing while the other side still sends would take the reply away from it.
  void Drain(error_code error, size_t) {
    buffer_.clear();
    if (!error) Tcp().async_read_some(buffer_.prepare(kFirstBytes), Step(&Connection::Drain));
  }

  Server& server_;
  const std::string peer_;
  std::string sender_;  // of the newest post; behind a proxy not the peer
  int64_t held_ = 0;    // bytes that count as his
  int64_t number_ = 0;  // among those who wait for their other side; 0: this one doesn't
  bool rests_ = false;  // between two requests
  Stream stream_;
  beast::flat_buffer buffer_{64 << 10};
  std::optional<http::request_parser<http::string_body>> parser_;
  std::optional<http::response<http::string_body>> reply_;
};

template <typename F>
auto Use(const std::string& what, const F& step) {
  try {
    return step();
  } catch (const boost::system::system_error& error) {
    throw std::runtime_error("can't use " + what + ": " + error.code().message());
  }
}

Server::Server(const HttpOptions& options) : options(options) {
  const size_t colon = options.listen.rfind(':');
  if (colon == std::string::npos) throw std::invalid_argument("an address to listen on is written like 0.0.0.0:8470");
  std::string name = options.listen.substr(0, colon);
  std::erase_if(name, [](char letter) { return letter == '[' || letter == ']'; });
  const tcp::endpoint place =
      Use(options.listen, [&] { return *tcp::resolver(io).resolve(name, options.listen.substr(colon + 1)).begin(); });
  if (!options.certificate.empty()) {
    ReadCertificate();
  } else if (!place.address().is_loopback() && !options.behind_proxy) {
    throw std::invalid_argument("other machines need --certificate and --key, or a proxy that has them");
  }
  acceptor_ = Use(options.listen, [&] { return tcp::acceptor(turn_, place); });
  acceptor_.non_blocking(true);
}

// No game changes the keys of a connection. Who does it again and again takes more time than by anything else he sends.
void HangUpOnNewKeys(int is_sent, int, int type, const void* message, size_t size, SSL* connection, void*) {
  if (is_sent == 0 && type == SSL3_RT_HANDSHAKE && size > 0 &&
      *static_cast<const unsigned char*>(message) == SSL3_MT_KEY_UPDATE) {
    SSL_set_shutdown(connection, SSL_RECEIVED_SHUTDOWN);
  }
}

// Open connections keep the certificate with which they began.
void Server::ReadCertificate() {
  std::error_code missing;
  const std::array written{std::filesystem::last_write_time(options.certificate, missing),
                           std::filesystem::last_write_time(options.key, missing)};
  if (tls && written == certificate_written_) return;
  asio::ssl::context context(asio::ssl::context::tls_server);
  SSL_CTX_set_min_proto_version(context.native_handle(), TLS1_2_VERSION);
  SSL_CTX_set1_groups_list(context.native_handle(), "X25519:P-256");  // a stranger would choose what takes longest
  SSL_CTX_set_msg_callback(context.native_handle(), HangUpOnNewKeys);
  for (const std::string& file : {options.certificate, options.key}) {  // OpenSSL would keep the reason to itself
    if (access(file.c_str(), R_OK) != 0) throw std::runtime_error("can't read " + file + ": " + std::strerror(errno));
  }
  Use(options.certificate, [&] { context.use_certificate_chain_file(options.certificate); });
  Use(options.key, [&] { context.use_private_key_file(options.key, asio::ssl::context::pem); });
  // One of another kind would be taken, and then nobody could connect.
  if (SSL_CTX_check_private_key(context.native_handle()) != 1) {
    throw std::runtime_error("can't use " + options.key + ": it belongs to another certificate");
  }
  if (tls) Tell("the renewed certificate is used from now on");
  tls.emplace(std::move(context));
  certificate_written_ = written;
}

void Server::LookForCertificate() {
  if (!tls || Steady::now() < next_look_) return;
  next_look_ = Steady::now() + kBetweenLooks;
  try {
    ReadCertificate();
  } catch (const std::exception& error) {
    Tell(std::string("the certificate stays the old one for now: ") + error.what());
  }
}

// Each turn takes several, so that who comes doesn't wait for all that the others do; but no more, as they wait for
// him.
void Server::Accept() {
  acceptor_.async_accept(asio::make_strand(io), [this](error_code error, tcp::socket socket) {
    if (stopping) return;
    LookForCertificate();
    for (int left = kAcceptedTogether; !error; socket = acceptor_.accept(asio::make_strand(io), error)) {
      Admit(std::move(socket));
      if (--left == 0) return Accept();
    }
    if (error == asio::error::would_block) return Accept();
    // No file handle is left, for one; those who are connected are served on.
    TellSome("no connection can be accepted: " + error.message());
    pause_.expires_after(100ms);
    pause_.async_wait([this](error_code) { Accept(); });
  });
}

void Server::Admit(tcp::socket socket) {
  error_code error;
  const std::string peer = SenderOf(socket.remote_endpoint(error).address());
  if (error || !MayShakeHands(peer)) return;
  socket.set_option(tcp::no_delay(true), error);
  const bool limited = !options.behind_proxy && !IsThisMachine(peer);
  const bool has_room = connections.Change(peer, 1, kMostConnections) || !limited || MakeRoom(peer),
             is_room = connections.Change(kAll, 1, MostConnections()) || MakeRoom(kAll);
  const auto begin = [may = has_room && is_room](const auto& connection) {
    if (may) connection->Begin();
  };
  if (tls) {
    begin(std::make_shared<Connection<beast::ssl_stream<beast::tcp_stream>>>(*this, peer, std::move(socket), *tls));
  } else {
    begin(std::make_shared<Connection<beast::tcp_stream>>(*this, peer, std::move(socket)));
  }
}

// The database needs files, too, and the system most of its memory.
int64_t Server::MostConnections() const {
  constexpr int64_t kOtherFiles = 100, kFilesOfAThread = 4;
  constexpr int64_t kBytes = 160 << 10;  // one with TLS takes half of that at rest, and all of it while a post arrives
  const int64_t in_memory = MemoryOfSystem() / 2 / kBytes;
  rlimit files{};
  getrlimit(RLIMIT_NOFILE, &files);
  const int64_t in_files = std::min<rlim_t>(files.rlim_cur, std::numeric_limits<int>::max());
  return std::min(in_files - kOtherFiles - (kFilesOfAThread * options.threads), tls ? in_memory : in_files);
}

// Who keeps a connection without need would else shut out his neighbours, or everybody. A game that has lost its own
// simply makes another.
bool Server::MakeRoom(const std::string& whose) {
  const std::lock_guard lock(mutex_);
  const auto longest = waiting_.lower_bound({whose, 0});
  if (longest == waiting_.end() || longest->first.first != whose) return false;
  const int64_t number = longest->first.second;
  const Guest guest = std::move(longest->second);
  for (const std::string& each : {guest.peer, kAll}) waiting_.erase({each, number});
  guest.hang_up(true);
  return true;
}

void Server::Stop() {
  acceptor_.close();
  const std::lock_guard lock(mutex_);
  stopping = true;
  for (const auto& [place, guest] : waiting_) {
    if (place.first == kAll) guest.hang_up(false);
  }
  // Or one who doesn't take his reply would keep the next server waiting, and everybody with it.
  end_ = std::jthread([this](std::stop_token all_are_gone) {
    std::mutex mutex;
    std::unique_lock lock(mutex);
    std::condition_variable_any().wait_for(lock, all_are_gone, kTimeToEnd, [] { return false; });
    io.stop();
  });
}

void Server::Run() {
  asio::signal_set signals(turn_, SIGTERM, SIGINT, SIGHUP);
  signals.async_wait([this](error_code, int) { Stop(); });
  Accept();
  std::ostringstream place;
  place << (tls ? "https://" : "http://") << acceptor_.local_endpoint();
  Tell("serving " + place.str());
  {
    std::vector<std::jthread> waiting;
    for (int i = 0; i < kWaitingThreads; ++i) waiting.emplace_back([this] { io.run(); });
  }
  end_ = {};
  workers_.Join();
  Tell("stopped");
}

}  // namespace

void Serve(const HttpOptions& options) { Server(options).Run(); }

}  // namespace host
