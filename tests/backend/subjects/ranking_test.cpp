#include "backend/database.h"
#include "backend/fixture.h"
#include "backend/requests/rankings.h"
#include "backend/subject.h"

using namespace backend;

namespace {

// Five players; the clock starts on a Wednesday at 09:00 of the server.
class BackendRanking : public ServiceTest {
 protected:
  BackendRanking() {
    options.rankings = {{.id = "tower", .score = "Floor", .extra = {"Time", "Team"}, .most = 1'000'000'000'000},
                        {.id = "cave",
                         .score = "Damage",
                         .season = Season::Week,
                         .mail = "지혜의동굴",
                         .rewards = {{1, {"spinel", 500}}, {3, {"spinel", 100}}}},
                        {.id = "daily",
                         .score = "Damage",
                         .season = Season::Day,
                         .end_hour = 4,
                         .mail = "daily",
                         .rewards = {{1000, {"spinel", 2}}, {std::numeric_limits<int>::max(), {"spinel", 1}}}}};
    options.rules["insults"] = {"darn"};
    Connect();
    for (size_t i = 0; i < lines.size(); ++i) lines[i]->Call(SetNickname("p" + std::to_string(i)));
  }
  void Connect() {
    lines.clear();
    Start();
    for (int i = 0; i < 5; ++i) {
      lines.push_back(std::make_unique<Session>(*service, Player(std::to_string(i))));
      lines.back()->SignIn();
    }
  }
  void Post(int player, const std::string& ranking, const Json& columns) {
    const std::string table = "Of" + ranking;
    const Json rows = lines[player]->Call(ReadOwnRows(table)).Rows();
    const std::string id =
        rows.empty() ? lines[player]->Call(Insert(table, {{"Team", player}})).body["inDate"] : rows[0]["inDate"];
    EXPECT_TRUE(lines[player]->Call(PostScore(ranking, table, id, columns)).Success());
    now = now.load() + std::chrono::seconds(1);
  }
  static std::string Names(const Answer& answer) {
    std::string names;
    for (const Json& row : answer.Rows()) names += row["rank"].dump() + row["nickname"].get<std::string>() + " ";
    return names;
  }

