#include "backend/database.h"
#include "backend/fixture.h"
#include "backend/requests/coupons.h"
#include "backend/requests/notices.h"

using namespace backend;
using namespace std::chrono_literals;

namespace {

class BackendOperator : public ServiceTest {
 protected:
  BackendOperator() {
    options.goods = {
        {"gold", {"Golden Key", "황금 열쇠"}}, {"spinel", {"Spinel", "스피넬"}}, {"money", {"Gold", "골드"}}};
    Start();
  }
  int Use(const std::string& player, const std::string& code) { return Named(player).Call(UseCoupon(code)).status; }
};
ON_BOTH_DATABASES(BackendOperator);

TEST_P(BackendOperator, ACouponPaysEachPlayerOnceWithinItsDays) {
  service->Command({"coupon", "add", "Spring", "spinel=10", "gold=5", "--from", "2026-05-07", "--until", "2026-05-08"});
  EXPECT_EQ(Use("Ann", "SPRING"), 412);
  Pass(15h);
  EXPECT_EQ(Named("Ann").Call(UseCoupon(" spring\n")).body.dump(),
            R"({"itemObject":[{"item":{"item":"spinel","count":10}},{"item":{"item":"money","count":5}}]})");
  EXPECT_EQ(Use("Ann", "SPRING"), 409);
  Pass(48h - 1ms);
  EXPECT_EQ(Use("Bob", "SPRING"), 200);
  Pass(1ms);
  EXPECT_EQ(Use("Cy", "SPRING"), 412);
  service->Command({"coupon", "remove", "spring"});
  EXPECT_EQ(Use("Cy", "SPRING"), 404);
}

TEST_P(BackendOperator, ACouponHasOnlyItsUsesAlsoInARace) {
  service->Command({"coupon", "add", "FEW", "gold=1", "--uses", "3"});
  std::vector<Session*> players;
  for (int i = 0; i < 12; ++i) players.push_back(&Named("p" + std::to_string(i)));
  EXPECT_EQ(Race(12, [&](int i) { return players[i]->Call(UseCoupon("FEW")).status; }),
            (std::map<int, int>{{200, 3}, {412, 9}}));
}

TEST_P(BackendOperator, TheBoardShowsTheNewestNotices) {
  for (int i = 0; i < 21; ++i) service->Command({"notice", "add", "Number " + std::to_string(i)});
  Pass(1h);
  std::string id =
      service->Command({"notice", "add", "점검", "Soon", "--link", "https://example.org", "--button", "Go"});
  id.pop_back();
  const Json rows = Named("Ann").Call(NoticeList()).Rows();
  ASSERT_EQ(rows.size(), 20u);
  EXPECT_EQ(rows[0], Json({{"title", "점검"},
                           {"content", "Soon"},
                           {"postingDate", "2026-05-06T01:00:00.000000Z"},
                           {"linkUrl", "https://example.org"},
                           {"linkButtonName", "Go"}}));
  EXPECT_FALSE(rows[1].contains("linkUrl"));
  service->Command({"notice", "remove", id});
  EXPECT_EQ(Named("Ann").Call(NoticeList()).Rows()[0]["title"], "Number 20");
}

TEST_P(BackendOperator, SendsMailSetsTheVersionAndReadsLogs) {
  Named("Ann").Call(Log("first"));
  Named("Ann").Call(Log("second", {{"n", 2}}));
  Named("Bob").Call(Log("third"));
  EXPECT_EQ(service->Command({"mail", "Ann", "Sorry", "golden-key=1500", "스피넬=1"}),
            "sent 1,500 Golden Key, 1 Spinel to 1 player\n");
  service->Command({"mail", "--all", "Gift", "gold=1"});
  service->Command({"set", "latestVersion", "1.10"});
  EXPECT_EQ(Named("Ann").Call(MailList(MailKind::Operator)).body["postList"].size(), 3u);
  EXPECT_EQ(Named("Bob").Call(MailList(MailKind::Operator)).body["postList"].size(), 1u);
  EXPECT_EQ(Named("Bob").Call(LatestVersion()).body["version"], "1.10");
  EXPECT_TRUE(service->Command({"logs", "Ann", "--last", "1"}).ends_with("Z\t\"second\"\t{\"n\":2}\n"));
  EXPECT_TRUE(service->Command({"logs", Named("Ann").InDate(), "--title", "first"}).ends_with("Z\t\"first\"\t{}\n"));
}

TEST_P(BackendOperator, FindsAPlayerWhoseNameLooksLikeTheTypedOne) {
  Named("lIl1Il");
  EXPECT_TRUE(service->Command({"block", "IIIIII"}).starts_with("lIl1Il is signed out"));
}

TEST_P(BackendOperator, AWrongCommandChangesNothing) {
  Named("Ann");
  const std::vector<std::string> commands[] = {{},
                                               {"reboot"},
                                               {"mail", "Nobody", "Gift", "gold=1"},
                                               {"mail", "Ann", "Gift"},
                                               {"mail", "Ann", "Gift", "gold=1", "glod=1"},
                                               {"mail", "Ann", "Gift", "gold=-1"},
                                               {"coupon", "add", "A", "gold=1", "--until", "2026-02-30"},
                                               {"coupon", "add", "A", "gold=1", "--use", "1"},
                                               {"notice", "add", "Title", "--link", "file:///etc/passwd"},
                                               {"set", "serverStatus", "two"},
                                               {"set", "serverStatus", "1"},
                                               {"set", "latestVersion", "v1.2"},
                                               {"set", "updatePage", "example.org"},
                                               {"set", "serverStatus", "2", "now"},
                                               {"set", "colour", "1"}};
  for (const auto& words : commands) {
    EXPECT_THROW(service->Command(words), std::invalid_argument) << testing::PrintToString(words);
  }
  EXPECT_EQ(Named("Ann").Call(MailList(MailKind::Operator)).body["postList"], Json::array());
  EXPECT_EQ(service->Command({"coupon", "list"}) + service->Command({"notice", "list"}), "");
}

TEST_P(BackendOperator, DataThatANewerVersionHasServedIsLeftAlone) {
  const auto serve = [&](const char* version, bool serves = true) {
    options.latest_version = version;
    options.serves = serves;
    options.charts = {{"chart", 1, [] { return Json::array(); }, version}};
    Start();
  };
  for (const char* version : {"1.9", "1.10", "1.10"}) serve(version);
  for (const bool is_command : {false, true}) {
    try {
      serve("1.9.7", !is_command);
      FAIL() << is_command;
    } catch (const DatabaseError& error) {
      EXPECT_EQ(error.kind, DatabaseError::Kind::Newer);
    }
  }
  serve("1.10", false);
  EXPECT_EQ(Named("Ann").Call(ChartList()).Rows().at(0)["selectedChartFileId"], "1.10");
}

TEST_P(BackendOperator, EachOpeningCommandIsRunOnce) {
  options.opening = {{"notice", "add", "Welcome"}};
  Start();
  options.opening.push_back({"notice", "add", "News"});
  Start();
  Start();
  EXPECT_EQ(Named("Ann").Call(NoticeList()).Rows().size(), 2u);
}

}  // namespace
