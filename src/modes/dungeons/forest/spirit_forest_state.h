#pragma once
#include "engine/base/property.h"
#include "engine/objects/time.h"

// The spirit forest: the stage reached, and the stamina that its fights cost.
struct SpiritForestState {
  struct Spirit_Forest_Info {
    int Main_Floor = 0;
    int Sub_Floor = 0;
    int Battle_Type = 0;
    BigInteger HP;
    BigInteger Attack;
    int Armor = 0;
    int MagicArmor = 0;
    int First_Reward_Artifact = 0;
    std::vector<int> Artifact_Types;
    std::vector<float> Artifact_Probabilities;
  };

  static constexpr int Maximum_Stamina = 150;
  static constexpr int Maximum_Daily_Stamina_Recharge_Count = 3;
  static constexpr int Maximum_Weekly_Stamina_Recharge_Count = 2;

  std::vector<Spirit_Forest_Info> Spirit_Forest_Infos;
  engine::Property<int> Spririt_Forest_Floor;  // stages cleared
  bool IsForestComplete() const { return Spririt_Forest_Floor >= std::ssize(Spirit_Forest_Infos); }
  const Spirit_Forest_Info& NextFight() const;  // the last stage once all are cleared
  static int StageType_To_Stamina(int subFloor) { return subFloor == 0 ? 30 : 20; }

  engine::Property<int> Stamina{Maximum_Stamina};
  engine::Property<int> Daily_Stamina_Recharge;  // recharges used
  engine::ServerTime Daily_Stamina_Recharge_InitTime;
  engine::Property<int> Weekly_Stamina_Recharge;
  engine::ServerTime Weekly_Stamina_Recharge_InitTime;

  engine::Signal<> SpiritForest_Info_구매후갱신이벤트;  // something was bought
};
