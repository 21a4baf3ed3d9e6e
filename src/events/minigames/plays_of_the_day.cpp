#include "events/minigames/plays_of_the_day.h"

#include "server/data_manager.h"

int PlaysOfTheDay::Today() const { return DataManager::Now() < day_ends ? count : 0; }

void PlaysOfTheDay::Add() {
  count = Today() + 1;
  day_ends = DataManager::Get_Init_12AM_ServerTime();
}
