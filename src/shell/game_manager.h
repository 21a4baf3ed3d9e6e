#pragma once
#include "engine/base/format.h"
#include "engine/base/geometry.h"
#include "engine/base/signal.h"
#include "engine/base/texts.h"
#include "server/tables/table_list.h"
#include "shell/text_tables.h"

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
class Dates;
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

enum class Reword;
struct _Reword_Item;
namespace engine {
class Picture;
}

// Every record of the player and his device, made anew with their first values in the order in which they stand here.
// They live as long as this does. (Plain pointers, because 36 smart ones cost each file that includes this a second.)
class Records {
  std::vector<std::shared_ptr<void>> made_;
  template <typename T>
  T* Make();  // known only to records.cpp, which includes them all

 public:
  Records();
  ~Records();
  Records(const Records&) = delete;

  // One feature's struct in a record that several share, for a file that includes only that struct:
  // `Game().Of<PetState>().Radu`. records.cpp lists those that can be had.
  template <typename Part>
  Part& Of() const;

  CalculateManager* const calculateManager = Make<CalculateManager>();
  LocalData* const localData = Make<LocalData>();
  Dates* const dates = Make<Dates>();
  PlayerInfo* const playerInfo = Make<PlayerInfo>();
  PlayerStat* const playerStat = Make<PlayerStat>();
  Specificity* const specificity = Make<Specificity>();
  Mission* const mission = Make<Mission>();
  Quest* const quest = Make<Quest>();
  Stage* const stage = Make<Stage>();
  ChallengeStage* const challengeStage = Make<ChallengeStage>();
  Weapon* const weapon = Make<Weapon>();
  Store* const store = Make<Store>();
  Contents* const contents = Make<Contents>();
  Relics* const relics = Make<Relics>();
  TrainingCenter* const trainingCenter = Make<TrainingCenter>();
  Costume* const costume = Make<Costume>();
  Awakening_SwordInfo* const awakening_SwordInfo = Make<Awakening_SwordInfo>();
  PVEClass* const pVEClass = Make<PVEClass>();
  SlimeEvasion* const slimeEvasion = Make<SlimeEvasion>();
  MiniGameWar* const miniGameWar = Make<MiniGameWar>();
  SecretGate* const secretGate = Make<SecretGate>();
  MiniGame* const miniGame = Make<MiniGame>();
  Event* const event_ = Make<Event>();
  Event2* const event2 = Make<Event2>();
  Artifact* const artifact = Make<Artifact>();
  Arcana* const arcana = Make<Arcana>();
  HearthmarkQuest* const hearthmarkQuest = Make<HearthmarkQuest>();
  Potential* const potential = Make<Potential>();
  Event_ChatList* const event_ChatList = Make<Event_ChatList>();
  Specific_SwordInfo* const specific_SwordInfo = Make<Specific_SwordInfo>();
  Novelties* const novelties = Make<Novelties>();
  ArmorTranscendence* const armorTranscendence = Make<ArmorTranscendence>();
  ForgottenSanctuary* const forgottenSanctuary = Make<ForgottenSanctuary>();
  CrystalPave* const crystalPave = Make<CrystalPave>();
  SoldierEquipment* const soldierEquipment = Make<SoldierEquipment>();
  GuildBattle* const guildBattle = Make<GuildBattle>();
  SoldierPromotion* const soldierPromotion = Make<SoldierPromotion>();
};

enum class Dmage_Type;

// What the hot time pays, by the player's choice.
enum class HotTime_Type { 스피넬, 커버스톤, 비급서, 유물잔해, 영혼석, 에테르 };

// The last part of a type's name.
template <typename T>
std::string_view TypeName() {
  std::string_view text = __PRETTY_FUNCTION__;
  text = text.substr(text.find("T = ") + 4);
  text.remove_suffix(1);
  return text.substr(text.rfind(':') + 1);
}

// The hub: every feature reaches its own record and every other one through `Game()`, and finds here
// what the whole game shares.
class GameManager : public Records {
 public:
  GameManager();
  ~GameManager();

  static GameManager* instance;

  HotTime_Type HotTime_type{};

  static std::string Get_InfoPopUp(InfoType kind);
  // The display name of an enumeration's member, from the table "enum_" and the enumeration's name.
  template <typename E>
    requires std::is_enum_v<E>
  static const std::string& EnumToString(E value) {
    return EnumText(TypeName<E>(), engine::EnumName(value));
  }

  // Credits goods to the records that hold them; a negative count spends. Nothing falls below 0. The caller has checked
  // what is spent, and saves afterwards (see Publiclibrary and PaidAction).
  static void Get_Reword(const std::vector<_Reword_Item>& rewordList);
  // Every item that Get_Reword has credited, and those that the power-save screen counts.
  engine::Signal<BigInteger, Reword> Info_Material_재화획득이벤트;
  engine::Signal<BigInteger, Reword> PowersaveMode_Show_UI;
  static engine::Picture Reword_EnumToImg(Reword reword);

  // Fades out, loads the scene, and fades in. Ignored while it is already on the way.
  void InStartFadeAnim(const std::string& scene);
  bool IsChangingScene() const { return isPlaying; }

  // A floating number or text at a place of the world.
  static void CreateDmgText(const BigInteger& damage, engine::Vec2 place, Dmage_Type type);
  static void CreateDmgText(const std::string& message, engine::Vec2 place, Dmage_Type type);

  static std::string SceneMusic(const std::string& scene);

  // Makes the objects that live as long as the world does.
  void Start();

 private:
  static const std::string& EnumText(std::string_view type, std::string_view name);
  bool isPlaying = false;
};

inline GameManager& Game() { return *GameManager::instance; }
