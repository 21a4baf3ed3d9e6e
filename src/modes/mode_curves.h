#pragma once
#include "server/charts/curves.h"

// The opponents of the content modes. Each mode has a line of points that says at which stage a player should reach a
// floor; its boss then takes most of the run's minute.
namespace curves {

// The stage at which a player should reach a floor (counted from 0) of a content mode. They come to their ends one
// after the other, so that something ends or opens every other week.
inline constexpr Point kCaveStages[] = {{0, 5},     {100, 150},  {250, 300},  {400, 550},
                                        {600, 855}, {800, 1130}, {3000, 7525}};
inline constexpr Point kUnknownMenStages[] = {{0, 40}, {1, 55}, {9, 400}, {29, 1130}, {99, 5205}};
inline constexpr Point kMineStages[] = {{0, 430}, {26, 480}, {51, 610}, {101, 1130}, {500, 3000}, {2000, 7420}};
// From floor 50 on each five floors wait for a job, the first of them for the last stat attack. Were they easier by
// then, a dozen jobs would come at once.
inline constexpr Point kAltarStages[] = {{0, 60},    {10, 500},   {20, 675},  {30, 910},
                                         {50, 2260}, {490, 8560}, {499, 9330}};
inline constexpr Point kSchoolStages[] = {{0, 300}, {10, 550}, {25, 735}, {45, 910}, {500, 3800}};
inline constexpr Point kSkylandStages[] = {{0, 1600}, {199, 5685}};  // or the last quests wait for it
inline constexpr Point kForestStages[] = {{0, 2900}, {149, 6295}};
// No more than two weeks apart. The first floors' lasting attack is great beside a job's, so they come the slowest.
inline constexpr Point kTeacherStages[] = {{0, 610}, {2, 855}, {3, 1305}, {9, 2700}, {15, 4250}, {59, 7605}};

inline constexpr double kHits = 40;    // mean hits that fell a mode's boss
inline constexpr double kBlow = 0.03;  // the share of the hero's health that a blow takes

// Rows of `count` floors, made by `make(floor from 0, the stage at which it is reached)`.
template <typename Make>
auto Floors(int count, std::span<const Point> stages, Make make) {
  std::vector<decltype(make(0, 0.0))> rows;
  rows.reserve(count);
  for (int floor = 0; floor < count; ++floor) rows.push_back(make(floor, OnLines(stages, floor)));
  return rows;
}

}  // namespace curves
