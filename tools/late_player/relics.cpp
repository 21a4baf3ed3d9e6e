#include "growth/relics/novelties/novelties.h"
#include "growth/relics/offerings.h"
#include "growth/relics/relic_sets.h"
#include "growth/relics/ruins.h"
#include "growth/relics/statues/statue_state.h"
#include "growth/runes/rune_workshops.h"
#include "growth/smeltery/smelteries.h"
#include "growth/smeltery/soul_bottles.h"
#include "stand/late_player.h"

namespace {

void Fill(const RelicSet& set, int percent = 100) { std::ranges::fill(set.points, set.cap * percent / 100); }

// Each entry of the menu opens only when the one before is complete, so he has completed all but the last.
const LateLines kChain(LateTurn::Features, [](GameManager& game) {
  using enum FindsRegion;
  Relics& relics = game.Of<Relics>();
  for (int tier = 1; tier <= RelicSet::kTiers; ++tier) Fill(RelicSet::Of(relics, tier));
  for (const FindsRegion region : {아스타나, 로라시아, 판데아}) Fill(RelicSet::Of(relics, region));
  Fill(RelicSet::Of(relics, 공통지역), 80);
  for (const RuinSite& site : RuinSite::kAll) {
    site.State().Open.fill(true);
    for (size_t i = 0; i < site.finds.size(); ++i) site.State().Levels[i] = site.cap(i);
  }
  for (const SmelterySite& site : SmelterySite::kAll) {
    site.State().Buy_List.fill(true);
    for (auto& item : site.State().Items) item.Current_progress.assign(SmelterySite::kMarks, 'O');
  }
  for (const BottleShelf& shelf : BottleShelf::kAll) {
    for (auto& item : relics.*shelf.state) item = {BottleShelf::kTries + 1, 100, 100, item.Index};
  }
  for (auto& novelty : game.Of<Novelties>().NoveltiesDatas) novelty.Level = Novelties::kMaxLevel;
  for (const RuneWorkshop& workshop : RuneWorkshop::kAll) {
    const bool last = &workshop == &RuneWorkshop::kAll.back();
    auto& [open, levels, items] = workshop.State();
    for (int i = 0; i < (last ? 11 : std::ssize(open)); ++i) {
      open[i] = true;
      levels[i] = last && i >= 8 ? i : workshop.max_level;
    }
    std::fill_n(items.begin(), last ? 1 : items.size(), true);
  }
});

const LateLines kOfferingsAndStatues(LateTurn::Features, [](GameManager& game) {
  for (const OfferingRow& offering : OfferingRow::All()) {
    const bool is_gate = std::ranges::any_of(OfferingRow::All(),
                                             [&](const OfferingRow& other) { return other.gate.gem == offering.gem; });
    offering.Points() = is_gate ? offering.max : offering.max * 3 / 5;
  }
  std::ranges::copy(std::array{15, 13, 12, 17, 14, 12}, game.Of<StatueState>().Statue.begin());
});

}  // namespace
