#pragma once
#include "battle/hero/player_rows.h"
#include "growth/manuals/awakening_sword_info.h"

// One side of a duel: the player himself, a copy of another player, or a generated opponent.
struct Duellist {
  using Arts = std::array<Awakening_SwordInfo::Awakening_Sword, 4>;

  // What his combat power is made of. Sums of another player's numbers fit in.
  struct Levels {
    int64_t 검술레벨 = 0, 무기레벨 = 0;
    std::array<int64_t, 4> 각성레벨{};  // weapon, soul, transcendence and, for the player alone, immortality
    std::array<int64_t, 6> 용병레벨{};  // of the last six
    int64_t 용병초월총레벨 = 0;
    int64_t 펫zu레벨 = 0, 펫모리레벨 = 0;
    int64_t 능력치공격력레벨 = 0, 영혼공격력레벨 = 0, 최종영혼공격력레벨 = 0, 비급특성레벨 = 0;

    BigInteger 전투력() const;
  };

  std::string nickname = "AI";
  int score = 0;
  Levels levels;
  Arts arts{};
  PlayerLook look;

  static Duellist Own();
  static Duellist Generated();
  static Duellist CopyOf(const PlayerRows& rows);  // without what his ranking row tells
  static std::vector<TableName> TablesToCopy();
};

// The arts of a ranking row's "ExtraInfo". Another player wrote it, so what no loadout could hold is an empty slot.
Duellist::Arts Set_Awakening_Info(std::string_view text);
