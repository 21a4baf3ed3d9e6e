#include "growth/abilities/ability_state.h"
#include "stand/late_player.h"

namespace {

const LateLines kAbilities(LateTurn::Features, [](GameManager& game) {
  using enum Ablity_type;
  using enum Ablity_Rate;
  AbilityState& abilities = game.Of<AbilityState>();
  abilities.Ability_Rate = SS;
  abilities.Ability_Preset_Count = 2;
  abilities.Ability_Lock_Count = 412;
  abilities.ability_List[0] = {{{능력치공격력, SS, 634},
                                {최종치명타피해량, S, 140},
                                {향상된무기치명타피해량, SS, 7.2},
                                {골드획득량, B, 220},
                                {몬스터방어력감소, D, -14}}};
  abilities.ability_List[1] = {{{황금동굴피해량, SS, 241},
                                {경험치획득량, A, 372},
                                {최종HP, SS, 566},
                                {찢어진비급서획득확률, C, 1.4},
                                {광산입구피해량, E, -9}}};
  // Past the first awakening.
  for (size_t i = 0; i < AbilityState::kLimitBreaks.size(); ++i) {
    const double needed = AbilityState::한계돌파각성조건(AbilityState::kLimitBreaks[i].type, 1);
    abilities.암시장_Add[i] = static_cast<int>(2 * needed);
    abilities.Ability_한계돌파[i] = needed * (1.2 + 0.35 * static_cast<double>(i % 4));
  }
});

}  // namespace
