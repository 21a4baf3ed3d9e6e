#include "service/process.h"

#include <fcntl.h>
#include <sys/prctl.h>
#include <sys/syscall.h>
#include <sys/wait.h>
#include <unistd.h>

namespace {

constexpr uid_t kNobody = 65534;
constexpr auto kLongestStart = std::chrono::minutes(10);

}  // namespace

Process::Process(Start start) : start_(std::move(start)) {
  std::vector<char*> words;
  for (std::string& word : start_.words) words.push_back(word.data());
  words.push_back(nullptr);
  const int output = open(start_.output.c_str(), O_WRONLY | O_CREAT | O_TRUNC | O_CLOEXEC, S_IRUSR | S_IWUSR);
  if (output < 0) throw std::runtime_error("can't write " + start_.output.string());
  const pid_t parent = getpid();
  // After fork, the threads of a large process wait for copies of its memory, for up to a second: too long for those
  // that measure a server. So the user is changed by the system's own calls; the library's would reach these threads.
  id_ = vfork();
  if (id_ == 0) {
    const bool changes_user = start_.never_as_root && getuid() == 0;
    if (changes_user && (chdir("/") || syscall(SYS_setgid, kNobody) || syscall(SYS_setuid, kNobody)))
      _exit(EXIT_FAILURE);
    // After the change of user, which would take it back.
    if (prctl(PR_SET_PDEATHSIG, start_.last_signal) || getppid() != parent) _exit(EXIT_FAILURE);
    dup2(output, STDOUT_FILENO);
    dup2(output, STDERR_FILENO);
    closefrom(STDERR_FILENO + 1);
    execv(words.front(), words.data());
    _exit(EXIT_FAILURE);
  }
  close(output);
  if (id_ < 0) throw std::runtime_error("can't start " + start_.words.front());
}

bool Process::Runs() {
  if (int status = 0; !status_ && waitpid(id_, &status, WNOHANG) == id_) status_ = status;
  return !status_;
}

int Process::End(int signal) {
  if (Runs()) {
    kill(id_, signal);
    while (waitpid(id_, &status_.emplace(), 0) < 0 && errno == EINTR) {
    }
  }
  return WIFEXITED(*status_) ? WEXITSTATUS(*status_) : -1;
}

std::string Process::Output() const {
  std::ifstream file(start_.output);
  return {std::istreambuf_iterator<char>(file), {}};
}

void Process::Await(const std::function<bool()>& ready) {
  const auto latest = std::chrono::steady_clock::now() + kLongestStart;
  while (!ready()) {
    if (!Runs() || std::chrono::steady_clock::now() > latest) {
      throw std::runtime_error(start_.words.front() + " didn't start: " + Output());
    }
    std::this_thread::sleep_for(std::chrono::milliseconds(5));
  }
}

void Process::HandOver(const std::filesystem::path& folder) {
  if (getuid() == 0 && chown(folder.c_str(), kNobody, kNobody)) throw std::runtime_error("can't hand over a folder");
}
