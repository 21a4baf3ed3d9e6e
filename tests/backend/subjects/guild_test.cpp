/*
 * Checks guilds through the players' own requests: who may found, join, lead, change and leave
 * one, what members may give and spend, and how a week of scores is ranked, paid and cleared. Each
 * test begins with the guild that the fixture sets up; Status() reduces an answer to its code,
 * Listed() to one column, and Goods() reads the totals as Ann sees them. Pass() moves the clock
 * past waiting times, midnight and the end of a week. Steps within a test build on what those
 * before them left, so their order matters.
 */
#include "backend/database.h"
#include "backend/fixture.h"
#include "backend/requests/guilds.h"
#include "backend/requests/receipts.h"

using namespace backend;
using namespace std::chrono_literals;

namespace {

// Ann is the master of the Owls, Vic their vice master and Max a member; Out is in no guild. It is Wednesday, 09:00.
class BackendGuild : public ServiceTest {
 protected:
  BackendGuild() {
    const auto ranking = [](const std::string& id, int slot) {
      return Ranking{.id = id,
                     .score = guild::ScoreOf(slot),
                     .season = Season::Week,
                     .mail = id,
                     .rewards = {{1, {"gold", 9}}, {2, {"gold", 4}}},
                     .of_guilds = true};
    };
    options.rankings = {ranking("raid", guild::kRaid), ranking("battle", guild::kBattle),
                        ranking("north", guild::kFirstRegion), ranking("south", guild::kLastSlot)};
    // A name that contains either word is refused, also in capitals or with letters added. An
    // insult in the Introduction is starred out instead.
    options.rules = {{"insults", {"darn"}}, {"staffWords", {"admin"}}};
    owls = Found("Ann", "Owls");
    for (const char* name : {"Vic", "Max"}) EXPECT_EQ(Status(name, ApplyToGuild(owls)), 200);
    EXPECT_EQ(Status("Ann", NominateVice(Id("Vic"))), 200);
  }
  std::string Found(const std::string& master, const std::string& name, bool immediate = true) {
    return Named(master).Call(CreateGuild(name, "hello", "news", immediate)).body.at("inDate");
  }
  int Status(const std::string& name, Request request) { return Named(name).Call(std::move(request)).status; }
  std::string Id(const std::string& name) { return Named(name).InDate(); }
  Json Goods() { return Named("Ann").Call(GuildGoods()).body.at("goods"); }
  std::string Listed(const std::string& name, Request request, const char* column) {
    std::string list;
    const Answer answer = Named(name).Call(std::move(request));
    for (const Json& row : answer.Rows()) list += row.at(column).get<std::string>() + " ";
    return list;
  }

