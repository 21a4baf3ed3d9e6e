#pragma once
#include "growth/mercenaries/soldier_type.h"
#include "prelude.h"

// The line-up of the mercenaries' training school. What is refused says why.
bool JoinSchoolTeam(SoldierType soldier);  // into the first empty slot
void LeaveSchoolTeam(size_t slot);
bool EnterTrainingSchool();

// A boss's pattern, by his row's `Type`, and its value: hits, seconds between, or percent.
enum class SchoolPattern { 보호막, 무적, 공격속도 };
float 용병훈련소몬스터_Type_Info(SchoolPattern pattern, int floor);
SchoolPattern SchoolPatternOf(int floor);
