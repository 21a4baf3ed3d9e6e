#include "host/http.h"

#include <sys/resource.h>
#include <unistd.h>
#define BOOST_ASIO_DISABLE_CO_AWAIT
#include <boost/asio/ip/tcp.hpp>
#include <boost/asio/signal_set.hpp>
#include <boost/asio/strand.hpp>
#include <boost/asio/thread_pool.hpp>
// These call what the standard library has deprecated.
#pragma clang diagnostic push
#pragma clang diagnostic ignored "-Wdeprecated-declarations"
#include <boost/beast/core/flat_buffer.hpp>
#include <boost/beast/core/tcp_stream.hpp>
#include <boost/beast/http.hpp>
#include <boost/beast/ssl/ssl_stream.hpp>
#pragma clang diagnostic pop

#include "backend/remote.h"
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
constexpr auto kTimeToEnd = 15s;    // for all that is under way when the server is told to stop
constexpr auto kIdleTime = 100s;    // a game asks for the time every minute
constexpr auto kBetweenLooks = 1s;  // at the certificate
constexpr int kDaysTold = 14;       // before it expires
// A device leaves room to others for so many times as long as its last request took.
constexpr int kRoom = 20;
constexpr Steady::duration kLongestRoom = 1s;
constexpr auto kTick = 100ms;
constexpr int kWaitingThreads = 4;     // which also encrypt
constexpr int kAcceptedTogether = 4;   // or who comes would wait for all that the others do
constexpr size_t kDrained = 64 << 10;  // bytes
constexpr int kUntaken = 64 << 10;     // of a reply; the system would take megabytes for a device that doesn't

class Connection;

// Any thread may use it.
class Server {
 public:
  explicit Server(const HttpOptions& options);
  void Run();

  // A connection was made, or a request's header has come. A device has one request under way, from its header until it
  // has taken the reply: a newer one closes the older connection. Where that one's work still has to end, this returns
  // false, and the body is read after it.
  bool Begin(Connection& connection);
  void Answer(HttpRequest request, std::shared_ptr<Connection> connection);
  void End(const Connection& connection, bool leaves = false);

  static HttpReply Refused(int status, const std::string& address) {
    TellSome(std::to_string(status) + " http", [&] { return address; });
    return {status};
  }

  const HttpOptions& options;
  std::atomic<bool> stopping = false;
  std::optional<asio::ssl::context> tls;

 private:
  struct Device {
    Connection* newest = nullptr;      // whose request is under way
    bool is_served = false;            // by a thread, which may still be at an older request
    std::shared_ptr<Connection> next;  // waits for that
    Steady::time_point turn;           // until then others go first, and it has only a quarter of the threads
  };
  struct Job {
    Steady::time_point arrived;
    HttpRequest request;
    std::shared_ptr<Connection> connection;
    asio::executor_work_guard<asio::io_context::executor_type> busy;
  };

  void Work();
  HttpReply AnswerTo(const Job& job) const;
  void Accept();
  int64_t MostConnections() const;
  void ReadCertificate();  // if it has changed
  void LookAtCertificate();
  void Stop();

  std::array<std::filesystem::file_time_type, 2> certificate_written_;
  int days_left_ = kDaysTold;  // of the certificate; below 0 it has expired
  Steady::time_point next_look_;

  std::mutex mutex_;  // guards these
  // Where there are too many, the first is closed: of those who don't play, or who has asked nothing for longest.
  std::map<std::pair<bool, int64_t>, Connection*> connections_;
  int64_t last_number_ = 0;
  std::unordered_map<std::string, Device> devices_;
  std::multimap<Steady::time_point, Job> queue_;  // by their turn
  int hurried_ = 0;                               // that are served before their turn

  asio::io_context io_;  // its connections end with it
  asio::strand<asio::io_context::executor_type> turn_{io_.get_executor()};
  tcp::acceptor acceptor_{turn_};
  std::atomic<Steady::time_point> end_ = Steady::time_point::max();
  asio::thread_pool workers_{static_cast<size_t>(options.threads)};
};

