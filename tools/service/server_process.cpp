#include "service/server_process.h"

ServerProcess::ServerProcess(const std::filesystem::path& folder, std::vector<std::string> options)
    : words_(std::move(options)) {
  static std::atomic<int> servers = 0;
  log_ = folder / ("server-" + std::to_string(++servers) + ".log");
  words_.insert(words_.begin(), std::filesystem::read_symlink("/proc/self/exe").replace_filename("wayblade-server"));
  Start();
}

void ServerProcess::Start(const std::vector<std::string>& more) {
  constexpr std::string_view kServing = "serving ";
  std::vector<std::string> words = words_;
  words.insert(words.end(), more.begin(), more.end());
  words.insert(words.end(), {"--listen", "127.0.0.1:" + std::to_string(port)});
  process.emplace(Process::Start{words, log_});
  process->Await([&] {
    const std::string log = process->Output();
    const size_t begin = log.find(kServing), end = log.find('\n', begin);
    if (end != std::string::npos) address = log.substr(begin + kServing.size(), end - begin - kServing.size());
    return end != std::string::npos;
  });
  port = std::stoi(address.substr(address.rfind(':') + 1));
}

std::string ServerProcess::Command(const std::vector<std::string>& words) const {
  std::vector<std::string> all = words_;
  all.insert(all.end(), words.begin(), words.end());
  Process command({all, log_.string() + ".command"});
  if (command.End(0) != 0) throw std::runtime_error(command.Output());
  return command.Output();
}
