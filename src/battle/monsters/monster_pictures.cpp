#include "battle/monsters/monster_pictures.h"

namespace {

struct Creature {
  const char* picture;
  float size;
  bool hovers = false;
};

constexpr size_t kCreatures = 38;

constexpr std::array<Creature, kCreatures> kNormal{{
    {"🐀", 0.55f}, {"🐸", 0.5f},        {"🐝", 0.5f, true}, {"🐍", 0.6f},  {"🦔", 0.5f},        {"🦇", 0.6f, true},
    {"🐌", 0.55f}, {"🦊", 0.6f},        {"🕷️", 0.6f},       {"🐗", 0.7f},  {"🦟", 0.55f, true}, {"🦎", 0.6f},
    {"🐺", 0.65f}, {"🦀", 0.6f},        {"🦉", 0.6f, true}, {"🐜", 0.55f}, {"🦨", 0.6f},        {"🐙", 0.65f},
    {"🪲", 0.55f}, {"👻", 0.65f, true}, {"🐒", 0.65f},      {"🦂", 0.65f}, {"🦅", 0.7f, true},  {"🐢", 0.6f},
    {"🐛", 0.55f}, {"🐏", 0.7f},        {"🐡", 0.6f, true}, {"🦝", 0.6f},  {"👾", 0.6f, true},  {"🐆", 0.7f},
    {"🪳", 0.55f}, {"🦑", 0.7f, true},  {"🐂", 0.75f},      {"🦗", 0.6f},  {"🐊", 0.75f},       {"💀", 0.6f, true},
    {"🦡", 0.65f}, {"🪰", 0.55f, true},
}};

constexpr std::array<Creature, kCreatures> kBosses{{
    {"👹", 0.95f},
    {"🦍", 1.05f},
    {"🐲", 1},
    {"🧟‍♂️", 1.1f},
    {"🦁", 0.95f},
    {"🎃", 0.9f, true},
    {"🦖", 1.15f},
    {"🧛‍♂️", 1.1f},
    {"🦏", 1.1f},
    {"👺", 0.95f},
    {"🐻", 0.95f},
    {"🐉", 1.2f, true},
    {"🧙‍♂️", 1.1f},
    {"🐘", 1.2f},
    {"👿", 0.95f, true},
    {"🦈", 1.1f, true},
    {"🗿", 1.05f},
    {"🐯", 0.95f},
    {"🧞‍♂️", 1.15f, true},
    {"🦣", 1.25f},
    {"☠️", 0.95f, true},
    {"🦧", 1.05f},
    {"🤖", 0.95f},
    {"🐃", 1.1f},
    {"👽", 0.9f, true},
    {"🦕", 1.25f},
    {"🧌", 1.15f},
    {"🦛", 1.1f},
    {"🤡", 0.95f},
    {"🦬", 1.15f},
    {"🧜‍♂️", 1.1f, true},
    {"🐼", 0.95f},
    {"🧟‍♀️", 1.1f},
    {"🐅", 1.1f},
    {"🧝‍♀️", 1.05f},
    {"🐋", 1.2f, true},
    {"🧛‍♀️", 1.1f},
    {"🐻‍❄️", 0.95f},
}};

// The same creatures come back fiercer, each time in another colour.
struct Tribe {
  engine::Color tint;
  float size, dye;
};
constexpr std::array<Tribe, 5> kTribes{{{{1, 1, 1}, 1, 0},
                                        {{1, 0.5f, 0.4f}, 1.06f, 0.22f},
                                        {{0.5f, 0.76f, 1}, 1.1f, 0.32f},
                                        {{0.5f, 0.95f, 0.4f}, 1.14f, 0.22f},
                                        {{0.68f, 0.42f, 1}, 1.2f, 0.28f}}};
static_assert(kCreatures * kTribes.size() == kMonsterKinds);

}  // namespace

MonsterLook LookOfMonster(int kind, bool boss) {
  const Tribe& tribe = kTribes.at(static_cast<size_t>(kind) / kCreatures);
  const Creature& creature = (boss ? kBosses : kNormal)[static_cast<size_t>(kind) % kCreatures];
  return {creature.picture, tribe.tint, creature.size * tribe.size, creature.hovers, tribe.dye};
}