// Reads a request, has it answered, writes the reply, and begins again. It lives as long as one of these is under way.
// Its steps are one after the other, on whichever of the waiting threads is free.
class Connection : public std::enable_shared_from_this<Connection> {
 public:
  Connection(Server& server, std::string address, tcp::socket socket)
      : server_(server), address_(std::move(address)), stream_(std::in_place_index<0>, std::move(socket)) {
    if (server.tls) stream_.emplace<1>(std::get<0>(stream_).release_socket(), *server.tls);
  }
  ~Connection() { server_.End(*this, true); }
  Connection(const Connection&) = delete;

  // Takes a step after those that are under way. Any thread may call it.
  template <typename F>
  static void Do(std::shared_ptr<Connection> self, F step) {
    if (!self) return;
    const auto executor = self->Tcp().get_executor();
    asio::post(executor, [self = std::move(self), step = std::move(step)]() mutable { step(*self); });
  }

  void Start() {
    server_.Begin(*this);
    if (stream_.index() == 0) return Wait(kTimeToArrive);
    Tcp().expires_after(kTimeToArrive);
    std::get<1>(stream_).async_handshake(asio::ssl::stream_base::server,
                                         [this, self = shared_from_this()](error_code error) {
                                           if (!error) Wait(kTimeToArrive);
                                         });
  }

  void ReadBody() {
    if (parser_->is_done()) return HandOver({}, 0);
    Tcp().expires_after(kTimeToArrive);
    std::visit([&](auto& stream) { http::async_read(stream, buffer_, *parser_, Step(&Connection::HandOver)); },
               stream_);
  }

  void Write(HttpReply reply, bool again) {
    reply_.emplace(static_cast<http::status>(reply.status), 11, std::move(reply.body));
    reply_->set(http::field::content_type, "application/json");
    if (reply.gzip) reply_->set(http::field::content_encoding, "gzip");
    reply_->keep_alive(again && !server_.stopping);
    reply_->prepare_payload();
    Tcp().expires_after(server_.stopping ? kTimeToArrive : kTimeToLeave);
    std::visit([&](auto& stream) { http::async_write(stream, *reply_, Step(&Connection::Written)); }, stream_);
  }

  void Close() {
    error_code none;  // the system would keep for a minute what the other side doesn't take
    if (!rests) Tcp().socket().set_option(tcp::socket::linger(true, 0), none);
    Tcp().close();
  }

  std::string device;  // of the newest request; empty for one who hasn't signed in
  bool plays = false;  // who has sent it
  bool rests = false;  // between two requests
  std::pair<bool, int64_t> place;

 private:
  using Then = std::function<void(error_code, size_t)>;
  static constexpr size_t kFirstBytes = 512;

  beast::tcp_stream& Tcp() {
    return std::visit([](auto& stream) -> beast::tcp_stream& { return beast::get_lowest_layer(stream); }, stream_);
  }
  Then Step(void (Connection::*step)(error_code, size_t)) { return std::bind_front(step, shared_from_this()); }

  void Wait(std::chrono::seconds longest) {
    if (buffer_.size() > 0) return Read({}, 0);  // also when the server is to end: this one has begun before
    buffer_.shrink_to_fit();
    rests = true;
    if (server_.stopping) return;
    Tcp().expires_after(longest);
    std::visit([&](auto& stream) { stream.async_read_some(buffer_.prepare(kFirstBytes), Step(&Connection::Read)); },
               stream_);
  }

  void Read(error_code error, size_t bytes) {
    rests = false;
    if (error) return;
    buffer_.commit(bytes);
    parser_.emplace().body_limit(server_.options.largest_body);
    Tcp().expires_after(kTimeToArrive);
    // The header by itself: where the body came with it, Beast 1.74 would overlook its limit.
    std::visit([&](auto& stream) { http::async_read_header(stream, buffer_, *parser_, Step(&Connection::ReadHeader)); },
               stream_);
  }

