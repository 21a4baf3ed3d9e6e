#pragma once
#include "battle/hero/rig.h"

class MonsterBody;

// A scene in which many strike at the same moment, each at an enemy of his own. A single picture is taken right after a
// blow; `--frames 12 --every 0.05` shows the movement.
struct Striker {
  std::string name;  // shown below him, if any
  std::function<void(Rigmar_SpriteList& rig)> dress;
  std::function<RigPose(int strike, float share)> pose;
  // Makes ready, at his place, what is seen when the blow lands.
  std::function<std::function<void(int strike, MonsterBody& enemy)>(engine::Object& place)> hit;
};
void BuildSheetLand(engine::Object& scene);                           // seen from so far away that many have room
engine::Vec2 PlaceOnSheet(int cell, int columns, engine::Vec2 size);  // from the first, at the top left
engine::Object& StandAt(engine::Object& stage, engine::Vec2 place, int order = 0);
void BuildStrikeSheet(engine::Object& scene, std::vector<Striker> strikers);

// Figures that act together. `cast` puts them on the stage, and says what they do: each act comes so many seconds after
// the one before, over and over.
struct Act {
  double after;
  std::function<void()> act;
};
void Perform(engine::Object& scene, std::vector<Act> (*cast)(engine::Object& stage));
