#pragma once
#include "prelude.h"

namespace host {

struct HttpRequest {
  std::string method, target;
  std::string token, invitation;  // "Authorization: Bearer …", "Invitation: …"
  bool is_packed = false;
  size_t bytes = 0;         // of its body, as it comes
  std::string address;      // the other side's, for the log
  bool goes_on = true;      // others follow on the same connection
  std::string device = {};  // that sends it; empty: one that hasn't signed in
  bool plays = false;       // its player
  std::string body = {};
};

struct HttpReply {
  int status = 200;
  std::string body;  // JSON
  bool gzip = false;
};

struct HttpOptions {
  std::string listen;                      // HOST:PORT; with port 0 the system chooses
  std::string certificate = {}, key = {};  // PEM files; without them there is no TLS
  std::string address = {};                // by which other machines reach it; empty: none does
  size_t largest_body = 0;
  int threads = 1;  // on which `answer` is called
  // Is told where players reach the server, before the first comes.
  std::function<void(const std::string& address)> open = {};
  // Looks at a request before its body is read, and names its device. With a reply it gets only that.
  std::function<std::optional<HttpReply>(HttpRequest&)> look = {};
  std::function<HttpReply(const HttpRequest&)> answer = {};
};

// Serves HTTP/1.1 until SIGTERM or SIGINT comes, and then lets the running requests finish. A few threads wait on all
// connections, so an open one costs only some memory. A device has one request under way, from its header until it has
// taken the reply: a newer one closes the older connection. Throws when it can't listen.
void Serve(const HttpOptions& options);

}  // namespace host
