#include "store/costume_pictures.h"

#include <gtest/gtest.h>

namespace {

TEST(CostumePictures, EveryPartHasItsOwnLook) {
  const Costume costume;
  const std::pair<Costume_Parts_Type, size_t> parts[]{
      {Costume_Parts_Type::머리, costume.Costume_Item_Hairs.size()},
      {Costume_Parts_Type::얼굴, costume.Costume_Item_Eyes.size()},
      {Costume_Parts_Type::상의, costume.Costume_Item_Top.size()},
      {Costume_Parts_Type::하의, costume.Costume_Item_Bottom.size()},
      {Costume_Parts_Type::무기, costume.Costume_Item_Weapons.size()},
      {Costume_Parts_Type::채팅창, costume.Costume_Item_ChatWindow.size()}};
  for (const auto& [part, count] : parts) {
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
