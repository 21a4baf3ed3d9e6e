/*
 * Checks the game's charts as data and as a mechanism. The fixture loads them straight into a
 * game, and the first tests then look there for balance: values that keep rising, conditions that
 * can be met, chances that add up to 100. The later ones work on the Chart objects themselves,
 * making rows, damaging them and reading them back, and on ChartsToAsk, which compares a service's
 * list with the program's own charts and picks those to fetch. The last test runs that whole path
 * against a service within the process.
 */
#include <gtest/gtest.h>

#include "backend/subjects/accounts.h"
#include "battle/stage/stage.h"
#include "engine/base/texts.h"
#include "events/event.h"
#include "growth/arcana/artifact.h"
#include "growth/armour/armour_state.h"
#include "growth/jobs/job_skills.h"
#include "growth/mercenaries/soldier_equipment.h"
#include "growth/weapon/weapon.h"
#include "modes/challenges/challenge_stage.h"
#include "modes/mine/mine_state.h"
#include "player/banned_words.h"
#include "player/player_info.h"
#include "progress/quest.h"
#include "server/charts/chart.h"
#include "server/charts/service_charts.h"
#include "server/service.h"

namespace {

class Charts : public testing::Test {
 protected:
  // Members are built before this body runs, so game already exists when the charts are loaded
  // into it, although it is declared further down.
  Charts() { LoadChartsDirectly(); }
  GameManager game;
};

// The figures below are given to three digits.
void ExpectNear(const BigInteger& value, double expected) {
  // Allows half a percent either way, so 2.57e10 may be off by about 1.3e8. The expected value
  // must be positive, or the tolerance would be negative.
  EXPECT_NEAR(static_cast<double>(value), expected, expected * 0.005);
}

TEST_F(Charts, HoldTheBalanceOfTheMainStage) {
  const auto& monsters = game.Of<Stage>().monsters;
  // The sizes are asserted, not just expected, because fixed indexes such as 4200 are used right
  // after.
  ASSERT_EQ(monsters.size(), 8400);
  ASSERT_EQ(game.Of<Stage>().Bossmonsters.size(), 8400);
  EXPECT_EQ(monsters[4199].Gold_Type, Monster_Gold_Type::골드);
  EXPECT_EQ(monsters[4200].Gold_Type, Monster_Gold_Type::백금화);
  EXPECT_EQ(monsters[4200].Gold, 200000);
  // A kill pays a hundredth of the platinum that stands here, and one platinum is exchanged for 3e177 gold.
  EXPECT_NEAR(static_cast<double>(monsters[4199].Gold / (3 * engine::Power(10, 177))), 200000 / 100, 300);

  // Summed in 64 bits, so that a total too large for an int is noticed below instead of
  // overflowing here.
  int64_t coverstones = 0;
  for (size_t i = 0; i < monsters.size(); ++i) {
    const Stage_MonsterInfo& boss = game.Of<Stage>().Bossmonsters[i];
    coverstones += boss.CoverStone;
    ASSERT_GT(monsters[i].Health, 0);
    ASSERT_GT(monsters[i].Gold, 0);
    ASSERT_GT(monsters[i].Exp, 0);
    // The first monster has no predecessor to compare with.
    if (i == 0) continue;
    ASSERT_GE(boss.Health, game.Of<Stage>().Bossmonsters[i - 1].Health);
    ASSERT_GE(monsters[i].Exp, monsters[i - 1].Exp);
    ASSERT_GE(monsters[i].Armor, monsters[i - 1].Armor);
    // From index 4200 on the amounts are in another currency: 200000 there follows a far larger
    // number of gold, so neither gold check below can apply.
    if (monsters[i].Gold_Type != Monster_Gold_Type::골드) continue;
    ASSERT_GE(monsters[i].Gold, monsters[i - 1].Gold);
    // Up to where the gold stops at the exchange's rate.
    if (i < 20 || monsters[i].Gold == monsters[4199].Gold) continue;
    // Twenty early monsters are exempt, as are those whose gold has reached the amount at index
    // 4199, since their health may go on growing while the gold stands still.
    ASSERT_GE(monsters[i].Gold, 500 * monsters[i].Health) << "only the gold cave counts at " << i;
  }
  EXPECT_LT(coverstones, std::numeric_limits<int>::max());

  const auto& techniques = game.Of<PlayerInfo>().sword_Structs;
  ASSERT_EQ(techniques.size(), 825);
  EXPECT_TRUE(std::ranges::is_sorted(techniques, {}, &Sword_Struct::Level));
  // Ordered by percent times count, the sum of a technique's hits, so a step may lower one of the
  // two if the other makes up for it. Equal neighbours pass as well.
  EXPECT_TRUE(
      std::ranges::is_sorted(techniques, {}, [](const Sword_Struct& step) { return step.Percent * step.Count; }));
  for (const Sword_Struct& step : techniques) ASSERT_GE(step.Interval, 1);

  const auto& weapons = game.Of<Weapon>().weaponinfo_list;
  ASSERT_EQ(weapons.size(), 580);  // ten for each sword
  // Else each stage won would pay for the next one, and a player would never have to wait.
  for (size_t tier = 1; tier < monsters.size() / 20; ++tier) {
    ASSERT_LT(20 * game.Of<Stage>().Bossmonsters[20 * tier].CoverStone, weapons[tier].pay_coverstone / 5) << tier;
  }
  ExpectNear(weapons[50].attack, 2.57e10);
  // Each weapon at its base values is compared with the one before it after 50 increments. Attack
  // must be strictly higher, while critical damage and health may be equal.
  for (size_t tier = 1; tier < weapons.size(); ++tier) {
    const WeaponInfo& before = weapons[tier - 1];
    ASSERT_GT(weapons[tier].attack, before.attack + 50 * before.attack_increment)
        << "a promotion weakens tier " << tier;
    ASSERT_GE(weapons[tier].criticaldmg, before.criticaldmg + 50 * before.criticaldmg_increment) << tier;
    ASSERT_GE(weapons[tier].hp, before.hp + 50 * before.hp_increment) << tier;
  }

  const auto& jobs = game.Of<PlayerInfo>().jobInfos;
  ASSERT_EQ(jobs.size(), 137);
  for (size_t job = 1; job < jobs.size(); ++job) {
    ASSERT_GT(jobs[job].Damage, jobs[job - 1].Damage) << job;
    ASSERT_GT(jobs[job].HP, jobs[job - 1].HP) << job;
  }
  std::set<int> rewards;
  for (const JobInfo& job : jobs) rewards.insert(job.Rewordindex);
  EXPECT_EQ(rewards.size(), 11) << "each kind that a job can pay";
}

TEST_F(Charts, NeverAskForWhatCantBeHadYet) {
  const auto& jobs = game.Of<PlayerInfo>().jobInfos;
  const auto& altar = game.Of<ChallengeStage>().DarknessMonsters;
  // When the floor at index cleared is next, exactly that many floors are done. The job needed for
  // index 5 may therefore ask for at most 5 altar floors; asking for 6 would lock both for good.
  for (size_t cleared = 0; cleared < altar.size(); ++cleared) {
    const JobInfo& job = jobs.at(altar[cleared].Condition);
    if (job.Conditionindex == 2) ASSERT_LE(job.Conditioncount, cleared) << "the altar waits for itself";
  }
  EXPECT_LE(jobs.back().Conditioncount, altar.size());

  // Together they pay for all job skills, and hardly more, as nothing else costs these points.
  constexpr int kJobPoints = 10, kPaysPoints = 1;
  // Points come from two sources, jobs and altar floors, and are set against the highest levels of
  // both branches, one point to a level. For 1000 levels, 1000 to 1050 points would pass.
  int points = 0, skill_levels = 0;
  for (const JobInfo& job : jobs) points += job.Rewordindex == kJobPoints ? job.Rewordcount : 0;
  for (const DarknessMonster_Struct& floor : altar) points += floor.Type == kPaysPoints ? floor.JobPoint : 0;
  for (const JobBranch branch : {JobBranch::Physical, JobBranch::Magic}) {
    for (const JobSkillNode& node : JobSkillNodes(branch)) skill_levels += node.MaxLevel();
  }
  EXPECT_GE(points, skill_levels);
  EXPECT_LE(points, skill_levels * 1.05);

  const ChallengeStage& modes = game.Of<ChallengeStage>();
  // Keyed by a quest's detailtype, with the largest count that can be reached. Key 8 is absent,
  // and at() throws on a missing key, so the check below skips that type; a new type needs an
  // entry here.
  const std::map<int, size_t> floors = {
      {0, game.Of<Stage>().monsters.size()},
      {1, modes.chanllengeMonsters.size()},
      {2, modes.DarknessMonsters.size()},
      {3, modes.SkylandMonsters.size()},
      {4, modes.SoldierSchoolMonsters.size()},
      {5, modes.Unknown_Men_Data.size() - 1},
      {6, game.Of<MineState>().MineMonsters.size()},
      {7, game.Of<Artifact>().Spirit_Forest_Infos.size()},
      {9, modes.TeacherMonsters.size()},
  };
  for (const Quest_Struct& quest : game.Of<Quest>().Quest_List) {
    if (quest.type == 1 && quest.detailtype != 8) EXPECT_LE(quest.targetcount, floors.at(quest.detailtype));
    // A target equal to the number of weapons already fails: with 580 of them, 579 is the highest
    // allowed.
    if (quest.type == 2) EXPECT_LT(quest.targetcount, game.Of<Weapon>().weaponinfo_list.size());
  }
}

TEST_F(Charts, ShareOutTheWholeOfADraw) {
  // The start value 0.f keeps the running sum a float; an integer 0 would cut off the fraction at
  // each step. The totals are compared exactly, so changed rates must still add up to 100 without
  // a rounding error.
  const auto sum = [](const auto& prizes) {
    return std::accumulate(prizes.begin(), prizes.end(), 0.f,
                           [](float all, const auto& prize) { return all + prize.rate; });
  };
  EXPECT_EQ(sum(game.Of<Event>().룰렛보상리스트), 100);
  // Only the first 15 of the 120 entries are summed, and the asserted size keeps that span in
  // range.
  ASSERT_EQ(game.Of<Event>()._6월의선물보상리스트.size(), 120);
  EXPECT_EQ(sum(std::span(game.Of<Event>()._6월의선물보상리스트).first(15)), 100);
  for (const auto& stage : game.Of<Artifact>().Spirit_Forest_Infos) {
    ASSERT_EQ(stage.Artifact_Types.size(), stage.Artifact_Probabilities.size());
    EXPECT_EQ(std::accumulate(stage.Artifact_Probabilities.begin(), stage.Artifact_Probabilities.end(), 0.f), 100);
  }
}

TEST_F(Charts, ReadWhatTheyMake) {
  // A set drops duplicates, so two charts sharing a version would leave it smaller than the number
  // of charts.
  std::set<int> versions;
  for (const Chart* chart : Chart::All()) {
    const Json rows = chart->MakeRows();
    for (const auto& [column, value] : rows.at(0).items()) EXPECT_TRUE(value.is_string()) << chart->Name() << column;
    EXPECT_NO_THROW(chart->Read(rows)) << chart->Name();
    versions.insert(chart->Version());
  }
  EXPECT_EQ(versions.size(), Chart::All().size()) << "the armour's charts differ only in their values";
  EXPECT_EQ(Chart::Find("검술_v7"), nullptr);
}

// All players of a service share them.
TEST_F(Charts, DoNotDependOnTheLanguageOfWhoMadeThem) {
  engine::Texts& texts = engine::Texts::Get();
  const auto before = texts.Selected();
  // Both bounds are chars like c, so the range holds whether char is signed or not. The following
  // bytes of a character, 0x80 to 0xBF, lie outside it.
  const auto is_hangul = [](char c) { return c >= '\xEA' && c <= '\xED'; };  // a syllable's first byte
  for (const Chart* chart : Chart::All()) {
    texts.Select(engine::Texts::Language::Korean);
    const int in_korean = chart->Version();
    texts.Select(engine::Texts::Language::English);
    EXPECT_EQ(chart->Version(), in_korean) << chart->Name();
    if (chart->Name() == "용병장비_v1" || chart->Name() == "모험길라잡이") continue;  // they name kinds and keys
    // English is still selected here, so a Hangul syllable in these rows was not put there by the
    // choice of language. Columns ending in _ko are meant to hold Korean.
    for (const Json& row : chart->MakeRows()) {
      for (const auto& [column, value] : row.items()) {
        if (column.ends_with("_ko")) continue;
        EXPECT_TRUE(std::ranges::none_of(value.get<std::string>(), is_hangul)) << chart->Name() << value;
      }
    }
  }
  // The selection outlives this test, so the earlier one is put back for those that follow.
  texts.Select(before);
}

// Outside data may hold anything: it is refused, or it is read, and never half.
TEST_F(Charts, RefuseDamagedRows) {
  // Covers null, blank and non-numeric text, a number too long for 64 bits, a negative one, a huge
  // fraction and the two container kinds.
  const Json damages[] = {nullptr, "", "x", "99999999999999999999999999", -1, 1e300, Json::array(), Json::object()};
  for (const Chart* chart : Chart::All()) {
    Json rows = chart->MakeRows();
    if (rows.size() > 2000) rows.erase(rows.begin() + 100, rows.end());  // a long one would take long
    Json& last = rows.back();
    // A copy, because last is overwritten while its columns are being walked, and because each
    // column must be whole again before the next is damaged.
    const Json sound = last;
    for (const auto& [column, value] : sound.items()) {
      for (const Json& damage : damages) {
        last[column] = damage;
        try {
          // Both outcomes pass: the value is accepted, or BadValue names the chart. An exception
          // of another type is not caught here and fails the test.
          chart->Read(rows);
        } catch (const BadValue& error) {
          EXPECT_NE(std::string(error.what()).find(chart->Name()), std::string::npos);
        }
      }
      last = sound;
    }
    last = "not an object";
    EXPECT_THROW(chart->Read(rows), BadValue) << chart->Name();
    EXPECT_THROW(chart->Read("not a list"), BadValue) << chart->Name();
  }
}

TEST_F(Charts, KeepWhatTheyHoldWhenAChartIsShortOrEmpty) {
  const Chart& shield = *Chart::Find("방패");
  Json rows = shield.MakeRows();
  // One missing row is enough for a refusal, and the 201 entries loaded by the fixture must still
  // be there afterwards.
  rows.erase(rows.size() - 1);
  EXPECT_THROW(shield.Read(rows), BadValue);
  EXPECT_EQ(game.Of<ArmourState>().Armor_Data[0].size(), 201);
  // An empty list is treated differently from a short one: it raises no error, and the 100 entries
  // stay.
  Chart::Find("알수없는자_v4")->Read(Json::array());
  EXPECT_EQ(game.Of<ChallengeStage>().Unknown_Men_Data.size(), 100);
}

TEST_F(Charts, AreAskedForByNameWhereTheServicesListHasThemNot) {
  Json list = Json::array();
  for (const Chart* chart : Chart::All()) list.push_back({{"chartName", chart->Name()}, {"selectedChartFileId", "1"}});
  for (size_t i = 0; i < list.size(); ++i) {
    // The chart at i goes missing in two ways, under a name that no longer matches and by having
    // no entry at all. Both must give the same result.
    Json renamed = list, shorter = list;
    renamed[i]["chartName"] = list[i]["chartName"].get<std::string>() + "_v0";
    shorter.erase(i);
    for (const int server : {0, 1}) {
      for (const Json& wrong : {renamed, shorter}) {
        const Chart* missing = Chart::All()[i];
        const std::vector<ChartRequest> requests = ChartsToAsk(wrong, server);
        const auto found = std::ranges::find(requests, missing, &ChartRequest::chart);
        // A missing chart is requested exactly when IsAsked holds for that server. The list offers
        // no file id for it, so its own name stands in.
        ASSERT_EQ(found != requests.end(), missing->IsAsked(server)) << list[i];
        if (found != requests.end()) EXPECT_EQ(found->file_id, missing->Name());
      }
    }
  }
}

TEST_F(Charts, BannedWordsLeavePeopleTheirNames) {
  const backend::Options described = DescribeGame(false);
  const auto banned = [&](const char* name) { return backend::HoldsBannedWord(name, described); };
  // Matching must ignore case, find the word next to other text, and see through look-alikes: 0
  // for o, 5 for s, "rn" for m, "cl" for d.
  for (const char* official :
       {"GM",       "gm",       "GM7",     "RowanGM",   "GMRowan",   "gmrowan",  "GM로완",   "로완GM",   "CM Rowan",
        "Mod1",     "RowanDev", "ADM1N",   "4dmin",     "Adrnin",    "aclmin",   "SysAdmin", "0fficia1", "5taff",
        "Staff",    "System",   "Support", "Server",    "NoticeBot", "Wayb1ade", "운영",     "운영자1",  "지엠로완",
        "긴급공지", "공식계정", "관리자",  "Announcer", "운영단",    "공지봇",   "Manager",  "GameTeam", "상담원"}) {
    EXPECT_TRUE(banned(official)) << official;
  }
  // These contain the same letters by chance: "gm" in Magma, "admin" in Badminton, "server" in
  // Observer. A plain substring search would refuse them.
  for (const char* ordinary :
       {"Magma",   "MAGMA",    "Sigma",  "BigMac",    "Paradigm",  "Badminton", "Stafford",   "Devin",
        "Modesto", "Observer", "Grape",  "Supporter", "Yamashita", "Ecosystem", "Unofficial", "공지영",
        "안내상",  "정운영",   "서버린", "Tom8",      "Rowan",     "Managua"}) {
    EXPECT_FALSE(banned(ordinary)) << ordinary;
  }
}

TEST_F(Charts, ReadOptionalColumns) {
  const Chart& mine = *Chart::Find("광산입구_v1");
  // Without a unit column hp is taken as it stands. A unit is a power of ten, so 7 with "12"
  // becomes 7 * 10^12.
  Json row{{"hp", "7"}, {"attack", "1"}, {"armor", "0"}, {"magicarmor", "0"}};
  mine.Read(Json::array({row}));
  EXPECT_EQ(game.Of<MineState>().MineMonsters.at(0).Hp, 7);
  row["unit"] = "12";
  mine.Read(Json::array({row}));
  EXPECT_EQ(game.Of<MineState>().MineMonsters.at(0).Hp, 7 * engine::Power(10, 12));

  const Chart& equipment = *Chart::Find("용병장비_v1");
  Json pieces = equipment.MakeRows();
  // A blank cell and an absent one both mean no set ability. RatingType is stricter: an unknown
  // value there is refused, not replaced.
  pieces[4]["SetAbilityType"] = "";
  pieces[9].erase("SetAbilityType");
  equipment.Read(pieces);
  for (const int piece : {4, 9}) {
    EXPECT_EQ(game.Of<SoldierEquipment>().용병장비정보들[piece].SetAbilityType, SoldierEquipment::SetAbilityType::없음);
  }
  pieces[4]["RatingType"] = "s";
  EXPECT_THROW(equipment.Read(pieces), BadValue);
}

TEST_F(Charts, ComeBackFromTheService) {
  std::vector<backend::Chart> charts = DescribeGame().charts;
  for (backend::Chart& chart : charts) {
    // Raising the version makes the service's charts differ from the program's own, which is what
    // causes ChartsToAsk to request them.
    ++chart.version;
    if (chart.name != "무기_v12") chart.rows = [] { return Json::array(); };  // one is enough
  }
  backend::Backend service({.path = ":memory:", .charts = std::move(charts)});
  backend::Session session(service, {"player", "secret"});
  ASSERT_TRUE(session.SignIn().Success());
  Json list = session.Call(backend::ChartList()).Rows();
  const std::vector<ChartRequest> requests = ChartsToAsk(list, 0);
  for (const int server : {0, 1}) {
    EXPECT_EQ(ChartsToAsk(list, server).size(),
              std::ranges::count_if(Chart::All(), [&](const Chart* chart) { return chart->IsAsked(server); }));
  }

  const auto weapons = std::ranges::find(requests, Chart::Find("무기_v12"), &ChartRequest::chart);
  // Emptied first, so that the 580 weapons can only come from the rows the service returned.
  game.Of<Weapon>().weaponinfo_list.clear();
  weapons->chart->Read(session.Call(backend::ChartRows(weapons->file_id)).Rows());
  EXPECT_EQ(game.Of<Weapon>().weaponinfo_list.size(), 580);
  EXPECT_TRUE(session.Call(backend::ChartRows(닉네임필터링UUID(1))).Success());

  // What is the same there is made here.
  game.Of<Weapon>().weaponinfo_list.clear();
  // Lowering each version by one undoes the increase above, so nothing needs to be fetched.
  // ChartsToAsk does more than compare: for a match it fills the game from the program's own rows,
  // which is why the emptied weapons are back.
  for (Json& row : list) row["version"] = row["version"].get<int>() - 1;
  EXPECT_TRUE(ChartsToAsk(list, 0).empty());
  EXPECT_EQ(game.Of<Weapon>().weaponinfo_list.size(), 580);
}

}  // namespace
