#pragma once
#include "engine/objects/object.h"
#include "modes/hub/mode_look.h"
#include "shell/texts_of.h"

// The damage test: a chosen time against a dummy whose armour and attacks the player sets. It pays and saves nothing.

inline constexpr TextsOf DamageTestText{"DPS_Measurement_Info"};
constexpr ModeLook kDamageTestLook{
    {engine::Color::Hex(0x5a96dc), engine::Color::Hex(0xe0f2f8), "hills?8CB4CC", "tower?A8A4B4,5A6A8C",
     "pines?3E8A56,5A4030,52A468", "ground?B89A62", "clouds?FFFFFF"},
    "modes/target?E04A4A,F2C83C",
    engine::Color::Hex(0xff928a)};

// Its settings, which last until the game ends.
struct DPS_Measurement : engine::Component {
  enum class 몬스터데미지타입 { 물리, 마법, 혼합 };
  static constexpr size_t kLoadouts = 2;
  static DPS_Measurement& Settings();

  int PlayTime = 30;  // seconds
  bool Monster_Attacks = true;
  BigInteger Monster_AttackDamage;
  float Monster_Damage_Cycle = 1;  // seconds
  몬스터데미지타입 Monster_Dmage_Type = 몬스터데미지타입::물리;
  int Monster_Armor = 0, Monster_MagicArmor = 0;

  bool 자동등록 = false;           // one faster run with each of the fixed loadouts, in place of the player's own
  std::vector<BigInteger> totals;  // of the runs since it was started
  bool HasLoadoutLeft() const { return 자동등록 && totals.size() < kLoadouts; }
};
