#pragma once
#include "backend/backend.h"
#include "backend/database.h"

// A subject of the service is one file in `subjects/` with its tables, operations, rights and SQL, which registers
// itself; `subjects/coupons.cpp` is a short one. The requests that the game sends to it are made in `requests/`.
//
// An operation is written as if it ran alone. It is one transaction, or part of one: a refusal undoes all, and one
// that loses against another is run again, so it must change nothing but the database.
namespace backend {

struct Context;

// Ends a request with this answer.
struct Refusal {
  Answer answer;
  std::function<void(Context&)> all_the_same = {};  // is done after all else was undone
};
[[noreturn]] void Refuse(int status, std::string_view code, std::string message);

// The body of a request. What is missing, of another type or out of bounds is refused with 400.
class Input {
 public:
  static constexpr int64_t kLongestPage = 500;

  explicit Input(const Json& body) : body_(body) {}
  bool Has(const char* name) const { return body_.contains(name); }
  const std::string& Text(const char* name, size_t most_bytes = 200) const;
  int64_t Number(const char* name, int64_t least = 0, int64_t most = std::numeric_limits<int>::max()) const;
  bool Flag(const char* name) const;
  const Json& Object(const char* name) const;
  const Json& List(const char* name, size_t longest) const;
  const Json& Any(const char* name) const;

 private:
  const Json& body_;
};

// How often something may be done at once. All of it comes back within the period, bit by bit.
struct Allowance {
  std::string_view name;
  int64_t times = 0;
  std::chrono::seconds period;
};

// A running transaction, and for whom it runs.
struct Context {
  template <typename... A>
  Query Run(const char* sql, const A&... values) {
    return database.Run(sql, values...);
  }
  // For a DELETE whose last value is the most rows that it may take at once, as others wait for it. What is old mostly
  // has to be fetched from the disk, a long text page by page, so the time that it takes tells how many the next are.
  // Returns whether there may be more.
  template <typename... A>
  bool Forget(const char* sql, const A&... values) {
    constexpr int64_t kFirst = 50, kMost = 2000;
    constexpr auto kLongWait = std::chrono::milliseconds(50);
    thread_local std::unordered_map<const char*, int64_t> sizes;
    int64_t& size = sizes.try_emplace(sql, kFirst).first->second;
    const int64_t most = size;
    const auto begun = std::chrono::steady_clock::now();
    const bool more = Run(sql, values..., most).changed == most;
    const bool is_slow = std::chrono::steady_clock::now() - begun > kLongWait;
    size = !more ? kFirst : is_slow ? std::max<int64_t>(most / 4, 1) : std::min(most * 2, kMost);
    return more;
  }
  // Ids are times of creation, and each is later than all before.
  std::string NewId();
  // What the operator has set.
  std::string Setting(std::string_view name, std::string_view otherwise = {});
  // Counts so many more times, unless `who` has used up his allowance; then it returns false. Who hasn't had all of it
  // yet owes the rest until then.
  bool MaySpend(const Allowance& allowance, const std::string& who, int64_t times = 1, Utc owes_until = {});
  // Both refuse with 429 when he has; the second counts.
  void Check(const Allowance& allowance, const std::string& who);
  void Spend(const Allowance& allowance, const std::string& who, int64_t times = 1, Utc owes_until = {});
  // For all accounts of the sender's address together, each `about` by itself. Within the process there are no others.
  void SpendOfAddress(const Allowance& allowance, const std::string& about = {});

  Database& database;
  const Options& options;
  Utc now;
  Utc proved;                // the latest date that has proved true; see `subjects/clock.h`
  std::string player = {};   // his id; empty where no player is needed
  std::string address = {};  // empty within the process
};

// The words of an operator's command after its name. What is wrong or left over throws std::invalid_argument.
class Words {
 public:
  explicit Words(std::span<const std::string> words) : words_(words.begin(), words.end()) {}
  bool Empty() const { return words_.empty(); }
  bool Take(std::string_view word);                                          // takes the next word if it is this one
  std::string Next();                                                        // takes it whatever it is
  std::optional<std::string> Option(std::string_view name);                  // takes "--name VALUE" from anywhere
  bool Flag(std::string_view name) { return std::erase(words_, name) > 0; }  // takes "--name" from anywhere
  std::vector<std::string> Rest() const { return {words_.begin(), words_.end()}; }
  static int64_t Number(const std::string& word);              // not negative
  static const std::string& Page(const std::string& address);  // one that a player's browser opens, or empty

 private:
  std::deque<std::string> words_;
};

struct Subject {
  enum class Needs { Nothing, OpenService, Player };
  struct Operation {
    std::string_view name;
    Json (*run)(Context&, const Input&);  // returns the answer's body, an object
    Needs needs = Needs::Player;
    // The answer to a request that changed something is kept under its id, and given again when it comes again. That
    // is spared where running it twice does no harm.
    bool repeatable = false;
    // Others wait for what a transaction has changed until it ends. So what takes long can't be part of one, and what
    // changes something that many need is its first part: then no two wait for each other.
    bool alone = false, first = false;
  };
  struct Command {
    std::string_view name;
    std::vector<std::string_view> usage;   // each way to write what follows the name
    std::string (*run)(Context&, Words&);  // returns what the operator reads
  };
  struct Setting {
    std::string_view name;
    std::string_view meaning;
    // Gives a value its stored form, or throws std::invalid_argument.
    std::string (*read)(const std::string&) = [](const std::string& word) {
      return std::to_string(Words::Number(word));
    };
  };
  // Is run once when a season is over and its date has proved true, by one process and before any later request.
  struct SeasonEnd {
    std::string name;  // of no other season or ranking
    Season season = Season::Week;
    int hour = 0;
    std::function<void(Context&)> run;
  };

  std::string_view name;
  std::vector<const char*> schema = {};  // one script a version; those that players have are never changed
  std::vector<Operation> operations = {};
  std::vector<Command> commands = {};
  std::vector<Setting> settings = {};
  std::vector<SeasonEnd> (*seasons)(const Options&) = nullptr;
  void (*start)(Context&) = nullptr;  // at every start, when all tables are there
  // Deletes what is too old: at the start, and on a server every minute. It runs as of the date that has proved true.
  void (*sweep)(Context&) = nullptr;
  // Does a part of what would take long, as players wait for a season's end or thousands of logs become too old.
  // Returns whether there may be more; a server soon goes on with that.
  bool (*portion)(Context&) = nullptr;
};

// const SubjectEntry kCoupons({.name = "coupons", …});
struct SubjectEntry {
  explicit SubjectEntry(Subject subject);
};
const std::map<std::string_view, Subject>& Subjects();
// Refuses a name that no subject has.
const Subject::Operation& OperationOf(const std::string& name);

// The first moment after `now` at which a season of this kind ends, by the service's clock.
Utc EndOf(Season season, Utc now, std::chrono::minutes clock, int hour = 0);
// Reads what ToText writes; the first moment of all for anything else.
Utc FromText(const std::string& text);

}  // namespace backend
