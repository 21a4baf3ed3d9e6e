/*
 * Drives one shared service as players who have no right to what they ask for, or who ask for too
 * much. The fixture plants the same private text in Ann's row, log and letter and leaves Eve's
 * token in `eve`. The first test sends changed bodies to the operations that Subjects() lists, and
 * compares snapshots of Ann's data from before and after. The others send large, numerous or
 * simultaneous requests and look at status codes, at what is left or at the time taken.
 */
#include "backend/database.h"
#include "backend/fixture.h"
#include "backend/requests/chat.h"
#include "backend/requests/coupons.h"
#include "backend/requests/guilds.h"
#include "backend/requests/likes.h"
#include "backend/requests/receipts.h"
#include "backend/subject.h"

using namespace backend;

namespace {

// Ann has something of everything; Eve is a stranger.
class BackendStrangers : public ServiceTest {
 protected:
  BackendStrangers() {
    options.shared = true;
    options.tables = {
        {.name = "Stage", .open = true}, {.name = "Store"}, {.name = "Attendance", .open = true}, {.name = "Post"}};
    options.rankings = {
        {.id = "tower", .score = "Floor", .extra = {"Words"}, .season = Season::Day, .rewards = {{1, {"gold", 5}}}},
        {.id = "battle", .score = guild::ScoreOf(guild::kBattle), .season = Season::Week, .of_guilds = true}};
    options.charts = {{"chart", 1, [] { return Json::array({Json::object()}); }}};
    Start().Command({"set", "mostPlayers", "1000"});
    Session& ann = Named("Ann");
    row = ann.Call(Insert("Store", {{"spinel", kPrivate}})).body.at("inDate");
    ann.Call(PostScore("tower", "Store", row, {{"Floor", 3}}));
    ann.Call(Log(kPrivate));
    service->SendMail(ann.InDate(), kPrivate, {{kPrivate, 1}});
    eve = TokenOf("Eve");
  }
  // The name serves as id and secret, so a second call signs in the same player. A refused sign-in
  // throws at body.at.
  std::string TokenOf(const std::string& name) {
    const std::string token = service->Handle({"signIn", {{"id", name}, {"secret", name}}}, "").body.at("token");
    service->Handle(SetNickname(name), token);
    return token;
  }

