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

#include "backend/throttle.h"
#include "host/log.h"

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
constexpr auto kTimeToEnd = 15s;       // for all that is under way when the server is told to stop
constexpr auto kIdleTime = 100s;       // a game asks for the time every minute
constexpr auto kBetweenLooks = 10s;    // at whether the certificate was renewed
constexpr int kWaitingThreads = 4;     // which also encrypt
constexpr int kAcceptedTogether = 4;   // or who comes would wait for all that the others do
constexpr size_t kDrained = 64 << 10;  // bytes
// Of a thread's time that each sender may take before others go first; more than play needs. Posts that take longer
// than any game's count for themselves.
constexpr double kShareOfAThread = 0.02, kWorkOfAPost = 0.001, kLongPost = 0.03;  // seconds

// The threads that answer requests, one after the other in the order of their turns. Whoever asks for much leaves most
// of them to those whose requests are over in a moment.
class Workers {
 public:
  explicit Workers(int threads) : threads_(threads), few_(std::max(1, threads / 4)) {}

  void Post(bool is_long, Steady::time_point turn, std::function<void()> work) {
    {
      const std::lock_guard lock(mutex_);
      waiting_[is_long].emplace(turn, std::move(work));
    }
    asio::post(threads_, [this] { Work(); });
  }
  void Join() { threads_.join(); }

 private:
  // Goes on as long as there is something that may run: what had to wait for a thread of its kind has none else.
  void Work() {
    std::unique_lock lock(mutex_);
    for (auto& [others, long_ones] = waiting_;;) {
      const bool may_be_long = !long_ones.empty() && long_ < few_;
      if (others.empty() && !may_be_long) return;
      const bool is_long = others.empty() || (may_be_long && long_ones.begin()->first < others.begin()->first);
      const auto next = waiting_[is_long].extract(waiting_[is_long].begin());
      long_ += is_long;
      lock.unlock();
      next.mapped()();
      lock.lock();
      long_ -= is_long;
    }
  }

  asio::thread_pool threads_;
  const int few_;
  std::mutex mutex_;
  std::array<std::multimap<Steady::time_point, std::function<void()>>, 2> waiting_;  // the others, and long ones
  int long_ = 0;                                                                     // that are running
};

// Any thread may use it.
class Server {
 public:
  explicit Server(const HttpOptions& options);
  void Run();

  // Has the request answered on a thread. Who has lately taken less of their time goes before who came a little
  // earlier.
  void Answer(std::shared_ptr<HttpRequest> request, std::function<void(HttpReply)> then) {
    const Steady::time_point arrived = Steady::now();
    const std::chrono::duration<double> owed(work_.Owed(request->sender));
    work_.Take(request->sender, kWorkOfAPost);  // now, or many at once would all go first
    const auto turn = arrived + std::chrono::duration_cast<Steady::duration>(owed);
    const auto work = [this, arrived, request, then = std::move(then)] { then(Work(*request, arrived)); };
    workers_.Post(false, turn, [this, turn, work, request] {
      // Known only now, as he may have sent many before the first was answered.
      long_work_.Owed(request->sender) > 0 ? workers_.Post(true, turn, work) : work();
    });
  }

  // A connection begins to wait for its other side. Until it goes on, `hang_up` may be called: at the server's end,
  // and, also within a request, where others need its room: first of strangers, then of who has waited longest.
  using HangUp = std::function<void(bool also_within_a_request)>;
  using Place = std::pair<bool, int64_t>;
  Place Wait(bool plays, HangUp hang_up) {
    const std::lock_guard lock(mutex_);
    return waiting_.emplace(Place{plays, ++last_number_}, std::move(hang_up)).first->first;
  }
  void GoOn(const Place& place) {
    const std::lock_guard lock(mutex_);
    waiting_.erase(place);
  }

  // A game that has lost its connection for another's simply makes a new one.
  void Connected(int difference) {
    if ((connections_ += difference) <= MostConnections()) return;
    const std::lock_guard lock(mutex_);
    if (!waiting_.empty()) waiting_.extract(waiting_.begin()).mapped()(true);
  }

  static HttpReply Refused(int status, const std::string& address) {
    TellSome(std::to_string(status) + " http", [&] { return address; });
    return {status};
  }

  const HttpOptions& options;
  std::atomic<bool> stopping = false;
  std::optional<asio::ssl::context> tls;
  asio::io_context io;

 private:
  HttpReply Work(HttpRequest& request, Steady::time_point arrived) {
    const Steady::time_point begun = Steady::now();
    if (begun - arrived > kTimeInQueue) return Refused(503, request.address);
    HttpReply reply;
    backend::waited = 0;
    try {
      reply = options.answer(request);
    } catch (const std::exception&) {
      reply = Refused(500, request.address);
    }
    const double seconds = std::chrono::duration<double>(Steady::now() - begun).count() - backend::waited;
    work_.Take(request.sender, seconds);
    if (seconds > kLongPost) long_work_.Take(request.sender, seconds);
    return reply;
  }
  void Accept();
  void Admit(tcp::socket socket);
  int64_t MostConnections() const;
  std::string Address();   // at which players reach it
  void ReadCertificate();  // if it has changed
  void LookForCertificate();
  void Stop();

