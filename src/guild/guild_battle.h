#pragma once
#include "engine/base/property.h"
#include "engine/objects/time.h"

struct GuildDatas;

// The guild battle: the player's entry, and the line-ups that he has set.
class GuildBattle {
 public:
  static constexpr int MAX_GUILD_MEMBERS = 20;
  // Players' ids, which stay when they are renamed. Empty for an empty place; a nickname for a computer member, and in
  // line-ups from before.
  using LineUp = std::array<std::string, MAX_GUILD_MEMBERS>;

  LineUp AttackSettingNames;
  LineUp DefenseSettingNames;
  engine::Property<bool> CanEntry;
  engine::ServerTime InitTime;

  // Only whole loads are kept; see battle/battle_data.h.
  std::shared_ptr<const GuildDatas> MyGuildDatas, OtherGuildDatas;
  std::shared_ptr<const GuildDatas> challengers;  // who went into the fight, whoever comes or goes meanwhile
  int BattleBonusScore = 0;                       // for the opponent who was challenged
};
