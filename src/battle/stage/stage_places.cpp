#include "battle/stage/stage_places.h"

using namespace engine;

namespace {

constexpr Color Hex(uint32_t rgb) { return Color::Hex(rgb); }
constexpr Place kPlaces[]{
    {Hex(0x4a86dc), Hex(0xc9ebf7), "hills?86AECB", "hills?8DBF78", "trees?5FA03C,7A5234", "ground?62A548",
     "clouds?FFFFFF"},
    {Hex(0x3c64b4), Hex(0xe8c8b0), "mountains?8090B8,F2F4FA", "hills?6E9A6A", "pines?2F7D48,5A4030,3E9A58",
     "ground?4F8A46", "clouds?FFF4E4"},
    {Hex(0x3f8fd8), Hex(0xd6f4ee), "sea?4FA8CC", "sky_islands?7CC66C,9A7A5A", "trees?4FAF62,8A6244", "ground?E2CB8C",
     "clouds?FFFFFF"},
    {Hex(0xd88a3c), Hex(0xffe2a0), "dunes?E2A85A,5E9A4A", "hills?DDA050", "dunes?CF8E42,4E8A3E", "ground?E0AE5E",
     "clouds?FFEAC8"},
    {Hex(0x6f9fd0), Hex(0xeaf4fa), "mountains?93AAC4,FFFFFF", "hills?D3E2EE", "pines?55808C,5A5060,FFFFFF",
     "ground?E2EDF6", "clouds?FFFFFF"},
    {Hex(0x3b4a7d), Hex(0xcd9daf), "mountains?676089,C9BAD0", "tower?7D7298,FFD98A", "pines?43556B,43384E,556B80",
     "ground_stone?7D7996", "clouds?C8B4CC"},
    {Hex(0x302c51), Hex(0x63518d), "cave_rocks?60528D", "cave_rocks?7E6CB4", "cave_rocks?9C87D8", "ground_stone?907EC3",
     "cave_top?483E6F"},
    {Hex(0x722630), Hex(0xffac57), "volcanoes?5E3743,FF9A3C", "hills?773F48", "volcanoes?452B37,FFB84A",
     "ground_stone?724848", "clouds?A05A50"},
    {Hex(0x5a7fd8), Hex(0xf6d8f0), "sky_islands?9AD0A0,A88CB0", "clouds?FFFFFF", "temple?F0E6F6,C9A0D8",
     "ground_bricks?CDB8E0", "clouds?FFFFFF"},
    {Hex(0x2a7a8c), Hex(0xb8f0d0), "hills?4A9A8C", "temple?8AB09A,6E8A7A", "trees?2E8A6A,4A5A40",
     "ground_bricks?7AA48A", "clouds?E4FFF4"},
    {Hex(0x7a3a7c), Hex(0xffc0a0), "mountains?8A5A90,FFE0EC", "trees?E07AA0,7A4A5A", "trees?F09AB8,6E4450",
     "ground?A86A86", "clouds?FFD8E4"},
    {Hex(0x1e2348), Hex(0x426fa1), "sea?386FA7", "tower?45588B,9AE0FF", "cave_rocks?42507D", "ground_bricks?5B72AA",
     "stars?FFFFFF"},
    {Hex(0xa8642c), Hex(0xffe8b0), "hills?C98A4A", "pines?B8722E,6A4630,D08A3A", "trees?E0A03C,6E4A30", "ground?B98A3E",
     "clouds?FFF0D0"},
    {Hex(0x2a1849), Hex(0xa451d5), "sky_islands?8F66D0,563F80", "temple?8060BB,B48AFF", "volcanoes?412C68,C07AFF",
     "ground_stone?6B51A1", "stars?E8D0FF"},
};

// What he comes by in each.
constexpr std::array<const char*, 3> kLandmarks[]{
    {"windmill?F4E4C8,D8603C", "cottage?F8ECD4,C85A44", "balloon?E0483C,FFD65A"},
    {"stones?9A98A4,8AF0FF", "cottage?A87850,4A6A4A", "mushrooms?C8603C,FFF0D8"},
    {"lighthouse?E0483C,4A5A8A", "wreck?9A6A44,F4ECDC", "ruin?E4DCC8,5AAE6A"},
    {"pyramid?E8B45A,FFE08A", "tent?F4ECDC,D8603C", "bones?F4E8D0,5A4A50"},
    {"igloo?F0F8FF,A8C8E4", "cottage?9A7050,F4FAFF", "stones?A8C4DC,E0FCFF"},
    {"castle?8A809C,5A3A6A", "statue?9A94AC,6A6284", "ruin?8E86A4,5A6A5A"},
    {"crystals?7A5AE0,C0A8FF", "mushrooms?5A8AE8,C8F4FF", "bones?D8D0E8,8AF0FF"},
    {"bones?E8D4C0,FF7A3C", "castle?6A4648,3A2228", "crystals?E0502C,FFB06A"},
    {"balloon?8A6AE0,FFE4F4", "ruin?F4ECFA,9AD0A0", "statue?F4ECFA,E0B84A"},
    {"statue?8AB09A,D8B45A", "gate?C85A3C,3A5A4A", "ruin?A8C4AC,3E9A6A"},
    {"gate?D8483C,4A3A44", "cottage?FBEFE4,8A4A6A", "balloon?F08AB0,FFF4E0"},
    {"lighthouse?5A7AC8,2A3460", "wreck?4A5478,A8C4E8", "crystals?3A7AC8,9AE0FF"},
    {"windmill?F0DCB8,9A4A2C", "mushrooms?C8502C,FFE8C0", "cottage?E8D0A4,9A4A2C"},
    {"crystals?9A4AE0,E0A8FF", "gate?7A4AC8,2E1E4C", "stones?7A68A8,E0A8FF"},
};
static_assert(std::size(kLandmarks) == std::size(kPlaces));

// The hero comes by again at another time of the day.
struct Hour {
  Color light;
  const char* lamp;
};
constexpr Hour kHours[]{{{}, "scenery/sun?FFF3D0"},
                        {{1, 0.76f, 0.68f, 1}, "scenery/sun?FFB070"},
                        {{0.58f, 0.62f, 0.88f, 1}, "scenery/moon?F4F0DC"}};

}  // namespace

SceneryLook PlaceOfStage(int stage) {
  const int section = std::max(stage, 0) / kStagesOfAPlace;
  const size_t place = static_cast<size_t>(section) % std::size(kPlaces);
  const Hour& hour = kHours[static_cast<size_t>(section) / std::size(kPlaces) % std::size(kHours)];
  const bool is_dark = !std::string_view(kPlaces[place].above).starts_with("clouds");  // whatever the hour
  SceneryLook look = SceneryOf(kPlaces[place], is_dark ? Lerp({}, hour.light, 0.35f) : hour.light, hour.lamp);
  for (const std::string landmark : kLandmarks[place]) look.landmarks.emplace_back("landmarks/" + landmark);
  look.has_days = true;
  return look;
}
