#pragma once
#include "engine/base/property.h"

enum class Ablity_type;
struct Add_Buff_srt;

// The stat calculator: the slots that every growth system fills, and the formulas over them. Whoever fills a slot
// writes its whole present contribution; nothing here is saved. The formulas read the slots anew at each call.
class CalculateManager {
 public:
#define SLOT(type, name) type name{};
#include "player/stats/stat_slots.inc"

  static constexpr int kSlots = 0
#define SLOT(type, name) +1
#include "player/stats/stat_slots.inc"
      ;
  static_assert(kSlots == 886);

  // Calls `visit(name, slot)` for every slot.
  template <typename Visitor>
  void VisitSlots(Visitor&& visit) {
#define SLOT(type, name) visit(std::string_view(#name), name);
#include "player/stats/stat_slots.inc"
  }

  float base_minimum_Damage = 80;
  float base_maximum_Damage = 120;

  // Writers of slots.
  void Ablities_Setting(Ablity_type ablity_Type, double value);
  void Guild_Add_Buff_Setting(std::span<const Add_Buff_srt> buffs);
  void 신물주입_Calc(int novelty, float value);  // novelties count from 1
  void 신물단계_Calc(int novelty, float value);

  // What levels of crystal polishing and added scores of the secret arts give.
  static int 크리스탈세공_총데미지_Calc(int level);
  static int 크리스탈세공_초월된능력치공격력_Calc(int level);
  static int 크리스탈세공_초월된최종공격력_Calc(int level) { return 크리스탈세공_초월된능력치공격력_Calc(level); }
  static int 크리스탈세공_초월된치명타피해량_Calc(int level) { return 크리스탈세공_초월된능력치공격력_Calc(level); }
  static int 크리스탈세공_보스공격력_Calc(int level) { return 10 * 크리스탈세공_초월된능력치공격력_Calc(level); }
  static int 비급각성_점수확장시_모험가보스공격력_Calc(int awakeningAddScore);

  static constexpr int kEtherFromLevel = 20'000;  // of the hero, from which on monsters drop it

// The formulas without arguments that are a sum, or a sum raised by others.
#define STAT(type, name, ...) type name() const;
#define RATE STAT
#include "player/stats/stat_formulas.inc"

  // Attack. `Is_Soldier` asks for a mercenary's hit, `Apply` for the teacher's gift where the mode allows it.
  BigInteger Get_Damage_Cal(bool Is_Soldier, bool Apply) const;  // one hit, rolled between minimum and maximum
  BigInteger Get_Damage(bool Is_Soldier, bool Is_Apply) const;
  BigInteger 종합영혼공격력_Cal() const;
  BigInteger 종합전직공격력_Cal() const;
  BigInteger Get_Weapon_Damage(const BigInteger& weaponDamage) const;
  BigInteger 종합무기공격력_Cal() const;
  int Get_Sword_Damage_Count() const;
  BigInteger Get_Sword_Damage_Percent() const;
  BigInteger Get_Fast_Sword_Damage_Percent() const;  // in hundredths of a percent

  // Critical hits, and physical and magic ones. The adventurer is the hero; the mercenaries have less of the job
  // skills.
  BigInteger Get_Critical_Damage_Cal() const;
  BigInteger 치명타피해량_Cal() const;
  BigInteger Get_Weapon_CriticalDamage(int weaponDamage) const;
  int History_Critical_Dmg_Synergy() const;
  BigInteger Get_Skilled_Physical_Critical_Damage_Cal(bool IsAdventurer) const;
  double Get_Physical_Damage(bool is_Adventurer) const;
  double Get_Magic_Damage(bool is_Adventurer) const;
  double Base_Get_Physical_Damage(bool is_Adventurer) const;
  double Base_Get_Magic_Damage() const;
  double 최종물리퍼센트계산(double Cal, double Final_Value, bool IsAdventurer) const;
  BigInteger Get_Skilled_Physical_Bonus_Damage_Cal(bool isAdventurer) const;
  int Base_Get_Skilled_Physical_Bonus_Damage_Cal(bool isAdventurer) const;
  double Get_Magic_BonusAttack_Damage(bool isAdventurer) const;
  double Base_Get_Magic_BonusAttack_Damage() const;

  BigInteger Get_HP() const;
  float Get_Armor_Down() const;
  float Get_MagicArmor_Down() const;
  int 종합보스공격력_Cal(bool is_Adventurer) const;

  // What a kill brings. `Is_ExCutor` is set for an instant execution.
  BigInteger Get_Gold(const BigInteger& Gold, bool Is_ExCutor) const;
  BigInteger Get_Platinum(const BigInteger& Gold, bool Is_ExCutor) const;
  uint64_t Get_Exp(uint64_t exp, bool Is_TrainingCenter, bool Is_ExCutor) const;

 private:
  BigInteger WeaponMultiplier(BigInteger attack) const;
};
