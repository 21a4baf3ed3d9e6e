#include "backend/fixture.h"
#include "backend/requests/chat.h"
#include "backend/requests/guilds.h"
#include "backend/requests/likes.h"

using namespace backend;
using namespace std::chrono_literals;

namespace {

using Lines = std::vector<std::string>;

class BackendSocial : public ServiceTest {
 protected:
  BackendSocial() {
    options.rules["insults"] = {"darn", "바보"};
    options.rules["notices"] = {"won {0} gems!", "was first!"};
    options.rankings = {{.id = "days", .score = "Day"}};
    Start();
  }
  int Status(const std::string& player, Request request) { return Named(player).Call(std::move(request)).status; }
  const std::string& Id(const std::string& player) { return Named(player).InDate(); }
  std::string Join(const std::string& player, const char* group = kPublicChat) {
    const std::string channel = Named(player).Call(ChatChannels(group)).Rows().back().at("inDate");
    EXPECT_EQ(Status(player, ChatJoin(channel)), 200);
    return channel;
  }
  Lines Read(const std::string& player, Request request) {
    const Answer answer = Named(player).Call(std::move(request));
    Lines lines;
    for (const Json& row : answer.Rows()) lines.push_back(row.value("nickname", "") + ":" + row.value("message", ""));
    return lines;
  }
};
ON_BOTH_DATABASES(BackendSocial);

TEST_P(BackendSocial, LinesAreStampedMaskedAndKeptFromWhoHasBlockedTheirSender) {
  const std::string channel = Join("Ann");
  Join("Bob");
  Join("Bob");  // which is no news
  Status("Bob", ChatSend(channel, "DaRn it, 바보야"));
  EXPECT_EQ(Read("Ann", ChatPoll(channel, 1)), (Lines{"Bob:", "Bob:**** it, **야"}));
  EXPECT_EQ(Read("Ann", ChatPoll(channel, 3)), Lines{});

  EXPECT_EQ(Status("Ann", Block(Id("Bob"))), 200);
  Status("Bob", SetNickname("Rob"));
  EXPECT_EQ(Read("Ann", BlockList()), Lines{"Rob:"});
  EXPECT_EQ(Read("Bob", BlockList()), Lines{});
  EXPECT_EQ(Read("Ann", ChatPoll(channel, 1)), Lines{});
  EXPECT_EQ(Read("Ann", ChatJoin(channel)), Lines{});
  EXPECT_EQ(Status("Ann", Unblock(Id("Bob"))), 200);
  EXPECT_EQ(Read("Ann", ChatJoin(channel)).size(), 1);
}

TEST_P(BackendSocial, RefusesWhatThePlayerMayNot) {
  Status("Bob", CreateGuild("Owls", "hello", "news", true));
  const std::string open = Join("Ann"), owls = Join("Bob", kGuildChat);
  const std::pair<Request, int> refused[]{{ChatChannels(kGuildChat), 412},
                                          {ChatChannels("mine"), 400},
                                          {ChatJoin(owls), 403},
                                          {ChatJoin("none"), 404},
                                          {ChatSend(owls, "hi"), 403},
                                          {ChatPoll(owls, 0), 403},
                                          {ChatSend(open, ""), 400},
                                          {ChatSend(open, std::string(1001, 'a')), 400},
                                          {Block(Id("Ann")), 400},
                                          {Block("nobody"), 404},
                                          {Unblock(Id("Bob")), 404},
                                          {Like(Id("Ann")), 403},
                                          {Like("nobody"), 404}};
  for (const auto& [request, status] : refused) EXPECT_EQ(Status("Ann", request), status) << request.body;

  Session nameless(*service, Player("nameless"));
  nameless.SignIn();
  EXPECT_EQ(nameless.Call(ChatJoin(open)).status, 403);
  EXPECT_EQ(Named("Ann").Call(FindPlayer("Bob")).body.at("guildName"), "Owls");
}

TEST_P(BackendSocial, TakesNoNoticesButTheGamesOwn) {
  const std::string channel = Join("Ann");
  const auto notice = [](const std::string& text) {
    return "0|||0|||0|||0|||0|||r|||p|||0|||0|||0|||t|||알림|||" + text + "|||0";
  };
  for (const auto& [text, status] : {std::pair{"was first!", 200},
                                     {"won 1만5000 gems!", 200},
                                     {"won 1.5000B gems!", 200},
                                     {"this server closes tonight", 400},
                                     {"was first! Visit x.example", 400},
                                     {"won nothing, as this server closes gems!", 400},
                                     {"won 1 at x.example/ gems!", 400}}) {
    EXPECT_EQ(Status("Ann", ChatSend(channel, notice(text))), status) << text;
    Pass(2s);
  }
  Pass(10s);
  for (const int status : {200, 200, 200, 200, 200, 409}) {
    EXPECT_EQ(Status("Ann", ChatSend(channel, notice("was first!"))), status);
  }
}

TEST_P(BackendSocial, ALineTellsOfItsSenderWhatTheServiceKnows) {
  options.rules["jobs"] = {"novice", "knight"};
  options.rules["chatRanking"] = "days";
  Start();
  Status("Bob", Insert("Attendance"));
  Status("Ann", Like(Id("Bob")));
  Status("Bob", Insert("PlayerInfo", {{"Job", 1}}));
  for (int day = 9; const char* player : {"Ann", "Bob"}) {
    const std::string row = Named(player).Call(Insert("Days")).body.at("inDate");
    Status(player, PostScore("days", "Days", row, {{"Day", day--}}));
  }
  const std::string channel = Join("Bob");
  for (const char* unseen : {"hi", "?|||2|||3|||4|||5|||r|||p|||0|||7|||1|||t|||king|||hi|||8"}) {
    EXPECT_EQ(Status("Bob", ChatSend(channel, unseen)), 400) << "no game would show it";
  }
  Status("Bob", ChatSend(channel, "1|||2|||3|||4|||5|||r|||p|||999|||7|||1|||t|||king|||I ||| rule|||8"));
  EXPECT_EQ(Read("Ann", ChatJoin(channel)),
            Lines{"Bob:1|||2|||3|||4|||5|||r|||p|||1|||7|||2|||t|||knight|||I ||| rule|||8"});
}

TEST_P(BackendSocial, WhomTheOperatorBlocksIsHiddenUntilHeLiftsIt) {
  for (int day = 1; const char* player : {"Bob", "Ann"}) {
    const std::string row = Named(player).Call(Insert("Days")).body.at("inDate");
    Status(player, PostScore("days", "Days", row, {{"Day", day++}}));
  }
  const std::string owls = Named("Ann").Call(CreateGuild("Owls", "join us", "news", true)).body.at("inDate");
  const std::string channel = Join("Ann");
  Status("Ann", ChatSend(channel, "hi"));
  const auto seen_by_bob = [&] {
    return Json({Read("Bob", ChatJoin(channel)), Read("Bob", RankingPage("days")), Read("Bob", ChatPoll(channel, 0)),
                 Named("Bob").Call(OwnRank("days")).Rows().at(0).at("rank"),
                 Named("Bob").Call(GuildInfo(owls)).body.at("guild").at("Introduction")});
  };
  const Json before = seen_by_bob();
  EXPECT_EQ(before.dump(), R"([["Ann:hi"],["Ann:","Bob:"],["Ann:","Ann:hi","Bob:"],2,"join us"])");
  service->Command({"block", "Ann"});
  EXPECT_EQ(Named("Ann").Call(ServerTime()).code, Line::kBlocked);
  EXPECT_EQ(seen_by_bob().dump(), R"([[],["Bob:"],["Bob:",":"],1,""])");  // the games that show his lines hear of it
  EXPECT_TRUE(service->Command({"block"}).contains("Ann"));
  EXPECT_THROW(service->Command({"unblock", "Bob"}), std::invalid_argument);
  service->Command({"unblock", "Ann"});
  EXPECT_EQ(Status("Ann", ServerTime()), 200);
  EXPECT_EQ(seen_by_bob(), before);
}

TEST_P(BackendSocial, ANewNameSavesNobodyFromBeingBlocked) {
  Status("Eve", ChatSend(Join("Eve"), "a lie"));
  std::map<int, int> answers;
  for (int i = 0; i < 9; ++i) ++answers[Status("Eve", SetNickname("Eva" + std::to_string(i)))];
  EXPECT_EQ(answers, (std::map<int, int>{{200, 4}, {429, 5}}));
  service->Command({"block", "Eve"});
  EXPECT_EQ(Named("Eve").Call(ServerTime()).code, Line::kBlocked);
}

TEST_P(BackendSocial, WhoIsSilentHasLeftOrLostHisGuildIsOut) {
  Status("Ann", CreateGuild("Owls", "hello", "news", true));
  const std::string open = Join("Ann"), owls = Join("Ann", kGuildChat);
  Status("Ann", LeaveGuild());
  EXPECT_EQ(Status("Ann", ChatPoll(owls, 0)), 403);
  for (const auto [silence, status] : {std::pair{59s, 200}, {59s, 200}, {60s, 403}}) {
    Pass(silence);
    EXPECT_EQ(Status("Ann", ChatPoll(open, 0)), status);
  }
  Join("Ann");
  Status("Ann", ChatLeave(open));
  EXPECT_EQ(Status("Ann", ChatSend(open, "hi")), 403);
}

TEST_P(BackendSocial, AChannelTakesFiveLinesInTenSecondsAndKeepsAHundred) {
  const std::string channel = Join("Ann");
  for (int line = 1; line <= 105; ++line) {
    ASSERT_EQ(Status("Ann", ChatSend(channel, std::to_string(line))), 200);
    if (line % 5 != 0) continue;
    ASSERT_EQ(Status("Ann", ChatSend(channel, "more")), 429);
    Pass(10s);
  }
  EXPECT_EQ(Read("Ann", ChatPoll(channel, 0)).front(), "Ann:6");
  const Lines recent = Read("Bob", ChatJoin(channel));
  EXPECT_EQ(recent.size(), 20);
  EXPECT_EQ(recent.back(), "Ann:105");
}

TEST_P(BackendSocial, WhoComesAndGoesIsNewsOnce) {
  const std::string channel = Join("Ann");
  for (int visit = 0; visit < 3; ++visit) {
    Join("Bob");
    if (visit == 0) Status("Bob", ChatSend(channel, "hi"));
    Status("Bob", ChatLeave(channel));
  }
  EXPECT_EQ(Read("Ann", ChatPoll(channel, 1)), (Lines{"Bob:hi", "Bob:"}));
}

TEST_P(BackendSocial, AGuildsChannelEndsWithIt) {
  for (const char* master : {"Ann", "Bob"}) Status(master, CreateGuild(master, "hello", "news", true));
  const std::string open = Join("Ann"), ended = Join("Ann", kGuildChat), kept = Join("Bob", kGuildChat);
  Status("Ann", LeaveGuild());
  service->Sweep();
  EXPECT_EQ(Status("Ann", ChatJoin(ended)), 404);
  EXPECT_EQ(Status("Ann", ChatPoll(open, 0)), 200);
  EXPECT_EQ(Status("Bob", ChatPoll(kept, 0)), 200);
}

TEST_P(BackendSocial, ACrowdGetsASecondChannelAndFillsABlockList) {
  const std::string first = Join("Ann");
  for (int others = 1; others <= 200; ++others) {
    const std::string name = "p" + std::to_string(others);
    if (others == 189 || others == 190) EXPECT_EQ(Read(name, ChatChannels(kPublicChat)).size(), others - 188);
    ASSERT_EQ(Status(name, ChatJoin(first)), others < 200 ? 200 : 409);
    if (others <= 101) ASSERT_EQ(Status("Ann", Block(Id(name))), others <= 100 ? 200 : 400);
  }
  EXPECT_NE(Join("p200"), first);
}

TEST_P(BackendSocial, ALikeComesOnceADayAndOnceAMonthAndInNoOtherWay) {
  const std::string row = Named("Bob").Call(Insert("Attendance", {{"Day", 1}})).body.at("inDate");
  Status("Cy", Insert("Attendance"));
  Session& ann = Named("Ann");
  const Request like = Like(Id("Bob"));
  EXPECT_EQ(ann.Call(like).status, 200);
  Pass(15h - 1ms);
  EXPECT_EQ(ann.Call(Like(Id("Cy"))).code, kLikedToday);
  Pass(1ms);
  EXPECT_EQ(ann.Call(like).code, kLikedThisMonth);
  EXPECT_EQ(Status("Ann", Like(Id("Cy"))), 200);
  Pass(25 * 24h);
  EXPECT_EQ(ann.Call(like).status, 200);

  const Json forged{{"Day", 2}, {"Popularity", 999}};
  for (const Request& request : {Update("Attendance", row, forged), Insert("Attendance", forged),
                                 PostScore("days", "Attendance", row, forged)}) {
    EXPECT_EQ(Status("Bob", request), 403) << request.operation;
  }
  Status("Bob", Update("Attendance", row, {{"Day", 2}}));
  EXPECT_EQ(Named("Bob").Call(ReadOwnRows("Attendance")).Rows().at(0).at("Popularity"), 2);
}

TEST_P(BackendSocial, ADateThatWasAheadBringsAndCostsNoLike) {
  const auto ahead = std::make_shared<std::atomic<std::chrono::minutes>>();
  options.clock = [ahead] { return ahead->load(); };
  Start();
  for (const char* liked : {"Bob", "Cy"}) Status(liked, Insert("Attendance"));
  for (const auto lead : {9h + 0min, 10min}) {
    *ahead = 9h + lead;
    Pass(11h);  // until eight in the evening
    EXPECT_EQ(Status("Ann", Like(Id("Bob"))), 200);
    *ahead = 9h;
    EXPECT_EQ(Status("Ann", Like(Id("Cy"))), 409) << lead.count();
    Pass(12h);
    EXPECT_EQ(Status("Ann", Like(Id("Cy"))), 200) << lead.count();
    Pass(40 * 24h + 1h);
  }
}

}  // namespace