  void ReadHeader(error_code error, size_t) {
    // Beast takes a body in an unknown form for none, and its bytes for the next request.
    const auto& message = parser_->get();
    const size_t forms = message.count(http::field::transfer_encoding);
    if (!error && forms != (parser_->chunked() ? 1 : 0)) error = http::error::bad_transfer_encoding;
    if (error) return HandOver(error, 0);
    constexpr std::string_view kBearer = "Bearer ";
    if (server_.options.address.empty() && IsFromPage(message)) return Write(Server::Refused(403, address_), false);
    const std::string authorization(message[http::field::authorization]);
    request_ = {.method = std::string(message.method_string()),
                .target = std::string(message.target()),
                .token = authorization.starts_with(kBearer) ? authorization.substr(kBearer.size()) : "",
                .invitation = std::string(message["Invitation"]),
                .is_packed = message.count(http::field::content_encoding) > 0,
                .bytes = parser_->chunked() ? server_.options.largest_body : parser_->content_length().value_or(0),
                .address = Sender(std::string(message["X-Forwarded-For"]))};
    if (auto reply = server_.options.look(request_)) return Write(std::move(*reply), false);
    device = request_.device;
    plays = request_.plays;
    if (server_.Begin(*this)) ReadBody();
  }

  // A page that this machine's browser shows may have given its own name this machine's address.
  static bool IsFromPage(const auto& message) try {
    const std::string host(message[http::field::host]);
    if (!host.empty()) backend::Remote::Address("http://" + host);
    return message.count(http::field::origin) > 0;
  } catch (const std::invalid_argument&) {
    return true;  // another machine's
  }

  // A proxy on this machine tells who it was.
  std::string Sender(const std::string& forwarded) const {
    error_code error;
    const auto named = asio::ip::make_address(forwarded.substr(forwarded.rfind(' ') + 1), error);
    return error || !asio::ip::make_address(address_).is_loopback() ? address_ : named.to_string();
  }

  void HandOver(error_code error, size_t) {
    if (error == asio::error::operation_aborted) return;  // a newer one has come
    if (error) {
      const bool large = error == http::error::body_limit || error == http::error::header_limit ||
                         error == http::error::buffer_overflow;
      return Write(Server::Refused(large ? 413 : error == beast::error::timeout ? 408 : 400, address_), false);
    }
    request_.goes_on = parser_->get().keep_alive();
    request_.body = std::move(parser_->get().body());
    parser_.reset();
    server_.Answer(std::move(request_), shared_from_this());
  }

