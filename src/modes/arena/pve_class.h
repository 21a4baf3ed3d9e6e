#pragma once
#include "engine/objects/time.h"
#include "growth/manuals/awakening_sword_info.h"
#include "modes/arena/duellist.h"
#include "shell/game_manager.h"

// The arena.
class PVEClass {
 public:
  using Awakening_Sword = Awakening_SwordInfo::Awakening_Sword;

  int PVE_Max_Enter_Count = 5;
  std::array<Awakening_Sword, 4> Option;  // the secret arts for the arena
  engine::Property<int> Rank_Point;
  std::string ExtraInfo;         // as last loaded
  engine::ServerTime Init_Time;  // from then on the tickets are refilled
  engine::Property<int> Enter_Ticket;
  Duellist opponent;        // of the next duel, or of the running one
  bool Is_Matched = false;  // he was found and not yet fought

  // An index outside the slots means the last one.
  const Awakening_Sword& Get_Awakening_Sword(size_t index) const { return Option[std::min(index, Option.size() - 1)]; }
  void Set_Awakening_Sword(size_t index, Awakening_Sword art) { Option[std::min(index, Option.size() - 1)] = art; }
  // Kind and level of each art, as opponents read them: "3|12|0|0|7|4|0|0".
  std::string Get_MyAwakening_Info() const;
};

inline PVEClass& Arena() { return Game().Of<PVEClass>(); }
