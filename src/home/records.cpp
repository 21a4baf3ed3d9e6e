#include "battle/stage/stage.h"
#include "events/event.h"
#include "events/event2.h"
#include "events/event_chat_list.h"
#include "events/minigames/mini_game.h"
#include "events/minigames/mini_game_war.h"
#include "events/minigames/secret_gate.h"
#include "events/minigames/slime_evasion.h"
#include "growth/arcana/arcana.h"
#include "growth/arcana/artifact.h"
#include "growth/armour/armor_transcendence.h"
#include "growth/manuals/awakening_sword_info.h"
#include "growth/manuals/specific_sword_info.h"
#include "growth/mercenaries/soldier_equipment.h"
#include "growth/mercenaries/soldier_promotion.h"
#include "growth/relics/novelties/novelties.h"
#include "growth/relics/relics.h"
#include "growth/weapon/specificity.h"
#include "growth/weapon/weapon.h"
#include "guild/guild_battle.h"
#include "modes/arena/pve_class.h"
#include "modes/challenges/challenge_stage.h"
#include "modes/dungeons/sanctuary/forgotten_sanctuary.h"
#include "modes/dungeons/training/training_center.h"
#include "modes/mine/crystal_pave.h"
#include "player/contents.h"
#include "player/player_info.h"
#include "player/potential.h"
#include "player/stats/calculate_manager.h"
#include "player/stats/player_stat.h"
#include "progress/hearthmark_quest.h"
#include "progress/mission.h"
#include "progress/quest.h"
#include "server/dates.h"
#include "shell/game_manager.h"
#include "shell/local_data.h"
#include "store/costume.h"
#include "store/store.h"

template <typename T>
T* Records::Make() {
  auto record = std::make_shared<T>();
  made_.push_back(record);
  return record.get();
}

Records::Records() = default;
Records::~Records() {
  while (!made_.empty()) made_.pop_back();  // the last first
}

template <typename Part>
Part& Records::Of() const {
  if constexpr (std::is_base_of_v<Part, Contents>) {
    return *contents;
  } else if constexpr (std::is_base_of_v<Part, Relics>) {
    return *relics;
  } else if constexpr (std::is_base_of_v<Part, Store>) {
    return *store;
  } else {
    return *miniGame;
  }
}

// In Contents
template AbilityState& Records::Of() const;
template ArmourState& Records::Of() const;
template Attendance& Records::Of() const;
template ChatNotices& Records::Of() const;
template GuildState& Records::Of() const;
template JobSkillState& Records::Of() const;
template MercenaryState& Records::Of() const;
template MineState& Records::Of() const;
template ModeVisits& Records::Of() const;
template PetState& Records::Of() const;
template RaidState& Records::Of() const;
template RankingRewards& Records::Of() const;
template StatueState& Records::Of() const;
template TeacherWisdomState& Records::Of() const;
template WisdomCaveState& Records::Of() const;
// In Relics
template RuneState& Records::Of() const;
template SmelteryState& Records::Of() const;
// In Store
template DailyItem& Records::Of() const;
template LetterCollection& Records::Of() const;
template Mileage_Store& Records::Of() const;
template Mysterious_Item_Class& Records::Of() const;
template Passes& Records::Of() const;
template PurchaseLimit_Store& Records::Of() const;
template Weekend_Store& Records::Of() const;
// In MiniGame
template Bingo& Records::Of() const;
template CandyBasket& Records::Of() const;
template CookieHouse& Records::Of() const;
template EventMissions& Records::Of() const;
template MarbleBoard& Records::Of() const;
template MissionAdventure& Records::Of() const;
template PlayTimeRewards& Records::Of() const;
template RelicExcavation& Records::Of() const;