  std::vector<std::unique_ptr<Session>> lines;
};
ON_BOTH_DATABASES(BackendRanking);

TEST_P(BackendRanking, OrdersByScoreAndThenByWhoWasFirst) {
  const std::pair<int, int64_t> scores[] = {{0, 5}, {1, 9'000'000'000}, {2, 5}, {3, 1}, {0, 5}};
  for (const auto& [player, score] : scores) Post(player, "tower", {{"Floor", score}, {"Time", "darn 12"}});

  EXPECT_EQ(Names(lines[4]->Call(RankingPage("tower"))), "1p1 2p0 3p2 4p3 ");
  EXPECT_EQ(Names(lines[4]->Call(RankingPage("tower", 2, 1))), "2p0 3p2 ");
  EXPECT_EQ(lines[0]->Call(OwnRank("tower")).Rows(), Json::array({{{"Time", "**** 12"},
                                                                   {"Team", 0},
                                                                   {"nickname", "p0"},
                                                                   {"score", 5},
                                                                   {"rank", 2},
                                                                   {"gamerInDate", lines[0]->InDate()}}}));
  EXPECT_EQ(Names(lines[2]->Call(OwnRank("tower", 1))), "2p0 3p2 4p3 ");
  EXPECT_EQ(Names(lines[1]->Call(OwnRank("tower", 1))), "1p1 2p0 ");
  EXPECT_EQ(lines[4]->Call(OwnRank("tower", 1)).status, 404);
  EXPECT_EQ(lines[0]->Call(ReadOwnRows("Oftower")).Rows()[0]["Floor"], 5);
}

TEST_P(BackendRanking, TheOwnRankIsThatOfThePageWhateverWasPosted) {
  const int64_t scores[] = {INT64_MIN, -7, -1, 0, 255, 256, 257, 100'000, 100'001, 101'000, INT64_MAX - 1, INT64_MAX};
  std::mt19937 random(1);
  for (int i = 0; i < 60; ++i) {
    if (i == 40) Pass(std::chrono::days(7));
    const int poster = static_cast<int>(random() % lines.size());
    const int64_t score = scores[random() % std::size(scores)];
    Post(poster, "cave", {{"Damage", score}});
    const Answer own = lines[poster]->Call(OwnRank("cave", 5));
    EXPECT_EQ(own.Success(), score > 0);
    if (own.Success()) EXPECT_EQ(Names(own), Names(lines[0]->Call(RankingPage("cave")))) << i;
  }
}

// As in the arena, where each duel takes points and then gives some. PostgreSQL would end a circle by itself.
TEST_P(BackendRanking, WhoGoesUpAndDownBetweenTheSameScoresWaitsForNobodyInACircle) {
  if (options.connect) {
    options.connect = [connect = options.connect](bool may_begin) {
      auto database = connect(may_begin);
      database->Script("SET deadlock_timeout = '1h'");
      return database;
    };
    Connect();
  }
  std::vector<std::string> rows;
  for (const auto& line : lines) rows.push_back(line->Call(Insert("Ofarena")).body.at("inDate"));
  const auto duel = [&](int player) {
    int refused = 0;
    for (int i = 0; i < 40; ++i) {
      const int points = (player + i) % 2 == 0 ? 1000 : 2000;
      refused += !lines[player]->Call(PostScore("tower", "Ofarena", rows[player], {{"Floor", points}})).Success();
    }
    return refused;
  };
  EXPECT_EQ(Race(5, duel), (std::map<int, int>{{0, 5}}));
}

TEST_P(BackendRanking, CountsTheScoresOfEachGroup) {
  options.rankings[0].group = "Team";
  options.rankings[0].groups = 2;
  Connect();
  const auto groups = [&] {
    std::string all;
    for (const Json& row : lines[0]->Call(RankingGroups("tower")).Rows()) {
      all += row["group"].dump() + ":" + row["players"].dump() + "x" + row["score"].dump() + " ";
    }
    return all;
  };
  for (const auto& [player, team, floor] : {std::tuple{0, 1, 7}, {1, 1, 7}, {2, 2, 7}, {3, 2, 9}, {4, 3, 9}}) {
    Post(player, "tower", {{"Floor", floor}, {"Team", team}});
  }
  EXPECT_EQ(groups(), "1:2x7 2:1x7 2:1x9 ");
  Post(1, "tower", {{"Floor", 7}, {"Team", 2}});
  Post(3, "tower", {{"Floor", 0}, {"Team", 2}});
  EXPECT_EQ(groups(), "1:1x7 2:2x7 ");
}

TEST_P(BackendRanking, RefusesWhatIsNoScoreOrNotOnesOwn) {
  const std::string id = lines[0]->Call(Insert("Stage")).body["inDate"];
  const auto post = [&](int player, const std::string& ranking, const Json& columns) {
    return lines[player]->Call(PostScore(ranking, "Stage", id, columns)).status;
  };
  EXPECT_EQ(post(0, "no such ranking", {{"Floor", 1}}), 404);
  EXPECT_EQ(post(0, "tower", {{"Time", "1"}}), 400);
  EXPECT_EQ(post(0, "tower", {{"Floor", "1e9"}}), 400);
  EXPECT_EQ(post(0, "tower", {{"Floor", 1'000'000'000'001}}), 400);
  EXPECT_EQ(post(1, "tower", {{"Floor", 1}}), 404);
  EXPECT_TRUE(lines[0]->Call(RankingPage("tower")).Rows().empty());
  EXPECT_EQ(post(0, "tower", {{"Floor", "12"}}), 200);
  EXPECT_EQ(lines[0]->Call(OwnRank("tower")).Rows()[0]["score"], 12);
}

TEST_P(BackendRanking, ASeasonEndsOnceWithRewardsByMail) {
  for (int player = 0; player < 5; ++player) Post(player, "cave", {{"Damage", 10 - player}});
  Post(0, "tower", {{"Floor", 1}});
  const auto rewards = [&](int player) {
    std::string text;
    for (const Json& mail : lines[player]->Call(MailList(MailKind::Ranking)).body["postList"]) {
      text += mail["content"].get<std::string>() + mail["items"].dump();
    }
    return text;
  };
  const Utc monday = std::chrono::sys_days(std::chrono::year(2026) / 5 / 10) + std::chrono::hours(15);
  now = monday - std::chrono::milliseconds(1);
  EXPECT_EQ(rewards(0), "");
  EXPECT_EQ(lines[4]->Call(OwnRank("cave")).Rows()[0]["rank"], 5);

  now = monday + std::chrono::days(9);  // nobody played for a week
  Connect();
  EXPECT_EQ(lines[0]->Call(OwnRank("cave")).status, 404);
  EXPECT_EQ(lines[0]->Call(OwnRank("tower")).status, 200);
  const std::string expected[] = {R"(지혜의동굴[{"item":{"item":"spinel","count":500}}])",
                                  R"(지혜의동굴[{"item":{"item":"spinel","count":100}}])",
                                  R"(지혜의동굴[{"item":{"item":"spinel","count":100}}])", "", ""};
  for (int player = 0; player < 5; ++player) EXPECT_EQ(rewards(player), expected[player]) << player;
}

TEST_P(BackendRanking, ADailySeasonEndsAtItsHour) {
  const Utc end = now.load() + std::chrono::hours(19);
  Post(0, "daily", {{"Damage", 1}});
  now = end - std::chrono::milliseconds(1);
  EXPECT_EQ(lines[0]->Call(OwnRank("daily")).status, 200);
  now = end;
  EXPECT_EQ(lines[0]->Call(OwnRank("daily")).status, 404);
}

// The next season begins for all at once, and the players of the last are paid one part after the other.
TEST_P(BackendRanking, AWeekEndsOnceAtMidnightAlsoAfterAChangeToOrFromSummerTime) {
  std::atomic<int> ahead = 9;
  options.clock = [&ahead] { return std::chrono::hours(ahead); };
  Connect();
  for (const int change : {1, -1}) {
    Post(0, "cave", {{"Damage", 1}});
    ahead += change;
    const Utc end = EndOf(Season::Week, now, options.clock());
    now = end - std::chrono::minutes(1);
    EXPECT_EQ(Names(lines[0]->Call(RankingPage("cave"))), "1p0 ");
    Pass(std::chrono::minutes(2));
    EXPECT_EQ(Names(lines[0]->Call(RankingPage("cave"))), "");
    Post(1, "cave", {{"Damage", 1}});
    Pass(std::chrono::hours(2));
    EXPECT_EQ(Names(lines[0]->Call(RankingPage("cave"))), "1p1 ");
    Post(1, "cave", {{"Damage", 0}});
  }
}

TEST_P(BackendRanking, ASeasonOfManyIsPaidInPortions) {
  options.shared = true;
  Connect();
  for (const int damage : {300, 500, 9}) Post(0, "daily", {{"Damage", damage}});
  Post(1, "daily", {{"Damage", 1}});
  const std::unique_ptr<Database> database = Data();
  database->Run(
      "INSERT INTO scores WITH RECURSIVE others(n) AS (SELECT 1 UNION ALL SELECT n + 1 FROM others "
      "WHERE n < 1200) SELECT 'daily', 'other' || n, 5, '', '{}' FROM others");
  Pass(std::chrono::days(1));
  Post(2, "daily", {{"Damage", 3}});
  EXPECT_EQ(Names(lines[0]->Call(RankingPage("daily"))), "1p2 ");
  const auto spinel = [&](int player) {
    const Json mail = lines[player]->Call(MailList(MailKind::Ranking)).body["postList"];
    return mail.empty() ? Json() : mail[0]["items"][0]["item"]["count"];
  };
  ASSERT_TRUE(service->DoPortion());
  EXPECT_EQ(spinel(0), 2);
  EXPECT_EQ(spinel(1), Json()) << "not yet";
  while (service->DoPortion()) {
  }
  EXPECT_EQ(spinel(1), 1);
  EXPECT_EQ(database->Run("SELECT count(*) FROM mail").Number(0), 1202);
  EXPECT_EQ(Names(lines[0]->Call(RankingPage("daily"))), "1p2 ");
}

TEST_P(BackendRanking, MailIsReceivedOnceAndInTime) {
  service->SendMail("", "보상", {{"gold", 5}, {"spinel", 1}});
  service->SendMail(lines[1]->InDate(), "사과", {});
  const auto list = [&](int player) { return lines[player]->Call(MailList(MailKind::Operator)).body["postList"]; };
  ASSERT_EQ(list(0).size(), 1u);
  ASSERT_EQ(list(1).size(), 2u);
  EXPECT_EQ(list(1)[1]["expirationDate"], ToText(now.load() + options.mail_life));
  const std::string id = list(0)[0]["inDate"], sorry = list(1)[1]["inDate"];
  EXPECT_EQ(lines[0]->Call(ReceiveMail(MailKind::Operator, sorry)).status, 404) << "another player's";
  EXPECT_EQ(lines[0]->Call(ReceiveMail(MailKind::Operator, id)).body["items"][0]["item"]["count"], 5);
  EXPECT_EQ(lines[0]->Call(ReceiveMail(MailKind::Operator, id)).status, 404);
  EXPECT_TRUE(list(0).empty());
  EXPECT_EQ(list(1).size(), 2u) << "each receives what is for all";
  Session newcomer(*service, Player("newcomer"));
  newcomer.SignIn();
  EXPECT_TRUE(newcomer.Call(MailList(MailKind::Operator)).body["postList"].empty());
  EXPECT_EQ(newcomer.Call(ReceiveMail(MailKind::Operator, id)).status, 404);

  const std::string late = list(1)[0]["inDate"];
  now = now.load() + options.mail_life;
  EXPECT_TRUE(list(1).empty());
  EXPECT_EQ(lines[1]->Call(ReceiveMail(MailKind::Operator, late)).status, 404);
}

}  // namespace
