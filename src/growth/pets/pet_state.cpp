#include "growth/pets/pet_state.h"

// What Radu's abilities give from level 1 to their highest.
static const std::array<std::vector<int>, 15> kRaduValues{{
    {2, 4, 6, 8, 10, 12, 14},                 // 1: faster spawns and more offline reward
    {30, 50, 80, 120, 200},                   // 2: health in the training ground
    {30, 60, 90, 120, 200},                   // 3: the challenge cave's bonuses
    {40, 80, 120, 160, 250, 340, 430},        // 4: gold of the gold cave
    {30, 60, 100, 140, 300},                  // 5: Radu's basic abilities
    {150, 250, 350, 450, 750, 1050, 1350},    // 6: ability stones from the unknown men
    {6, 12, 22, 35, 50},                      // 7: exp in the training ground
    {250, 500, 875, 1500, 2500, 3500, 4500},  // 8: mercenary marks from the guild raid
    {3, 6, 10, 14, 19, 24, 30},               // 9: final gold
    {3, 6, 10, 14, 19, 24, 30},               // 10: final exp
    {3, 6, 10, 14, 18, 24, 30},               // 11: element exp
    {2, 4, 6, 8, 10, 12, 15},                 // 12: chance of a fifth soul stone
    {4, 8, 12, 18, 24, 36, 50},               // 13: skilled critical damage
    {1, 2, 3, 4, 5, 6, 7},                    // 14: magic mercenaries' bonus damage
    {18, 36, 54, 90, 140, 200, 280},          // 15: mercenaries' maximum damage
}};

int PetState::Pet_SKill_MaxLevel(int ability) { return static_cast<int>(kRaduValues.at(ability - 1).size()); }

int PetState::Pet_SKill_Func(int ability, int level) {
  return level < 1 ? 0 : kRaduValues.at(ability - 1)[std::min(level, Pet_SKill_MaxLevel(ability)) - 1];
}
