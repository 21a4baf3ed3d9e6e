#include "events/minigames/game_rankings.h"

#include "backend/session.h"
#include "server/data_manager.h"
#include "server/rankings.h"
#include "shell/game_manager.h"
#include "shell/public_library.h"

using backend::Ranking;
using backend::Season;

constexpr GameRanking kSlimeRanking{"SlimeEvasion", "WelcomeFall_2", "Slime_TotalScore"};
constexpr GameRanking kWarRanking{"MiniGameWar", "MiniGameWar", "Score"};
constexpr GameRanking kRpsRanking{"RockPaperScissors", "WelcomeFall_2", "RockPaperScissors_Score"};
constexpr GameRanking kCandyRanking{"CandyBasket", "CandyBasket_1", "CandyBasket_RankingScore"};
constexpr GameRanking kCookieRanking{"CookieHouseBreaking", "CookieHouseBreaking_4", "Ranking_Damage"};
constexpr std::array<GameRanking, 3> kGateRankings{{{"SecretGate10", "SecretGate", "SecretGate_BestFloor10"},
                                                    {"SecretGate15", "SecretGate", "SecretGate_BestFloor15"},
                                                    {"SecretGate20", "SecretGate", "SecretGate_BestFloor20"}}};

namespace {

struct Band {
  int last_rank;
  Reword goods;
  int count;
};
using enum Reword;
constexpr int kAllOthers = std::numeric_limits<int>::max();
constexpr Band kMonthlyPrizes[]{{1, 스피넬, 600'000},   {2, 스피넬, 540'000},         {3, 스피넬, 490'000},
                                {10, 스피넬, 440'000},  {20, 스피넬, 400'000},        {35, 스피넬, 350'000},
                                {50, 스피넬, 300'000},  {100, 스피넬, 235'000},       {200, 스피넬, 175'000},
                                {300, 스피넬, 140'000}, {kAllOthers, 스피넬, 100'000}};
constexpr Band kCandyPrizes[]{{1, 영혼석, 2'400'000},      {2, 영혼석, 2'160'000},   {3, 영혼석, 1'920'000},
                              {10, 영혼석, 1'560'000},     {25, 영혼석, 1'200'000},  {50, 커버스톤, 840'000},
                              {100, 커버스톤, 720'000},    {200, 커버스톤, 600'000}, {300, 커버스톤, 480'000},
                              {500, 스피넬, 300'000},      {750, 스피넬, 180'000},   {1000, 스피넬, 78'000},
                              {kAllOthers, 스피넬, 30'000}};
constexpr Band kGatePrizes[]{{1, 스피넬, 20'000}, {10, 스피넬, 10'000}, {kAllOthers, 스피넬, 3'000}};

Ranking Describe(const GameRanking& game, const char* mail, Season season = Season::Month,
                 std::span<const Band> prizes = kMonthlyPrizes) {
  Ranking ranking{.id = game.id, .score = game.column, .season = season, .mail = mail};
  for (const Band& band : prizes) {
    ranking.rewards.push_back({band.last_rank, {Publiclibrary::PostRewordToName(band.goods), band.count}});
  }
  return ranking;
}

// Daily, or a course that somebody has cleared would stay shut.
template <size_t kCourse>
Ranking Gate() {
  return Describe(kGateRankings[kCourse], "비밀관문 보상", Season::Day, kGatePrizes);
}

const RankingEntry kEntries[]{
    RankingEntry([] { return Describe(kSlimeRanking, "슬라임피하기 보상"); }),
    RankingEntry([] { return Describe(kWarRanking, "승부맞추기 보상"); }),
    RankingEntry([] { return Describe(kCookieRanking, "과자집부수기 보상"); }),
    RankingEntry([] { return Describe(kCandyRanking, "사탕바구니 보상", Season::Week, kCandyPrizes); }),
    RankingEntry([] {
      Ranking ranking = Describe(kRpsRanking, "가위바위보 보상");
      ranking.extra = {"RockPaperScissors_Info"};
      return ranking;
    }),
    RankingEntry(Gate<0>),
    RankingEntry(Gate<1>),
    RankingEntry(Gate<2>)};

backend::Answer Ask(const backend::Request& request) { return DataManager::instance->session().Call(request); }

std::optional<int64_t> FirstScore(const backend::Answer& answer) {
  constexpr int kUnranked = 404;
  if (!answer.Success() && answer.status != kUnranked) return std::nullopt;
  return answer.Rows().empty() ? 0 : answer.Rows()[0].value("score", int64_t{0});
}

}  // namespace

std::optional<int64_t> GameRanking::OwnScore() const { return FirstScore(Ask(backend::OwnRank(id))); }
std::optional<int64_t> GameRanking::TopScore() const { return FirstScore(Ask(backend::RankingPage(id, 1))); }

bool GameRanking::Post(int64_t score) const {
  const std::string& row = DataManager::instance->Indate(table);
  return Ask(backend::PostScore(id, table, row, {{column, score}})).Success();
}

GameRanking::Posted GameRanking::PostBest(int64_t& best, int64_t score) const {
  best = OwnScore().value_or(best);
  if (score <= best) return Posted::NoBest;
  best = score;
  DataManager::instance->Server_Save();
  return Post(score) ? Posted::Best : Posted::Failed;
}

bool EnterGame(const Attraction& game, const std::function<bool()>& read_score, PaidAction entry,
               const std::string& scene) {
  if (Game().IsChangingScene()) return false;
  if (game.IsClosed()) return Publiclibrary::NoticePoPUP_Global(InfoType::입장불가), false;
  entry.conditions.push_back({read_score(), InfoType::네트워크오류});
  if (game.price > 0) entry.price = {{이벤트코인, game.price}};
  if (!entry.Run()) return false;
  if (!scene.empty()) Game().InStartFadeAnim(scene);
  return true;
}

std::function<bool()> ReadInto(int64_t& score, const GameRanking& ranking) {
  return [&score, &ranking] {
    const std::optional<int64_t> read = ranking.OwnScore();
    score = read.value_or(score);
    return read.has_value();
  };
}
