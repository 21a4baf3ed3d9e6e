#pragma once
#include "engine/base/property.h"
#include "engine/objects/time.h"
#include "goods/reword.h"

enum class Monster_Gold_Type { 골드, 백금화 };

// What a stage's bonus monster pays besides.
enum class Stage_Special {
  없음,
  스피넬,
  영혼석,
  유물잔해,
  용병의징표,
  찢어진비급서,
  미지의크리스탈,
  에테르,
  커버스톤,
  정령의기운,
};

// The monsters of one stage, or its boss.
struct Stage_MonsterInfo {
  BigInteger Health;
  int Armor = 0;
  Monster_Gold_Type Gold_Type{};
  BigInteger Gold;
  uint64_t Exp = 0;
  int CoverStone = 0;
  int Spinel = 0;
  Stage_Special Bonus_Type{};
};

// The main stage: its progress, its monsters and the gold cave's counters.
class Stage {
 public:
  std::vector<Stage_MonsterInfo> monsters;      // by stage - 1
  std::vector<Stage_MonsterInfo> Bossmonsters;  // by stage - 1
  int MaxStage = 0;

  int Change_Platinum_Stage = 4201;  // from this stage on, platinum is paid instead of gold
  // The highest stage reached. A value below 1 is ignored.
  engine::Property<int> current_Stage{1, [this](int& stage) { Reach(stage); }};
  engine::Property<int> Select_Stage{1};  // the stage being fought
  // Whether the stage's boss is fought instead of its monsters. The main screen's boss button switches it on; the
  // battle switches it off when the time is up or there is no boss.
  engine::Property<bool> BossTurn;

  int GD_Max_Enter_Count = 3;
  engine::Property<int> GD_Enter_Count;
  engine::ServerTime Init_DateTime;
  engine::Property<int> SaveSpinel;
  int LimitSpinel = 500;
  engine::Property<int> GD_Ticket;
  engine::Property<BigInteger> GD_Maxdamage;
  engine::Property<Reword> GD_Select_Reword;

  // Throw where the charts have no such stage.
  const Stage_MonsterInfo& Normal_Unit_Info() const { return OfStage(monsters, Select_Stage); }
  const Stage_MonsterInfo& Normal_Unit_MaxInfo() const { return OfStage(monsters, current_Stage); }
  const Stage_MonsterInfo& Boss_Unit_Info() const { return OfStage(Bossmonsters, current_Stage); }
  int Get_LimitSpinel() const;  // of the gold cave's bank
  // What the best-paying monster of the latest stages pays.
  const BigInteger& Most_StageGold() const;
  // The kind of the next boss, for LookOfMonster; none at the last stage.
  std::optional<int> Get_Boss_MonsterObj() const;

  static _Reword_Item Special_Reword(Stage_Special stage_Special);
  static float Get_OfferingRate(int stage);

 private:
  static const Stage_MonsterInfo& OfStage(const std::vector<Stage_MonsterInfo>& rows, int stage) {
    return rows.at(static_cast<size_t>(stage) - 1);
  }
  void Reach(int& stage);
  int reached_ = 1;
};
