#pragma once
#include "server/tables/codec.h"

// The marble board: a loop of 30 cells.
struct Event_RaduMarble {
  enum class MarbleMethod { 출발점, 앞으로1칸, 앞으로2칸, 뒤로1칸, 스피넬, 영혼석, 바친제물, 찢어진비급서, 용병의징표 };

  int MarbleCount = 0;    // the cell on which the hero stands
  int FinishesCount = 0;  // laps
  std::array<MarbleMethod, 30> 칸별메서드정보{};
  STORED_MEMBERS(Event_RaduMarble, MarbleCount, FinishesCount, 칸별메서드정보)
};

struct MarbleBoard : Event_RaduMarble {
  engine::Property<int> Event_Dice_Count;
};
