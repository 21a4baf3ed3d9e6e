#include "battle/hero/technique_sounds.h"

#include <gtest/gtest.h>

#include "engine/sound/audio.h"

namespace {

TEST(Strokes, EachTierSoundsLikeItsBaseTechnique) {
  using enum Swordsmanship;
  for (const auto& [technique, sound] : {std::pair{기본공격, "Basic attack"},
                                         {더블어택, "Double Attack"},
                                         {버서크피어스, "Berserk Pierce"},
                                         {각성된더블어택, "Double Attack"},
                                         {초월된버서크피어스, "Berserk Pierce"},
                                         {불멸의트리플스탭, "Triple Stab"}}) {
    PlayStroke(technique);
    EXPECT_EQ(engine::Audio::Get().LastSound(), sound);
  }
}

}  // namespace
