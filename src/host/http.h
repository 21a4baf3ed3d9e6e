#pragma once
#include "prelude.h"

namespace host {

struct HttpRequest {
  std::string method, target;
  std::string token, invitation;  // "Authorization: Bearer …", "Invitation: …"
  std::string content_encoding;
  bool takes_gzip = false;
  std::string address;      // the other side's, for the log
  std::string sender = {};  // empty: one who hasn't signed in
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
  std::string address = {};                // at which a proxy with TLS is reached; empty: the server itself
  size_t largest_body = 0;
  int threads = 1;  // on which `answer` is called
  // Is told where players reach the server, before the first comes.
  std::function<void(const std::string& address)> open = {};
  // Looks at a request before its body is read, and names its sender. With a reply he gets only that.
  std::function<std::optional<HttpReply>(HttpRequest&)> look = {};
  std::function<HttpReply(HttpRequest&)> answer = {};
};

// Serves HTTP/1.1 until SIGTERM or SIGINT comes, and then lets the running requests finish. A few threads wait on all
// connections, so an open one costs only some memory. Throws when it can't listen.
void Serve(const HttpOptions& options);

}  // namespace host
