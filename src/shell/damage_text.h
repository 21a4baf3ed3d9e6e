#pragma once
#include "prelude.h"

constexpr int kDamageTextGroup = 3;  // of the objects, so that the camera can leave them out

// The kinds of floating numbers. Each has its own pool and its own look.
enum class Dmage_Type {
  기본데미지,
  치명타데미지,
  Miss,
  Hill,
  보너스데미지,
  숙련된보너스데미지,
  마법데미지,
  숙련된치명타데미지,
  마법치명타데미지,
  강화마법데미지,
  강력한물리데미지,
  강력한마법데미지,
  각성된치명타데미지,
  숙련된마법치명타데미지,
  PVE_Blue,
  PVE_Red,
  현재HP데미지,
  최대HP데미지,
};
