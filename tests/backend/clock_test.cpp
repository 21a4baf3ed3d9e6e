#include "backend/fixture.h"
#include "backend/requests/notices.h"
#include "backend/subject.h"

using namespace backend;
using namespace std::chrono_literals;

namespace {

class BackendClock : public ServiceTest {
 protected:
  BackendClock() {
    options.shared = true;
    options.report = [this](const std::string& line) { log += line + "\n"; };
    options.rankings = {
        {.id = "cave", .score = "Damage", .season = Season::Week, .mail = "prize", .rewards = {{1, {"spinel", 500}}}}};
  }
  // As a server does all the time.
  void Run(std::chrono::minutes time, std::chrono::minutes step = 1min) {
    for (; time > 0min; time -= step) {
      Pass(step);
      service->Sweep();
      service->DoPortion();
    }
  }
  Json Mail(MailKind kind) { return Named("Ann").Call(MailList(kind, 9)).body["postList"]; }
  Json All() {
    return {Mail(MailKind::Operator), Mail(MailKind::Ranking), service->Logs("deed"),
            Named("Ann").Call(RankingPage("cave")).Rows()};
  }

  std::string log;
};
ON_BOTH_DATABASES(BackendClock);

TEST_P(BackendClock, ALeapEndsNothingUntilItHasHeldForADay) {
  Session& ann = Named("Ann");
  service->SendMail(ann.InDate(), "gift", {{"spinel", 1}});
  ann.Call(Log("deed"));
  const std::string row = ann.Call(Insert("OfCave")).body["inDate"];
  ASSERT_TRUE(ann.Call(PostScore("cave", "OfCave", row, {{"Damage", 7}})).Success());
  const Json before = All();
  ASSERT_EQ(before[0].size() + before[2].size() + before[3].size(), 3u);

  for (const std::chrono::hours leap : {32 * 24h, 400 * 24h, -11 * 365 * 24h}) {
    for (const bool restarts : {false, true}) {
      SCOPED_TRACE(std::to_string(leap.count()) + (restarts ? " hours while it was off" : " hours while it ran"));
      log.clear();
      Pass(leap);
      if (restarts) Start();
      Run(2min);
      EXPECT_TRUE(log.contains("the clock has leapt")) << log;
      const std::string notice = service->Command({"notice", "add", "News"});
      EXPECT_LT(notice, "2026-05-07") << "it would be dated so for years";
      Pass(-leap);
      if (restarts) Start();
      Run(2min);
      EXPECT_EQ(All(), before);
    }
  }

  // What an operator does first when he reads of the leap.
  const auto command = [this] {
    Options own = options;
    own.may_begin = false;
    return Backend(std::move(own)).Command({"set"});
  };
  const auto restart = [this] { return Start().Place(); };
  for (const std::function<std::string()>& does : {std::function(command), std::function(restart)}) {
    Pass(5 * 24h);
    Run(2min);
    does();
    Run(2min);
    EXPECT_EQ(All()[3], before[3]) << "a look at the data doesn't prove the date";
    Pass(-5 * 24h);
    Run(2min);
  }

  Pass(40 * 24h);
  EXPECT_TRUE(Mail(MailKind::Operator).empty()) << "what has ended is hidden at once";
  EXPECT_EQ(All()[3], before[3]);
  Run(25h, 1h);
  EXPECT_TRUE(All()[3].empty());
  Run(1min);
  EXPECT_EQ(Mail(MailKind::Ranking).size(), 1u);
  Pass(-41 * 24h);
  Run(25h, 1h);
  EXPECT_TRUE(Mail(MailKind::Operator).empty());
}

}  // namespace
