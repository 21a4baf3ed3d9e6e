#include "shell/game_manager.h"

#include "battle/stage.h"
#include "events/event.h"
#include "events/event2.h"
#include "events/event_chat_list.h"
#include "events/mini_game.h"
#include "events/mini_game_war.h"
#include "events/secret_gate.h"
#include "events/slime_evasion.h"
#include "growth/arcana/arcana.h"
#include "growth/arcana/artifact.h"
#include "growth/armour/armor_transcendence.h"
#include "growth/manuals/awakening_sword_info.h"
#include "growth/manuals/specific_sword_info.h"
#include "growth/mercenaries/soldier_equipment.h"
#include "growth/mercenaries/soldier_promotion.h"
#include "growth/relics/novelties.h"
#include "growth/relics/relics.h"
#include "growth/weapon/specificity.h"
#include "growth/weapon/weapon.h"
#include "guild/guild_battle.h"
#include "modes/challenges/challenge_stage.h"
#include "modes/challenges/pve_class.h"
#include "modes/framework/forgotten_sanctuary.h"
#include "modes/framework/training_center.h"
#include "modes/mine/contents.h"
#include "modes/mine/crystal_pave.h"
#include "player/calculate_manager.h"
#include "player/player_info.h"
#include "player/player_stat.h"
#include "player/potential.h"
#include "progress/hearthmark_quest.h"
#include "progress/mission.h"
#include "progress/quest.h"
#include "shell/local_data.h"
#include "store/costume.h"
#include "store/store.h"

Records::Records()
    : calculateManager(std::make_unique<CalculateManager>()),
      localData(std::make_unique<LocalData>()),
      playerInfo(std::make_unique<PlayerInfo>()),
      playerStat(std::make_unique<PlayerStat>()),
      specificity(std::make_unique<Specificity>()),
      mission(std::make_unique<Mission>()),
      quest(std::make_unique<Quest>()),
      stage(std::make_unique<Stage>()),
      challengeStage(std::make_unique<ChallengeStage>()),
      weapon(std::make_unique<Weapon>()),
      store(std::make_unique<Store>()),
      contents(std::make_unique<Contents>()),
      relics(std::make_unique<Relics>()),
      trainingCenter(std::make_unique<TrainingCenter>()),
      costume(std::make_unique<Costume>()),
      awakening_SwordInfo(std::make_unique<Awakening_SwordInfo>()),
      pVEClass(std::make_unique<PVEClass>()),
      slimeEvasion(std::make_unique<SlimeEvasion>()),
      miniGameWar(std::make_unique<MiniGameWar>()),
      secretGate(std::make_unique<SecretGate>()),
      miniGame(std::make_unique<MiniGame>()),
      event_(std::make_unique<Event>()),
      event2(std::make_unique<Event2>()),
      artifact(std::make_unique<Artifact>()),
      arcana(std::make_unique<Arcana>()),
      hearthmarkQuest(std::make_unique<HearthmarkQuest>()),
      potential(std::make_unique<Potential>()),
      event_ChatList(std::make_unique<Event_ChatList>()),
      specific_SwordInfo(std::make_unique<Specific_SwordInfo>()),
      novelties(std::make_unique<Novelties>()),
      armorTranscendence(std::make_unique<ArmorTranscendence>()),
      forgottenSanctuary(std::make_unique<ForgottenSanctuary>()),
      crystalPave(std::make_unique<CrystalPave>()),
      soldierEquipment(std::make_unique<SoldierEquipment>()),
      guildBattle(std::make_unique<GuildBattle>()),
      soldierPromotion(std::make_unique<SoldierPromotion>()) {}
Records::~Records() = default;
