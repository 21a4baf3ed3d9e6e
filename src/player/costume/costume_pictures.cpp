#include "player/costume/costume_pictures.h"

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
constexpr const char* kWeaponColors[]{"DCE6F5,F2C14E", "F2D080,8A4A1E", "9AD8F4,2E5AA0", "E0404A,7A1E2A",
                                      "B0F0B8,2E7A4A", "C8A0F4,4A2A8A", "4A5068,C8CCD8", "F8F8FF,D85A8A",
                                      "FFC800,3A2A2A", "7AF0E0,1E5A6A", "FF7AA8,5A1E4A", "E8E070,5A6A1E",
                                      "A8B0C8,6A2A2A", "6A8AFF,F0D070", "2A2438,FF5A4A"};
constexpr const char* kWindowColors[]{"F4F4FF,C4CEF5", "FFE0EC,E88AB0"};

const Wardrobe& Of(Costume_Parts_Type part) {
  static constexpr Wardrobe kWardrobes[]{{"hair_", 8, kHairColors},    {"eyes_", 6, kEyeColors},
                                         {"top_", 6, kTopColors},      {"leg_", 3, kBottomColors},
                                         {"sword_", 6, kWeaponColors}, {"bubble_", 2, kWindowColors}};
  return kWardrobes[std::to_underlying(part)];
}

// The parts of events and packages have drawings of their own, and the colours of their outfits.
const std::map<int, const char*>& SpecialsOf(Costume_Parts_Type part) {
  static const std::map<int, const char*> kSpecials[]{
      {{18, "F4F0E0"},
       {19, "F0C040"},
       {20, "E88AB0"},
       {23, "8B5A2B"},
       {26, "2E2A3A"},
       {34, "C8502E"},
       {35, "2E2A3A"},
       {36, "D8DCE8"}},
      {{21, "6A3AB0"}, {22, "B03A6A"}, {23, "2E6AC8"}, {24, "3A2A4A"}, {30, "1E8A9A"}, {31, "3E8A4A"}},
      {{27, "F4F0FF,FFD75A"},
       {28, "9AD8A0,FFE0EC"},
       {30, "FFD23C,5AC8FF"},
       {32, "5A7A48,C8B880"},
       {38, "3EC0D8,FFFFFF"},
       {39, "D8303C,FFFFFF"}},
      {{21, "F4F0FF,3A2A5A"},
       {22, "FFC8DC,9AD8A0"},
       {24, "3E8AE8,E8405A"},
       {26, "5A7A48,2A2A34"},
       {32, "FF8A4A,F2D080"},
       {33, "D8303C,2A2A34"}},
      {{48, ""}, {49, ""}, {65, ""}, {75, ""}, {76, ""}, {77, ""}},
      {}};
  return kSpecials[std::to_underlying(part)];
}

engine::Picture Colored(std::string drawing, Costume_Parts_Type part, int number) {
  const Wardrobe& wardrobe = Of(part);
  std::string_view colors;
  if (SpecialsOf(part).contains(number)) {
    colors = SpecialsOf(part).at(number);
  } else {
    const auto shift = static_cast<size_t>(number / wardrobe.drawings + number % wardrobe.drawings);
    colors = wardrobe.colors[shift % wardrobe.colors.size()];
  }
  if (!colors.empty()) drawing.append("?").append(colors);
  return engine::Picture(drawing);
}

std::string Drawing(std::string_view name, int number) { return "hero/" + std::string(name) + std::to_string(number); }

}  // namespace

engine::Picture CostumePicture(Costume_Parts_Type part, int number) {
  const Wardrobe& wardrobe = Of(part);
  number = std::max(number, 0);
  const std::string name(wardrobe.drawing);
  if (SpecialsOf(part).contains(number)) return Colored(Drawing("special/" + name, number), part, number);
  return Colored(Drawing(name, number % wardrobe.drawings + 1), part, number);
}

engine::Picture HairBackPicture(int number) {
  const Wardrobe& hair = Of(Costume_Parts_Type::머리);
  number = std::max(number, 0);
  return Colored(Drawing(hair.drawing, number % hair.drawings + 1) + "_back", Costume_Parts_Type::머리, number);
}

bool HasHat(int hair) { return SpecialsOf(Costume_Parts_Type::머리).contains(hair); }

engine::Picture SleevePicture(int number) {
  constexpr std::array kSleeves{1, 2, 3, 1, 1, 3};  // by the kind of top
  const Wardrobe& top = Of(Costume_Parts_Type::상의);
  number = std::max(number, 0);
  return Colored(Drawing("sleeve_", kSleeves[static_cast<size_t>(number % top.drawings)]), Costume_Parts_Type::상의,
                 number);
}
