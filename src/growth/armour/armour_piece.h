#pragma once
#include "engine/drawing/painter.h"
#include "goods/attempts.h"
#include "goods/paid_action.h"
#include "growth/armour/armor_transcendence.h"
#include "player/stats/stat_slot.h"

constexpr int kReinforceFromLevel = 10'000, kTranscendFromLevel = 120'000;  // of the hero

// One of the eight pieces: what it gives, and what the player can do with it. An action that is refused tells why.
struct ArmorPiece {
  struct Stat {
    const char* name;  // a key of the table 방어구
    double ArmourLevel::* value;
    StatSlot slot;
    bool percent = true;
  };
  방어구종류 kind;
  const char* shape;
  std::vector<Stat> stats;
  StatSlot reinforce_slot;

  static std::span<const ArmorPiece> All();
  static const ArmorPiece& Of(방어구종류 kind);

  size_t Index() const { return std::to_underlying(kind); }
  const std::string& Name() const;
  engine::Picture Picture() const;  // richer every 50 levels

  // Levels. A piece opens when the one before it is full.
  engine::Property<int>& Level() const;
  const ArmourLevel& Row() const;
  bool IsOpen() const;
  bool IsCheapToRaise() const;
  bool IsFull() const { return Level() >= ArmourState::kMostLevel; }
  AttemptPress Upgarde_Armor(int steps) const;

  // Stars, of a full piece.
  enum class Outcome { Won, Kept, Fell, Ceiling };
  engine::Property<int>& Stars() const;
  engine::Property<int>& Failures() const;
  bool RaisesGold() const { return Index() % 2 == 0; }  // else experience
  int FailRate() const;
  bool FallsOnFailure() const;
  static const std::vector<_Reword_Item>& ReinforcePrice();
  std::optional<Outcome> Reinforce() const;
  PaidAction SpecialBuy_Reinforce() const;

  // Transcendence, which needs neither.
  engine::Property<int>& Transcendence() const;
  const ArmorTranscendence::ChartData& TranscendenceRow() const;
  PaidAction TranscendenceLevelUp() const;
};
