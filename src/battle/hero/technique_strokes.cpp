#include "battle/hero/hero_moves.h"
#include "player/techniques.h"

namespace {

// How the hero strikes with each technique, as its text in player_charts.cpp tells it.
// clang-format off
constexpr Swing StrokeOf(int technique) {
  using enum Swing::From;
  using enum Swing::To;
  constexpr Swing kStrokes[kBaseTechniques + 1]{
    /* Basic attack       */ {Shoulder, Down},
    /* Double Attack      */ {Shoulder, Down, .blows = 2},
    /* Lightning Fall     */ {Knee, Raise, .reach = 0.5f, .leap = 0.3f},
    /* Shining Assault    */ {Hip, Thrust, .reach = 1.5f},
    /* Void Burst         */ {Sky, Ground},
    /* Shadow Slash       */ {Back, Across},
    /* Moonlight Wave     */ {Back, Low, .reach = 0.5f},
    /* Bloody Circle      */ {Back, Across, .spins = true},
    /* Hurricane Cutter   */ {Knee, Up, .leap = 0.5f, .spins = true},
    /* Double Claw        */ {Sky, Rake},
    /* Fatal Thrust       */ {Hip, Thrust},
    /* Fury Burst         */ {Shoulder, Ground, .leap = 0.5f},
    /* Illusion Slash     */ {Side, Across, .blows = 4},
    /* Rapid Spin         */ {Back, Across, .blows = 3, .spins = true},
    /* Combo Slasher      */ {Knee, Down, .blows = 4},
    /* Multiple Wave      */ {Back, Low, .reach = 0.5f, .blows = 3},
    /* Flame Cross        */ {Side, Down, .blows = 2},
    /* Beast Claw         */ {Sky, Rake, .leap = 0.4f, .blows = 3},
    /* Inner Blast        */ {Chest, Push},
    /* Backspin Buster    */ {Side, Up, .spins = true},
    /* Earthshaker        */ {Sky, Ground, .leap = 0.8f},
    /* Space Ripper       */ {Shoulder, Low},
    /* Ultimate Slash     */ {Hip, Across, .reach = 1.5f},
    /* Abyss Victoria     */ {Knee, Raise, .leap = 0.8f},
    /* Triple Stab        */ {Hip, Thrust, .blows = 3},
    /* Evolving Slash     */ {Knee, Up, .blows = 3},
    /* Illuminate Assault */ {Back, Thrust, .reach = 1.6f, .spins = true},
    /* Destruction Wave   */ {Sky, Low, .leap = 0.4f},
    /* Grenade Lobbing    */ {Back, Push, .reach = 0.4f, .blows = 3},
    /* Exceed Ray         */ {Chest, Thrust, .reach = 0.3f},
    /* Double Spear       */ {Shoulder, Thrust, .leap = 0.3f, .blows = 2},
    /* Focused Slash      */ {Chest, Down},
    /* Storm Break        */ {Sky, Down, .leap = 0.5f, .spins = true},
    /* Final Blow         */ {Sky, Down, .leap = 0.9f},
    /* Rolling Spike      */ {Sky, Down, .leap = 0.5f, .rolls = true},
    /* Berserk Pierce     */ {Hip, Thrust, .reach = 1.2f, .blows = 5},
  };
  return kStrokes[BaseTechnique(technique)];
}
// clang-format on

}  // namespace

RigPose StrokePose(int technique, int flourish, float share) {
  Swing stroke = StrokeOf(technique);
  stroke.flourish = flourish;
  return SwingPose(stroke, share);
}