  std::string owls;
};
ON_BOTH_DATABASES(BackendGuild);

TEST_P(BackendGuild, RefusesWhatAPlayerMayNotDo) {
  // Val becomes the second vice master beside Vic. That makes two, after which Ann can't nominate
  // Max.
  Status("Val", ApplyToGuild(owls));
  Status("Ann", NominateVice(Id("Val")));
  const std::string option = R"({"guild_Add_Buff":1,"vlaue":30})";
  // The first two options are good, so a refusal is due to the third. The case with 39.300003
  // shows that three good ones pass.
  const auto options_with = [&](const std::string& third) {
    return ModifyGuild({{"Add_Buff_Json", "[" + option + "," + option + "," + third + "]"}});
  };
  // The cases run in this order on one guild, and those with 200 change it, so Max is expelled
  // last. Ids and times are worked out when the array is built, before the first case runs. The
  // names 0wIs and O. wls! count as Owls and give 409: neither look-alike letters nor blanks or
  // signs make a name new. One letter is too short for a name and 13 are too long.
  const std::tuple<const char*, Request, int> cases[] = {
      {"Out", CreateGuild("Owls", "a", "b", true), 409},
      {"Out", CreateGuild("0wIs", "a", "b", true), 409},
      {"Out", CreateGuild("O. wls!", "a", "b", true), 409},
      {"Out", CreateGuild("--", "a", "b", true), 400},
      {"Out", CreateGuild("Owls\u200B", "a", "b", true), 400},
      {"Out", CreateGuild("O", "a", "b", true), 400},
      {"Out", CreateGuild("Thirteen owls", "a", "b", true), 400},
      {"Out", CreateGuild("Bats", std::string(101, 'a'), "b", true), 400},
      {"Out", CreateGuild("Darn Bats", "a", "b", true), 400},
      {"Out", CreateGuild("ADMINS", "a", "b", true), 400},
      {"Max", CreateGuild("Bats", "a", "b", true), 412},
      {"Out", MyGuild(), 412},
      {"Out", FindGuild("Bats"), 404},
      {"Out", GuildMembers("none"), 404},
      {"Out", ApplyToGuild("none"), 404},
      {"Max", ApplyToGuild(owls), 412},
      {"Max", Applicants(), 403},
      {"Max", Approve(Id("Out")), 403},
      {"Max", Reject(Id("Out")), 403},
      {"Vic", Approve(Id("Out")), 404},
      {"Max", Expel(Id("Max")), 403},
      {"Out", Expel(Id("Max")), 403},
      {"Vic", Expel(Id("Val")), 403},
      {"Vic", Expel(Id("Ann")), 403},
      {"Ann", Expel(Id("Ann")), 403},
      {"Ann", Expel(Id("Out")), 404},
      {"Vic", NominateMaster(Id("Max")), 403},
      {"Vic", NominateVice(Id("Max")), 403},
      {"Ann", NominateVice(Id("Max")), 403},
      {"Vic", ReleaseVice(Id("Val")), 403},
      {"Ann", ReleaseVice(Id("Max")), 404},
      {"Ann", LeaveGuild(), 403},
      {"Out", LeaveGuild(), 412},
      {"Vic", ModifyGuild({{"Notification", "mine"}}), 403},
      {"Out", ModifyGuild({{"Buy_Support", true}}), 403},
      {"Max", ModifyGuild({{"Buy_Support", false}}), 400},
      {"Ann", ModifyGuild({{"level", 15}}), 400},
      {"Ann", ModifyGuild({{"New_GuildBuff_Index", 5}}), 400},
      {"Ann", ModifyGuild({{"Add_Buff_EndTime", "soon"}}), 400},
      {"Ann", ModifyGuild({{"New_GuildBuff_Time", ToText(now.load() + 24h * 7)}}), 200},
      {"Ann", ModifyGuild({{"New_GuildBuff_Time", "9999-01-01T00:00:00.000Z"}}), 400},
      {"Ann", options_with(R"({"guild_Add_Buff":17,"vlaue":1})"), 400},
      {"Ann", options_with(R"({"guild_Add_Buff":1,"vlaue":1e30})"), 400},
      {"Ann", options_with(R"({"guild_Add_Buff":3,"vlaue":132})"), 400},
      {"Ann", options_with(R"({"guild_Add_Buff":0,"vlaue":1})"), 400},
      {"Ann", ModifyGuild({{"BuffBuyCount", 1}}), 400},
      {"Ann", BuyForGuild(0), 409},
      {"Ann", BuyForGuild(3), 400},
      {"Vic", BuyForGuild(0), 403},
      {"Out", ContributeGoods(guild::kExp, 1), 412},
      {"Max", ContributeGoods(guild::kDice, 1), 400},
      {"Max", ContributeGoods(guild::kRaid, 1), 400},
      {"Max", ContributeGoods(guild::kCoins, -1), 400},
      {"Vic", UseGoods(guild::kCoins, 1), 403},
      {"Ann", UseGoods(guild::kCoins, 1), 409},
      {"Ann", UseGoods(guild::kExp, 1), 400},
      {"Out", ContributeScore("battle", 1), 412},
      {"Max", ContributeScore("raid", 1), 403},
      {"Max", OwnGuildRank("raid"), 404},
      {"Out", OwnGuildRank("raid"), 412},
      {"Ann", options_with(R"({"guild_Add_Buff":10,"vlaue":39.300003})"), 200},
      {"Max", ModifyGuild({{"Buy_Support", true}}), 200},
      {"Vic", Expel(Id("Max")), 200},
  };
  for (const auto& [name, request, status] : cases) {
    EXPECT_EQ(Status(name, request), status) << name << " " << request.operation << " " << request.body;
  }
  // Of the changes of rank and membership above only the last, Max's expulsion, may have taken
  // effect: Ann, Vic and Val remain.
  EXPECT_EQ(Listed("Out", GuildMembers(owls), "position"), "master viceMaster viceMaster ");
}

TEST_P(BackendGuild, AnApplicantJoinsOneGuildAndWaitsAfterLeavingIt) {
  const std::string bats = Found("Bea", "Bats", false), cats = Found("Cy", "Cats", false);
  EXPECT_EQ(Named("Out").Call(ApplyToGuild(bats)).body["joined"], false);
  EXPECT_EQ(Status("Out", ApplyToGuild(bats)), 409);
  // He may wait at two guilds at once, but Bea's approval ends the other application, and Cy's
  // comes too late with 404.
  Status("Out", ApplyToGuild(cats));
  EXPECT_EQ(Listed("Cy", Applicants(), "nickname"), "Out ");
  EXPECT_EQ(Status("Bea", Approve(Id("Out"))), 200);
  EXPECT_EQ(Status("Cy", Approve(Id("Out"))), 404);

  EXPECT_EQ(Status("Bea", NominateMaster(Id("Out"))), 200);
  EXPECT_EQ(Named("Max").Call(FindGuild("Bats")).body["guild"]["masterNickname"], "Out");
  // A master can't leave while he leads others, so Bea hands the guild over first. Out then leads
  // it alone and may leave, which ends it: GuildInfo finds nothing.
  EXPECT_EQ(Status("Bea", LeaveGuild()), 200);
  EXPECT_EQ(Status("Out", LeaveGuild()), 200);
  EXPECT_EQ(Status("Max", GuildInfo(bats)), 404);
  Pass(2h - 1ms);
  EXPECT_EQ(Named("Out").Call(ApplyToGuild(owls)).code, "RejoinWait");
  Pass(1ms);
  EXPECT_EQ(Status("Out", ApplyToGuild(owls)), 200);
}

TEST_P(BackendGuild, ABlockedMasterIsFollowedByWhoStillPlays) {
  EXPECT_TRUE(service->Command({"block", "Ann"}).ends_with("\nVic now leads the guild Owls\n"));
  EXPECT_EQ(Listed("Max", GuildMembers(), "nickname"), "Vic Ann Max ");
  EXPECT_EQ(Listed("Vic", GuildNews(), "kind"), "viceMaster master ");
  // Both texts were Ann's, and her block empties them: only the slash between them is left.
  // Unblocking her brings neither back.
  const auto words = [&] {
    const Json record = Named("Max").Call(GuildInfo(owls)).body.at("guild");
    return record.at("Introduction").get<std::string>() + "/" + record.at("Notification").get<std::string>();
  };
  EXPECT_EQ(words(), "/");
  EXPECT_FALSE(Named("Out").Call(GuildInfo(owls)).body["guild"].contains("Notification")) << "which is for members";
  EXPECT_EQ(Status("Vic", ModifyGuild({{"Introduction", "our darn nest"}})), 200);
  EXPECT_EQ(words(), "our **** nest/");
  EXPECT_EQ(Status("Vic", NominateMaster(Id("Ann"))), 403);
  service->Command({"unblock", "Ann"});
  EXPECT_EQ(words(), "our **** nest/");
  EXPECT_EQ(Status("Ann", ModifyGuild({{"Notification", "mine"}})), 403);
  EXPECT_EQ(Status("Vic", NominateVice(Id("Ann"))), 200);

  Pass(24h * 9);
  // Only Max shows himself after the nine days. When Vic is blocked, the guild therefore goes to
  // Max, a plain member, and passes over the vice master.
  EXPECT_EQ(Status("Max", RefreshToken()), 200);
  service->Command({"block", "Vic"});
  EXPECT_EQ(Listed("Max", GuildMembers(), "position"), "master viceMaster member ");
  EXPECT_EQ(Listed("Max", GuildNews(), "kind"), "master ") << "Ann, the vice master, hasn't been here for days";

  // Where nobody is left, the guild waits for its master.
  service->Command({"block", "Ann"});
  service->Command({"block", "Max"});
  EXPECT_EQ(Named("Out").Call(ApplyToGuild(owls)).code, "Closed");
  EXPECT_EQ(Listed("Out", RandomGuilds(1), "guildName"), "");
  service->Command({"unblock", "Max"});
  EXPECT_EQ(Status("Out", ApplyToGuild(owls)), 200);
  EXPECT_EQ(Named("Max").Call(MyGuild()).body["guild"]["masterNickname"], "Max");
}

TEST_P(BackendGuild, APlayerHearsWhatOthersHaveDecidedUntilHeSaysSo) {
  const auto changes = [&] { return Named("Max").Call(GuildNews()).body.at("changes").get<int64_t>(); };
  Status("Ann", ModifyGuild({{"_immediateRegistration", false}}));
  const int64_t before = changes();
  Status("Out", ApplyToGuild(owls));
  EXPECT_GT(changes(), before);
  EXPECT_EQ(Named("Vic").Call(MyGuild()).body["guild"]["applicants"], 1);
  EXPECT_FALSE(Named("Max").Call(MyGuild()).body["guild"].contains("applicants"));
  Status("Ann", Reject(Id("Out")));
  Status("Out", ApplyToGuild(owls));
  // Vice master is decided twice. The news keeps one entry of a kind, in the place of the latest,
  // so viceMaster comes after member, and five entries remain of six decisions.
  for (const auto& decide : {Approve, NominateVice, ReleaseVice, NominateVice, Expel}) {
    EXPECT_EQ(Status("Ann", decide(Id("Out"))), 200);
  }
  EXPECT_EQ(Listed("Out", GuildNews(), "kind"), "refused accepted member viceMaster expelled ") << "of each the last";
  const Answer news = Named("Out").Call(GuildNews());
  EXPECT_EQ(news.body["guild"], "");
  // Naming the fourth entry acknowledges it and those before it, so the fifth, the expulsion, is
  // left.
  EXPECT_EQ(Listed("Out", GuildNews(news.Rows()[3]["inDate"]), "guildName"), "Owls ");
  EXPECT_EQ(Listed("Max", GuildNews(), "kind"), "");

  for (const Request& gift : {ContributeScore("battle", 5), ContributeGoods(guild::kGemstones, 1'500)}) {
    const int64_t quiet = changes();
    Status("Ann", gift);
    EXPECT_GT(changes(), quiet);
  }
}

// A member who hasn't paid could else use up what the guild may get, and keep the others from buying it.
TEST_P(BackendGuild, ThePackageIsWhatOneHasPaidFor) {
  options.shared = true;  // within a game there is no other guild
  Start().Command({"set", "practiceReceipts", "1"});
  const auto ask = [&](const std::string& name, const Request& request) { return Status(name, request); };
  const Request support = ContributeGoods(guild::kExp, guild::kExpOfSupport),
                close = ModifyGuild({{"Buy_Support", true}});
  // The receipt is used first, so that the transaction has paid when its other parts are checked.
  // The counter gives each receipt a number of its own.
  const auto buy = [&](const std::string& name, const std::string& product, std::vector<Request> requests) {
    static int bought = 0;
    const Json receipt = Receipt(kPracticeStore, product, "0123456789abcdef" + std::to_string(++bought));
    requests.insert(requests.begin(), UseReceipt(receipt, product));
    return ask(name, Transaction(std::move(requests)));
  };
  EXPECT_EQ(ask("Max", support), 403);
  EXPECT_EQ(ask("Max", close), 403);
  EXPECT_EQ(buy("Max", "spinel_1", {close, support}), 403);
  // One payment covers one contribution, so the second fails and the whole transaction is undone.
  // That leaves the package open for Max on the next line, and the total at the end is that of one
  // contribution.
  EXPECT_EQ(buy("Max", guild::kSupportPackage, {support, support}), 429);
  EXPECT_EQ(buy("Max", guild::kSupportPackage, {close, support}), 200);
  EXPECT_EQ(buy("Ann", guild::kSupportPackage, {close, support}), 409) << "one a guild, also at the same moment";
  EXPECT_EQ(Goods()["totalGoods1Amount"], guild::kExpOfSupport);
}

TEST_P(BackendGuild, AGuildGetsWhatIsPaidForOrCanBeEarned) {
  // Start() puts the change into force and the data stays, so the test can turn the limits off to
  // fill the guild's stock and on again to spend it.
  const auto serve = [&](bool shared) {  // within a game nothing is limited
    options.shared = shared;
    Start();
  };
  serve(true);
  const auto ask = [&](const std::string& name, const Request& request) { return Status(name, request); };
  const auto total = [&](int slot) { return Goods()["totalGoods" + std::to_string(slot) + "Amount"].get<int>(); };
  EXPECT_EQ(ask("Max", ContributeGoods(guild::kExp, 1)), 400);
  // With the buff, and before and after midnight.
  for (const int status : {200, 200, 429}) EXPECT_EQ(ask("Max", ContributeGoods(guild::kCoins, 1638)), status);
  EXPECT_EQ(ask("Vic", ContributeGoods(guild::kCoins, 1638)), 200) << "each by himself";
  // Gemstones can be saved up. On the first day 6,000 are too many, but twice 1,500 pass; after 30
  // days eleven times 6,000 pass, 66,000 together, and the twelfth doesn't. A refused gift takes
  // nothing from the allowance.
  EXPECT_EQ(ask("Max", ContributeGoods(guild::kGemstones, 6000)), 429) << "he began today";
  for (int i = 0; i < 2; ++i) EXPECT_EQ(ask("Max", ContributeGoods(guild::kGemstones, 1500)), 200) << "or at midnight";
  Pass(24h * 30);
  for (int i = 0; i < 11; ++i) EXPECT_EQ(ask("Max", ContributeGoods(guild::kGemstones, 6000)), 200) << "his savings";
  EXPECT_EQ(ask("Max", ContributeGoods(guild::kGemstones, 6000)), 429);

  // Both regions draw on one allowance of two runs. The refused third adds nothing to kExp.
  for (const auto& [region, status] : {std::pair{"north", 200}, {"south", 200}, {"north", 429}}) {
    EXPECT_EQ(ask("Max", ContributeScore(region, 1)), status);
  }
  EXPECT_EQ(total(guild::kExp), 2 * guild::kExpOfARun);

  serve(false);
  Status("Max", ContributeGoods(guild::kGemstones, 640'000 + 730'000 - total(guild::kGemstones)));
  Status("Max", ContributeGoods(guild::kCoins, 32'000 - total(guild::kCoins)));
  serve(true);
  // Purchase 1 takes 640,000 gemstones for a point, and purchase 2 takes 32,000 coins for 50,000
  // of kExp. The second point costs 730,000, which empties the stock.
  for (const int purchase : {1, 2}) EXPECT_EQ(ask("Ann", BuyForGuild(purchase)), 200);
  EXPECT_EQ(total(guild::kExp), 2 * guild::kExpOfARun + 50'000);
  EXPECT_EQ(total(guild::kCoins), 0);
  EXPECT_EQ(total(guild::kGemstones), 730'000);
  EXPECT_EQ(ask("Ann", BuyForGuild(1)), 200);
  EXPECT_EQ(total(guild::kGemstones), 0) << "the second point is dearer";
  EXPECT_EQ(Named("Ann").Call(MyGuild()).body["guild"]["BuffBuyCount"], 2);
}

TEST_P(BackendGuild, LimitsHoldUnderSimultaneousRequests) {
  // The sessions are made before the race, so its threads only use them. The pointers need Named()
  // to leave earlier sessions in place when it adds one.
  std::vector<Session*> crowd;
  for (int i = 0; i < 10; ++i) crowd.push_back(&Named("p" + std::to_string(i)));
  // There are ten places: Ann, Vic and Max have three, so seven of the ten who come at once get
  // in.
  EXPECT_EQ(Race(10, [&](int i) { return crowd[i]->Call(ApplyToGuild(owls)).status; }),
            (std::map<int, int>{{200, 7}, {403, 3}}));
  Status("Ann", ModifyGuild({{"_immediateRegistration", false}}));
  EXPECT_EQ(Named("Out").Call(ApplyToGuild(owls)).body["joined"], false) << "where the master decides, one may wait";
  EXPECT_EQ(Listed("Out", RandomGuilds(1), "guildName"), "");

  // A level more is a place more.
  Found("Bea", "Bats");
  Status("Max", ContributeGoods(guild::kExp, 500'000));
  EXPECT_EQ(Listed("Out", RandomGuilds(10), "guildName"), "Owls Bats ");
  EXPECT_EQ(Listed("Out", RandomGuilds(1), "guildName"), "Bats Owls ");

  Status("Max", ContributeGoods(guild::kCoins, 250));
  const std::string token = Named("Ann").Call(RefreshToken()).body.at("token");
  // 250 coins pay for two of the six at 100 each, and 50 remain. What Max gave still counts as
  // 250, since spending doesn't lower a member's share.
  EXPECT_EQ(Race(6, [&](int) { return service->Handle(UseGoods(guild::kCoins, 100), token).status; }),
            (std::map<int, int>{{200, 2}, {409, 4}}));
  EXPECT_EQ(Goods()["totalGoods3Amount"], 50);
  EXPECT_EQ(Goods()["goods3UserList"][0]["totalAmount"], 250);
  EXPECT_FALSE(Named("Out").Call(GuildGoods(owls)).body["goods"].contains("goods3UserList"));
}

TEST_P(BackendGuild, AWeekOfScoresIsRankedPaidOnceAndCleared) {
  Found("Bea", "Bats");
  Found("Cy", "Cats");
  Pass(24h);
  // Vic brings the Owls to 3 + 4 = 7, level with the Bats, who had 7 three minutes before and so
  // stay ahead.
  for (const auto& [name, score] : {std::pair{"Bea", 7}, {"Max", 3}, {"Cy", 2}, {"Vic", 4}}) {
    EXPECT_EQ(Status(name, ContributeScore("raid", score)), 200);
    Pass(1min);
  }
  Status("Max", ContributeGoods(guild::kExp, 5));
  EXPECT_EQ(Status("Max", ContributeScore("north", 1)), 200);
  EXPECT_EQ(Status("Vic", ContributeScore("south", 1)), 200);
  EXPECT_EQ(Status("Bea", ContributeScore("north", 0)), 200);
  EXPECT_EQ(Listed("Out", GuildRankingPage("north"), "guildName"), "Owls ");
  EXPECT_EQ(Listed("Out", GuildRankingPage("raid"), "guildName"), "Bats Owls Cats ");
  EXPECT_EQ(Listed("Cy", OwnGuildRank("raid", 1), "guildName"), "Owls Cats ");
  EXPECT_EQ(Named("Max").Call(OwnGuildRank("raid")).Rows().at(0)["rank"], 2);

  // From Thursday, 09:04. The raid takes scores until 00:10 on Sunday, and the battle takes none
  // in the last minute before Monday, 09:00.
  Pass(63h + 5min);  // Sunday, 00:09
  EXPECT_EQ(Status("Cy", ContributeScore("raid", 1)), 200);
  Pass(1min);
  EXPECT_EQ(Status("Cy", ContributeScore("raid", 100)), 403);
  Pass(32h + 49min);  // Monday, 08:59
  EXPECT_EQ(Status("Cy", ContributeScore("battle", 1)), 403);
  Start();
  // Ann hasn't fought. Who fought for one region of the war is rewarded for both.
  for (const auto& [name, gold] :
       {std::pair{"Bea", 9}, {"Ann", 0}, {"Max", 4 + 9 + 9}, {"Vic", 4 + 9 + 9}, {"Cy", 0}}) {
    // The Bats are first in the raid, which gives Bea 9. Max and Vic have 4 for second place and 9
    // for each of the two regions, 22 together. Cy's guild is third with 3 and gets nothing.
    int paid = 0;
    for (const Json& mail : Named(name).Call(MailList(MailKind::Ranking)).body["postList"]) {
      paid += mail["items"][0]["item"]["count"].get<int>();
    }
    EXPECT_EQ(paid, gold) << name;
  }
  const Json goods = Goods();
  // Max gave 5; the four runs are one each by Max and Vic in the raid, Max's in the north and
  // Vic's in the south. Paying the week clears the raid's total and its list but leaves this one.
  EXPECT_EQ(goods["totalGoods1Amount"], 5 + 4 * guild::kExpOfARun);
  EXPECT_EQ(goods["totalGoods2Amount"], 0);
  EXPECT_EQ(goods["goods2UserList"], Json::array());
  EXPECT_EQ(goods["totalGoods4Amount"], 1);

  Pass(1min);
  for (int half_day = 0; half_day < 10; ++half_day) {
    // Two runs are there at first and one more comes every twelve hours: in round 0 a second is
    // taken, though it scores 0, and later only one. The total stops at kMostGoods instead of
    // growing tenfold.
    EXPECT_EQ(Status("Max", ContributeScore("battle", guild::kMostGoods)), 200);
    if (half_day == 0) EXPECT_EQ(Status("Max", ContributeScore("battle", 0)), 200) << "on the next day, perhaps";
    EXPECT_EQ(Status("Max", ContributeScore("battle", 1)), 429);
    Pass(12h);
  }
  EXPECT_EQ(Goods()["totalGoods6Amount"], guild::kMostGoods);
}

// On a server the next week begins for all at once, and the guilds are paid one part after the other.
TEST_P(BackendGuild, AWeekOfManyGuildsIsPaidInPortions) {
  options.shared = true;
  Start();
  Found("Bea", "Bats");
  Pass(24h);
  EXPECT_EQ(Status("Bea", ContributeScore("battle", 200)), 200);
  EXPECT_EQ(Status("Max", ContributeScore("battle", 300)), 200);
  EXPECT_EQ(Status("Vic", ContributeScore("raid", 3)), 200);
  const std::unique_ptr<Database> database = Data();
  // Copies the Owls' rows, 3 in the raid and 300 in the battle, for sixty more guild ids, each
  // with 100. In the battle the Owls and Bats stay ahead with 300 and 200, so Max and Bea still
  // have a reward coming.
  database->Run(
      "INSERT INTO guild_goods WITH RECURSIVE others(n) AS (SELECT 1 UNION ALL SELECT n + 1 FROM others WHERE n < 60) "
      "SELECT 'other' || n, slot, 100, reached_at FROM others, guild_goods WHERE total IN (3, 300)");
  for (int i = 0; i < 2; ++i) {  // to Monday, 09:00
    Pass(48h);
    service->Sweep();
  }
  // These three come after the week's end but before it has been paid. The new score must survive
  // the clearing, and Max and Bea must get their letters although they have left.
  EXPECT_EQ(Status("Ann", ContributeScore("raid", 5)), 200);
  EXPECT_EQ(Status("Max", LeaveGuild()), 200);
  EXPECT_EQ(Status("Bea", LeaveGuild()), 200) << "with whom the guild ends";
  // The first round looks at the guild before the payment, then calls DoPortion() until it returns
  // false; the second looks again. Only slot 4 may differ: the ranking and the 5 of the new week
  // stay the same.
  for (const bool done : {false, true}) {
    EXPECT_EQ(Listed("Out", GuildRankingPage("raid"), "guildName"), "Owls ");
    const Json goods = Goods();
    EXPECT_EQ(goods["totalGoods2Amount"], 5);
    EXPECT_EQ(goods["goods2UserList"].size(), 1u);
    EXPECT_EQ(goods["totalGoods4Amount"], done ? 1 : 0);
    while (!done && service->DoPortion()) {
    }
  }
  for (const char* name : {"Max", "Bea"}) {
    EXPECT_EQ(Named(name).Call(MailList(MailKind::Ranking)).body["postList"].size(), 1u) << "also who has left since";
  }
  // Nothing of the old week may be left. Slot 1 holds kExp, which is kept from week to week, and
  // the Owls' new 5 lies below both bounds.
  EXPECT_FALSE(database->Run("SELECT 1 FROM guild_goods WHERE total >= 100 AND slot <> 1"));
  EXPECT_FALSE(database->Run("SELECT 1 FROM guild_shares WHERE total >= 300 AND slot <> 1"));
}

}  // namespace
