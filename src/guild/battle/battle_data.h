#pragma once
#include "battle/hero/player_look.h"
#include "growth/arcana/arcana.h"
#include "guild/guild_battle.h"
#include "guild/membership/own_guild.h"
#include "player/techniques.h"

// A guild's members by what their own tables say of them: for the battle, and for the lobby and the member list.

enum class AttackType { Physics, Magic };

struct GuildMemberData {
  bool IsComputer() const { return Indate.empty(); }
  int64_t GetBattlePower() const;
  // How a line-up names him.
  const std::string& PlaceName() const { return IsComputer() ? NickName : Indate; }
  bool IsNamed(const std::string& place) const { return !place.empty() && (place == Indate || place == NickName); }

  std::string NickName, Indate;
  int Level = 0;
  ::AttackType AttackType = ::AttackType::Physics;
  Property_Type PropertyType = Property_Type::불;
  아르카나::카드등급 ArcanaGrade = 아르카나::카드등급::레어;
  PlayerLook CostumeData = {};
  int WeaponLevel = 0, JobLevel = 0, AwakeningSwordScore = 0, SoldierLevels = 0, PetLevels = 0;
  std::optional<engine::ServerTime> last_login = {};
};

struct GuildDatas {
  const GuildMemberData* OfPlayer(const std::string& player) const;  // none for a stranger
  // Not in one of computers alone, nor in one that was set in another guild.
  bool HasMemberIn(const GuildBattle::LineUp& names) const;
  // The computer member of a place, who has a fifth of the real members' average.
  GuildMemberData GetAiData(int index) const;
  void AddAiDatas();  // up to twenty
  // Twenty fighters. A computer member stands where the line-up names nobody of the guild, or somebody a second time.
  std::vector<GuildMemberData> GetSortedGuildMemberDatas(const GuildBattle::LineUp& names) const;
  GuildDatas GetAiDatas() const;  // the computer guild, made to the measure of this one

  std::string GuildName, GuildIndate;
  std::vector<GuildMemberData> GuildMemberDatas = {};
  GuildBattle::LineUp DefSettings = {};  // its master's
};
using LoadedMembers = std::shared_ptr<const GuildDatas>;

// Both load anew and keep the whole in the record `GuildBattle`; `then` gets none after a failure.
void SetMyGuildMemberDatas(std::function<void(LoadedMembers)> then);
void SetOtherGuildMemberDatas(const std::string& guild, std::function<void(LoadedMembers)> then);

Property_Type SwordsmanshipToPropertyType(int technique);
