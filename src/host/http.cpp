#include "host/http.h"

#define BOOST_ASIO_DISABLE_CO_AWAIT
#include <boost/asio/ip/tcp.hpp>
#include <boost/asio/signal_set.hpp>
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
constexpr auto kIdleTime = 100s;     // a game asks for the time every minute
constexpr auto kBetweenLooks = 10s;  // at whether the certificate was renewed
// What one address may take. A school or a carrier puts many players behind one.
constexpr int kMostConnections = 256;
constexpr double kWorkAtOnce = 30, kWorkASecond = 0.5;  // seconds of a thread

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

// All of it is used by the waiting thread alone, except `Work`.
class Server {
 public:
  explicit Server(const HttpOptions& options);
  void Run();

  HttpReply Work(HttpRequest& request, Steady::time_point arrived) {
    const Steady::time_point begun = Steady::now();
    const bool limited = !IsThisMachine(request.address);
    if (begun - arrived > kTimeInQueue) return Refused(503, request.address);
    if (limited && !work_.Take(request.address, 0)) return Refused(429, request.address);
    try {
      HttpReply reply = options.answer(request);
      if (limited) work_.Take(request.address, std::chrono::duration<double>(Steady::now() - begun).count());
      return reply;
    } catch (const std::exception&) {
      return Refused(500, request.address);
    }
  }

  static HttpReply Refused(int status, const std::string& sender) {
    TellSome(std::to_string(status) + " http", [&] { return sender; });
    return {status};
  }

  const HttpOptions& options;
  bool stopping = false;
  std::unordered_map<std::string, int> connections;  // by sender
  std::unordered_set<beast::tcp_stream*> idle;       // those between two requests
  std::optional<asio::ssl::context> tls;
  asio::io_context io{1};
  asio::thread_pool threads;

 private:
  void Accept();
  void ReadCertificate();  // if it has changed
  void LookForCertificate();

  std::array<std::filesystem::file_time_type, 2> certificate_written_;
  Steady::time_point next_look_;

  backend::Throttle work_{kWorkAtOnce, kWorkASecond};
  tcp::acceptor acceptor_{io};
  asio::steady_timer pause_{io};
};

// Reads a request, has it answered, writes the reply, and begins again. It lives as long as one of these is under way.
template <typename Stream>
class Connection : public std::enable_shared_from_this<Connection<Stream>> {
 public:
  template <typename... A>
  Connection(Server& server, std::string peer, A&&... parts)
      : server_(server), peer_(std::move(peer)), stream_(std::forward<A>(parts)...) {
    ++server_.connections[peer_];
  }
  ~Connection() {
    if (--server_.connections[peer_] == 0) server_.connections.erase(peer_);
  }
  Connection(const Connection&) = delete;

  void Begin() {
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

  void Wait(std::chrono::seconds longest) {
    if (server_.stopping) return;
    if (buffer_.size() > 0) return Read({}, 0);
    buffer_.shrink_to_fit();
    server_.idle.insert(&Tcp());
    Tcp().expires_after(longest);
    stream_.async_read_some(buffer_.prepare(kFirstBytes), Step(&Connection::Read));
  }

  void Read(error_code error, size_t bytes) {
    server_.idle.erase(&Tcp());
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
    if (!error && forms != (parser_->chunked() ? 1 : 0)) error = http::error::bad_transfer_encoding;
    if (error || parser_->is_done()) return HandOver(error, 0);
    http::async_read(stream_, buffer_, *parser_, Step(&Connection::HandOver));
  }

  void HandOver(error_code error, size_t) {
    if (error) {
      const bool large = error == http::error::body_limit || error == http::error::header_limit ||
                         error == http::error::buffer_overflow;
      return Write(Server::Refused(large ? 413 : error == beast::error::timeout ? 408 : 400, peer_), false);
    }
    auto message = parser_->release();
    parser_.reset();
    HttpRequest request{.method = std::string(message.method_string()),
                        .target = std::string(message.target()),
                        .authorization = std::string(message[http::field::authorization]),
                        .content_encoding = std::string(message[http::field::content_encoding]),
                        .takes_gzip = http::token_list(message[http::field::accept_encoding]).exists("gzip"),
                        .address = Sender(message),
                        .body = std::move(message.body())};
    asio::post(server_.threads,
               [this, self = this->shared_from_this(), busy = asio::make_work_guard(server_.io),
                request = std::move(request), again = message.keep_alive(), arrived = Steady::now()]() mutable {
                 HttpReply reply = server_.Work(request, arrived);
                 asio::post(server_.io, [this, self = std::move(self), reply = std::move(reply), again]() mutable {
                   Write(std::move(reply), again);
                 });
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

  // Closing while the other side still sends would take the reply away from it.
  void Drain(error_code error, size_t) {
    buffer_.clear();
    if (!error) Tcp().async_read_some(buffer_.prepare(buffer_.max_size()), Step(&Connection::Drain));
  }

  Server& server_;
  const std::string peer_;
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

Server::Server(const HttpOptions& options) : options(options), threads(options.threads) {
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
  acceptor_ = Use(options.listen, [&] { return tcp::acceptor(io, place); });
}

// Open connections keep the certificate with which they began.
void Server::ReadCertificate() {
  std::error_code missing;
  const std::array written{std::filesystem::last_write_time(options.certificate, missing),
                           std::filesystem::last_write_time(options.key, missing)};
  if (tls && written == certificate_written_) return;
  asio::ssl::context context(asio::ssl::context::tls_server);
  SSL_CTX_set_min_proto_version(context.native_handle(), TLS1_2_VERSION);
  Use(options.certificate, [&] { context.use_certificate_chain_file(options.certificate); });
  Use(options.key, [&] { context.use_private_key_file(options.key, asio::ssl::context::pem); });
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
  acceptor_.async_accept([this](error_code error, tcp::socket socket) {
    if (stopping) return;
    if (error) {
      // No file handle is left, for one; those who are connected are served on.
      Tell("no connection can be accepted: " + error.message());
      pause_.expires_after(100ms);
      return pause_.async_wait([this](error_code) { Accept(); });
    }
    Accept();
    LookForCertificate();
    const std::string peer = SenderOf(socket.remote_endpoint(error).address());
    const auto open = connections.find(peer);
    if (error || (open != connections.end() && open->second >= kMostConnections && !options.behind_proxy &&
                  !IsThisMachine(peer))) {
      return;
    }
    socket.set_option(tcp::no_delay(true), error);
    if (tls) {
      std::make_shared<Connection<beast::ssl_stream<beast::tcp_stream>>>(*this, peer, std::move(socket), *tls)->Begin();
    } else {
      std::make_shared<Connection<beast::tcp_stream>>(*this, peer, std::move(socket))->Begin();
    }
  });
}

void Server::Run() {
  asio::signal_set signals(io, SIGTERM, SIGINT);
  signals.async_wait([this](error_code, int) {
    stopping = true;
    acceptor_.close();
    for (beast::tcp_stream* stream : idle) stream->close();
  });
  Accept();
  std::ostringstream place;
  place << (tls ? "https://" : "http://") << acceptor_.local_endpoint();
  Tell("serving " + place.str());
  io.run();
  threads.join();
  Tell("stopped");
}

}  // namespace

void Serve(const HttpOptions& options) { Server(options).Run(); }

}  // namespace host
