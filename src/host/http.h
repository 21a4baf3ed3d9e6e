#pragma once
#include "prelude.h"

namespace host {

struct HttpRequest {
  std::string method, target;
  std::string authorization, content_encoding;
  bool takes_gzip = false;
  std::string address;  // the sender's; of IPv6 the network, since one sender has all of it
  std::string body;
  std::string player = {};  // as HttpOptions::player tells when it arrives
  bool in_a_hurry = false;  // it is answered on a thread for quick ones
};

struct HttpReply {
  int status = 200;
  std::string body;  // JSON
  bool gzip = false;
  bool takes_long = false;  // nothing was done yet, as the request isn't for who is in a hurry; it is asked again
};

struct HttpOptions {
  std::string listen;                      // HOST:PORT; with port 0 the system chooses
  std::string certificate = {}, key = {};  // PEM files; without them there is no TLS
  bool behind_proxy = false;               // all connections come from a proxy, which names the sender
  size_t largest_body = 0;
  int threads = 1;                                     // on which `answer` is called
  std::function<bool(const HttpRequest&)> knows = {};  // whether it doesn't come from a stranger; asked often
  // The id of the player who sends it, if he has played for a while. Accounts are free, so what strangers and new ones
  // send counts for their address alone.
  std::function<std::string(const HttpRequest&)> player = {};
  std::function<HttpReply(HttpRequest&)> answer = {};
};

// Serves HTTP/1.1 until SIGTERM or SIGINT comes, and then lets the running requests finish. A few threads wait on all
// connections, so an open one costs only some memory. Throws when it can't listen.
void Serve(const HttpOptions& options);

}  // namespace host
