#pragma once
#include "engine/base/property.h"

namespace engine {
class Picture;
}

// One tier of the weapon.
struct WeaponInfo {
  std::string weapon_name_ko, weapon_name_en;
  int gold_type = 0;  // what `pay_gold` is paid in: 0 gold, 1 platinum, 2 cover stones
  BigInteger pay_gold;
  int pay_spinel = 0;
  int pay_coverstone = 0;
  BigInteger attack, attack_increment;
  float critical = 0;
  int criticaldmg = 0, criticaldmg_increment = 0;
  int hp = 0, hp_increment = 0;
  float maggic_bonusattack = 0;
  float powderrate = 0;
  int gold = 0;
  int exp = 0;
};

enum class 문양 { 없음, 공격력, 치명타피해량, 최소최대데미지 };

// The options of the four awakening tracks.
enum class 무기옵션 {
  없음,
  현재무기공격력증가,
  무기공격력증가,
  향상된무기공격력증가,
  현재무기치명타피해량증가,
  순수무기치명타피해량증가,
  무기치명타피해량증가,
  최소최대데미지,
  최종최소최대데미지,
};
enum class 영혼옵션 {
  없음,
  현재영혼공격력증가,
  최종영혼공격력증가,
  향상된영혼공격력증가,
  현재치명타데미지증가,
  향상된치명타데미지증가,
  최종최소최대데미지증가,
};
enum class 초월옵션 {
  없음,
  각성된무기공격력증가,
  각성된최종공격력증가,
  각성된무기치명타피해량증가,
  각성된치명타피해량증가,
  현재치명타피해량증가,
  최소최대데미지증가,
};
enum class 불멸옵션 {
  없음,
  향상된영혼공격력증가,
  각성된영혼공격력증가,
  각성된치명타피해량증가,
  초월된치명타피해량증가,
  최종최소최대데미지증가,
  향상된최소최대데미지증가,
};

// One of the weapon's four awakening tracks.
struct AwakeningTrack {
  struct Line {
    문양 pattern_Option{};
    int option = 0;  // a number of the track's own option enumeration
    bool operator==(const Line&) const = default;
  };
  engine::Property<int> Num;              // level
  engine::Property<int> Option_Count{1};  // open lines
  engine::Property<int> Fail_Count;
  using Lines = std::array<Line, 6>;
  Lines Abilty_Info_List;
};

// The hero's weapon: tier, reinforcement and the four awakening tracks.
class Weapon {
 public:
  Weapon();

  static constexpr int kTopLevel = 50;  // of a tier; the next reinforcement is a promotion

  std::vector<WeaponInfo> weaponinfo_list;  // by tier

  int Change_Platinum_Weapon_Type = 216;  // from this tier on, platinum is paid instead of gold
  engine::Property<int> Weapon_Type;      // tier
  engine::Property<int> reinforce_Level;  // in play, setting it earns trait points, and above the top it promotes
  engine::Property<int> Fail_Count;
  engine::Property<int> Success_Pass;
  engine::Property<int> Awakening_System_Lock_Count;
  AwakeningTrack Awakening_weapon;
  AwakeningTrack Awakening_soul;
  AwakeningTrack Awakening_transcend;
  AwakeningTrack Awakening_immortality;

  engine::Signal<> Update_Weapon_Info;  // the level or the awakening stats have changed

  int LastTier() const { return static_cast<int>(weaponinfo_list.size()) - 1; }
  bool IsAtMax() const { return Weapon_Type >= LastTier() && reinforce_Level >= kTopLevel; }
  // The chance in per cent of reaching a level, which each failure in a row raises.
  int reinforcement_probability(int level) const;
  static int Get_BonusPercent(int failures) { return 2 * std::min(failures, 100); }
  int GetCoverStoneCount() const;  // what the store's weekend product brings at this tier

  // A new sword every ten tiers: its number among the costume's weapons, and its picture. None beyond the last sword.
  static constexpr int kTiersASword = 10;
  static std::optional<int> SwordOfTier(int tier);
  static engine::Picture Weapon_Type_To_Sword_Imgs(int tier);

  std::string Get_weaponInfo_Name(int tier) const;  // in the player's language
  // What a tier gives at a level of reinforcement.
  BigInteger Get_weaponInfo_Damage(int tier, int level) const {
    const WeaponInfo& info = weaponinfo_list.at(tier);
    return info.attack + info.attack_increment * level;
  }
  int Get_weaponInfo_HP(int tier, int level) const {
    const WeaponInfo& info = weaponinfo_list.at(tier);
    return info.hp + info.hp_increment * level;
  }
  int Get_weaponInfo_CriticalDamage(int tier, int level) const {
    const WeaponInfo& info = weaponinfo_list.at(tier);
    return info.criticaldmg + info.criticaldmg_increment * level;
  }
};
