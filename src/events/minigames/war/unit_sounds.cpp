#include "events/minigames/war/unit_sounds.h"

#include "shell/sound_manager.h"
#include "shell/sounds.h"

namespace {

constexpr float kInTheCrowd = 0.5f;

// Of a line: instrument, keys, volume, length, pace, from, slide.
const BlowSound kBlows[]{
    {"fighter", {{kDrums, {39, 39}, 0.6f, 0.05f, 0.07f}, {kTom, {84, 91}, 0.3f, 0.05f, 0.07f}}, kInTheCrowd},
    {"magic sword", {{kSwish, {44}, 0.7f, 0.1f, 0, 0, 7}, {kTinkle, {72, 79}, 0.3f, 0.04f, 0.04f, 0, 5}}, kInTheCrowd},
    {"assassin", {{kSwish, {56}, 0.5f, 0.05f, 0, 0, -12}}, kInTheCrowd},
    {"magician", {{kSynthDrum, {79}, 0.6f, 0.15f, 0, 0, 19}}, kInTheCrowd},
    {"berserker", {{kWood, {43}, 0.8f, 0.06f}, {kSwish, {34}, 0.6f, 0.12f}}, kInTheCrowd},
    {"sorcerer", {{kBreath, {72, 79, 84}, 1, 0.08f, 0.06f, 0, 5}}, kInTheCrowd},
    {"lancer", {{kSwish, {42}, 0.6f, 0.07f, 0, 0, 12}, {kAgogo, {64}, 0.4f, 0.05f, 0, 0.06f}}, kInTheCrowd},
    {"dragon knight", {{kDrums, {79}, 0.4f, 0.12f}, {kBlast, {86}, 1, 0.2f}}, kInTheCrowd},
    {"paladin", {{kTom, {78}, 0.6f, 0.1f}, {kAgogo, {57}, 0.6f, 0.15f}}, kInTheCrowd},
    {"witch", {{kKalimba, {91, 85}, 0.5f, 0.07f, 0.07f, 0, -9}}, kInTheCrowd},
    {"rook", {{kPizzicato, {67}, 0.9f, 0.1f, 0, 0, -7}, {kWood, {36}, 0.7f, 0.05f}}, kInTheCrowd},
};

}  // namespace

void PlayBlow(승부맞추기::Kind unit) { SoundManager::Effect_Play(kBlows[std::to_underlying(unit)]); }
