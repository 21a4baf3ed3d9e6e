#pragma once
#include "service/process.h"

// A server beside this process, on a port of this machine that the system chooses.
class ServerProcess {
 public:
  // `options` are those of its command line; its log goes into `folder`.
  ServerProcess(const std::filesystem::path& folder, std::vector<std::string> options);
  // Starts it again, on the same port, once it has ended; with `more` options this time.
  void Start(const std::vector<std::string>& more = {});
  // Runs a command of the operator on its data and returns what that tells; throws when it fails.
  std::string Command(const std::vector<std::string>& words) const;

  std::string address;  // "http://127.0.0.1:…"
  int port = 0;
  std::optional<Process> process;

 private:
  std::filesystem::path log_;
  std::vector<std::string> words_;
};