  std::array<std::filesystem::file_time_type, 2> certificate_written_;
  Steady::time_point next_look_;

  static constexpr double kAny = std::numeric_limits<double>::infinity();
  backend::Throttle work_{kAny, kShareOfAThread}, long_work_{kAny, kShareOfAThread};  // by sender
  std::atomic<int64_t> connections_ = 0;
  std::mutex mutex_;
  std::map<Place, HangUp> waiting_;
  int64_t last_number_ = 0;
  asio::strand<asio::io_context::executor_type> turn_{io.get_executor()};
  tcp::acceptor acceptor_{turn_};
  std::atomic<Steady::time_point> end_ = Steady::time_point::max();
  Workers workers_{options.threads};
};

// Reads a request, has it answered, writes the reply, and begins again. It lives as long as one of these is under way.
// Its steps are one after the other, on whichever of the waiting threads is free.
template <typename Stream>
class Connection : public std::enable_shared_from_this<Connection<Stream>> {
 public:
  template <typename... A>
  Connection(Server& server, std::string address, A&&... parts)
      : server_(server), address_(std::move(address)), stream_(std::forward<A>(parts)...) {}
  ~Connection() {
    GoOn();
    server_.Connected(-1);
  }
  Connection(const Connection&) = delete;

  void Begin() {
    WaitForPeer();
    if constexpr (std::same_as<Stream, beast::tcp_stream>) {
      Wait(kTimeToArrive);
    } else {
      Tcp().expires_after(kTimeToArrive);
      stream_.async_handshake(asio::ssl::stream_base::server,
                              [this, self = this->shared_from_this()](error_code error) {
                                if (!error) Wait(kTimeToArrive);
                              });
    }
  }

 private:
  using Then = std::function<void(error_code, size_t)>;
  static constexpr size_t kFirstBytes = 512;

  beast::tcp_stream& Tcp() { return beast::get_lowest_layer(stream_); }
  Then Step(void (Connection::*step)(error_code, size_t)) { return std::bind_front(step, this->shared_from_this()); }

  void WaitForPeer() {
    GoOn();
    place_ = server_.Wait(plays_, [weak = this->weak_from_this()](bool also_within_a_request) {
      auto self = weak.lock();
      if (!self) return;
      const auto executor = self->stream_.get_executor();
      asio::post(executor, [self = std::move(self), also_within_a_request] {
        if (self->rests_ || (also_within_a_request && self->place_)) self->Tcp().close();
      });
    });
  }
  void GoOn() {
    if (place_) server_.GoOn(*std::exchange(place_, std::nullopt));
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
    const auto& message = parser_->get();
    const size_t forms = message.count(http::field::transfer_encoding);
    if (!error && forms != (parser_->chunked() ? 1 : 0)) error = http::error::bad_transfer_encoding;
    if (error) return HandOver(error, 0);
    constexpr std::string_view kBearer = "Bearer ";
    const std::string authorization(message[http::field::authorization]);
    request_ = {.method = std::string(message.method_string()),
                .target = std::string(message.target()),
                .token = authorization.starts_with(kBearer) ? authorization.substr(kBearer.size()) : "",
                .invitation = std::string(message["Invitation"]),
                .content_encoding = std::string(message[http::field::content_encoding]),
                .takes_gzip = http::token_list(message[http::field::accept_encoding]).exists("gzip"),
                .address = address_};
    if (auto reply = server_.options.look(request_)) return Write(std::move(*reply), false);
    plays_ = !request_.sender.empty();
    if (parser_->is_done()) return HandOver(error, 0);
    http::async_read(stream_, buffer_, *parser_, Step(&Connection::HandOver));
  }

  void HandOver(error_code error, size_t) {
    GoOn();
    if (error) {
      const bool large = error == http::error::body_limit || error == http::error::header_limit ||
                         error == http::error::buffer_overflow;
      return Write(Server::Refused(large ? 413 : error == beast::error::timeout ? 408 : 400, address_), false);
    }
    const bool again = parser_->get().keep_alive();
    request_.body = std::move(parser_->get().body());
    parser_.reset();
    server_.Answer(
        std::make_shared<HttpRequest>(std::move(request_)),
        [this, self = this->shared_from_this(), busy = asio::make_work_guard(server_.io), again](HttpReply reply) {
          asio::post(stream_.get_executor(),
                     [this, self, reply = std::move(reply), again]() mutable { Write(std::move(reply), again); });
        });
  }

