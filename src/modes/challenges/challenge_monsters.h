#pragma once
#include "battle/monsters/boss_buff.h"
#include "prelude.h"

struct ChanllengeMonster {
  int Boss_Obj = 0;  // ten floors share a boss; the templates go round
  BigInteger Hp;
  BigInteger Damage;
  int Armor = 0;
  std::vector<Boss_Buff> Boss_Buffs;  // two different ones
  int64_t RewordCount = 0;            // cover stones
};

struct Unknown_Men_Struct {
  BigInteger Hp;
  BigInteger Damage;
  int Armor = 0;
  int Magic_armor = 0;
  int Offering = 0;
  int Spinel = 0;
  int Coverstone = 0;
  int Soulstone = 0;
  int Swordpaper = 0;
  int Gold = 0;  // golden keys
  int Powder = 0;
};

struct DarknessMonster_Struct {
  BigInteger Hp;
  BigInteger Damage;
  int Armor = 0;
  int Magic_armor = 0;
  BigInteger Get_JobAttack;
  int Condition = 0;  // the job that may enter
  int JobPoint = 0;
  int JobSKillInit = 0;
  int Type = 0;  // what is paid: 0 job attack, 1 job points, 2 job skill resets
};

struct SoldierSchoolMonster_Struct {
  BigInteger Hp;
  BigInteger Damage;
  int Armor = 0;
  int Magic_armor = 0;
  int Type = 0;        // its pattern: 0 a barrier, 1 invincible at times, 2 ever faster
  int RewardType = 0;  // 0 spinel, 1 mercenary marks, 2 mercenary points
  int Reward = 0;
};

struct TestTowerMonster_Struct {
  int Level = 0;
  int Floor = 0;
  BigInteger Hp;
  int Armor = 0;
  int MagicArmor = 0;
  BigInteger Damage;
  int Critical = 0;
  int Evasion = 0;
  int Barrior = 0;
  int Element = 0;
  int Element_Shame = 0;
  int MainType = 0;
};

// Also the monsters of the guild's occupation war, which don't strike.
struct SwordsmanMonster_Struct {
  BigInteger Hp;
  BigInteger Damage;
  int Armor = 0;
  int MagicArmor = 0;
};

struct SkylandMonster_Struct {
  BigInteger Hp;
  BigInteger Damage;
  int Count = 0;  // mysterious eggs
};

struct TeacherMonster_Struct {
  BigInteger Hp;
  BigInteger Damage;
  int Armor = 0;
  int Magic_armor = 0;
  int Evasion = 0;
  int Condition = 0;  // the job that may enter
};

// The opponents of the floor-climbing modes, by floor from 0, and how many floors some of the modes have.
struct ChallengeMonsters {
  std::vector<ChanllengeMonster> chanllengeMonsters;
  std::vector<Unknown_Men_Struct> Unknown_Men_Data;
  std::vector<DarknessMonster_Struct> DarknessMonsters;
  std::vector<SoldierSchoolMonster_Struct> SoldierSchoolMonsters;
  std::vector<TestTowerMonster_Struct> TestTowerMonsters;
  std::vector<SwordsmanMonster_Struct> SwordsmanMonsters;
  std::vector<SwordsmanMonster_Struct> GuildWarMonsters;
  std::vector<SkylandMonster_Struct> SkylandMonsters;
  std::vector<TeacherMonster_Struct> TeacherMonsters;

  int Set_MaxLevel() const { return static_cast<int>(chanllengeMonsters.size()); }
  int Darkness_Set_MaxLevel() const { return static_cast<int>(DarknessMonsters.size()); }
  int SoldierSchool_Set_MaxLevel() const { return static_cast<int>(SoldierSchoolMonsters.size()); }
  int Skyland_Set_MaxLevel() const { return static_cast<int>(SkylandMonsters.size()); }
  int Teacher_Floor_Set_MaxLevel() const { return static_cast<int>(TeacherMonsters.size()); }
};
