#include "events/minigames/game_rankings.h"

#include "server/rankings.h"
#include "server/session.h"
#include "shell/game_manager.h"
#include "shell/public_library.h"

using backend::Ranking;

namespace {

using Band = GameRanking::Band;
using enum Reword;
constexpr Band kMonthlyPrizes[]{{1, 스피넬, 600'000},
                                {2, 스피넬, 540'000},
                                {3, 스피넬, 490'000},
                                {10, 스피넬, 440'000},
                                {20, 스피넬, 400'000},
                                {35, 스피넬, 350'000},
                                {50, 스피넬, 300'000},
                                {100, 스피넬, 235'000},
                                {200, 스피넬, 175'000},
                                {300, 스피넬, 140'000},
                                {GameRanking::kAllOthers, 스피넬, 100'000}};

}  // namespace

Ranking GameRanking::Describe(const char* mail) const { return Describe(mail, kMonthlyPrizes); }

Ranking GameRanking::Describe(const char* mail, std::span<const Band> prizes) const {
  Ranking ranking{.id = id, .score = column, .season = season, .mail = mail, .most = most};
  for (const Band& band : prizes) {
    ranking.rewards.push_back({band.last_rank, {Publiclibrary::PostRewordToName(band.goods), band.count}});
  }
  return ranking;
}

std::optional<int64_t> GameRanking::OwnScore() const { return ::OwnScore(id); }

std::optional<int64_t> GameRanking::TopScore() const {
  const std::optional<RankPlace> top = PlaceIn(Service().Call(backend::RankingPage(id, 1)));
  return top ? std::optional(top->score) : std::nullopt;
}

bool GameRanking::Post(int64_t score) const { return PostScore(id, table, {{column, score}}); }

GameRanking::Posted GameRanking::PostBest(int64_t& best, int64_t score) const {
  best = OwnScore().value_or(best);
  if (score <= best) return Posted::NoBest;
  best = score;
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
