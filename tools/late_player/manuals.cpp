#include "growth/manuals/manual_actions.h"
#include "stand/late_player.h"

using enum Awakening_Kind;

namespace {

const LateLines kManuals(LateTurn::Features, [](GameManager& game) {
  using enum Awakening_Level;
  for (const Manual& manual : Manuals()) manual.Field() = Special_SwordLevel::육장;

  Awakening_SwordInfo& arts = game.Of<Awakening_SwordInfo>();
  for (const Awakening_Sword& art : Awakening_SwordInfo::All()) {
    if (art.Level <= Lv7) arts.Set_비급강화(art, art.Level == Lv7 ? 4 : Awakening_SwordInfo::Get_MaxLevel(art.Level));
  }
  arts.Awakening_AddScore = 16;
  arts.Option = {{{진보, Lv7}, {연격, Lv6}, {근본, Lv5}}};
  game.Of<Specific_SwordInfo>().SkillLevels = {{{{{260}, {40}, {0}}}, {{{120}, {0}, {0}}}, {{{20}, {5}, {0}}}}};
});

}  // namespace
