#include "battle/stage/stage_places.h"

using namespace engine;

namespace {

constexpr int kStagesOfAPlace = 200;

constexpr Color C(uint32_t rgb) { return Color::Hex(rgb); }
constexpr Place kPlaces[]{
    {C(0x4a86dc), C(0xc9ebf7), "hills?86AECB", "hills?8DBF78", "trees?5FA03C,7A5234", "ground?62A548", "clouds?FFFFFF"},
    {C(0x3c64b4), C(0xe8c8b0), "mountains?8090B8,F2F4FA", "hills?6E9A6A", "pines?2F7D48,5A4030,3E9A58", "ground?4F8A46",
     "clouds?FFF4E4"},
    {C(0x3f8fd8), C(0xd6f4ee), "sea?4FA8CC", "sky_islands?7CC66C,9A7A5A", "trees?4FAF62,8A6244", "ground?E2CB8C",
     "clouds?FFFFFF"},
    {C(0xd88a3c), C(0xffe2a0), "dunes?E2A85A,5E9A4A", "hills?DDA050", "dunes?CF8E42,4E8A3E", "ground?E0AE5E",
     "clouds?FFEAC8"},
    {C(0x6f9fd0), C(0xeaf4fa), "mountains?93AAC4,FFFFFF", "hills?D3E2EE", "pines?55808C,5A5060,FFFFFF", "ground?E2EDF6",
     "clouds?FFFFFF"},
    {C(0x33406e), C(0xb58a9a), "mountains?5A5478,C9BAD0", "tower?6E6486,FFD98A", "pines?3A4A5E,3A3044,4A5E70",
     "ground_stone?6E6A84", "clouds?C8B4CC"},
    {C(0x1a1730), C(0x3c3058), "cave_rocks?3A3158", "cave_rocks?4E4272", "cave_rocks?62548A", "ground_stone?5A4E7C",
     "cave_top?2A2344"},
    {C(0x5a1c24), C(0xf08a44), "volcanoes?4A2A34,FF9A3C", "hills?5E3038", "volcanoes?35202A,FFB84A",
     "ground_stone?5A3838", "clouds?A05A50"},
    {C(0x5a7fd8), C(0xf6d8f0), "sky_islands?9AD0A0,A88CB0", "clouds?FFFFFF", "temple?F0E6F6,C9A0D8",
     "ground_bricks?CDB8E0", "clouds?FFFFFF"},
    {C(0x2a7a8c), C(0xb8f0d0), "hills?4A9A8C", "temple?8AB09A,6E8A7A", "trees?2E8A6A,4A5A40", "ground_bricks?7AA48A",
     "clouds?E4FFF4"},
    {C(0x7a3a7c), C(0xffc0a0), "mountains?8A5A90,FFE0EC", "trees?E07AA0,7A4A5A", "trees?F09AB8,6E4450", "ground?A86A86",
     "clouds?FFD8E4"},
    {C(0x10142e), C(0x2a4a6e), "sea?234A72", "tower?2C3A5E,9AE0FF", "cave_rocks?2A3454", "ground_bricks?3C4C74",
     "stars?FFFFFF"},
    {C(0xa8642c), C(0xffe8b0), "hills?C98A4A", "pines?B8722E,6A4630,D08A3A", "trees?E0A03C,6E4A30", "ground?B98A3E",
     "clouds?FFF0D0"},
    {C(0x1c0e34), C(0x7a3aa0), "sky_islands?6A4A9C,3E2C5E", "temple?5E468C,B48AFF", "volcanoes?2E1E4C,C07AFF",
     "ground_stone?4E3A78", "stars?E8D0FF"},
};

// The hero comes by again at another time of the day.
struct Hour {
  Color light;
  const char* lamp;
};
constexpr Hour kHours[]{{{}, "scenery/sun?FFF3D0"},
                        {{1, 0.76f, 0.68f, 1}, "scenery/sun?FFB070"},
                        {{0.44f, 0.48f, 0.72f, 1}, "scenery/moon?F4F0DC"}};

}  // namespace

SceneryLook PlaceOfStage(int stage) {
  const int section = std::max(stage, 0) / kStagesOfAPlace;
  const Place& place = kPlaces[static_cast<size_t>(section) % std::size(kPlaces)];
  const Hour& hour = kHours[static_cast<size_t>(section) / std::size(kPlaces) % std::size(kHours)];
  return SceneryOf(place, hour.light, hour.lamp);
}
