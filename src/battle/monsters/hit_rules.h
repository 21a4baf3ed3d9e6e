#pragma once
#include "engine/base/geometry.h"
#include "prelude.h"

class Monster;

// How a kind of target takes what hits it. One routine (Monster::TakeHits) serves every target of every mode; where
// they differ, they differ in these values, or override the small functions that the routine calls.
//
//   constexpr HitRules kMine{.hero = {.takes = HitRules::Takes::EachHit, .raises = MineRaises},
//                            .mercenary = {.takes = HitRules::Takes::EachHit, .dodges = true, .raises = MineRaises}};
struct HitRules {
  enum class Takes {
    Unsupported,  // an error: these never meet
    Nothing,
    EachHit,   // at once, as they come
    Together,  // their sum, after the last
  };

  // Hits come one, then two at a time from the hero, and one by one from a mercenary; without a pause all at once.
  enum class Pause { Moment, Frame, FrameAfterEach, None };

  // For either of those who strike.
  struct Side {
    Takes takes = Takes::Unsupported;
    bool dodges = false;  // by Evasionrate; a dodged list is gone as a whole
    // Percentages by which a hit grows (or, below 0, shrinks) before the armour, one after another.
    std::vector<double> (*raises)(const Monster& target, bool by_hero) = nullptr;
    Pause pause = Pause::Moment;
    // While the target reflects: the share of its attack that comes back for each list, in percent.
    float reflects = 0;
    engine::Vec2 miss_place{0, 0.8f};  // of the "Miss", from where the numbers stand
  };
  Side hero, mercenary;
  float flash = 0.1f;    // seconds for which the body is red
  bool by_cards = true;  // the hits of arcana cards count
};

constexpr float kReflectsAll = -1;        // the whole attack, which can't be blocked
constexpr float kReflectsByPattern = -2;  // what the boss's pattern says

// The usual raises of bosses: the hero's and the mercenary's bonus against them.
std::vector<double> BossRaises(const Monster& target, bool by_hero);
