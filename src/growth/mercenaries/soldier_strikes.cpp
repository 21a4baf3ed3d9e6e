#include "growth/mercenaries/soldier_strikes.h"

#include "growth/mercenaries/roster.h"

namespace {

// As each one's card tells it.
// clang-format off
const SoldierStrikes& StrikesAt(size_t index) {
  using enum Swing::From;
  using enum Swing::To;
  using Way::Sweep, Way::Pass, Way::Fly, Way::Fall, Way::Rise, Way::Grow, Way::Gather, Way::Whirl, Way::Orbit, Way::Roll;
  static constexpr std::array<SoldierStrikes, kSoldierCount> kStrikes{{
      // 톰 is quick as the wind.
      {{{Shoulder, Down}, {{"cut?E8FAF4", Sweep, 0.9f, {}, -35}, {"gust?E8FAF4", Pass, 1.3f, {0, 0.3f}}}},
       {{Knee, Up}, {{"cut?E8FAF4", Sweep, 0.9f, {}, 35}, {"gust?E8FAF4", Pass, 1.3f, {0, 0.3f}}}},
       {{Side, Down, .blows = 5}, {{"cut?E8FAF4", Sweep, 1, {}, -35}, {"gust?E8FAF4", Pass, 1.5f, {0, 0.4f}, 0, 2, 0, {0, 1.2f}}}}},
      // 아샤 hurls flames.
      {{{Back, Push}, {{"fireball", Fly, 0.9f, {0, -0.4f}}, {}}},
       {{Side, Push}, {{"fireball", Fly, 0.9f, {0, -0.5f}, -35}, {"fire", Rise, 0.8f, kFeet}}},
       {{Sky, Push, .leap = 0.3f}, {{"fireball", Fly, 1.2f, {0, -0.3f}}, {"fire", Rise, 1.8f, kFeet}}}},
      // 리디 shoots, and aims long for one great arrow.
      {{{Bow, Shot}, {{"arrow", Fly, 1, {}, 0, 2, 0, {0, 0.5f}}, {}}},
       {{Bow, Shot}, {{"arrow", Fly, 1, {}, -30, 2, 0, {0.6f, 0.2f}}, {}}},
       {{Bow, Shot}, {{"arrow", Fly, 2.2f}, {"hoop", Gather, 1.4f}}}},
      // 티아 throws ice, and lets it hail.
      {{{Chest, Push}, {{"shard", Fly, 1}, {}}},
       {{Shoulder, Push}, {{"shard", Fly, 0.8f, {0, -0.3f}, 0, 2, 0, {0, 0.5f}}, {}}},
       {{Sky, Raise}, {{"shard", Fly, 1, {}, -75, 6, 0, {0.5f, 0}}, {"shine", Grow, 1.2f}}}},
      // 데일's hammer falls.
      {{{Sky, Ground}, {{"hammer?A8B0C8", Fall, 0.7f, {0.8f, -0.85f}, -15}, {}}},
       {{Shoulder, Ground}, {{"hammer?A8B0C8", Fall, 0.7f, {0.8f, -0.85f}, -15}, {"rocks", Rise, 0.9f, kFeet}}},
       {{Sky, Ground, .leap = 0.4f}, {{"hammer?A8B0C8", Fall, 1, {0.9f, -0.85f}, -15}, {"rocks", Rise, 1.7f, kFeet}}}},
      // 렉터 reads, until the lightning comes.
      {{{Book, Read}, {{}, {"page", Orbit, 1.1f, {0, 0.3f}, 0, 3, 120}}},
       {{Book, Read}, {{}, {"bolt", Orbit, 0.4f, {0, 0.3f}, 60, 3, 120}}},
       {{Book, Raise}, {{"bolt", Fall, 1, {}, 0, 3, 0, {0.8f, 0}}, {"blast", Grow, 1.2f, kFeet}}},
       true},
      // 란제's cuts are petals, and her skill the whole blossom.
      {{{Side, Thrust}, {{}, {"petal", Grow, 1.5f, {}, 60, 3, 50}}},
       {{Side, Across}, {{}, {"petal", Grow, 1.5f, {}, 150, 3, 50}}},
       {{Side, Across, .blows = 3, .spins = true}, {{}, {"petal", Whirl, 1.5f, {}, 90, 5, 72}}}},
      // 린제 lets the moon roll.
      {{{Side, Up, .flourish = 1}, {{"moon", Roll, 1.2f}, {}}},
       {{Knee, Across, .flourish = 1}, {{"moon", Whirl, 1.2f, {}, 0, 2, 180}, {}}},
       {{Knee, Raise, .spins = true, .flourish = 1}, {{"moon", Roll, 1.6f, {}, 0, 2, 180}, {"hoop", Grow, 1.6f}}}},
      // 라비 hacks away.
      {{{Sky, Down}, {{"axe?DCE6F5", Sweep, 0.9f, {-2.1f, 0}}, {}}},
       {{Side, Down}, {{}, {"axe?DCE6F5", Whirl, 0.9f}}},
       {{Shoulder, Down, .leap = 0.2f, .blows = 5}, {{}, {"axe?DCE6F5", Whirl, 1, {}, 0, 3, 120}}}},
      // 세라 sends wave after wave.
      {{{Knee, Up}, {{"wave", Pass, 0.8f, kFeet}, {}}},
       {{Hip, Push}, {{"wave", Pass, 0.6f, kFeet, 0, 2, 0, {-0.9f, 0}}, {}}},
       {{Knee, Push}, {{"wave", Pass, 1.2f, kFeet}, {"wave", Pass, 1.6f, kFeet, 0, 2, 0, {-1.2f, 0}}}}},
      // 지오's spear carries leaves along.
      {{{Hip, Thrust, .blows = 2}, {{"leaf_spear?C8F04A", Fly, 1, {-0.5f, 0}, -10}, {}}},
       {{Shoulder, Thrust, .leap = 0.2f}, {{"leaf_spear?C8F04A", Fly, 1, {-0.5f, 0}, -15, 2, 30}, {}}}},
      // 레오 strikes like a lion.
      {{{Sky, Rake}, {{"claw?F08A2E", Way::Thrust, 1, {0.7f, -0.3f}, -60}, {}}},
       {{Side, Rake}, {{"claw?F08A2E", Way::Thrust, 1, {0.5f, -0.3f}, -120}, {}}},
       {{}, {{"claw?F08A2E", Way::Thrust, 1.5f, {0.6f, -0.3f}, -60}, {"paw", Grow, 2, {0, 0.3f}}}}},
      // A dove carries 엘라's arrows.
      {{{Bow, Shot, .leap = 0.2f}, {{"dove?F2C14E", Fly, 0.8f, {-0.4f, 0}}, {}}},
       {{Bow, Shot, .leap = 0.2f, .flourish = 2}, {{"dove?F2C14E", Fly, 0.8f, {-0.4f, 0}, -20}, {}}},
       {{Bow, Shot, .leap = 0.3f, .spins = true}, {{"dove?F2C14E", Fly, 1.2f, {-0.4f, 0}}, {"shine?F2C14E", Grow, 1.8f}}}},
      // 이안 is a whirlwind.
      {{{Back, Across, .spins = true}, {{}, {"funnel", Grow, 1.3f}}},
       {{Knee, Up, .spins = true}, {{}, {"vortex", Whirl, 1.5f}}},
       {{Back, Across, .leap = 0.3f, .blows = 3, .spins = true}, {{"line", Sweep, 1.2f, {}, -20, 2, 60}, {"funnel", Grow, 1.7f}}}},
      // 루크 calls comets down.
      {{{Shoulder, Raise}, {{"comet", Fly, 0.9f, {}, -35}, {}}},
       {{Side, Raise, .flourish = 1}, {{"comet", Fly, 0.9f, {}, -150}, {}}},
       {{Sky, Low, .leap = 0.4f}, {{"comet", Fly, 1.4f, {}, -35}, {"blast", Grow, 1.5f, kFeet}}}},
      // 미카 gathers light, and throws it.
      {{{Chest, Raise}, {{}, {"shine", Gather, 1}}},
       {{Chest, Raise}, {{}, {"hoop", Gather, 0.9f}}},
       {{Back, Push, .blows = 2}, {{"spear", Fly, 1.2f, {}, 0, 2, 0, {0, 0.7f}}, {"shine", Grow, 1.8f}}},
       true},
  }};
  return kStrikes.at(index);
}
// clang-format on

}  // namespace

const SoldierStrikes& StrikesOf(SoldierType soldier) { return StrikesAt(IndexOf(soldier)); }

HitEffect HitOf(const SoldierStrike& strike, SoldierType soldier, engine::Object& parent) {
  return {parent, strike.hit, RowOf(soldier).look.color};
}

RigPose StrikePose(const SoldierStrike& strike, float share) {
  constexpr float kLeansBack = -8;  // within the picture
  RigPose pose = SwingPose(strike.swing, share);
  pose.step = 0;  // the hero would cover him
  pose.lean = std::max(pose.lean, kLeansBack);
  return pose;
}
