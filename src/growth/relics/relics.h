#pragma once
#include "growth/runes/rune_state.h"
#include "growth/smeltery/smeltery_state.h"

// Relics, offerings and finds; the smelteries and the rune workshops add theirs.
class Relics : public SmelteryState, public RuneState {
 public:
  Relics();  // points and levels fill their slots by themselves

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

  // The most that each relic of a tier and each find of a region holds.
  static constexpr std::array<int, 10> kRelicCaps = {500, 750, 1000, 750, 1000, 1500, 1000, 1500, 2000, 1500};
  static constexpr int kCommonCap = 40000, kAstanaCap = 2000, kLaurasiaCap = 4000, kPandeaCap = 6000;
  static constexpr int NewFindCap(size_t index) { return index < 4 ? 10 : 5; }
  static constexpr int kCorrosionFindCap = 10;

  bool Relics_IsComplete(int tier) const;  // tiers count from 1
  bool CommonFinds_IsComplete() const;
  bool Finds_Astana_Complete() const;
  bool Finds_Laurasia_Complete() const;
  bool Finds_Pandea_Complete() const;
  bool Finds_IsComplete() const;  // the three regions
  bool New_Finds_Complete() const;
  // The open finds that stand at their cap.
  int Get_New_find_MaxCount() const;
  int Get_Corrosion_find_MaxCount() const;

  // How far the player has come, 0 to 4 and 0 to 3, for the store's offers of spinel and of sword paper.
  int Relics_Process_Check() const;
  int Month_SwordPaper_Process_Check() const;
};
