#include "backend/fixture.h"
#include "backend/subject.h"

using namespace backend;
using namespace std::chrono_literals;

namespace {

constexpr auto kDay = 24h;

// A server whose machine's date goes wrong, with a letter that waits, a log that is kept and a season that runs.
class BackendClock : public ServiceTest {
 protected:
  BackendClock() {
    options.shared = true;
    options.report = [this](const std::string& line) { log += line + "\n"; };
    options.rankings = {
        {.id = "cave", .score = "Damage", .season = Season::Week, .mail = "prize", .rewards = {{1, {"spinel", 500}}}}};
    Session& ann = Named("Ann");
    service->SendMail(ann.InDate(), "gift", {{"spinel", 1}});
    ann.Call(Log("deed"));
    const std::string row = ann.Call(Insert("OfCave")).body["inDate"];
    EXPECT_TRUE(ann.Call(PostScore("cave", "OfCave", row, {{"Damage", 7}})).Success());
    before = All();
  }
  // As a server does all the time.
  void Run(std::chrono::minutes time = 2min, std::chrono::minutes step = 1min) {
    for (; time > 0min; time -= step) {
      Pass(step);
      service->Sweep();
      service->DoPortion();
    }
  }
  std::string Command(const std::vector<std::string>& words) {
    Options own = options;
    own.serves = false;
    return Backend(std::move(own)).Command(words);
  }
  Json Mail(MailKind kind) { return Named("Ann").Call(MailList(kind, 9)).body["postList"]; }
  Json All() {
    return {Mail(MailKind::Operator), Mail(MailKind::Ranking), service->Logs("deed"),
            Named("Ann").Call(RankingPage("cave")).Rows()};
  }
  std::string RefusedStart() {
    try {
      Start();
      return "";
    } catch (const std::runtime_error& error) {
      return error.what();
    }
  }

  // By the game's time, and ahead of UTC by its calendar.
  std::pair<Utc, std::chrono::minutes> Time() {
    const Json time = Named("Ann").Call(ServerTime()).body;
    return {FromText(time["utcTime"]), std::chrono::minutes(time["ahead"])};
  }

