#include "battle/hero/swings.h"

#include "engine/motion/tween.h"

using engine::Ease;
using engine::Eased;

namespace {

constexpr float kRaised = 0.22f;                   // when he has wound up
constexpr float kNextBlow = 0.17f, kBlows = 0.3f;  // until the next, and at most from the first to the last
constexpr float kFollowsThrough = 0.16f;

// clang-format off
RigPose PoseOf(Swing::From from) {
  using enum Swing::From;
  switch (from) {
    case Shoulder: return {.step = 0.5f, .lean = -18, .head = 8, .left_leg = -2, .right_leg = 24, .left_arm = 70, .right_arm = 136, .blade = -16, .roll = -9};
    case Side: return {.step = 0.6f, .lean = 12, .head = -4, .left_leg = -16, .right_leg = 26, .left_arm = -70, .right_arm = 112, .blade = -70, .squash = 0.08f, .roll = -4};
    case Sky: return {.step = 0.7f, .lean = -20, .head = 10, .left_leg = -30, .right_leg = 34, .left_arm = 142, .right_arm = 152, .blade = -24, .squash = -0.08f, .roll = -14};
    case Knee: return {.step = 0.5f, .lean = 26, .head = -12, .left_leg = -26, .right_leg = 42, .left_arm = 44, .right_arm = -46, .blade = 222, .squash = 0.14f, .roll = 6};
    case Hip: return {.step = 0.5f, .lean = -12, .head = 4, .left_leg = 4, .right_leg = 34, .left_arm = 80, .right_arm = -46, .blade = 86, .roll = -8};
    case Back: return {.step = 0.5f, .lean = 10, .head = -4, .left_leg = -30, .right_leg = 36, .left_arm = 74, .right_arm = -86, .blade = 266, .squash = 0.06f};
    case Chest: return {.step = 0.5f, .lean = -8, .head = 8, .left_leg = -14, .right_leg = 28, .left_arm = 62, .right_arm = 24, .blade = 4, .squash = 0.16f};
    case Bow: return {.step = 0.8f, .lean = -2, .head = 1, .left_leg = -14, .right_leg = 22, .left_arm = 78, .right_arm = 90, .blade = 0, .draws = 1};
    case Book: return {.step = 0.8f, .lean = 2, .head = 13, .left_leg = -6, .right_leg = 10, .left_arm = 92, .right_arm = 72, .blade = 14};
  }
  return kReady;
}

// Where the blow lands, and where it carries him.
std::pair<RigPose, RigPose> PosesOf(Swing::To to) {
  using enum Swing::To;
  switch (to) {
    case Down: return {{.step = 1.8f, .lean = 24, .head = -14, .left_leg = -38, .right_leg = 40, .left_arm = -50, .right_arm = 66, .blade = 112, .squash = 0.1f, .roll = 9},
                       {.step = 1.75f, .lean = 30, .head = -17, .left_leg = -40, .right_leg = 40, .left_arm = -60, .right_arm = 28, .blade = 142, .squash = 0.06f, .roll = 11}};
    case Up: return {{.step = 1.7f, .lift = 0.35f, .lean = -8, .head = 6, .left_leg = -30, .right_leg = 34, .left_arm = -44, .right_arm = 114, .blade = 64, .squash = -0.06f, .roll = -9},
                     {.step = 1.6f, .lift = 0.5f, .lean = -16, .head = 10, .left_leg = -16, .right_leg = 30, .left_arm = -56, .right_arm = 140, .blade = 10, .squash = -0.1f, .roll = -14}};
    case Across: return {{.step = 1.75f, .lean = 12, .head = -8, .left_leg = -42, .right_leg = 46, .left_arm = -84, .right_arm = 90, .blade = 92, .squash = 0.1f},
                         {.step = 1.75f, .lean = 17, .head = -9, .left_leg = -44, .right_leg = 48, .left_arm = -96, .right_arm = 74, .blade = 100, .squash = 0.07f}};
    case Thrust: return {{.step = 2, .lift = 0.08f, .lean = 16, .head = -20, .left_leg = -62, .right_leg = 44, .left_arm = -70, .right_arm = 92, .blade = 90, .squash = 0.02f, .roll = 20},
                         {.step = 2.05f, .lean = 18, .head = -21, .left_leg = -64, .right_leg = 44, .left_arm = -74, .right_arm = 94, .blade = 90, .roll = 20}};
    case Low: return {{.step = 1.7f, .lean = 34, .head = -22, .left_leg = -64, .right_leg = 66, .left_arm = -80, .right_arm = 44, .blade = 104, .squash = 0.22f},
                      {.step = 1.75f, .lean = 26, .head = -17, .left_leg = -64, .right_leg = 66, .left_arm = -88, .right_arm = 84, .blade = 66, .squash = 0.18f}};
    case Ground: return {{.step = 1.55f, .lean = 32, .head = -22, .left_leg = -40, .right_leg = 58, .left_arm = 66, .right_arm = 74, .blade = 172, .squash = 0.22f, .roll = 10},
                         {.step = 1.55f, .lean = 36, .head = -24, .left_leg = -44, .right_leg = 62, .left_arm = 62, .right_arm = 68, .blade = 174, .squash = 0.24f, .roll = 10}};
    case Rake: return {{.step = 1.75f, .lift = 0.1f, .lean = 24, .head = -14, .left_leg = -46, .right_leg = 40, .left_arm = 84, .right_arm = 72, .blade = 98, .squash = 0.04f, .roll = 14},
                       {.step = 1.7f, .lean = 34, .head = -20, .left_leg = -44, .right_leg = 44, .left_arm = -6, .right_arm = -20, .blade = 176, .squash = 0.14f, .roll = 12}};
    case Push: return {{.step = 1.4f, .lean = 10, .head = -6, .left_leg = -44, .right_leg = 40, .left_arm = 98, .right_arm = 90, .blade = 34, .squash = 0.1f, .roll = 4},
                       {.step = 1.5f, .lean = 15, .head = -8, .left_leg = -48, .right_leg = 42, .left_arm = 102, .right_arm = 96, .blade = 46, .squash = 0.06f, .roll = 5}};
    case Raise: return {{.step = 1.2f, .lift = 0.25f, .lean = -12, .head = 8, .left_leg = -20, .right_leg = 26, .left_arm = 74, .right_arm = 162, .blade = 2, .squash = -0.12f, .roll = -5},
                        {.step = 1.2f, .lift = 0.1f, .lean = -12, .head = 9, .left_leg = -16, .right_leg = 22, .left_arm = 84, .right_arm = 158, .blade = 8, .squash = -0.08f, .roll = -5}};
    case Shot: return {{.step = 0.85f, .lean = -4, .head = 2, .left_leg = -16, .right_leg = 24, .left_arm = -118, .right_arm = 94, .blade = 6},
                       {.step = 0.9f, .lean = 2, .head = -1, .left_leg = -18, .right_leg = 24, .left_arm = -66, .right_arm = 88, .blade = 16}};
    case Read: return {{.step = 0.8f, .lean = -3, .head = 4, .left_leg = -6, .right_leg = 10, .left_arm = 20, .right_arm = 84, .blade = -6},
                       {.step = 0.8f, .lean = -2, .head = 8, .left_leg = -6, .right_leg = 10, .left_arm = 50, .right_arm = 78, .blade = 4}};
  }
  return {kReady, kReady};
}
// clang-format on

// How far he has turned when he goes once around himself.
float Facing(float share) { return std::cos(2 * std::numbers::pi_v<float> * share); }

}  // namespace

