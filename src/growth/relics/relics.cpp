#include "growth/relics/relics.h"

#include "growth/manuals/awakening_sword_info.h"
#include "growth/relics/offerings.h"
#include "growth/relics/relic_sets.h"
#include "growth/relics/ruins.h"
#include "shell/game_manager.h"

static const RecordOf<Relics, SmelteryState, RuneState> kRecord;

static bool AllReach(std::span<const engine::Property<int>> points, int cap) {
  return std::ranges::all_of(points, [cap](int held) { return held >= cap; });
}

static int OpenAtCap(const Relics::Ruins& ruins, int (*cap)(size_t index)) {
  int finds = 0;
  for (size_t i = 0; i < ruins.Levels.size(); ++i) finds += ruins.Open[i] && ruins.Levels[i] == cap(i);
  return finds;
}

template <typename Row>
static void FillsSlotOf(engine::Property<int>& points, const Row& row) {
  points.SetEffect([&row](int& held) { row.bonus.Fill(row.Value(held)); });
}

static void FillsSlots(const RelicSet& set) {
  for (size_t i = 0; i < set.rows.size(); ++i) FillsSlotOf(set.points[i], set.rows[i]);
}

Relics::Relics() {
  using enum FindsRegion;
  for (int tier = 1; tier <= RelicSet::kTiers; ++tier) FillsSlots(RelicSet::Of(*this, tier));
  for (const FindsRegion region : {아스타나, 로라시아, 판데아, 공통지역}) FillsSlots(RelicSet::Of(*this, region));
  for (size_t i = 0; i < Offering_num.size(); ++i) FillsSlotOf(Offering_num[i], OfferingRow::All()[i]);
  for (const RuinSite& site : RuinSite::kAll) {
    for (size_t i = 0; i < site.finds.size(); ++i) FillsSlotOf((this->*site.state).Levels[i], site.finds[i].row);
  }
}

bool Relics::Relics_IsComplete(int tier) const { return AllReach(Item.at(tier - 1), kRelicCaps.at(tier - 1)); }
bool Relics::CommonFinds_IsComplete() const { return AllReach(Common_find, kCommonCap); }
bool Relics::Finds_Astana_Complete() const { return AllReach(Astana_find, kAstanaCap); }
bool Relics::Finds_Laurasia_Complete() const { return AllReach(Laurasia_find, kLaurasiaCap); }
bool Relics::Finds_Pandea_Complete() const { return AllReach(Pandea_find, kPandeaCap); }

bool Relics::Finds_IsComplete() const {
  return Finds_Astana_Complete() && Finds_Laurasia_Complete() && Finds_Pandea_Complete();
}

bool Relics::New_Finds_Complete() const {
  for (size_t i = 0; i < New_find.Levels.size(); ++i) {
    if (New_find.Levels[i] != NewFindCap(i)) return false;
  }
  return true;
}

int Relics::Get_New_find_MaxCount() const { return OpenAtCap(New_find, NewFindCap); }

int Relics::Get_Corrosion_find_MaxCount() const {
  return OpenAtCap(Corrosion_find, [](size_t) { return kCorrosionFindCap; });
}

int Relics::Relics_Process_Check() const {
  const std::array steps = {Relics_IsComplete(10), Finds_IsComplete(), New_Finds_Complete(),
                            NewSmeltery_CompleteCheck()};
  return static_cast<int>(std::ranges::find(steps, false) - steps.begin());
}

int Relics::Month_SwordPaper_Process_Check() const {
  constexpr size_t kPaperFind = 13, kPaperOffering = 10;
  if (Game().Of<Awakening_SwordInfo>().Awakening_AddScore > 4) return 3;
  if (New_find.Levels[kPaperFind] >= NewFindCap(kPaperFind)) return 2;
  return Offering_num[kPaperOffering] >= 100 ? 1 : 0;
}