  std::string log;
  Json before;
};
ON_BOTH_DATABASES(BackendClock);

TEST_P(BackendClock, ALeapWhileItRunsCountsForNothing) {
  for (const auto leap : {32 * kDay, 400 * kDay, -11 * 365 * kDay, 2 * kDay}) {
    log.clear();
    wrong_by = leap;
    Run();
    EXPECT_TRUE(log.contains("this machine says " + ToText(options.now()).substr(0, 10))) << log;
    EXPECT_EQ(All(), before) << leap.count();
    EXPECT_LT(std::chrono::abs(Time().first - now.load()), 1min);
    wrong_by = 0min;
    Run();
    EXPECT_TRUE(log.contains("right again")) << log;
  }
}

TEST_P(BackendClock, TheOperatorMayConfirmItMeanwhile) {
  wrong_by = -2 * kDay;
  Run();
  EXPECT_EQ(Time().second, 9h);
  Command({"date", ToText(options.now()).substr(0, 10)});
  Run();
  EXPECT_EQ(Time().second, 9h - 2 * kDay);
  EXPECT_EQ(All(), before);
}

TEST_P(BackendClock, AStartWithAnotherDateWaitsForTheOperator) {
  for (const bool is_new_boot : {false, true}) {
    if (is_new_boot) Boot();
    for (const auto leap : {-2 * kDay, 11 * kDay, 4000 * kDay}) {
      wrong_by = leap;
      const std::string refusal = RefusedStart(), today = ToText(options.now()).substr(0, 10);
      EXPECT_TRUE(refusal.ends_with("date " + today)) << refusal;
      EXPECT_THROW(Command({"date", "2026-05-06"}), std::invalid_argument);
      EXPECT_TRUE(Command({"date"}).contains("the game goes by 2026-05-06"));
    }
    wrong_by = 0min;
    Start();
    EXPECT_EQ(All(), before);
  }
  // A new version was made since.
  options.built = now.load() + 20 * kDay;
  wrong_by = -2 * kDay;
  EXPECT_TRUE(RefusedStart().contains("the game was last served on 2026-05-06"));
}

TEST_P(BackendClock, WhatTheOperatorConfirmsEndsWhatIsOver) {
  Boot();
  Pass(40 * kDay);
  EXPECT_NE(RefusedStart(), "");
  Command({"date", ToText(now).substr(0, 10)});
  Start();
  EXPECT_TRUE(Mail(MailKind::Operator).empty());
  Run();
  EXPECT_EQ(Mail(MailKind::Ranking).size(), 1u);
}

// The date was wrong from the first day on, and is set right.
TEST_P(BackendClock, ADateBeforeTheLastOneMovesTheCalendarAndNothingElse) {
  const std::string wednesday = ToText(now).substr(0, 10);
  now = now.load() - 3653 * kDay;
  wrong_by = 3653 * kDay;
  Boot();
  Start();
  wrong_by = 0min;
  EXPECT_NE(RefusedStart(), "");
  const std::string today = ToText(now).substr(0, 10);
  EXPECT_NE(today, wednesday);
  Command({"date", today});
  for (const bool is_new_boot : {false, true}) {
    if (is_new_boot) Boot();
    Start();
    Run();
    EXPECT_EQ(All(), before);
    const auto [time, ahead] = Time();
    EXPECT_LT(std::chrono::abs(time + ahead - 9h - now.load()), 1min);
  }
}

// The operator confirms a wrong date, and then the right one.
TEST_P(BackendClock, AMistakeThatIsSetRightCostsNothing) {
  for (const auto wrong : {-3653 * kDay, 0 * kDay}) {
    Boot();
    wrong_by = wrong;
    EXPECT_NE(RefusedStart(), "");
    Command({"date", ToText(options.now()).substr(0, 10)});
    Start();
    Run();
    EXPECT_EQ(All(), before);
  }
}

// A player's machine was off, and he begins some minutes after its start. Its date tells for how long, or only when it
// has been set, by the network or by hand; one that is behind tells nothing.
TEST_P(BackendClock, TheTimeOffCountsAsSoonAsItIsKnown) {
  options.shared = false;
  const struct {
    std::chrono::minutes off, wrong_by, begins_after, set_after, known_after;
    bool by_hand = false;
  } starts[]{{8h, 0min, 0min, 0min, 0min},
             {8h, 0min, 0min, 60min, 2min},
             {8h, 0min, 3min, 60min, 0min},
             {8h, -8h, 1min, 1min, 1min},
             {8h, -8h, 3min, 20min, 20min},
             {18 * kDay, 1h - 18 * kDay, 3min, 5min, 5min},
             {18 * kDay, 1h - 18 * kDay, 3min, 5min, 5min, true}};
  for (const auto& start : starts) {
    SCOPED_TRACE(testing::Message() << start.off.count() << " " << start.wrong_by.count());
    const auto [left, calendar] = Time();
    Pass(start.off);
    Boot(start.begins_after);
    wrong_by = start.wrong_by;
    is_right = false;
    for (auto runs = 0min; runs <= start.known_after; runs += 1min) {
      if (runs == start.set_after) {
        wrong_by = 0min;
        start.by_hand ? service->TrustDate() : void(is_right = true);
      }
      runs == 0min ? void(Start()) : Run(1min);
      const auto missing = left + start.off + runs - Time().first;
      EXPECT_EQ(std::chrono::abs(missing) < 1min, runs >= start.known_after) << runs.count() << ": " << missing.count();
    }
    EXPECT_EQ(Time().second, calendar);
  }
}

// Its host sleeps, it is started anew, and its date is set by hand. The network, which comes minutes later, sets all
// that right. Only the test knows the time.
TEST_P(BackendClock, InARandomLifeOfAServerTimeIsWhatHasPassed) {
  options.report = {};
  is_right = true;
  Run();
  for (int seed = 0; seed < 4; ++seed) {
    std::minstd_rand random(seed + 1);
    const auto any = [&](int most) { return std::chrono::minutes(random() % most); };
    std::string life;
    for (int event = 0; event < 12; ++event) {
      const auto kind = random() % 4;
      const auto gone = any(5) == 0min ? any(5 * 24 * 60) : any(24 * 60);
      if (kind < 2) {  // the machine stands still, which its date shows later or at once
        Pass(gone);
        booted_at = booted_at.load() + gone;
        kind == 0 ? void(wrong_by = -gone) : void(is_right = false);
      } else if (kind == 2) {
        Pass(gone);
        Boot(any(3));
        is_right = false;
      } else {
        is_right = false;
        wrong_by = any(40 * 24 * 60) - 20 * kDay;
      }
      life += std::to_string(kind) + " for " + std::to_string(gone.count()) + " minutes, wrong by " +
              std::to_string(wrong_by.load().count()) + "\n";
      if (kind == 2 || (kind < 2 && gone < 18h && random() % 3 == 0)) Start();
      Run(any(6));
      wrong_by = 0min;
      is_right = true;
      Run();
      const auto [time, calendar] = Time();
      ASSERT_LT(std::chrono::abs(time - now.load()), 2min) << life;
      ASSERT_EQ(calendar, 9h) << life;
    }
  }
}

// Each on a machine of its own. One starts anew with a wrong date, and others have counted on.
TEST_P(BackendClock, ServersThatShareTheirDataShareTheTime) {
  Options others = options;
  others.boot = "another";
  others.uptime = [this] { return now.load().time_since_epoch() - 20'000 * kDay; };
  others.now = [this] { return now.load() + 3 * kDay; };
  Backend second(others);
  for (int minute = 0; minute < 10; ++minute) {
    Run(1min);
    second.Sweep();
    const Answer answer = second.Handle(LatestVersion(), "");
    ASSERT_TRUE(answer.Success());
    EXPECT_LT(std::chrono::abs(Time().first - now.load()), 2min);
  }
  EXPECT_EQ(All(), before);
  EXPECT_EQ(Time().second, 9h);
}

// There is no data yet, and the machine's date lies before the day on which the server was made.
TEST_P(BackendClock, AFirstStartCanBeConfirmedToo) {
  if (options.connect) {
    UsePostgres();
  } else {
    options.path = folder / "new.db";
  }
  options.built = now.load() + 40 * kDay;
  const std::string day = ToText(options.built).substr(0, 10);
  for (int tries = 0; tries < 2; ++tries) EXPECT_TRUE(RefusedStart().contains("this version was made on " + day));
  Command({"date", ToText(now).substr(0, 10)});
  EXPECT_EQ(RefusedStart(), "");
}

}  // namespace
