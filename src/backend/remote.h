#pragma once
#include "backend/line.h"

namespace backend {

// The line to a service on a server, for one session. Once the server has answered, silence and nonsense count as no
// answer, so that the session asks again; before that they are told at once (503).
class Remote final : public Line {
 public:
  struct Options {
    std::string address;
    std::string invitation = {};                          // which a new player needs
    std::vector<std::filesystem::path> authorities = {};  // files of certificates to trust besides the system's
    std::function<Utc()> now = {};                        // empty: the device's
    double time_out = 60;
  };

  // The one way to write a server's address, with the invitation that may follow it: "https://example.org#word". Throws
  // std::invalid_argument for what is none, and for one to which the account's secret would travel in clear: without
  // TLS, only this machine is allowed.
  static std::string Address(const std::string& text);
  static bool IsThisMachine(const std::string& host);
  // `localhost` stands for several addresses, and at the others than this one another program may answer.
  static std::string ByNumber(std::string address);

  explicit Remote(Options options);
  ~Remote() override;
  Remote(const Remote&) = delete;

  std::vector<Answer> Carry(std::span<const Request* const> requests, const std::string& token,
                            const std::function<bool()>& give_up) override;
  bool IsFar() const override { return true; }
  Utc Now() const override { return options_.now ? options_.now() : Utc(Uptime()); }
  double TimeOut() const override { return options_.time_out; }

 private:
  class Http;

  const Options options_;
  const std::unique_ptr<Http> http_;
  bool reached_ = false;
};

}  // namespace backend
