#include "host/network.h"

#include <netinet/in.h>
#include <poll.h>
#include <unistd.h>

namespace {

int NewHandle() { return socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0); }

sockaddr_in Here(int port) {
  return {.sin_family = AF_INET, .sin_port = htons(static_cast<uint16_t>(port)), .sin_addr = {htonl(INADDR_LOOPBACK)}};
}

bool WaitForBytes(const Socket& socket, const std::stop_token& stop) {
  while (!stop.stop_requested() && !socket.HasMore(10)) {
  }
  return !stop.stop_requested();
}

}  // namespace

Socket Socket::To(int port) {
  const int handle = NewHandle();
  const sockaddr_in place = Here(port);
  // Where nobody listens, it reads as one that was hung up.
  if (connect(handle, reinterpret_cast<const sockaddr*>(&place), sizeof place) != 0) shutdown(handle, SHUT_RDWR);
  return Socket(handle);
}

Socket::~Socket() { close(handle_); }

void Socket::Send(std::string_view bytes) const { send(handle_, bytes.data(), bytes.size(), MSG_NOSIGNAL); }

bool Socket::HasMore(int milliseconds) const {
  pollfd watched{handle_, POLLIN};
  return poll(&watched, 1, milliseconds) > 0;
}

void Socket::StopSending() const { shutdown(handle_, SHUT_WR); }

std::string Socket::Receive() const {
  constexpr int kLongestSilence = 600'000;  // milliseconds
  constexpr std::string_view kLength = "Content-Length: ", kEndOfHeader = "\r\n\r\n";
  std::string message;
  for (size_t whole = std::string::npos; message.size() < whole;) {
    if (!HasMore(kLongestSilence)) throw std::runtime_error("the other side hangs");
    std::array<char, 1 << 16> piece;
    const ssize_t count = recv(handle_, piece.data(), piece.size(), 0);
    if (count <= 0) return "";
    message.append(piece.data(), count);
    if (const size_t end = message.find(kEndOfHeader); end != std::string::npos) {
      whole = end + kEndOfHeader.size() + std::stoul(message.substr(message.find(kLength) + kLength.size(), 10));
    }
  }
  return message;
}

int Socket::Status() const {
  const std::string reply = Receive();
  return reply.empty() ? 0 : std::stoi(reply.substr(std::strlen("HTTP/1.1 ")));
}

std::string PostOf(const std::string& body, const std::string& more_headers) {
  return "POST /v1/requests HTTP/1.1\r\n" + more_headers + "Content-Length: " + std::to_string(body.size()) +
         "\r\n\r\n" + body;
}

std::string InvitationBy(ServerProcess& server, const std::vector<std::string>& command) {
  constexpr int kForbidden = 403;
  const std::string told = server.Command(command);
  const size_t begin = told.find('#') + 1;
  const std::string invitation = told.substr(begin, told.find('\n', begin) - begin);
  server.process->Await([&] {
    const Socket socket = Socket::To(server.port);
    socket.Send(PostOf("[]", "Invitation: " + invitation + "\r\n"));
    return socket.Status() != kForbidden;
  });
  return invitation;
}

Relay::Relay(int server_port) : server_port_(server_port), listener_(NewHandle()) {
  sockaddr_in place = Here(0);
  socklen_t size = sizeof place;
  auto* any = reinterpret_cast<sockaddr*>(&place);
  if (bind(listener_.Handle(), any, size) || listen(listener_.Handle(), 16) ||
      getsockname(listener_.Handle(), any, &size)) {
    throw std::runtime_error("the relay can't listen");
  }
  address = "http://127.0.0.1:" + std::to_string(ntohs(place.sin_port));
  thread_ = std::jthread([this](std::stop_token stop) {
    while (WaitForBytes(listener_, stop))
      Serve(Socket(accept4(listener_.Handle(), nullptr, nullptr, SOCK_CLOEXEC)), stop);
  });
}

void Relay::Set(Meddle meddle, std::function<void(std::string&)> forge) {
  const std::lock_guard lock(mutex_);
  meddle_ = std::move(meddle);
  forge_ = std::move(forge);
}

void Relay::Serve(const Socket& game, std::stop_token stop) {
  while (WaitForBytes(game, stop)) {
    std::string post = game.Receive();
    if (post.empty()) return;
    ++posts;
    const auto pass_on = [&] {
      const Socket server = Socket::To(server_port_);
      server.Send(post);
      return server.Receive();
    };
    const std::lock_guard lock(mutex_);
    if (forge_) forge_(post);
    const std::string reply = meddle_ ? meddle_(pass_on) : pass_on();
    if (reply.empty()) {
      constexpr linger kAtOnce{1, 0};  // like a line that is cut
      setsockopt(game.Handle(), SOL_SOCKET, SO_LINGER, &kAtOnce, sizeof kAtOnce);
      return;
    }
    reply_bytes += reply.size();
    game.Send(reply);
  }
}
