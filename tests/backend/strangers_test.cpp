#include "backend/fixture.h"
#include "backend/subject.h"

using namespace backend;

namespace {

// Ann has something of everything; Eve is a stranger.
class BackendStrangers : public ServiceTest {
 protected:
  BackendStrangers() {
    options.shared = true;
    options.tables = {{.name = "Stage", .open = true}, {.name = "Store"}};
    options.rankings = {{.id = "tower", .score = "Floor", .season = Season::Day, .rewards = {{1, {"gold", 5}}}}};
    options.charts = {{"chart", 1, [] { return Json::array({Json::object()}); }}};
    Session& ann = Named("Ann");
    row = ann.Call(Insert("Store", {{"spinel", kPrivate}})).body.at("inDate");
    ann.Call(PostScore("tower", "Store", row, {{"Floor", 3}}));
    ann.Call(Log(kPrivate));
    service->SendMail(ann.InDate(), kPrivate, {{kPrivate, 1}});
    eve = TokenOf("Eve");
  }
  std::string TokenOf(const std::string& name) {
    return service->Handle({"signIn", {{"id", name}, {"secret", name}}}, "").body.at("token");
  }
  Json AllOfAnn() {
    return Named("Ann")
        .Call(Transaction({ReadOwnRows("Store"), ReadOwnRows("Stage"), MailList(MailKind::Operator), OwnRank("tower"),
                           FindPlayer("Ann")}))
        .body.at("Responses");
  }

  static constexpr const char* kPrivate = "for Ann alone";
  std::string row, eve;
};
ON_BOTH_DATABASES(BackendStrangers);

// Takes every operation there is. Its fields are learned from its refusals, so a new one needs no line here.
TEST_P(BackendStrangers, NoOperationFailsOrReachesAnothersData) {
  const Json before = AllOfAnn();
  const std::string ann = Named("Ann").InDate(), mail = before[2]["postList"][0]["inDate"];
  const Json aimed_at_ann = {"Store",  "tower", row, mail, ann, "Ann", 0, true, {{"Floor", 9}, {"spinel", 0}},
                             {"Store"}};
  const Json senseless = {nullptr,
                          -1,
                          1e300,
                          1.5,
                          UINT64_MAX,
                          INT64_MIN,
                          "",
                          std::string("a\0b", 3),
                          "' OR ''='",
                          std::string(9000, 'a'),
                          Json::array(),
                          Json::object(),
                          {{nullptr}},
                          {{"body", 1}}};
  const auto send = [&](std::string_view operation, const Json& body, const std::string& token) {
    const Answer answer = service->Handle({std::string(operation), body}, token);
    EXPECT_LT(answer.status, 500) << operation << body;
    EXPECT_FALSE(answer.body.dump().contains(kPrivate)) << operation << body;
    return answer;
  };
  int successes = 0;
  for (const auto& [_, subject] : Subjects()) {
    for (const Subject::Operation& operation : subject.operations) {
      // Each field gets the value that it names, or else the first that it takes.
      Json body{{"table", "Store"}, {"ranking", "tower"}, {"inDate", row}, {"player", ann}};
      for (size_t tries = 0; tries < 10 * aimed_at_ann.size(); ++tries) {
        const Answer answer = send(operation.name, body, eve = TokenOf("Eve"));
        const size_t end = answer.message.find(" must be ");
        successes += answer.Success();
        if (end == std::string::npos) break;
        body[answer.message.substr(0, end)] = aimed_at_ann[tries % aimed_at_ann.size()];
      }
      for (const auto& [field, _] : body.items()) {
        Json changed = body;
        for (const Json* values : {&aimed_at_ann, &senseless}) {
          for (const Json& value : *values) {
            changed[field] = value;
            send(operation.name, changed, eve);
          }
        }
        changed.erase(field);
        send(operation.name, changed, eve);
      }
      if (operation.needs != Subject::Needs::Player) continue;
      for (const std::string& token : {std::string(), std::string(64, '0'), ann}) {
        EXPECT_EQ(send(operation.name, body, token).code, Line::kBadToken) << operation.name;
      }
    }
  }
  EXPECT_GT(successes, 10) << "the requests must get past the first checks";
  EXPECT_EQ(AllOfAnn(), before);
}

TEST_P(BackendStrangers, WhoAsksTooMuchIsRefusedAndOthersAreNot) {
  const std::string bob = TokenOf("Bob"), large(200'000, 'a');
  service->Handle(Insert("Store", {{"a", large}}), eve);
  const auto reads = [](size_t count) { return Transaction(std::vector(count, ReadOwnRows("Store"))); };
  EXPECT_EQ(service->Handle(RankingPage("tower", 501), eve).status, 400);
  EXPECT_EQ(service->Handle(Log("large", large), eve).status, 413);
  EXPECT_EQ(service->Handle(reads(201), bob).status, 400);
  EXPECT_EQ(service->Handle(reads(100), eve).status, 413);

  int answered = 0;
  Answer last;
  while (answered < 10'000 && (last = service->Handle(ServerTime(), eve, "192.0.2.1")).Success()) ++answered;
  EXPECT_GE(answered, 1900);
  EXPECT_EQ(last.status, 429);
  EXPECT_EQ(service->Handle(ServerTime(), bob, "192.0.2.1").status, 200);
}

TEST_P(BackendStrangers, ASeasonEndsOnceAndIdsDifferAmongSeveralServers) {
  std::deque<Backend> servers;
  for (int i = 0; i < 4; ++i) servers.emplace_back(options);
  Pass(std::chrono::hours(20));
  EXPECT_EQ(Race(16, [&](int i) { return servers[i % 4].Handle(Log("same moment"), eve).status; }),
            (std::map<int, int>{{200, 16}}));
  EXPECT_EQ(service->Logs("same moment").size(), 16u);
  EXPECT_EQ(Named("Ann").Call(MailList(MailKind::Ranking)).body["postList"].size(), 1u);
}

}  // namespace
