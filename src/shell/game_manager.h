#pragma once
#include "engine/property.h"

// The records of all features. They are only declared here, so that a changed record rebuilds only its users.
class Arcana;
class ArmorTranscendence;
class Artifact;
class Awakening_SwordInfo;
class CalculateManager;
class ChallengeStage;
class Contents;
class Costume;
class CrystalPave;
class Event;
class Event2;
class Event_ChatList;
class ForgottenSanctuary;
class GuildBattle;
class HearthmarkQuest;
class LocalData;
class MiniGame;
class MiniGameWar;
class Mission;
class Novelties;
class PVEClass;
class PlayerInfo;
class PlayerStat;
class Potential;
class Quest;
class Relics;
class SecretGate;
class SlimeEvasion;
class SoldierEquipment;
class SoldierPromotion;
class Specific_SwordInfo;
class Specificity;
class Stage;
class Store;
class TrainingCenter;
class Weapon;

// Every record of the player and his device, made anew with their first values. The members are made in the order in
// which they stand here.
struct Records {
  Records();
  ~Records();
  Records(const Records&) = delete;

  const std::unique_ptr<CalculateManager> calculateManager;
  const std::unique_ptr<LocalData> localData;
  const std::unique_ptr<PlayerInfo> playerInfo;
  const std::unique_ptr<PlayerStat> playerStat;
  const std::unique_ptr<Specificity> specificity;
  const std::unique_ptr<Mission> mission;
  const std::unique_ptr<Quest> quest;
  const std::unique_ptr<Stage> stage;
  const std::unique_ptr<ChallengeStage> challengeStage;
  const std::unique_ptr<Weapon> weapon;
  const std::unique_ptr<Store> store;
  const std::unique_ptr<Contents> contents;
  const std::unique_ptr<Relics> relics;
  const std::unique_ptr<TrainingCenter> trainingCenter;
  const std::unique_ptr<Costume> costume;
  const std::unique_ptr<Awakening_SwordInfo> awakening_SwordInfo;
  const std::unique_ptr<PVEClass> pVEClass;
  const std::unique_ptr<SlimeEvasion> slimeEvasion;
  const std::unique_ptr<MiniGameWar> miniGameWar;
  const std::unique_ptr<SecretGate> secretGate;
  const std::unique_ptr<MiniGame> miniGame;
  const std::unique_ptr<Event> event_;
  const std::unique_ptr<Event2> event2;
  const std::unique_ptr<Artifact> artifact;
  const std::unique_ptr<Arcana> arcana;
  const std::unique_ptr<HearthmarkQuest> hearthmarkQuest;
  const std::unique_ptr<Potential> potential;
  const std::unique_ptr<Event_ChatList> event_ChatList;
  const std::unique_ptr<Specific_SwordInfo> specific_SwordInfo;
  const std::unique_ptr<Novelties> novelties;
  const std::unique_ptr<ArmorTranscendence> armorTranscendence;
  const std::unique_ptr<ForgottenSanctuary> forgottenSanctuary;
  const std::unique_ptr<CrystalPave> crystalPave;
  const std::unique_ptr<SoldierEquipment> soldierEquipment;
  const std::unique_ptr<GuildBattle> guildBattle;
  const std::unique_ptr<SoldierPromotion> soldierPromotion;
};

// What the hot time pays, by the player's choice.
enum class HotTime_Type { 스피넬, 커버스톤, 비급서, 유물잔해, 영혼석, 에테르 };

// The hub: every feature reaches its own record and every other one through `GameManager::instance`.
class GameManager : public Records {
 public:
  GameManager();
  ~GameManager();

  static GameManager* instance;

  HotTime_Type HotTime_type{};
};
