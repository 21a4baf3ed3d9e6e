#include "growth/weapon/awakening.h"
#include "growth/weapon/enhancement.h"
#include "growth/weapon/specificity.h"
#include "growth/weapon/traits.h"
#include "stand/late_player.h"

namespace {

// The last track is open, which takes the other three at their ends.
const LateLines kWeapon(LateTurn::Features, [](GameManager& game) {
  game.Of<Weapon>().Weapon_Type = 230;
  game.Of<Weapon>().reinforce_Level = 23;
  game.Of<Weapon>().Awakening_System_Lock_Count = 120;
  for (const AwakeningKind& kind : AwakeningKinds()) {
    const bool last = &kind == &AwakeningKinds().back();
    AwakeningTrack& track = kind.Track();
    track.Num = last ? 147 : kind.max_level;
    track.Option_Count = last ? 3 : AwakeningKind::kLines;
    for (int i = 0; i < track.Option_Count; ++i) track.Abilty_Info_List[i] = {static_cast<문양>(i / 2 % 3 + 1), i + 1};
  }
});

// He has yet to spend the points of the last trait of two lines, and is in the seventh step of the enhancement.
const LateLines kTraits(LateTurn::Features, [](GameManager& game) {
  for (const TraitNode& node : TraitNodes()) node.Level() = node.maxCount;
  Specificity& traits = game.Of<Specificity>();
  traits.Specificity_Current_point = traits.Executor.back() + traits.Conversion.back();
  traits.Executor.back() = 0;
  traits.Conversion.back() = 0;
  for (const EnhancementStep& step : EnhancementSteps().first(7)) {
    for (const EnhancementItem& item : step.items) {
      item.Select_Index() = item.Current_progress() = EnhancementItem::kTop - (item.Step() < 6 ? 0 : 4 * item.Index());
    }
  }
});

}  // namespace