// Each blow is wound up slowly, falls fast, and is held for a moment before he is ready again.
RigPose SwingPose(const Swing& swing, float share) {
  RigPose raised = PoseOf(swing.from);
  auto [blow, through] = PosesOf(swing.to);
  for (RigPose* pose : {&raised, &blow, &through}) pose->step = 1 + (pose->step - 1) * swing.reach;
  raised.lift += swing.leap;
  raised.squash -= 0.05f;
  if (swing.leap > 0) {
    raised.left_leg -= 24;
    raised.right_leg += 26;
  }
  const auto blows = static_cast<float>(swing.blows - 1);
  const float next = std::min(kNextBlow, kBlows / std::max(blows, 1.f)), last = kBlow + next * blows;
  const float held = last + kFollowsThrough;

  if (share < kRaised) {
    RigPose pose = Lerp(kReady, raised, Eased(Ease::Out, share / kRaised));
    if (swing.spins) pose.facing = Facing(share / kBlow);
    return pose;
  }
  if (share < kBlow) {
    const float falls = (share - kRaised) / (kBlow - kRaised);
    RigPose pose = Lerp(raised, blow, Eased(Ease::In, falls));
    if (swing.spins) pose.facing = Facing(share / kBlow);
    if (swing.rolls) pose.roll += 360 * falls;
    return pose;
  }
  if (share < last) {
    constexpr float kBack = 0.6f;  // of the way to where he had wound up
    const float again = std::fmod((share - kBlow) / next, 1.f);
    RigPose pose = Lerp(blow, raised, kBack * std::sin(again * std::numbers::pi_v<float>));
    if (swing.spins) pose.facing = Facing(again);
    return pose;
  }
  if (share < held) return Lerp(blow, through, Eased(Ease::Out, (share - last) / kFollowsThrough));

  const float back = Eased(Ease::InOut, (share - held) / (1 - held));
  RigPose ready = kReady;
  if (swing.flourish > 0) ready.blade += 360;
  RigPose pose = Lerp(through, ready, back);
  if (swing.flourish > 1) pose.lift += 0.3f * std::sin(back * std::numbers::pi_v<float>);
  if (swing.flourish > 2) pose.facing = Facing(back);
  return pose;
}
