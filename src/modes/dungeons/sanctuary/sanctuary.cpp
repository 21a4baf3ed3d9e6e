#include "modes/dungeons/sanctuary/sanctuary.h"

#include "engine/base/numbers.h"
#include "modes/challenges/challenge_rankings.h"
#include "modes/dungeons/sanctuary/forgotten_sanctuary.h"
#include "modes/hub/mode_entry.h"
#include "server/charts/curves.h"
#include "server/game_clock.h"
#include "server/rankings.h"
#include "server/save.h"
#include "shell/deeds.h"
#include "shell/game_manager.h"
#include "shell/hooks.h"
#include "shell/public_library.h"
#include "shell/texts_of.h"

using namespace engine;

namespace {

constexpr TextsOf Say{LocalTableType::Scene_잊혀진성소};

ForgottenSanctuary& Sanctuary() { return Game().Of<ForgottenSanctuary>(); }

constexpr size_t kScoreDigits = 13, kShownDigits = 8;

// type, picture, text, values, bonus
constexpr CardData kCards[]{{CardType::제한시간감소, "⏳", "제한시간감소", {5}, 10},
                            {CardType::모험가_방어력감소, "💔", "모험가방어력감소", {100}, 10},
                            {CardType::보스_공격효율증가1, "🔮", "보스공격효율증가1", {15}, 15},
                            {CardType::보스_공격속도증가, "💨", "보스공격속도증가", {40}, 10},
                            {CardType::모험가_HP1, "🩸", "모험가HP1", {1}, 20},
                            {CardType::보스_공격효율증가2, "👊", "보스공격효율증가2", {10}, 15},
                            {CardType::입힌데미지초기화, "🌀", "입힌데미지초기화", {0}, 20},
                            {CardType::제한시간1, "⏰", "제한시간1", {1}, 25},
                            {CardType::보스_방어력증가, "🛡️", "보스방어력증가", {600, 120}, 15},
                            {CardType::보스_회피율증가, "👻", "보스회피율증가", {300}, 10}};

// kind, price, count, times a week; and the counters in the same order
constexpr ExchangeData kExchanges[]{{Reword::커버스톤, 5000, 100'000, 10},
                                    {Reword::크리스탈, 6000, 150'000, 10},
                                    {Reword::황금열쇠, 7500, 2, 4},
                                    {Reword::수련장이용권, 8000, 1, 4}};
constexpr std::array kCounters{&ForgottenSanctuary::CoverStoneExchange, &ForgottenSanctuary::CrystalExchange,
                               &ForgottenSanctuary::GD_TicketExchange, &ForgottenSanctuary::TC_TicketExchange};

const ExchangeData* ExchangeOf(Reword kind) {
  const auto* found = std::ranges::find(kExchanges, kind, &ExchangeData::kind);
  return found == std::end(kExchanges) ? nullptr : found;
}
Property<int>& Left(const ExchangeData& exchange) { return Sanctuary().*kCounters.at(&exchange - kExchanges); }

const RankingEntry kRanking([] {
  // clang-format off
  return backend::Ranking{.id = kSanctuaryRanking,
                          .score = "DmgUnit",
                          .season = backend::Season::Week,
                          .mail = "잊혀진성소 보상",
                          .rewards = RewardBands(Reword::공적치, {
                              {3, 50'000}, {10, 40'000}, {25, 35'000}, {50, 30'000}, {100, 26'000}, {200, 22'000},
                              {300, 18'000}, {500, 15'000}, {750, 12'000}, {1'000, 10'000}, {kAllOtherRanks, 6'000}}),
                          .most = MostRankingScore()};
  // clang-format on
});

TileState SanctuaryTile() { return TileState::Entries(Sanctuary().EntryCount, ForgottenSanctuary::MaxEntryCount); }

}  // namespace

const Allowance kSanctuaryEntry({.instant = [] { return &Sanctuary().InitTime; },
                                 .refill = [] { Sanctuary().EntryCount = ForgottenSanctuary::MaxEntryCount; }});

const HubTile kSanctuary({.number = 16,
                          .tab = HubTab::던전,
                          .popup = "잊혀진성소입장",
                          .look = {{Color::Hex(0x10244a), Color::Hex(0x4a9ab8), "mountains?35608A,9CC8E0",
                                    "sky_islands?5A9AA0,3E5A78", "temple?7C9CB4,4E6C88", "ground_bricks?56789A",
                                    "stars?C8F4FF"},
                                   nullptr,
                                   Color::Hex(0x7ed6fc),
                                   "guardian"},
                          .level = 70'000,
                          .state = SanctuaryTile,
                          .rest = RestsFromSunday,
                          .allowance = &kSanctuaryEntry});

// --- Cards and scores ---

std::span<const CardData> GetCardDatas() { return kCards; }

std::string CardData::GetCardDescription() const { return Say(CardEffect, CardValue[0], CardValue[1]); }

int DamageUnitToExploit(const BigInteger& damage) { return 1000 + 3 * static_cast<int>(damage.str().size()); }

int64_t GetRankingScore(const BigInteger& damage) {
  const std::string digits = damage.str();
  return ParseNumber<int64_t>(std::to_string(digits.size()) + digits.substr(0, kScoreDigits));
}

int64_t MostRankingScore() {
  return GetRankingScore(Power(10, 2 * static_cast<unsigned>(curves::BossHealthPower(curves::kStages))));
}

std::pair<std::string, std::string> GetSplitRankingScore(int64_t score) {
  const std::string text = std::to_string(score);
  if (text.size() <= kScoreDigits) return {"0", text};
  // A damage of 12 digits is the one that has two for their number but not all 13 after them.
  const size_t count = std::max<size_t>(text.size() - kScoreDigits, 2);
  return {text.substr(0, count), text.substr(count, kShownDigits)};
}

std::string GetDisplayScore(const BigInteger& damage) {
  const auto [digits, leading] = GetSplitRankingScore(GetRankingScore(damage));
  return Say("데미지단위", digits, leading);
}

// --- Runs ---

bool EnterSanctuary() {
  // In a new week, the last one's best must not keep his score from being posted. The ranking is right about that, but
  // may be silent.
  const auto begin_season = [] {
    ExchangeInit();
    Sanctuary().DamageUnit = OwnScore(kSanctuaryRanking).value_or(*Sanctuary().DamageUnit);
  };
  return EnterMode(kSanctuary, "ForgottenSanctuary",
                   {.conditions = {{!IsSundayOrMondayMorning() && Sanctuary().EntryCount > 0, InfoType::입장불가}},
                    .tell = begin_season});
}

SanctuaryResult FinishSanctuary(const BigInteger& damage, int scoreBonus) {
  using enum SanctuaryResult::SaveType;
  ExchangeInit();  // the machine may have slept into another week
  ForgottenSanctuary& sanctuary = Sanctuary();
  const BigInteger raised = damage + damage * scoreBonus / 100;
  SanctuaryResult result{raised, scoreBonus, DamageUnitToExploit(raised)};
  const int64_t score = GetRankingScore(raised);
  const bool is_best = score > sanctuary.DamageUnit;
  const auto change = [&] {
    if (is_best) sanctuary.DamageUnit = score;
    --sanctuary.EntryCount;
    Tell(Deed::SanctuaryFinished);
  };
  PaidAction{.change = change,
             .gain = {{Reword::공적치, result.exploit}},
             .log_after = {"잊혀진성소", {{"공적치", *sanctuary.Exploit}, {"입장", *sanctuary.EntryCount}}}}
      .Run();
  if (is_best)
    result.saveType = PostScore(kSanctuaryRanking, "ForgottenSanctuary", {{"DmgUnit", score}}) ? Success : Later;
  return result;
}

// --- The exchange ---

static const OnClock kNewWeek(ExchangeInit);

std::span<const ExchangeData> ExchangeDatas() { return kExchanges; }

void ExchangeInit() {
  if (Now() < Sanctuary().ShopInitTime) return;
  Sanctuary().ShopInitTime = NextMonday();
  Sanctuary().DamageUnit = 0;
  for (const ExchangeData& exchange : kExchanges) Left(exchange) = exchange.MaxExchange;
  Save();
}

int GetExchangeCount(Reword kind) {
  const ExchangeData* exchange = ExchangeOf(kind);
  return exchange ? *Left(*exchange) : 0;
}

PaidAction ExchangeExploit(Reword kind, int count) {
  const ExchangeData* exchange = ExchangeOf(kind);
  if (!exchange) throw std::out_of_range("exploit doesn't buy " + EnumName(kind));
  const int cost = MultiplyClamped(exchange->Price, count);
  return {.conditions = {{count > 0 && count <= Left(*exchange), InfoType::구매불가능}},
          .price = {{Reword::공적치, cost}},
          .log = {"공적치교환",
                  {{"교환타입", EnumName(kind)},
                   {"교환수량", count},
                   {"교환비용", cost},
                   {"보유재화", Publiclibrary::재화_현재보유개수(kind).str()},
                   {"공적치", std::to_string(*Sanctuary().Exploit)}}},
          .change = [exchange, count] { Left(*exchange) -= count; },
          .gain = {{kind, BigInteger(exchange->RewardCount) * count}},
          .tell = [] { Publiclibrary::NoticePoPUP_Global(InfoType::교환성공); }};
}
