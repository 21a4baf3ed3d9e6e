#pragma once
#include "engine/base/property.h"

// Which modes' explanations were shown (1), and two more things that happen only once.
struct ModeVisits {
  engine::Property<int> GoldDungeon_UI;
  engine::Property<int> TrainingCenter_UI;
  engine::Property<int> UnknownMen_UI;
  engine::Property<int> Teacher_UI;
  engine::Property<int> SpriritForest_UI;
  engine::Property<int> ChallengeMonster_UI;
  engine::Property<int> WisdomWave_UI;
  engine::Property<int> Darkness_UI;
  engine::Property<int> SoldierSchool_UI;
  engine::Property<int> Mine_UI;
  engine::Property<int> SkyLand_UI;
  engine::Property<int> Swordsman_UI;
  engine::Property<int> TestTower_UI;
  engine::Property<int> Pve_UI;
  engine::Property<int> GuildRade_UI;
  engine::Property<int> GuildWar_UI;
  engine::Property<bool> Fisrt_login;
  engine::Property<bool> Fisrt_SetEffect;
};
