#include "battle/stage/stage.h"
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
#include "modes/dungeons/forgotten_sanctuary.h"
#include "modes/dungeons/training_center.h"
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
