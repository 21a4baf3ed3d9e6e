#include "growth/relics/relic_draws.h"

#include "engine/base/random.h"
#include "goods/can_pay.h"
#include "growth/relics/relic_sets.h"
#include "growth/relics/relics.h"
#include "player/player_info.h"
#include "shell/deeds.h"
#include "shell/game_manager.h"
#include "shell/public_library.h"
#include "shell/texts_of.h"

using namespace engine;

namespace {

using enum DrawOffer::Kind;

// name, kind, draws, price
constexpr DrawOffer kOffers[]{
    {"Relics_Store_1", 유물뽑기, 500, Reword::스피넬, 15'000},
    {"Relics_Store_2", 유물뽑기, 1000, Reword::스피넬, 25'000},
    {"Relics_Store_5", 유물뽑기, 5000, Reword::스피넬, 125'000},
    {"Relics_Store_3", 확정유물뽑기, 10, Reword::유물잔해, 100},
    {"Relics_Store_4", 확정유물뽑기, 30, Reword::유물잔해, 300},
    {"Finds_Store_1", 유적지유물뽑기, 500, Reword::스피넬, 20'000},
    {"Finds_Store_2", 유적지유물뽑기, 1000, Reword::스피넬, 35'000},
    {"Finds_Store_3", 유적지유물뽑기, 5000, Reword::스피넬, 160'000},
    {"CommonFinds_Store_1", 유적지공통유물뽑기, 1000, Reword::유물잔해, 500},
};

constexpr std::array<int, RelicSet::kTiers> kDebrisPercents{50, 60, 70, 50, 60, 50, 50, 60, 70, 50};
constexpr int kDebrisPerSpareDraw = 10;
constexpr int kFindsDebrisPercent = 30, kRegionPercent = 30;
constexpr int kNoCap = std::numeric_limits<int>::max();

// A set's points as the draw will leave them.
struct Drawn {
  explicit Drawn(const RelicSet& of) : set(of), points(of.points.begin(), of.points.end()) {}
  RelicSet set;
  std::vector<int> points;
};

// Pays, credits and saves in one step. `action` brings what differs between the draws.
std::optional<RelicDraw> Settle(const DrawOffer& offer, RelicDraw draw, const std::vector<Drawn>& sets,
                                PaidAction action) {
  for (const auto& [set, points] : sets) {
    for (size_t i = 0; i < points.size(); ++i) draw.gains.push_back({&set.rows[i], points[i] - set.points[i]});
  }
  action.conditions = offer.Conditions();
  action.price = {{offer.pays, offer.price}};
  action.change = [&] {
    for (const auto& [set, points] : sets) std::ranges::copy(points, set.points.begin());
  };
  if (draw.debris > 0) action.gain = {{Reword::유물잔해, draw.debris}};
  if (!action.Run()) return std::nullopt;
  return draw;
}

void LogDraw(const char* title, const char* key, const Json& place) {
  Publiclibrary::Queue_Log(title, {{key, place}, {"남은스피넬", ClampTo<int64_t>(*Game().Of<PlayerInfo>().spinel)}});
}

std::optional<RelicDraw> DrawRelics(const DrawOffer& offer) {
  const int tier = CurrentRelicTier();
  RelicDraw draw{.place = TextsOf{"유물뽑기"}("{0}차", tier)};
  if (offer.kind == 유물뽑기) {
    // A tenth of the draws is left to luck, which turns up to half of it into points.
    const int tenth = offer.draws / 10;
    draw.debris_percent = kDebrisPercents[tier - 1];
    draw.debris =
        draw.debris_percent * (offer.draws - tenth) / 100 + tenth - Chance("relics").Range(0, offer.draws / 20);
  }
  Drawn relics(RelicSet::Of(Game().Of<Relics>(), tier));
  draw.debris += kDebrisPerSpareDraw * DistributeDraws(relics.points, relics.set.cap, offer.draws - draw.debris);
  return Settle(offer, draw, {relics}, {.tell = [tier] { LogDraw("유물뽑기", "유물차수", tier); }});
}

std::optional<RelicDraw> DrawRegionalFinds(const DrawOffer& offer) {
  const auto about = [](int percent, int of) { return of * percent / 100 + Chance("relics").Range(-10, 10); };
  const FindsRegion region = CurrentFindsRegion();
  const RelicDraw draw{.place = RegionName(region),
                       .debris_percent = kFindsDebrisPercent,
                       .debris = about(kFindsDebrisPercent, offer.draws)};
  const int finds = offer.draws - draw.debris, regional = about(kRegionPercent, finds);
  Drawn own(RelicSet::Of(Game().Of<Relics>(), region)),
      common(RelicSet::Of(Game().Of<Relics>(), FindsRegion::공통지역));
  const int spare = DistributeDraws(own.points, own.set.cap, regional);
  DistributeDraws(common.points, kNoCap, finds - regional + spare);
  return Settle(offer, draw, {common, own}, {.tell = [&] { LogDraw("유적지유물뽑기", "현재지역", draw.place); }});
}

std::optional<RelicDraw> DrawCommonFinds(const DrawOffer& offer) {
  Drawn common(RelicSet::Of(Game().Of<Relics>(), FindsRegion::공통지역));
  DistributeDraws(common.points, kNoCap, offer.draws);
  // What a find can't hold runs over into the next, and from the last into debris.
  Json log;
  int over = 0;
  for (int number = 1; int& points : common.points) {
    points = AddClamped(points, over);
    over = std::max(points - common.set.cap, 0);
    points -= over;
    log[Format("공통유물{0}", number++)] = points;
  }
  const RelicDraw draw{.place = RegionName(FindsRegion::공통지역), .debris = over / 2};
  log["획득유물잔해"] = draw.debris;
  log["획득전유물잔해"] = Game().Of<Relics>().CurrentPowder - offer.price;
  return Settle(offer, draw, {common}, {.log = {"유적지유물뽑기", log}, .tell = [&] { Tell(Deed::CommonFindsDrawn); }});
}

}  // namespace

int DistributeDraws(std::span<int> points, int cap, int draws) {
  std::set<size_t> full;  // as far as a pick has found out
  while (draws > 0 && full.size() < points.size()) {
    size_t pick = 0;
    if (full.size() + 1 == points.size()) {
      while (full.contains(pick)) ++pick;
    } else {
      pick = Chance("relics").Range(size_t{0}, points.size());
    }
    if (points[pick] >= cap) {
      full.insert(pick);
      continue;
    }
    const int chunk = std::min(draws < 10 ? draws : draws / 10, cap - points[pick]);
    points[pick] += chunk;
    draws -= chunk;
  }
  return draws;
}

std::span<const DrawOffer> DrawOffer::All() { return kOffers; }

std::vector<PaidAction::Condition> DrawOffer::Conditions() const {
  const Relics& relics = Game().Of<Relics>();
  const bool all_relics = relics.Relics_IsComplete(RelicSet::kTiers);
  if (kind == 유물뽑기 || kind == 확정유물뽑기) return {{!all_relics, TextsOf{"유물팝업"}("알림_모든유물획득")}};
  constexpr TextsOf Say{"고대유적지"};
  const bool common = kind == 유적지공통유물뽑기;
  return {{all_relics, Say("알림_유물10차미완료")},
          {!common || relics.Finds_IsComplete(), Say("알림_모든유물미획득")},
          {common ? !relics.CommonFinds_IsComplete() : !relics.Finds_IsComplete(), Say("알림_모든유물획득")}};
}

bool DrawOffer::IsCheap() const {
  return CanSpare({pays, price}) && std::ranges::all_of(Conditions(), &PaidAction::Condition::holds);
}

std::optional<RelicDraw> DrawOffer::Buy() const {
  if (kind == 유적지유물뽑기) return DrawRegionalFinds(*this);
  return kind == 유적지공통유물뽑기 ? DrawCommonFinds(*this) : DrawRelics(*this);
}
