// The game service on a server, and its operator's commands. docs/service.md tells how it is run.
#include <malloc.h>
#include <sys/resource.h>
#include <sys/stat.h>

#include <condition_variable>
#include <csignal>

#include "backend/description.h"
#include "backend/remote.h"
#include "backend/subject.h"
#include "backend/throttle.h"
#include "backend/wire.h"
#include "host/http.h"
#include "host/log.h"
#include "host/postgres.h"

using namespace backend;
using namespace host;

namespace {

using Steady = std::chrono::steady_clock;

constexpr std::string_view kUsage = R"(usage: serve [OPTION…]            serves the game
       serve [OPTION…] COMMAND    works on its data, also while it is served

  --data DIR           the folder of the SQLite file (~/.local/share/wayblade-server)
  --database URL       postgresql://… in its place; without either, WAYBLADE_DATABASE
  --connections N      to PostgreSQL, and as many requests at a time (16)
  --listen HOST:PORT   (127.0.0.1:8470)
  --certificate FILE   with --key FILE, both PEM: TLS, which other machines need
  --address URL        where players reach a proxy that does the TLS; else the certificate tells
  --game FILE          what `wayblade --describe FILE` wrote; ./serve takes care of it

commands:
)";

// A reply ends early at these, and the game sends the rest again.
constexpr size_t kLargeReply = 4 << 20;
constexpr auto kLongReply = std::chrono::milliseconds(100);
constexpr size_t kLargestBeforeSignIn = 16 << 10;
// What each player may ask: his load is some 300 requests, and a held button sends about 20 a second.
constexpr double kRequestsAtOnce = 2000, kRequestsASecond = 60;
constexpr double kBytesSent = 8 << 10, kBytesGot = 32 << 10;  // that count as one more
constexpr int kThreadsOfAFile = 4;                            // of which only one writes at a time
constexpr double kTimeOut = 10;                               // for a request that waits for the database
constexpr auto kBetweenSweeps = std::chrono::minutes(1);
constexpr auto kDoorHolds = std::chrono::seconds(1);
constexpr auto kBetweenLooks = std::chrono::seconds(5);  // at whether players can save again
constexpr auto kBetweenPortions = std::chrono::milliseconds(100);

std::string Variable(const char* name) {
  const char* value = std::getenv(name);
  return value ? value : "";
}

std::filesystem::path UsersFolder() {
  const std::filesystem::path own = Variable("XDG_DATA_HOME"), home = Variable("HOME");
  return (own.empty() ? home / ".local/share" : own) / "wayblade-server";
}

// What a game asks that is newer than the server; or one that is forged.
bool IsUnknown(const Answer& answer) { return answer.code.starts_with("Unknown"); }

// A fault, or what only a forged or broken game asks. The others are the game's daily life: a coupon is over, a guild
// is full, a token has to be renewed. Where the database or its disk fails, the service has told why.
bool IsTrouble(const Answer& answer) {
  return answer.status == 500 || answer.TooManyRequests() || answer.status == 400 || answer.status == 413 ||
         answer.code == "Forbidden" || answer.code == "WrongSecret" || answer.code == Line::kNoRoom ||
         IsUnknown(answer);
}

std::string HintFor(const Answer& answer) {
  if (answer.code == Line::kNoRoom) return " (set mostPlayers)";
  return IsUnknown(answer) ? " (is his game newer than this server?)" : "";
}

// A reply that names one trouble, whatever was asked.
HttpReply Refusal(int status, const Answer& answer) { return {status, "[" + wire::Write(answer) + "]"}; }

// A game whose token is unknown signs in before it sends much.
HttpReply SignInFirst() { return Refusal(200, {401, std::string(Line::kBadToken), "the token is unknown"}); }

// Strangers learn that they need an invitation, and nothing that they send is read.
std::optional<HttpReply> Look(Backend& service, HttpRequest& request, uint64_t bytes) {
  if (request.method == "GET" && request.target == "/health") return std::nullopt;
  const std::optional<std::string> sender = service.LetIn(request.token, request.invitation);
  if (!sender) {
    TellSome("somebody came without an invitation that holds:", [&] { return request.address; });
    return Refusal(403, {403, std::string(Line::kNotInvited), "an invitation is needed"});
  }
  request.sender = *sender;
  if (!sender->empty() || bytes <= kLargestBeforeSignIn) return std::nullopt;
  return SignInFirst();
}

// The answers to a post, which go out packed where that pays.
class Answers {
 public:
  void Add(const std::string& answer) {
    Separate();
    text_ += answer;
  }
  void Add(const wire::Packed& answer) {
    Separate();
    Pack();
    packed_.Append(answer);
  }
  size_t Size() const { return packed_.Size() + text_.size(); }

