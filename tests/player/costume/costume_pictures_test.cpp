#include "player/costume/costume_pictures.h"

#include <gtest/gtest.h>

namespace {

TEST(CostumePictures, EveryPartHasItsOwnLook) {
  const Costume costume;
  for (size_t type = 0; type < costume.parts.size(); ++type) {
    const auto part = static_cast<Costume_Parts_Type>(type);
    const size_t count = costume.parts[type].items.size();
    std::set<std::string> looks;
    for (int number = 0; number < static_cast<int>(count); ++number) {
      const engine::Picture picture = CostumePicture(part, number);
      EXPECT_TRUE(picture.Exists()) << picture.Name();
      looks.insert(picture.Name());
      EXPECT_TRUE(HairBackPicture(number).Exists() && SleevePicture(number).Exists());
    }
    EXPECT_EQ(looks.size(), count);
  }
}

}  // namespace
