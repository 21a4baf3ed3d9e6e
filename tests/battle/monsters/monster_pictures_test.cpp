#include "battle/monsters/monster_pictures.h"

#include <gtest/gtest.h>

namespace {

TEST(MonsterPictures, EveryKindHasItsOwnLook) {
  std::vector<MonsterLook> all;
  for (const bool boss : {false, true}) {
    for (int kind = 0; kind < kMonsterKinds; ++kind) {
      const MonsterLook look = LookOfMonster(kind, boss);
      EXPECT_TRUE(look.picture.Exists()) << look.picture.Name();
      EXPECT_TRUE(all.empty() || look.picture != all.back().picture) << kind;
      EXPECT_EQ(std::ranges::count(all, look), 0) << kind;
      all.push_back(look);
    }
  }
  EXPECT_THROW(LookOfMonster(kMonsterKinds, false), std::out_of_range);
  EXPECT_THROW(LookOfMonster(-1, true), std::out_of_range);
}

}  // namespace
