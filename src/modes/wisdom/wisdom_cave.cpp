#include "modes/wisdom/wisdom_cave.h"

#include "engine/base/numbers.h"
#include "modes/challenges/challenge_rankings.h"
#include "modes/hub/allowance.h"
#include "modes/hub/mode_entry.h"
#include "modes/wisdom/wisdom_cave_state.h"
#include "server/game_clock.h"
#include "server/rankings.h"
#include "server/save.h"
#include "server/session.h"
#include "shell/deeds.h"
#include "shell/game_manager.h"

using namespace engine;

namespace {

constexpr int64_t kMostScore = 100'000'000'000'000;  // its heroes are the same for all, and mostly reach 65 billion
constexpr int kClosesAt = 3, kPaysAt = 4, kOpensAt = 6;

WisdomCaveState& Cave() { return Game().Of<WisdomCaveState>(); }

backend::Ranking RankingOf(const WisdomChannel& channel) {
  // clang-format off
  return {.id = channel.ranking,
          .score = channel.column,
          .season = backend::Season::Day,
          .end_hour = kPaysAt,
          .mail = Format("지혜의동굴-{0} 보상", channel.region),
          .rewards = RewardBands(Reword::스피넬, {
              {1, 400'000}, {2, 250'000}, {3, 150'000}, {10, 60'000}, {20, 50'000}, {35, 40'000}, {50, 30'000},
              {100, 25'000}, {200, 20'000}, {300, 15'000}, {kAllOtherRanks, 10'000}}),
          .most = kMostScore};
  // clang-format on
}
const RankingEntry kElion([] { return RankingOf(kWisdomChannels[0]); });
const RankingEntry kCanaan([] { return RankingOf(kWisdomChannels[1]); });

TileState CaveTile() { return TileState::Entries(Cave().Wisdom_Rank_Count, Cave().Wisdom_Max_Rank_Count); }

std::string RestsAtNight() {
  const ServerTime now = Now();
  return now > now.Date().AddHours(kClosesAt) && now < now.Date().AddHours(kOpensAt) ? OpensAt(kOpensAt) : "";
}

// Its days begin at five o'clock, and are stored as the calendar's.
ServerTime NextCaveDay() { return Now().AddHours(-5).Date().AddDays(1); }

}  // namespace

const Allowance kWisdomCaveEntries({.instant = [] { return &Cave().Wisdom_Init_DateTime; },
                                    .refill = [] { Cave().Wisdom_Rank_Count = Cave().Wisdom_Max_Rank_Count; },
                                    .next = NextCaveDay});

const HubTile kWisdomCave({.number = 6,
                           .tab = HubTab::랭킹,
                           .popup = "지혜의동굴입장",
                           .look = {{Color::Hex(0x1f194c), Color::Hex(0x5a55c3), "cave_rocks?4B44A3",
                                     "temple?958BF9,6A62C9", "cave_rocks?3C3785", "ground_stone?655DBE",
                                     "cave_top?2F2970"},
                                    "modes/sage?7A68C8,FFE27A",
                                    Color::Hex(0xb8a4ff)},
                           .state = CaveTile,
                           .rest = RestsAtNight,
                           .allowance = &kWisdomCaveEntries});

bool MayEnterWisdomCave() { return RestsAtNight().empty() && Cave().Wisdom_Rank_Count > 0; }

bool EnterWisdomCave(int channel) {
  return EnterMode(kWisdomCave, "CaveWisdom",
                   {.conditions = {{MayEnterWisdomCave(), InfoType::입장불가}},
                    .log = {"지혜의동굴", {{"입장지역", kWisdomChannels.at(channel).region}}},
                    .change = [channel] { Cave().Wisdom_Select_Channel = channel; }});
}

bool RegistRank(const BigInteger& TotalDamage, Hero_Type hero) {
  const WisdomChannel& channel = kWisdomChannels.at(Cave().Wisdom_Select_Channel);
  const auto score = ClampTo<int64_t>(TotalDamage / kDamageAPoint);
  const auto change = [score] {
    --Cave().Wisdom_Rank_Count;
    Cave().Wisdom_total_Score += BigInteger(score);
  };
  return PaidAction{.conditions = {{Cave().Wisdom_Rank_Count > 0, InfoType::입장불가}},
                    .change = change,
                    .requests = {ScorePost(channel.ranking, "WisdomCave", {{channel.column, score}})},
                    .log_after = {"지혜의동굴", {{"데미지", score}, {"캐릭터", EnumName(hero)}}}}
      .Run();
}

void TakeWisdomRank(int channel, int rank) {
  if (rank < 1) {  // the score of an earlier day
    const TableName table = "WisdomCave";
    Service().Send(backend::Update(std::string(table), RowId(table), {{kWisdomChannels.at(channel).column, 0}}));
  } else {
    Tell(Deed::WisdomRanked, rank);
  }
}

const Current_Costume& CostumeOfHero(Hero_Type hero) {
  // Hair, eyes, top, bottom and weapon.
  static constexpr std::array<Current_Costume, 3> kCostumes{{{27, 1, 8, 7, 22}, {3, 3, 19, 4, 3}, {16, 3, 24, 2, 31}}};
  return kCostumes.at(std::to_underlying(hero));
}