  // No stranger may send this text himself, because an echo of it would count as a leak.
  static constexpr const char* kPrivate = "for Ann alone";
  std::string row, eve;
};
ON_BOTH_DATABASES(BackendStrangers);

// Takes every operation there is. Its fields are learned from its refusals, so a new one needs no line here.
TEST_P(BackendStrangers, NoOperationFailsOrReachesAnothersData) {
  // Ann leads Bob in a guild to which Cy has applied, and she has blocked Cy.
  Session& her = Named("Ann");
  const std::string ann = her.InDate(), bob = Named("Bob").InDate(), cy = Named("Cy").InDate();
  const std::string owls = her.Call(CreateGuild("Owls", "hello", "news", false)).body.at("inDate");
  for (const char* name : {"Bob", "Cy"}) Named(name).Call(ApplyToGuild(owls));
  const auto channel_of = [&](const char* group) -> std::string {
    return her.Call(ChatChannels(group)).Rows().at(0).at("inDate");
  };
  const std::string square = channel_of(kPublicChat), hall = channel_of(kGuildChat);
  ASSERT_TRUE(her.Call(Transaction({Approve(bob), NominateVice(bob), ContributeGoods(guild::kCoins, 70),
                                    ContributeScore("battle", 4), Block(cy), Insert("Attendance")}))
                  .Success());
  for (const Request& request : {ChatJoin(hall), ChatSend(hall, kPrivate)}) ASSERT_TRUE(her.Call(request).Success());
  service->Command({"set", "practiceReceipts", "1"});
  // Reads through Ann's own session. The order of the parts counts: before[2] below is taken for
  // the answer to MailList.
  const auto all_of_ann = [&] {
    Json all = her.Call(Transaction({ReadOwnRows("Store"), ReadOwnRows("Stage"), MailList(MailKind::Operator),
                                     FindPlayer("Ann"), GuildInfo(owls), GuildMembers(), GuildGoods(),
                                     ChatPoll(hall, 0), BlockList()}))
                   .body.at("Responses");
    all.push_back(her.Call(OwnRank("tower")).Rows());
    all.push_back(her.Call(Applicants()).Rows().at(0));  // anybody may apply after him
    return all;
  };
  const Json before = all_of_ann();
  service->Command({"coupon", "add", "FEW", "gold=1", "--uses", "50"});
  // Adds her Attendance rows and the coupons. It is compared around the nameless alone, because
  // the others also send the code FEW and may use it up.
  const auto all_that_is_scarce = [&] {
    return Json{all_of_ann(), her.Call(ReadOwnRows("Attendance")).Rows(), service->Command({"coupon", "list"})};
  };
  const std::string mail = before[2]["postList"][0]["inDate"];
  const Json aimed_at_ann = {"Store",  "tower", "battle", row,   mail, ann,  bob,
                             cy,       owls,    hall,     "Ann", 0,    true, {{"Floor", 9}, {"spinel", 0}},
                             {"Store"}};
  Json sound{{"table", "Store"},
             {"inDate", row},
             {"player", ann},
             {"guild", owls},
             {"channel", square},
             {"group", kGuildChat},
             {"slot", guild::kCoins},
             {"amount", 1},
             {"code", "FEW"},
             {"productId", "gem"},
             {"keys", {{"Introduction", "mine"}}},
             {"receipt", Receipt(kPracticeStore, "gem", std::string(16, '7'))}};
  // Wrong types, numbers beyond or between the integers, a quote that would end an SQL literal, a
  // long text and nested containers. The text with a zero byte needs its length, 3, or it would
  // end after the a.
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
  // Holds views of the names, not copies, and is read after the loops over Subjects(), so those
  // names have to outlive them.
  std::set<std::string_view> succeeded;
  const auto send = [&](std::string_view operation, const Json& body, const std::string& token) {
    const Answer answer = service->Handle({std::string(operation), body}, token);
    EXPECT_LT(answer.status, 500) << operation << body;
    EXPECT_FALSE(answer.body.dump().contains(kPrivate)) << operation << body;
    if (answer.Success()) succeeded.insert(operation);
    return answer;
  };
  // A nameless one has only signed in. A named one has a nickname and has joined the public
  // channel, and a master leads a guild besides.
  enum Stranger { kNameless, kNamed, kMaster };
  int strangers = 0;
  const auto attack = [&](const Subject::Operation& operation, Stranger stranger) {
    // A new one each time, whom no earlier request has thrown out or cost his allowance.
    const std::string name = "Eve" + std::to_string(++strangers);
    std::vector<Request> first;
    if (stranger != kNameless) first = {SetNickname(name), ChatJoin(square)};
    if (stranger == kMaster) {
      // The nine coins let useGoods succeed with amount 1, as the list of operations near the end
      // demands.
      first.insert(first.end(), {CreateGuild(name, "a", "b", true), ContributeGoods(guild::kCoins, 9)});
    }
    eve = service->Handle({"signIn", {{"id", name}, {"secret", name}}}, "").body.at("token");
    for (const Request& request : first) ASSERT_TRUE(service->Handle(request, eve).Success());
    sound["ranking"] = stranger == kMaster ? "battle" : "tower";
    // Each field gets the value that it names, or else the first that it takes.
    Json body = Json::object();
    // The body starts empty. If the answer is "table must be ...", table becomes "Store"; should
    // table be named again, it gets aimed_at_ann[tries % 15]. The loop ends with the first answer
    // that names no field, or after 150 tries.
    for (size_t tries = 0; tries < 10 * aimed_at_ann.size(); ++tries) {
      const Answer answer = send(operation.name, body, eve);
      const size_t end = answer.message.find(" must be ");
      if (end == std::string::npos) break;
      const std::string field = answer.message.substr(0, end);
      body[field] =
          sound.contains(field) && !body.contains(field) ? sound[field] : aimed_at_ann[tries % aimed_at_ann.size()];
    }
    for (const auto& [field, _] : body.items()) {
      // One field at a time is spoiled in a copy while the others stay as learned, so that a
      // request can get as far as the check of that field.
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
    if (operation.needs != Subject::Needs::Player) return;
    // Even with a body that was learned with a good token, neither a missing token, an invented
    // one nor Ann's id may do.
    for (const std::string& token : {std::string(), std::string(64, '0'), ann}) {
      EXPECT_EQ(send(operation.name, body, token).code, Line::kBadToken) << operation.name;
    }
  };
  const auto attack_by_all = [&](std::initializer_list<Stranger> kinds) {
    for (const auto& [_, subject] : Subjects()) {
      for (const Subject::Operation& operation : subject.operations) {
        for (const Stranger stranger : kinds) attack(operation, stranger);
      }
    }
  };
  // Of these, one who was invited has as many as he likes.
  const Json scarce = all_that_is_scarce();
  attack_by_all({kNameless});
  EXPECT_EQ(all_that_is_scarce(), scarce);
  attack_by_all({kNamed, kMaster});
  // Had the learning loop stopped too early, the checks above would pass without having tested
  // much. These operations must therefore have succeeded at least once.
  for (const char* operation : {"readPlayer", "insert", "chatSend", "chatPoll", "block", "like", "useReceipt",
                                "applyToGuild", "modifyGuild", "useGoods", "contributeScore"}) {
    EXPECT_TRUE(succeeded.contains(operation)) << operation << " must get past its first checks";
  }
  EXPECT_EQ(all_of_ann(), before);
}

// The status tells two limits apart. Bob has no rows, so his 201 reads are refused with 400 for
// their number. Eve's 100 are fewer, but each would return 200,000 letters, 20 million together,
// which gives 413.
TEST_P(BackendStrangers, WhoAsksTooMuchIsRefused) {
  const std::string bob = TokenOf("Bob"), large(200'000, 'a');
  service->Handle(Insert("Store", {{"a", large}}), eve);
  const auto reads = [](size_t count) { return Transaction(std::vector(count, ReadOwnRows("Store"))); };
  for (const Request& page :
       {RankingPage("tower", 501), RankingPage("tower", 1, 501), GuildRankingPage("battle", 1, 501)})
    EXPECT_EQ(service->Handle(page, eve).status, 400);
  EXPECT_EQ(service->Handle(reads(201), bob).status, 400);
  EXPECT_EQ(service->Handle(reads(100), eve).status, 413);
}

TEST_P(BackendStrangers, WhatChangesSomethingAsksForLittleSoThatItsAnswerCanBeKept) {
  const auto with_reads = [](size_t count) {
    std::vector<Request> parts(count, ReadOwnRows("Post"));
    parts.push_back(Insert("Post", {{"a", std::string(4000, 'a')}}));
    return Transaction(std::move(parts));
  };
  // Each success adds a row of 4,000 letters. Three reads of one row make 12,000 and pass; nine
  // reads of two rows make 72,000 and don't. The second request with nine reads has the id of the
  // first and must be refused like it.
  for (const auto& [reads, status] : {std::pair(0, 200), {3, 200}, {9, 413}, {9, 413}, {1, 200}}) {
    Request request = with_reads(reads);
    request.id = "n" + std::to_string(reads);
    EXPECT_EQ(service->Handle(request, eve).status, status) << reads;
  }
  EXPECT_EQ(service->Handle(ReadOwnRows("Post"), eve).Rows().size(), 3u);
}

// Everybody waits for what a transaction has changed, until it ends.
TEST_P(BackendStrangers, WhoHasChangedSomethingKeepsNobodyWaiting) {
  const std::string own = service->Handle(Insert("Store"), eve).body.at("inDate");
  const Request change = Update("Store", own, {{"a", 1}}), score = PostScore("tower", "Store", own, {{"Floor", 1}}),
                read = ReadOwnRows("Store");
  // The first and the last case have the same parts. Only the place of the read differs: after a
  // change it would be made while others wait, so it has to come first.
  const std::pair<Request, int> cases[]{{Transaction({score, change, read}), 400},
                                        {Transaction({RankingPage("tower")}), 400},
                                        {Transaction({read, score, change}), 200}};
  for (const auto& [request, status] : cases) {
    EXPECT_EQ(service->Handle(request, eve).status, status) << request.body;
  }
}

// An id is also a date: the game reads from a player's first row when he began.
TEST_P(BackendStrangers, WhoTakesManyIdsLeadsThemToNoOtherTime) {
  // Were each of 800 ids dated a millisecond after the last, Bob's row would lie 800 ms ahead of
  // the clock.
  for (int i = 0; i < 4; ++i) service->Handle(Transaction(std::vector(200, Log("", 0))), eve);
  const Utc begun = FromText(service->Handle(Insert("Store"), TokenOf("Bob")).body.at("inDate"));
  EXPECT_LT(begun - now.load(), std::chrono::milliseconds(100));
}

TEST_P(BackendStrangers, HisOldestLogsMakeRoomInAPlayersQuotaAndNothingElseDoes) {
  std::string content;
  while (content.size() < 60'000) content += "가";  // bytes count, not letters
  // 150 logs of 60,000 bytes, which are 20,000 letters of three bytes, make 9 million. At most 79
  // may remain, about 4.7 million, and the newest must be among them.
  constexpr int kRounds = 30, kTogether = 5;
  for (int round = 0; round < kRounds; ++round) {
    const Request log = Log("eve", {{"round", round}, {"text", content}});
    ASSERT_TRUE(service->Handle(Transaction(std::vector(kTogether, log)), eve).Success());
  }
  const Json logs = service->Logs("eve");
  EXPECT_LT(logs.size(), 80u) << "of " << kRounds * kTogether;
  EXPECT_GE(logs.size(), 50u);
  EXPECT_EQ(logs.back()["content"]["round"], kRounds - 1);

  const Request insert = Insert("Post", {{"a", std::string(50'000, 'a')}});
  Answer last;
  int rows = 0;
  while (rows < 1000 && (last = service->Handle(insert, eve)).Success()) ++rows;
  EXPECT_EQ(last.code, "QuotaFull");
  EXPECT_GE(rows, 70);
  EXPECT_LT(rows, 100);
  EXPECT_TRUE(service->Handle(insert, TokenOf("Bob")).Success());
}

// Everybody would wait for that: looking for insults takes minutes in a text that holds nothing else.
TEST_P(BackendStrangers, ALargeTextBesideAScoreIsRefusedAtOnce) {
  options.rules["insults"] = {"fuck"};
  Start();
  const std::string own = service->Handle(Insert("Store"), eve).body.at("inDate");
  std::string words;
  while (words.size() < 240'000) words += "fuck";
  const auto begun = std::chrono::steady_clock::now();
  EXPECT_EQ(service->Handle(PostScore("tower", "Store", own, {{"Floor", 1}, {"Words", words}}), eve).status, 413);
  EXPECT_LT(std::chrono::steady_clock::now() - begun, std::chrono::minutes(1));
}

TEST_P(BackendStrangers, WhoPostsWhileHeIsBlockedLeavesNoScore) {
  for (const std::string name : {"Mal", "Mel", "Mil"}) {
    const std::string mal = TokenOf(name), own = service->Handle(Insert("Store"), mal).body.at("inDate");
    std::vector<Request> long_post(200, Update("Store", own, {{"a", 1}}));
    // The score stands first and 199 updates follow, so that the block, sent 10 ms later, has a
    // good chance of coming while the transaction runs. Whichever wins, no score may be left, so
    // the status isn't checked.
    long_post[0] = PostScore("tower", "Store", own, {{"Floor", 1}});
    Race(2, [&](int i) {
      if (i == 0) return service->Handle(Transaction(long_post), mal).status;
      std::this_thread::sleep_for(std::chrono::milliseconds(10));
      service->Command({"block", name});
      return 0;
    });
    EXPECT_EQ(Named("Ann").Call(RankingPage("tower")).Rows().size(), 1u) << name;  // her own
  }
}

TEST_P(BackendStrangers, ASeasonEndsOnceAndIdsDifferAmongSeveralServers) {
  // A deque, because emplace_back leaves the servers that are already in it in place; a vector
  // would have to move them.
  std::deque<Backend> servers;
  for (int i = 0; i < 4; ++i) servers.emplace_back(options);
  Pass(std::chrono::hours(20));
  // Four requests for each server at one moment of the test's clock. Two equal ids would show as a
  // failure or as fewer than 16 logs.
  EXPECT_EQ(Race(16, [&](int i) { return servers[i % 4].Handle(Log("same moment"), eve).status; }),
            (std::map<int, int>{{200, 16}}));
  EXPECT_EQ(service->Logs("same moment").size(), 16u);
  Race(4, [&](int i) { return servers[i].DoPortion(); });
  EXPECT_EQ(Named("Ann").Call(MailList(MailKind::Ranking)).body["postList"].size(), 1u);
}

}  // namespace
