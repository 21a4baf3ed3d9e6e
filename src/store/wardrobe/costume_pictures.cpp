#include "store/costume_pictures.h"

namespace {

// A part comes in several drawings, each of them in many colours.
struct Wardrobe {
  std::string_view drawing;
  int drawings;
  std::span<const char* const> colors;
};

constexpr const char* kHairColors[]{"8B5A2B", "F0C040", "2E2A3A", "C8502E", "6A7FD8",
                                    "E88AB0", "D8DCE8", "4E9A6A", "8A4AB0", "F4F0E0"};
constexpr const char* kEyeColors[]{"3A2A4A", "2E6AC8", "3E8A4A", "8A4A2A", "B03A6A", "6A3AB0", "D08A1E", "1E8A9A"};
constexpr const char* kTopColors[]{"C8413C,F2C14E", "3E6AC8,E8F0FF", "3E9A5A,F2E0A0", "6A4AA8,F0B0E0", "2E3048,C8A85A",
                                   "E8E4F0,6A8AD8", "E08A2E,5A3A22", "D85A8A,FFE0EC", "2E8A9A,D0F4F0", "7A2A34,E0C080"};
constexpr const char* kBottomColors[]{"3E4675,5A3A22", "5A4030,2E2A3A", "2E3048,8A2A34", "E0DCE8,6A6A8A",
                                      "6A7A4A,4A3A2A", "8A2A34,E0B04A", "3E8A9A,2E4A5A", "6A4AA8,3A2A5A",
                                      "C8A060,6A4A2A", "2A2A34,C8CCD8", "B85A7A,5A2A3A", "4A6AC8,F2F2F8"};
constexpr const char* kWeaponColors[]{"DCE6F5,F2C14E", "F2D080,8A4A1E", "9AD8F4,2E5AA0", "F49A8A,7A1E2A",
                                      "B0F0B8,2E7A4A", "C8A0F4,4A2A8A", "4A5068,C8CCD8", "F8F8FF,D85A8A",
                                      "FFB04A,3A2A2A", "7AF0E0,1E5A6A", "FF7AA8,5A1E4A", "E8E070,5A6A1E",
                                      "A8B0C8,6A2A2A", "6A8AFF,F0D070", "2A2438,FF5A4A"};

const Wardrobe& Of(Costume_Parts_Type part) {
  static constexpr Wardrobe kWardrobes[]{{"hero/hair_", 8, kHairColors},    {"hero/eyes_", 6, kEyeColors},
                                         {"hero/top_", 6, kTopColors},      {"hero/leg_", 3, kBottomColors},
                                         {"hero/sword_", 6, kWeaponColors}, {"hero/bubble_", 2, {}}};
  return kWardrobes[std::to_underlying(part)];
}

engine::Picture Make(std::string_view drawing, int kind, std::string_view ending, const Wardrobe& colored, int number) {
  std::string name(drawing);
  name += std::to_string(kind + 1);
  name += ending;
  if (!colored.colors.empty()) {
    const auto shift = static_cast<size_t>(number / colored.drawings + number % colored.drawings);
    name += '?';
    name += colored.colors[shift % colored.colors.size()];
  }
  return engine::Picture(name);
}

}  // namespace

engine::Picture CostumePicture(Costume_Parts_Type part, int number) {
  const Wardrobe& wardrobe = Of(part);
  number = std::max(number, 0);
  return Make(wardrobe.drawing, number % wardrobe.drawings, "", wardrobe, number);
}

engine::Picture HairBackPicture(int number) {
  const Wardrobe& hair = Of(Costume_Parts_Type::머리);
  number = std::max(number, 0);
  return Make(hair.drawing, number % hair.drawings, "_back", hair, number);
}

engine::Picture SleevePicture(int number) {
  constexpr std::array kSleeves{0, 1, 2, 0, 0, 2};  // by the kind of top
  const Wardrobe& top = Of(Costume_Parts_Type::상의);
  number = std::max(number, 0);
  return Make("hero/sleeve_", kSleeves[static_cast<size_t>(number % top.drawings)], "", top, number);
}
