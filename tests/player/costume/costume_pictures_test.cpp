#include "player/costume/costume_pictures.h"

#include <gtest/gtest.h>

#include <regex>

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

TEST(CostumePictures, SwordsAreToldApartByTheirShape) {
  std::map<std::string, int> shapes;
  for (int number = 0; number < std::ssize(Costume().Of(Costume_Parts_Type::무기).items); ++number) {
    const std::string name = CostumePicture(Costume_Parts_Type::무기, number).Name();
    const std::string shape = std::regex_replace(name, std::regex(R"(\?[^@]*)"), "");
    const auto [other, is_new] = shapes.emplace(shape, number);
    EXPECT_TRUE(is_new) << number << " differs from " << other->second << " only in colour";
  }
}

}  // namespace
