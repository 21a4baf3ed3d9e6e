#include "player/special_swords.h"

#include "player/stats/calculate_manager.h"
#include "shell/game_manager.h"

PlayerSpecialSwords::PlayerSpecialSwords() {
  Basic_Sword_Damage.SetEffect([](Special_SwordLevel& level) {
    Game().Of<CalculateManager>().specialSword_Damage_Percent = 일반비급본데미지가져오기(level);
  });
  Basic_Sword_Speed.SetEffect([](Special_SwordLevel& level) {
    Game().Of<CalculateManager>().specialSword_Speed = 일반비급속공격속도가져오기(level);
  });
  Fast_Sword_Damage.SetEffect([](Special_SwordLevel& level) {
    Game().Of<CalculateManager>().specialSword_Fastsword_Damage = 일반비급활데미지가져오기(level);
  });
}

const PlayerSpecialSwords::일반비급& PlayerSpecialSwords::일반비급가져오기(Special_SwordLevel level) {
  static constexpr 일반비급 kLevels[] = {{0, 0, 0, 0},     {1, 80, 1, 2},     {2, 55, 1.2f, 3}, {2, 80, 1.4f, 4},
                                         {3, 75, 1.6f, 6}, {3, 100, 1.8f, 8}, {4, 100, 2, 10}};
  const size_t index = std::to_underlying(level);
  return kLevels[index < std::size(kLevels) ? index : 0];
}

bool PlayerSpecialSwords::Awakening_Condtion() const {
  const auto levels = {&Strong_Sword,       &Fast_Sword,        &Defense_Sword,
                       &Basic_Sword_Damage, &Basic_Sword_Speed, &Fast_Sword_Damage};
  return std::ranges::all_of(levels, [](const auto* level) { return *level == Special_SwordLevel::육장; });
}
