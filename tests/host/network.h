#pragma once
#include "prelude.h"
#include "service/server_process.h"

// A bare connection on this machine, for what no sound client would send.
class Socket {
 public:
  static Socket To(int port);
  explicit Socket(int handle) : handle_(handle) {}
  ~Socket();
  Socket(const Socket&) = delete;

  void Send(std::string_view bytes) const;
  void StopSending() const;
  // The next HTTP message, whole; empty when the other side hangs up first. Throws after ten minutes of silence.
  std::string Receive() const;
  int Status() const;  // of the next message; 0 without one
  int Handle() const { return handle_; }
  bool HasMore(int milliseconds) const;  // or the other side has hung up; waits for it so long

 private:
  const int handle_;
};

// A post of requests, as a game would send it.
std::string PostOf(const std::string& body, const std::string& more_headers = {});

// The invitation that a command of the operator prints. A running server learns of a new one by and by, so this waits
// until it does.
std::string InvitationBy(ServerProcess& server, const std::vector<std::string>& command);

// Stands between a game and its server, and passes each post on unless `meddle` is set.
class Relay {
 public:
  // Gets the post and a way to have the server answer it. Returns the reply; without one, the relay hangs up.
  using Meddle = std::function<std::string(const std::function<std::string()>& pass_on)>;

  explicit Relay(int server_port);
  // `forge` changes what the game has sent, but not its length.
  void Set(Meddle meddle, std::function<void(std::string& post)> forge = nullptr);

  std::string address;
  std::atomic<int> posts = 0;
  std::atomic<size_t> reply_bytes = 0;

 private:
  void Serve(const Socket& game, std::stop_token stop);

  const int server_port_;
  const Socket listener_;
  std::mutex mutex_;
  Meddle meddle_;
  std::function<void(std::string&)> forge_;
  std::jthread thread_;
};
