#include "shell/object_pooler.h"

#include "engine/objects/world.h"

using namespace engine;

namespace {

// Stays across scenes, at the world's origin, and holds a ring for each tag.
struct Rings : Component {
  struct Ring {
    std::vector<Object*> things;
    size_t last = 0;
  };
  std::map<std::string, Ring> rings;

  static Rings& Get() {
    World& world = World::Get();
    if (Rings* rings = world.Find<Rings>()) return *rings;
    return world.Kept().NewChild("ObjectPooler").Add<Rings>();
  }

  Object& Next(const std::string& tag) {
    auto found = rings.find(tag);
    if (found == rings.end()) found = rings.emplace(tag, Ring{Make(tag)}).first;
    Ring& ring = found->second;
    ring.last = (ring.last + 1) % ring.things.size();
    return *ring.things[ring.last];
  }

  std::vector<Object*> Make(const std::string& tag) {
    const Pool* pool = dynamic_cast<const Pool*>(Template::Find(tag));
    if (!pool) throw std::out_of_range("Pool with tag " + tag + " doesn't exist.");
    std::vector<Object*> things;
    for (int i = 0; i < pool->Size(); ++i) {
      things.push_back(&object().NewChild(tag, [&](Object& thing) {
        pool->Fill(thing);
        thing.Hide();
      }));
    }
    return things;
  }
};

}  // namespace

Object& ObjectPooler::SpawnFromPool(const std::string& tag) {
  Object& thing = Rings::Get().Next(tag);
  thing.Hide();
  thing.Show();
  return thing;
}

Object& ObjectPooler::SpawnFromPool(const std::string& tag, Vec2 position) {
  Object& thing = Rings::Get().Next(tag);
  thing.Hide();
  thing.position = position;
  thing.Show();
  return thing;
}