  void Write(HttpReply reply, bool again) {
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
    if (error) return;
    if (again) return Wait(kIdleTime);
    Tcp().socket().shutdown(tcp::socket::shutdown_send, error);
    Tcp().expires_after(kTimeToHangUp);
    Drain({}, 0);
  }

  // Closing while the other side still sends would take the reply away from it. No game sends much in vain.
  void Drain(error_code error, size_t bytes) {
    buffer_.clear();
    if (!error && (drained_ += bytes) < kDrained)
      Tcp().async_read_some(buffer_.prepare(kDrained), Step(&Connection::Drain));
  }

  Server& server_;
  const std::string address_;
  size_t drained_ = 0;                  // bytes
  std::optional<Server::Place> place_;  // among those who wait for their other side
  bool plays_ = false;                  // the newest request came from a player
  bool rests_ = false;                  // between two requests
  HttpRequest request_;                 // as far as it is known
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
  } else if (!place.address().is_loopback() && options.address.empty()) {
    throw std::invalid_argument("other machines need --certificate and --key, or a proxy and its --address");
  }
  acceptor_ = Use(options.listen, [&] { return tcp::acceptor(turn_, place); });
}

// Open connections keep the certificate with which they began.
void Server::ReadCertificate() {
  std::error_code missing;
  const std::array written{std::filesystem::last_write_time(options.certificate, missing),
                           std::filesystem::last_write_time(options.key, missing)};
  if (tls && written == certificate_written_) return;
  asio::ssl::context context(asio::ssl::context::tls_server);
  SSL_CTX_set_min_proto_version(context.native_handle(), TLS1_2_VERSION);
  SSL_CTX_set1_groups_list(context.native_handle(), "X25519:P-256");    // a stranger would choose what takes longest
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

void Server::Accept() {
  acceptor_.async_accept(asio::make_strand(io), [this](error_code error, tcp::socket socket) {
    if (stopping) return;
    LookForCertificate();
    if (!error) {
      Admit(std::move(socket));
    } else {  // no file handle is left, for one; the other threads serve those who are connected
      TellSome("no connection can be accepted: " + error.message());
      std::this_thread::sleep_for(100ms);
    }
    Accept();
  });
}

void Server::Admit(tcp::socket socket) {
  error_code error;
  const std::string address = socket.remote_endpoint(error).address().to_string();
  if (error) return;
  socket.set_option(tcp::no_delay(true), error);
  Connected(1);
  if (tls) {
    std::make_shared<Connection<beast::ssl_stream<beast::tcp_stream>>>(*this, address, std::move(socket), *tls)
        ->Begin();
  } else {
    std::make_shared<Connection<beast::tcp_stream>>(*this, address, std::move(socket))->Begin();
  }
}

// The database needs files, too, and the system most of its memory.
int64_t Server::MostConnections() const {
  constexpr int64_t kOtherFiles = 100, kFilesOfAThread = 4;
  constexpr int64_t kBytes = 160 << 10;  // one with TLS takes half of that at rest, and all of it while a post arrives
  static const int64_t in_memory = int64_t{sysconf(_SC_PHYS_PAGES)} * sysconf(_SC_PAGESIZE) / 2 / kBytes;
  rlimit files{};
  getrlimit(RLIMIT_NOFILE, &files);
  const int64_t in_files = std::min<rlim_t>(files.rlim_cur, std::numeric_limits<int>::max());
  return std::min(in_files - kOtherFiles - (kFilesOfAThread * options.threads), tls ? in_memory : in_files);
}

void Server::Stop() {
  acceptor_.close();
  const std::lock_guard lock(mutex_);
  stopping = true;
  for (const auto& [_, hang_up] : waiting_) hang_up(false);
  // Or one who doesn't take his reply would keep the next server waiting, and everybody with it.
  end_ = Steady::now() + kTimeToEnd;
}

std::string Server::Address() {
  if (!options.address.empty()) return options.address;
  const tcp::endpoint place = acceptor_.local_endpoint();
  if (tls) return "https://ADDRESS:" + std::to_string(place.port());
  return (std::ostringstream() << "http://" << place).str();
}

void Server::Run() {
  asio::signal_set signals(turn_, SIGTERM, SIGINT, SIGHUP);
  signals.async_wait([this](error_code, int) { Stop(); });
  options.open(Address());
  for (int i = 0; i < kAcceptedTogether; ++i) Accept();
  std::ostringstream place;
  place << (tls ? "https://" : "http://") << acceptor_.local_endpoint();
  Tell("serving " + place.str());
  {
    std::vector<std::jthread> waiting;
    for (int i = 0; i < kWaitingThreads; ++i) waiting.emplace_back([this] { io.run(); });
    while (!io.stopped() && Steady::now() < end_.load()) std::this_thread::sleep_for(100ms);
    io.stop();
  }
  workers_.Join();
  Tell("stopped");
}

}  // namespace

void Serve(const HttpOptions& options) { Server(options).Run(); }

}  // namespace host
