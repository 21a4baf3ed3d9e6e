#pragma once
#include "battle/monsters/monster_pictures.h"
#include "battle/scenery.h"

// What a mode is known by: on its tile, in its popups and in its scene.
struct ModeLook {
  Place place;
  const char* picture;             // its opponent
  engine::Color color;             // a bright one
  const char* creature = nullptr;  // of the main stage, who is its opponent in place of a picture: "kraken"

  MonsterLook Body() const { return creature ? LookOfCreature(creature) : LookOfPicture(picture); }
  engine::Picture Opponent() const { return creature ? LookOfCreature(creature).picture : engine::Picture(picture); }
};