  HttpReply Reply(bool takes_gzip) {
    text_ += ']';
    if (packed_.Size() == 0 && (!takes_gzip || Size() < wire::kWorthPacking)) return {200, std::move(text_)};
    Pack();
    std::string gzip = packed_.Gzip();
    if (takes_gzip) return {200, std::move(gzip), true};
    return {200, wire::Gunzip(gzip, Size()).value()};
  }

 private:
  void Separate() { text_ += Size() == 0 ? '[' : ','; }
  void Pack() {
    packed_.Append(wire::Packed(text_));
    text_.clear();
  }

  wire::Packed packed_;
  std::string text_;  // what follows it
};

// Reading, writing and packing a chart's rows takes longer than all else that a newcomer asks for, so that is done only
// once for each.
class Charts {
 public:
  // Answers like the service, and adds the answer to the others.
  Answer Add(Answers& answers, const Request& request, const std::function<Answer(const Request&)>& ask) {
    const auto id = request.body.find("fileId");
    const std::string file_id = id != request.body.end() && id->is_string() ? id->get<std::string>() : "";
    if (const auto known = Find(file_id)) {
      const Answer answer = ask({"chartRows", {{"fileId", file_id}, {"knownBytes", known->Size()}}});
      answer.Success() ? answers.Add(*known) : answers.Add(wire::Write(answer));
      return answer;
    }
    const double waited_before = waited;
    const Steady::time_point begun = Steady::now();
    // Without the sender's id: what he has had answered under it would be everybody's chart.
    const Answer answer = ask({"chartRows", {{"fileId", file_id}}});
    const auto packed = std::make_shared<const wire::Packed>(wire::Write(answer));
    answers.Add(*packed);
    if (answer.body.contains("rows")) {
      waited = waited_before + std::chrono::duration<double>(Steady::now() - begun).count();  // it is ready for all now
      const std::lock_guard lock(mutex_);
      packed_.emplace(file_id, packed);
    }
    return answer;
  }

 private:
  std::shared_ptr<const wire::Packed> Find(const std::string& file_id) {
    const std::lock_guard lock(mutex_);
    const auto found = packed_.find(file_id);
    return found == packed_.end() ? nullptr : found->second;
  }

  std::mutex mutex_;
  std::unordered_map<std::string, std::shared_ptr<const wire::Packed>> packed_;  // a chart that changes gets a new id
};

HttpReply Carry(Backend& service, Charts& charts, Throttle& allowance, HttpRequest& post) {
  // The log names only what the service knows, never what a stranger wrote.
  const auto refused = [&](int status) {
    TellSome(std::to_string(status) + " http", [&] { return post.address + service.WhoHas(post.token); });
    return HttpReply{status};
  };
  if (post.method == "GET" && post.target == "/health") {
    return service.IsHealthy() ? HttpReply{200, "{}"} : HttpReply{503};  // which tells why
  }
  if (post.method != "POST" || post.target != wire::kPath) return refused(404);
  const size_t most = post.sender.empty() ? kLargestBeforeSignIn : wire::kLargestPost;
  const std::string body = post.content_encoding.empty() ? post.body : wire::Gunzip(post.body, most).value_or("");
  if (body.size() > most) return post.sender.empty() ? SignInFirst() : refused(413);
  const auto requests = wire::ReadRequests(body);
  const double cost = (requests ? std::size(*requests) : 1) + (static_cast<double>(body.size()) / kBytesSent);
  if (!post.sender.empty() && !allowance.Take(post.sender, cost)) return refused(429);
  if (!requests) return refused(400);

  const auto latest = Steady::now() + kLongReply;
  Answers answers;
  for (const Request& request : *requests) {
    const auto ask = [&](const Request& asked) { return service.Handle(asked, post.token, post.invitation); };
    const bool is_chart = request.operation == "chartRows";
    const Answer answer = is_chart ? charts.Add(answers, request, ask) : ask(request);
    if (!is_chart) answers.Add(wire::Write(answer));
    if (IsTrouble(answer)) {
      const std::string operation = answer.code == "UnknownOperation" ? "?" : request.operation;
      TellSome(std::to_string(answer.status) + " " + answer.code + " " + operation + HintFor(answer),
               [&] { return post.address + service.WhoHas(post.token); });
    }
    // What follows must not overtake a request that will be sent again.
    const bool comes_again = answer.status == 503 || answer.code == Line::kBadToken;
    if (comes_again || answer.TooManyRequests()) break;
    if (answers.Size() > kLargeReply || Steady::now() > latest) break;
  }
  if (!post.sender.empty()) allowance.Take(post.sender, static_cast<double>(answers.Size()) / kBytesGot);
  return answers.Reply(post.takes_gzip);
}

