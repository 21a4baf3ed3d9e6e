#pragma once
#include "growth/mercenaries/mercenary_record.h"
#include "growth/pets/pet_record.h"
#include "modes/challenges/teacher_wisdom_record.h"
#include "modes/mine/mine_record.h"

// The state that many features share: one base for each, which stands in that feature's folder.
class Contents : public MercenaryRecord,  //
                 public MineRecord,
                 public PetRecord,
                 public TeacherWisdomRecord {};
