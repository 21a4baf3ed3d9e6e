#pragma once
#include "guild/battle/battle_data.h"

// --- Synergies. Each group of five may earn one by attack types, one by elements and one by arcana grades. ---

enum class SynergyType {
  None,
  Attack,
  PhysicalAttack,
  MagicAttack,
  BonusAttack,
  Hp,
  DamageReduction,
  AttackSpeed,
  FinalAttack
};

struct SynergyData {
  using Trait = std::variant<AttackType, Property_Type, 아르카나::카드등급>;
  static constexpr size_t kGroup = 5, kRules = std::variant_size_v<Trait>;
  static std::span<const SynergyData> All();
  std::string GetSynergyDescription() const;

  std::vector<Trait> icons;  // what a group must have
  SynergyType type;
  int SynergyValue;  // percent
};
std::array<SynergyData::Trait, SynergyData::kRules> TraitsOf(const GuildMemberData& member);

// Three for each group, in the order of the rules; none where a rule gives none. All count for the whole side.
std::vector<const SynergyData*> GetSynergyDatas(std::span<const GuildMemberData> side);

// --- A fighter's numbers ---

struct BaseStatDatas {
  BaseStatDatas(const GuildMemberData& member, std::span<const SynergyData* const> synergies);
  int64_t GetDamage(int64_t damage);  // returns what it took
  bool RollBonusAttack() const;

  int64_t Hp, MaxHp, Attack;
  float AttackSpeed;
  int BonusAttack, DamageReduction;  // percent
};

constexpr int GetRankBonus(int myRank, int otherRank) {
  return otherRank > 0 && otherRank < myRank ? std::min(myRank - otherRank, 100'000) * 10'000 : 0;
}
// The cover stones for a fight in which so many have fallen on each side.
constexpr int GuildBattleReward(int own_fallen, int others_fallen) {
  return (others_fallen - own_fallen + GuildBattle::MAX_GUILD_MEMBERS) * 10'000;
}