void SweepUntil(std::stop_token stop, Backend& service) {
  std::mutex mutex;
  std::unique_lock lock(mutex);
  std::condition_variable_any never;
  bool more = false;
  auto sweep_at = Steady::now() + kBetweenSweeps;
  while (!never.wait_until(lock, stop, Steady::now() + (more ? kBetweenPortions : kDoorHolds),
                           [&] { return stop.stop_requested(); })) {
    try {
      service.ReadDoor();
      if (Steady::now() >= sweep_at) {
        const bool is_healthy = service.IsHealthy();  // which also tells when that has changed
        sweep_at = Steady::now() + (is_healthy ? kBetweenSweeps : kBetweenLooks);
        if (!is_healthy) continue;
        SumUp();
        service.Sweep();
        more = true;
      }
      if (more) more = service.DoPortion();
    } catch (const std::exception& error) {
      more = false;
      Tell(std::string("old data stays for now: ") + error.what());
    }
  }
}

// The players' data is for the server's user alone, also where an older server has made the files.
void KeepToOneself(const std::filesystem::path& file) {
  umask(S_IRWXG | S_IRWXO);
  for (const char* part : {"", "-wal", "-shm"}) {
    std::error_code missing;
    std::filesystem::permissions(file.string() + part, std::filesystem::perms(0600), missing);
  }
}

// Every player has a connection open.
void AllowManyFiles() {
  rlimit files{};
  getrlimit(RLIMIT_NOFILE, &files);
  files.rlim_cur = files.rlim_max;
  setrlimit(RLIMIT_NOFILE, &files);
}

// What was given back has to be made ready again for the next large answer, which can take longer than all else in it.
void KeepMemory() {
  constexpr int kLargeBlock = 32 << 20, kMostUnused = 64 << 20;
  mallopt(M_MMAP_THRESHOLD, kLargeBlock);
  mallopt(M_TRIM_THRESHOLD, kMostUnused);
}

void Run(Words words) {
  Options options = ReadDescription(words.Option("--game").value_or("game.json"));
  options.shared = true;
  options.built = BuiltAt();
  options.time_out = kTimeOut;
  options.report = [](const std::string& fault) { TellSome(fault); };
  const std::optional<std::string> folder = words.Option("--data"), database = words.Option("--database");
  options.path = std::filesystem::absolute(folder.value_or(UsersFolder())) / "service.db";
  KeepToOneself(options.path);
  const std::string address = database.value_or(folder ? "" : Variable("WAYBLADE_DATABASE"));
  const int64_t threads = std::clamp<int64_t>(Words::Number(words.Option("--connections").value_or("16")), 1, 1000);
  HttpOptions http{.listen = words.Option("--listen").value_or("127.0.0.1:8470"),
                   .certificate = words.Option("--certificate").value_or(""),
                   .key = words.Option("--key").value_or(""),
                   .address = words.Option("--address").transform(Remote::Address).value_or(""),
                   .largest_body = wire::kLargestPost,
                   .threads = static_cast<int>(threads)};
  if (http.certificate.empty() != http.key.empty()) throw std::invalid_argument("--certificate and --key go together");
  options.by_invitation = !http.certificate.empty() || !http.address.empty();  // others can come
  options.may_begin = words.Empty();  // a command to a mistyped place would report success there
  if (!address.empty()) {
    // Only the first one: what is gone later isn't begun anew behind the operator's back.
    options.connect = [address, may_begin = std::make_shared<std::atomic<bool>>(options.may_begin)] {
      return ConnectToPostgres(address, may_begin->exchange(false));
    };
    options.connections = static_cast<int>(threads);
  } else {
    options.connections = http.threads = kThreadsOfAFile;
  }

  if (!words.Empty()) {
    Backend service(std::move(options));
    std::cout << service.Command(words.Rest()) << std::flush;
    std::cerr << "(" << service.Place() << ")\n";
    return;
  }
  for (const int failed_write : {SIGPIPE, SIGXFSZ}) std::signal(failed_write, SIG_IGN);
  AllowManyFiles();
  KeepMemory();
  Backend service(std::move(options));
  Tell("the data lies at " + service.Place());
  const std::jthread sweeper(SweepUntil, std::ref(service));
  http.open = [&](const std::string& place) { Tell(service.Open(place)); };
  http.look = [&](HttpRequest& request, uint64_t bytes) { return Look(service, request, bytes); };
  Charts charts;
  Throttle allowance(kRequestsAtOnce, kRequestsASecond);
  http.answer = [&](HttpRequest& request) { return Carry(service, charts, allowance, request); };
  Serve(http);
}

}  // namespace

int main(int count, char** texts) {
  Words words(std::vector<std::string>(texts + 1, texts + count));
  if (words.Flag("--help")) {
    std::cout << kUsage << Backend::Commands();
    return 0;
  }
  try {
    Run(std::move(words));
    return 0;
  } catch (const std::invalid_argument& error) {
    std::cerr << "serve: " << error.what() << " (see --help)\n";
    return 2;
  } catch (const std::exception& error) {
    std::cerr << "serve: " << error.what() << '\n';
    return 1;
  }
}
