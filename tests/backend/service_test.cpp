#include "backend/fixture.h"

using namespace backend;

namespace {

class BackendService : public ServiceTest {
 protected:
  BackendService() {
    EXPECT_EQ(me->SignIn().status, 200);
    EXPECT_EQ(other->SignIn().status, 200);
  }
  // The line must end before its service does.
  std::unique_ptr<Session> Line(const std::string& name) { return std::make_unique<Session>(started, Player(name)); }
  Json Read(Session& session, const std::string& table) { return session.Call(ReadOwnRows(table)).Rows().at(0); }

  backend::Backend& started = Start();
  std::unique_ptr<Session> me = Line("me");
  std::unique_ptr<Session> other = Line("other");
};

TEST_F(BackendService, UpdatesMergeColumnsAndMoveTheTime) {
  const std::string id = me->Call(Insert("Stage", {{"Current_Stage", 1}, {"legacy", {1, 2}}})).body.at("inDate");
  now = now.load() + std::chrono::minutes(5);
  ASSERT_TRUE(me->Call(Update("Stage", id, {{"Current_Stage", 2}, {"name", "검사"}, {"inDate", "forged"}})).Success());

  EXPECT_EQ(Read(*me, "Stage"), Json({{"inDate", id},
                                      {"updatedAt", "2026-05-06T00:05:00.000Z"},
                                      {"owner_inDate", me->InDate()},
                                      {"Current_Stage", 2},
                                      {"legacy", {1, 2}},
                                      {"name", "검사"}}));
  EXPECT_TRUE(me->Call(ReadOwnRows("Weapon")).Success());
  EXPECT_TRUE(me->Call(ReadOwnRows("Weapon")).Rows().empty());
}

TEST_F(BackendService, RowsOfATableAreListedFromTheOldest) {
  std::vector<std::string> ids;
  for (int i = 0; i < 4; ++i) ids.push_back(me->Call(Insert("Post", {{"count", i}})).body.at("inDate"));
  ASSERT_TRUE(me->Call(Delete("Post", ids[1])).Success());
  EXPECT_EQ(me->Call(Delete("Post", ids[1])).status, 404);
  const Answer answer = me->Call(ReadOwnRows("Post", 2));
  ASSERT_EQ(answer.Rows().size(), 2u);
  EXPECT_EQ(answer.Rows()[0]["count"], 0);
  EXPECT_EQ(answer.Rows()[1]["count"], 2);
}

TEST_F(BackendService, ATransactionIsAllOrNothing) {
  const std::string id = me->Call(Insert("Store", {{"spinel", 5}})).body.at("inDate");
  const Answer failed = me->Call(Transaction({Update("Store", id, {{"spinel", 1}}), Insert("Post", {{"count", 1}}),
                                              Update("Stage", "no such row", {{"Current_Stage", 2}})}));
  EXPECT_EQ(failed.status, 404);
  EXPECT_EQ(Read(*me, "Store")["spinel"], 5);
  EXPECT_TRUE(me->Call(ReadOwnRows("Post")).Rows().empty());

  const Answer done = me->Call(Transaction({Update("Store", id, {{"spinel", 1}}), Insert("Post", {{"count", 1}})}));
  EXPECT_EQ(done.body["Responses"][1]["inDate"], Read(*me, "Post")["inDate"]);
  EXPECT_EQ(Read(*me, "Store")["spinel"], 1);
}

TEST_F(BackendService, OthersReadARowButOnlyRaiseItsPopularity) {
  const std::string id = me->Call(Insert("Attendance", {{"Day", 3}})).body.at("inDate");
  const Json row = Read(*me, "Attendance");
  const Answer read = other->Call(ReadPlayer(me->InDate(), {"Weapon", "Attendance"}));
  EXPECT_EQ(read.body["Responses"], Json({nullptr, row}));

  now = now.load() + std::chrono::minutes(5);
  const auto write = [&](const std::string& table, const Json& columns) {
    return other->Call(UpdateOfPlayer(me->InDate(), table, id, columns)).status;
  };
  EXPECT_EQ(write("Attendance", {{"Day", 9}}), 403);
  EXPECT_EQ(write("Attendance", {{"Popularity", 1}, {"Day", 9}}), 403);
  EXPECT_EQ(write("Stage", {{"Popularity", 1}}), 403);
  EXPECT_EQ(other->Call(Update("Attendance", id, {{"Day", 9}})).status, 404);
  EXPECT_EQ(other->Call(Delete("Attendance", id)).status, 404);
  EXPECT_EQ(Read(*me, "Attendance"), row);

  EXPECT_EQ(write("Attendance", {{"Popularity", 1000}}), 200);
  EXPECT_EQ(write("Attendance", {{"Popularity", 1}}), 200);
  EXPECT_EQ(Read(*me, "Attendance")["Popularity"], 2);
  EXPECT_EQ(Read(*me, "Attendance")["updatedAt"], row["updatedAt"]) << "the owner wasn't here";
}

TEST_F(BackendService, InputIsNeverReadAsSql) {
  const std::string name = "Stage'; DROP TABLE player_rows; --";
  const Json columns{{"'); DELETE FROM player_rows; --", "\"'"}};
  ASSERT_TRUE(me->Call(Insert(name, columns)).Success());
  EXPECT_EQ(Read(*me, name)["'); DELETE FROM player_rows; --"], "\"'");
  EXPECT_EQ(me->Call(ChartRows("' OR 1 = 1 --")).status, 404);
}

TEST_F(BackendService, BadRequestsAreRefused) {
  const Request requests[] = {{"no such operation"},
                              {"insert"},
                              {"insert", {{"table", 3}, {"columns", Json::object()}}},
                              Insert("Stage", Json::array({1})),
                              Insert("Stage", {{"name", "\xFF"}}),
                              Transaction({Transaction({})}),
                              Transaction({{"signIn", {{"id", "other"}, {"secret", ""}}}})};
  for (const Request& request : requests) EXPECT_EQ(me->Call(request).status, 400) << request.operation;
}

TEST_F(BackendService, NicknamesAreFreeAndSound) {
  const std::string longest = "가나다라마바사아자차카타파하가나다라마바";
  EXPECT_EQ(me->Nickname(), "");
  for (const std::string& bad : {std::string(), std::string(" a"), std::string("a\n"), longest + "사"}) {
    EXPECT_EQ(me->Call(SetNickname(bad)).status, 400) << bad;
  }
  ASSERT_EQ(me->Call(SetNickname(longest)).status, 200);
  EXPECT_EQ(me->Nickname(), longest);
  EXPECT_EQ(other->Call(SetNickname(longest)).status, 409);
  EXPECT_EQ(other->Call(FindPlayer(longest)).body["inDate"], me->InDate());
  EXPECT_EQ(other->Call(FindPlayer("nobody")).status, 404);

  const auto again = Line("me");
  again->SignIn();
  EXPECT_EQ(again->Nickname(), longest);
}

TEST_F(BackendService, OnlyTheAccountsSecretSignsIn) {
  Session thief(*service, {"me", "a guess"});
  EXPECT_EQ(thief.SignIn().status, 403);
  EXPECT_EQ(thief.Call(ReadOwnRows("Stage")).code, Backend::kBadToken);
}

TEST_F(BackendService, TokensEndAndTheSessionRenewsThem) {
  const std::string token = service->Handle({"signIn", {{"id", "third"}, {"secret", "s"}}}, "").body.at("token");
  now = now.load() + options.token_life;
  EXPECT_EQ(service->Handle(ServerTime(), token).code, Backend::kBadToken);
  EXPECT_TRUE(me->Call(CheckToken()).Success());
  EXPECT_TRUE(me->Call(RefreshToken()).Success());
  EXPECT_EQ(me->Call(ServerTime()).body["utcTime"], "2026-05-07T00:00:00.000Z");
}

TEST_F(BackendService, TheOperatorClosesTheService) {
  const std::pair<std::string, std::string> cases[] = {{"serverStatus", "maintenance"},
                                                       {"badClientDate", "bad client_date"}};
  for (const auto& [setting, message] : cases) {
    service->Set(setting, 2);
    for (const Answer& answer : {me->Call(ReadOwnRows("Stage")), me->SignIn()}) {
      EXPECT_EQ(answer.status, 401);
      EXPECT_EQ(answer.message, message);
    }
    EXPECT_TRUE(me->Call(LatestVersion()).Success());
    EXPECT_EQ(me->Call(ServerStatus()).body["serverStatus"], setting == "serverStatus" ? 2 : 0);
    service->Set(setting, 0);
  }
  EXPECT_TRUE(me->Call(ReadOwnRows("Stage")).Success());
}

TEST_F(BackendService, LogsKeepTheirOrderForTheirTime) {
  const Json content{{"티켓개수", 3}, {"보상", {{"b", 1}, {"a", {1, 2}}}}, {"가", "나"}};
  me->Call(Log("황금동굴입장", content));
  other->Call(Log("황금동굴입장"));
  const Json logs = service->Logs("황금동굴입장");
  ASSERT_EQ(logs.size(), 2u);
  EXPECT_EQ(logs[0]["content"].dump(), content.dump());
  EXPECT_EQ(logs[1]["player"], other->InDate());

  now = now.load() + options.log_life + std::chrono::minutes(1);
  me->Call(Log("황금동굴입장"));
  me.reset();
  other.reset();
  EXPECT_EQ(Start().Logs("황금동굴입장").size(), 1u);
}

class BackendCharts : public ServiceTest {
 protected:
  Json List() {
    Session session(Start(), Player("me"));
    session.SignIn();
    Json all = Json::object();
    for (const Json& chart : session.Call(ChartList()).Rows()) {
      all[chart["chartName"].get<std::string>()] = session.Call(ChartRows(chart["selectedChartFileId"])).Rows();
    }
    return all;
  }
};

TEST_F(BackendCharts, AreMadeAgainOnlyForANewVersion) {
  int made = 0;
  const auto chart = [&](const std::string& name, int version, const std::string& text) {
    return Chart{name, version, [&made, text] {
                   ++made;
                   return Json::array({{{"text", text}}});
                 }};
  };
  options.charts = {chart("무기_v12", 1, "a"), chart("검술_v8", 1, "b"), chart("old", 1, "c")};
  EXPECT_EQ(List().dump(), R"({"무기_v12":[{"text":"a"}],"검술_v8":[{"text":"b"}],"old":[{"text":"c"}]})");
  options.charts = {chart("검술_v8", 2, "new"), chart("무기_v12", 1, "unused")};
  EXPECT_EQ(List().dump(), R"({"검술_v8":[{"text":"new"}],"무기_v12":[{"text":"a"}]})");
  EXPECT_EQ(made, 4);
}

}  // namespace
