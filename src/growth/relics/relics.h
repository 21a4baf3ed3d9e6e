#pragma once
#include "growth/runes/rune_state.h"
#include "growth/smeltery/smeltery_state.h"

// Relics, offerings and finds; the smelteries and the rune workshops add theirs.
class Relics : public SmelteryState, public RuneState {
 public:
  engine::Property<int> CurrentPowder;  // relic debris
  engine::Property<int> ShiningStone;
  engine::Property<int> Current_offering;
  engine::Property<int> Artifacts;  // processed debris

  std::array<std::array<engine::Property<int>, 3>, 10> Item;  // relics by tier
  std::array<engine::Property<int>, 23> Offering_num;

  std::array<engine::Property<int>, 4> Common_find;
  std::array<engine::Property<int>, 5> Astana_find;
  std::array<engine::Property<int>, 5> Laurasia_find;
  std::array<engine::Property<int>, 5> Pandea_find;

  // Ruins with sixteen finds, each of which is opened before it rises.
  struct Ruins {
    std::array<bool, 16> Open{};
    std::array<engine::Property<int>, 16> Levels;
  };
  Ruins New_find;
  Ruins Corrosion_find;
};