  void Written(error_code error, size_t) {
    server_.End(*this);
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
  size_t drained_ = 0;   // bytes
  HttpRequest request_;  // as far as it is known
  std::variant<beast::tcp_stream, beast::ssl_stream<beast::tcp_stream>> stream_;
  beast::flat_buffer buffer_{64 << 10};
  std::optional<http::request_parser<http::string_body>> parser_;
  std::optional<http::response<http::string_body>> reply_;
};

bool Server::Begin(Connection& connection) {
  std::shared_ptr<Connection> given_up;  // it leaves, and not while the lock is held
  const std::lock_guard lock(mutex_);
  const auto close = [](Connection& one, const std::string& device) {
    Connection::Do(one.weak_from_this().lock(), [device](Connection& now) {
      if (device.empty() || (device == now.device && !now.rests)) now.Close();
    });
  };
  connections_.erase(connection.place);
  // A game that loses its own for another's simply makes a new one, which must not be the next to go.
  if (!connections_.empty() && std::ssize(connections_) >= MostConnections()) {
    close(*connections_.extract(connections_.begin()).mapped(), "");
  }
  connections_.emplace(connection.place = {connection.plays, ++last_number_}, &connection);
  if (connection.device.empty()) return true;
  Device& device = devices_[connection.device];
  if (device.newest) close(*device.newest, connection.device);
  device.newest = &connection;
  if (device.is_served) given_up = std::exchange(device.next, connection.shared_from_this());
  return !device.is_served;
}

void Server::End(const Connection& connection, bool leaves) {
  const std::lock_guard lock(mutex_);
  const auto device = devices_.find(connection.device);
  if (device != devices_.end() && device->second.newest == &connection) device->second.newest = nullptr;
  if (leaves) connections_.erase(connection.place);
}

void Server::Answer(HttpRequest request, std::shared_ptr<Connection> connection) {
  const Steady::time_point now = Steady::now();
  {
    const std::lock_guard lock(mutex_);
    const Steady::time_point turn = request.device.empty() ? now : std::max(now, devices_[request.device].turn);
    queue_.emplace(turn, Job{now, std::move(request), std::move(connection), asio::make_work_guard(io_)});
  }
  asio::post(workers_, [this] { Work(); });
}

// Goes on as long as there is something that may run: what had to wait for a thread has no other.
void Server::Work() {
  const int few = std::max(1, options.threads / 4);
  std::unique_lock lock(mutex_);
  while (!queue_.empty()) {
    const auto first = queue_.begin();
    const bool hurries = first->first > Steady::now() + kTick;
    if (hurries && hurried_ >= few) return;
    Job job = std::move(queue_.extract(first).mapped());
    std::shared_ptr<Connection> next;
    Device stranger{.newest = job.connection.get()};
    Device& device = job.request.device.empty() ? stranger : devices_[job.request.device];
    if (device.newest == job.connection.get()) {  // else it has been closed for a newer one
      hurried_ += hurries;
      device.is_served = true;
      lock.unlock();
      const Steady::time_point begun = Steady::now();
      Connection::Do(job.connection, [reply = AnswerTo(job), again = job.request.goes_on](Connection& now) mutable {
        now.Write(std::move(reply), again);
      });
      const Steady::time_point end = Steady::now();
      lock.lock();
      device.turn = end + std::min((end - begun) * kRoom, kLongestRoom);
      device.is_served = false;
      hurried_ -= hurries;
      next = std::move(device.next);
    }
    lock.unlock();  // or none of these could leave
    job.connection.reset();
    Connection::Do(std::move(next), [](Connection& now) { now.ReadBody(); });
    lock.lock();
  }
}

HttpReply Server::AnswerTo(const Job& job) const {
  if (Steady::now() - job.arrived > kTimeInQueue) return Refused(503, job.request.address);
  try {
    return options.answer(job.request);
  } catch (const std::exception&) {
    return Refused(500, job.request.address);
  }
}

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
  if (name == "localhost") name = "127.0.0.1";  // where games look for it
  const tcp::endpoint place =
      Use(options.listen, [&] { return *tcp::resolver(io_).resolve(name, options.listen.substr(colon + 1)).begin(); });
  if (options.address.empty() && (!options.certificate.empty() || !place.address().is_loopback())) {
    throw std::invalid_argument(
        "other machines need --address https://…, and --certificate with --key or a proxy that has them");
  }
  if (!options.certificate.empty()) ReadCertificate();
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
  SSL_CTX_set1_groups_list(context.native_handle(), "X25519:P-256");  // a stranger would choose what takes longest
  // With others, a key that is stolen later would open what was sent before.
  SSL_CTX_set_cipher_list(context.native_handle(), "ECDHE+AESGCM:ECDHE+CHACHA20");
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

void Server::LookAtCertificate() {
  if (!tls || Steady::now() < next_look_) return;
  next_look_ = Steady::now() + kBetweenLooks;
  try {
    ReadCertificate();
  } catch (const std::exception& error) {
    Tell(std::string("the certificate stays the old one for now: ") + error.what());
  }
  int days = 0, seconds = 0;
  ASN1_TIME_diff(&days, &seconds, nullptr, X509_get0_notAfter(SSL_CTX_get0_certificate(tls->native_handle())));
  const int left = days < 0 || seconds < 0 ? -1 : std::min(days, kDaysTold);
  if (left == std::exchange(days_left_, left) || left == kDaysTold) return;
  const std::string when = left < 0 ? "has expired, so" : "expires in " + std::to_string(left) + " days, and then";
  Tell("the certificate " + when + " no game connects: " + options.certificate);
}

void Server::Accept() {
  acceptor_.async_accept(asio::make_strand(io_), [this](error_code error, tcp::socket socket) {
    if (stopping) return;
    LookAtCertificate();
    if (!error) {
      const std::string address = socket.remote_endpoint(error).address().to_string();
      socket.set_option(tcp::no_delay(true), error);
      if (!error) socket.set_option(tcp::socket::send_buffer_size(kUntaken), error);
      if (error) return Accept();
      Connection::Do(std::make_shared<Connection>(*this, address, std::move(socket)),
                     [](Connection& now) { now.Start(); });
    } else {  // no file handle is left, for one; the other threads serve those who are connected
      TellSome("no connection can be accepted: " + error.message());
      std::this_thread::sleep_for(100ms);
    }
    Accept();
  });
}

// The database needs files, too, and the system most of its memory.
int64_t Server::MostConnections() const {
  constexpr int64_t kOtherFiles = 100, kFilesOfAThread = 4;
  constexpr int64_t kBytes = 160 << 10;  // one with TLS takes half of that at rest, and all of it while a post arrives
  static const int64_t in_memory = int64_t{sysconf(_SC_PHYS_PAGES)} * sysconf(_SC_PAGESIZE) / 2 / kBytes;
  rlimit files{};
  getrlimit(RLIMIT_NOFILE, &files);
  const int64_t in_files = std::min<rlim_t>(files.rlim_cur, std::numeric_limits<int>::max());
  return std::min(in_files - kOtherFiles - (kFilesOfAThread * options.threads),
                  options.certificate.empty() ? in_files : in_memory);
}

void Server::Stop() {
  acceptor_.close();
  const std::lock_guard lock(mutex_);
  stopping = true;
  for (const auto& [_, connection] : connections_) {
    Connection::Do(connection->weak_from_this().lock(), [](Connection& now) {
      if (now.rests) now.Close();
    });
  }
  // Or one who doesn't take his reply would keep the next server waiting, and everybody with it.
  end_ = Steady::now() + kTimeToEnd;
}

void Server::Run() {
  asio::signal_set signals(turn_, SIGTERM, SIGINT, SIGHUP);
  signals.async_wait([this](error_code, int) { Stop(); });
  const std::string place =
      (std::ostringstream() << (tls ? "https://" : "http://") << acceptor_.local_endpoint()).str();
  options.open(options.address.empty() ? place : options.address);
  LookAtCertificate();
  for (int i = 0; i < kAcceptedTogether; ++i) Accept();
  Tell("serving " + place);
  {
    std::vector<std::jthread> waiting;
    for (int i = 0; i < kWaitingThreads; ++i) waiting.emplace_back([this] { io_.run(); });
    while (!io_.stopped() && Steady::now() < end_.load()) {
      std::this_thread::sleep_for(kTick);
      asio::post(workers_, [this] { Work(); });  // the turn of some may have come
      const std::lock_guard lock(mutex_);
      std::erase_if(devices_, [now = Steady::now()](const auto& named) {
        return !named.second.newest && !named.second.is_served && named.second.turn < now;
      });
    }
    io_.stop();
  }
  workers_.join();
  Tell("stopped");
}

}  // namespace

void Serve(const HttpOptions& options) { Server(options).Run(); }

}  // namespace host
