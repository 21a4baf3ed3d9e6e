#include "backend/fixture.h"

using namespace backend;

namespace {

class BackendSession : public ServiceFixture, public testing::WithParamInterface<Session::Queue> {
 protected:
  BackendSession() { session.SignIn(); }
  // Polls until everything is answered, as the game's frames do.
  void PollAll() {
    while (session.Pending() > 0) {
      session.Poll();
      std::this_thread::sleep_for(std::chrono::microseconds(100));
    }
  }
  Session::Callback Note(const std::string& name) {
    return [this, name](const Answer& answer) { answers.push_back(name + " " + std::to_string(answer.status)); };
  }

  Session session{Start(), Player("me"), GetParam()};
  std::vector<std::string> answers;
};
INSTANTIATE_TEST_SUITE_P(, BackendSession, testing::Values(Session::Queue::Worker, Session::Queue::Polled));

using Answers = std::vector<std::string>;

TEST_P(BackendSession, WhoOverhearsAnAnswerMayAskSomethingHimself) {
  session.overhears = [&](const Answer& answer) {
    if (answer.status == 404) session.Send(ServerTime(), Note("time"));
  };
  EXPECT_EQ(session.Call(FindPlayer("nobody")).status, 404);
  PollAll();
  EXPECT_EQ(answers, std::vector<std::string>{"time 200"});
}

TEST_P(BackendSession, AnswersComeInOrderAndOnlyByPoll) {
  session.Send(Insert("Post", {{"n", 1}}), Note("first"));
  session.Send(Insert("Post", {{"n", 2}}), [&](const Answer& answer) {
    Note("second")(answer);
    EXPECT_EQ(session.Pending(), 1u) << "counted until its callback has returned";
    // The direct request sees what was queued before it, and its own queued ones.
    session.Send(Insert("Post", {{"n", 3}}), Note("third"));
    answers.push_back("direct " + std::to_string(session.Call(ReadOwnRows("Post")).Rows().size()));
  });
  EXPECT_EQ(session.Call(ReadOwnRows("Post")).Rows().size(), 2u);
  EXPECT_TRUE(answers.empty());
  PollAll();
  EXPECT_EQ(answers, (Answers{"first 200", "second 200", "direct 3", "third 200"}));
}

TEST_P(BackendSession, AnErrorInACallbackHoldsNothingUp) {
  session.Send(ServerTime(), [](const Answer&) { throw std::runtime_error("in the game"); });
  session.Send(ServerTime(), Note("next"));
  session.Call(ServerTime());
  EXPECT_THROW(session.Poll(), std::runtime_error);
  PollAll();
  EXPECT_EQ(answers, Answers{"next 200"});
}

TEST_P(BackendSession, PausedItWaitsAndStoppedItHasSavedAll) {
  session.Pause();
  session.Send(Insert("Post"), Note("insert"));
  now = now.load() + std::chrono::hours(1);
  session.Poll();
  EXPECT_TRUE(answers.empty());
  session.Resume();
  PollAll();
  EXPECT_EQ(answers, Answers{"insert 200"});

  session.Pause();
  session.Send(Insert("Post"), Note("insert"));
  session.Stop();
  session.Send(Insert("Post"), Note("late"));
  session.Resume();
  PollAll();
  EXPECT_EQ(answers, (Answers{"insert 200", "insert 200", "late 503"}));
  Session next(*service, Player("me"));
  next.SignIn();
  EXPECT_EQ(next.Call(ReadOwnRows("Post")).Rows().size(), 2u);
}

TEST_P(BackendSession, FaultsMeetTheirRequests) {
  session.faults = {{.table = "Stage", .status = 401, .message = "maintenance", .times = 1},
                    {.operation = "log", .status = 500}};
  const Request save = Transaction({Insert("Weapon"), Insert("Stage")});
  EXPECT_EQ(session.Call(Insert("Weapon")).status, 200);
  const Answer refused = session.Call(save);
  EXPECT_EQ(refused.status, 401);
  EXPECT_EQ(refused.message, "maintenance");
  EXPECT_TRUE(session.Call(ReadOwnRows("Stage")).Rows().empty());
  EXPECT_EQ(session.Call(save).status, 200);
  for (int i = 0; i < 2; ++i) EXPECT_TRUE(session.Call(Log("길드")).ServerError());
}

TEST_P(BackendSession, LateAnswersComeWhenTheyAreDueAndLostOnesFailInTime) {
  session.faults = {{.table = "late", .late = 10}, {.table = "lost", .late = Fault::kNever}};
  session.Send(Insert("late"), Note("late"));
  session.Send(Insert("lost"), Note("lost"));
  session.Send(Insert("next"), Note("next"));
  const auto after = [&](int seconds, size_t expected) {
    now = now.load() + std::chrono::seconds(seconds);
    do {
      session.Poll();
      std::this_thread::sleep_for(std::chrono::milliseconds(1));
    } while (answers.size() < expected);
    return answers;
  };
  EXPECT_EQ(after(9, 0), Answers{});
  EXPECT_EQ(after(1, 1), Answers{"late 200"});
  EXPECT_EQ(after(59, 1), Answers{"late 200"});
  EXPECT_EQ(after(1, 3), (Answers{"late 200", "lost 408", "next 200"}));
}

TEST_P(BackendSession, ADirectRequestWaitsForNoLostAnswer) {
  session.faults = {{.operation = "insert", .late = Fault::kNever}, {.operation = "log", .late = 5}};
  session.Send(Insert("Post"), Note("lost"));
  session.Send(Log("길드"), Note("late"));
  EXPECT_EQ(session.Call(ReadOwnRows("Post")).Rows().size(), 1u);
  EXPECT_EQ(session.Call(Insert("Post")).status, 408);
  PollAll();
  EXPECT_EQ(answers, (Answers{"lost 408", "late 200"}));
}

TEST_F(ServiceFixture, WhoClosesTheWindowWhileTheDiskIsSlowStillGetsHisAnswer) {
  struct SlowDisk : Line {
    explicit SlowDisk(Line& line) : line(line) {}
    std::vector<Answer> Carry(std::span<const Request* const> requests, const std::string& token,
                              const std::function<bool()>& give_up) override {
      std::this_thread::sleep_for(std::chrono::milliseconds(500));
      return line.Carry(requests, token, give_up);
    }
    bool IsFar() const override { return false; }
    Utc Now() const override { return line.Now(); }
    double TimeOut() const override { return line.TimeOut(); }
    Line& line;
  } disk(Start());
  Session session(disk, Player("me"), Session::Queue::Worker);
  session.SignIn();
  session.while_waiting = [] { return false; };
  session.Send(Insert("Post"), nullptr);
  std::this_thread::sleep_for(std::chrono::milliseconds(50));  // its worker is at it
  EXPECT_EQ(session.Call(ReadOwnRows("Post")).Rows().size(), 1u);
}

TEST(DeviceAccount, IsMadeOnceAndKeptForItsUserAlone) {
  const engine::TemporaryFolder folder;
  const auto file = folder.path / "account.json";
  const Account made = DeviceAccount(file);
  EXPECT_EQ(DeviceAccount(file).secret, made.secret);
  EXPECT_EQ(std::filesystem::status(file).permissions(), std::filesystem::perms(0600));
  for (const char* damaged : {R"({"id":)", R"({"id": 5, "secret": "s"})"}) {
    std::ofstream(file) << damaged;
    EXPECT_NE(DeviceAccount(file).id, made.id);
  }
}

}  // namespace
