#include "social/rankings/rank_rows.h"

#include "events/minigames/cookie/cookie_rules.h"
#include "goods/brief_amount.h"
#include "modes/challenges/adventurer_grade.h"
#include "modes/challenges/challenge_rankings.h"
#include "modes/dungeons/sanctuary/sanctuary.h"
#include "server/tables/codec.h"
#include "shell/game_manager.h"
#include "shell/public_library.h"
#include "shell/texts_of.h"
#include "social/players/profile.h"
#include "social/ranking_rewards.h"

using namespace engine;

namespace {

using Entry = const RankEntry&;

constexpr TextsOf Say{LocalTableType::랭킹};

// What the player wrote beside his score.
std::string Column(Entry entry, const char* name) {
  const Json* value = FindMember(entry.columns, name);
  return value && (value->is_string() || value->is_number()) ? TextOf(*value) : "";
}
BigInteger MaxDamageUnit(Entry entry) {
  constexpr size_t kMostDigits = 440;  // beyond the last unit a number fills the row
  return std::max(ParseBig(Column(entry, "GD_MaxDamage"), 0, kMostDigits), BigInteger(0));
}

std::string Plain(Entry entry) { return std::to_string(entry.score); }
std::string Floor(Entry entry) { return Say("층", entry.score); }
std::string DamageDigits(Entry entry) {
  const auto [digits, leading] = GetSplitRankingScore(entry.score);
  return TextsOf{LocalTableType::잊혀진성소입장}("데미지단위", digits, leading);
}
std::string ClearTime(Entry entry) {
  constexpr double kLongest = 3600;
  const double seconds = ParseReal(Column(entry, "TestTower_ClearTime") + Column(entry, "Swordsman_ClearTime"), -1);
  return seconds >= 0 && seconds <= kLongest ? Say("초", seconds) : "-";
}

void OpenHisProfile(Entry entry) { OpenRankProfile(entry.nickname, entry.player); }

// The arena has tiers; below the last there is no emblem.
const char* EmblemOf(int rank) {
  struct Band {
    int last_rank;
    const char* emblem;
  };
  static constexpr Band kTiers[]{{3, "👑"},
                                 {25, "goods/gem?C77BFF,EBD2FF"},
                                 {100, "goods/gem?62E0B4,BDF7DF"},
                                 {250, "goods/coin?FFC83C,FFE9A0"},
                                 {500, "goods/coin?E4ECF8,B9C8E2"},
                                 {1000, "goods/coin?C9834A,E8B488"}};
  const auto tier = std::ranges::lower_bound(kTiers, rank, {}, &Band::last_rank);
  return rank > 0 && tier != std::end(kTiers) ? tier->emblem : nullptr;
}
constexpr const char* kNoEmblem = "❔";

void Tier(RankRow& row, Entry entry) {
  const char* tier = EmblemOf(entry.rank);
  Image* emblem = row.face->GetBelow<Image>(true);
  if (!emblem) emblem = Ui(*row.face, {}).Image({}, {.width = 52, .height = 52});
  emblem->Set(tier ? tier : kNoEmblem);
  row.face->Show();
  if (!tier) row.rank->Set("-");
}

void UnrankAtTheEnd(RankRow& row, Entry entry) {
  constexpr int kLastRank = 3000;
  if (entry.rank > kLastRank) row.rank->Set("Unrank");
}

// As the chart has them. Its ranks are texts such as "7", "8 ~ 10" and "1001 ~".
std::vector<RewardBand> StageBands() {
  std::vector<RewardBand> bands;
  for (const auto& [ranks, goods, count] : Game().Of<RankingRewards>().스테이지보상Data_List) {
    const int last_rank = ParseNumber(ranks.substr(ranks.rfind(' ') + 1), kAllOtherRanks);
    bands.push_back({last_rank, GameManager::Reword_EnumToImg(goods), BriefAmount(count)});
  }
  return bands;
}

RankingList::Source SourceOf(RankItem item) {
  constexpr int kNeighbours = 50, kStageRanks = 200;
  using enum RankItem;
  switch (item) {
    case StageRankItem:
      return {.score = Plain,
              .detail = [](Entry entry) { return Say("최대피해", Publiclibrary::Change_Unit(MaxDamageUnit(entry))); },
              .tap = OpenHisProfile,
              .bands = StageBands(),
              .most = kStageRanks,
              .before = [](Entry a, Entry b) { return MaxDamageUnit(a) > MaxDamageUnit(b); }};
    case TestTowerRankItem:
      return {.score = [](Entry entry) { return Say("층", Change_To_Floor(entry.score)); },
              .detail = ClearTime,
              .tap = OpenHisProfile,
              .around = kNeighbours};
    case PVERankItem:
      return {.score = [](Entry entry) { return Say("랭킹점수", entry.score); }, .dress = Tier};
    case ChallengeRankItem:
      return {.score = Floor, .dress = UnrankAtTheEnd};
    case SecretGate_RankItem:
      return {.score = Floor};
    case CookieHouseBreaking_RankItem:
      return {.score = [](Entry entry) { return Publiclibrary::Change_Unit(DamageOfCookieScore(entry.score)); }};
    case ForgottenSanctuary_RankItem:
      return {.score = DamageDigits};
    case MiniGameRankItem:
      return {.score = Plain};
    case WisdomRankItem:
    case SlimeEvasion_RankItem:
      break;  // in short units
  }
  return {};
}

}  // namespace

RankingList::Source RankSource(RankItem item, std::string ranking) {
  RankingList::Source source = SourceOf(item);
  source.id = std::move(ranking);
  if (item == RankItem::PVERankItem) {
    for (RewardBand& band : source.bands.emplace(BandsOfRanking(source.id))) {
      const char* tier = EmblemOf(band.last_rank);
      band.emblem = tier ? tier : kNoEmblem;
    }
  }
  return source;
}
