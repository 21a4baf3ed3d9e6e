#pragma once
#include "battle/field.h"
#include "battle/monsters/monster.h"
#include "engine/objects/world.h"

// A scene's spawner: it puts the next unit into the fight, which all attacks of the hero then go to.
class CreateMonster : public engine::Component {
 public:
  engine::Ref<Monster> CurrentMonster;  // none while the hero runs
  engine::Vec2 SpawnPoint = kMonsterPlace;

  virtual void CreateUnit() = 0;
  virtual bool DisplayCheck() { return true; }  // whether a unit may come now

  // The current monster of the scene; none without a spawner, too.
  static Monster* Current() {
    const CreateMonster* spawner = engine::World::Get().Find<CreateMonster>();
    return spawner ? spawner->CurrentMonster.Get() : nullptr;
  }

 protected:
  template <typename T>
  T& Create() {
    return object().NewChild<T>({}, [&](engine::Object& monster, T&) { monster.position = SpawnPoint; });
  }
};
