#include "battle/hero/hero_moves.h"

#include "engine/motion/tween.h"

using engine::Ease;
using engine::Eased;

namespace {

struct Key {
  float at;
  Ease ease;  // of the way here
  RigPose pose;
};

RigPose Between(std::span<const Key> keys, float share) {
  const auto next = std::ranges::find_if(keys, [&](const Key& key) { return key.at > share; });
  if (next == keys.end()) return keys.back().pose;
  if (next == keys.begin()) return next->pose;
  const Key& last = *std::prev(next);
  return Lerp(last.pose, next->pose, Eased(next->ease, (share - last.at) / (next->at - last.at)));
}

float Wave(float share) { return std::sin(share * 2 * std::numbers::pi_v<float>); }

// clang-format off
// He gathers his strength, then falls on the enemy from high above.
constexpr std::array<Key, 6> kStrong{{
    {0, Ease::Linear, kReady},
    {0.2f, Ease::Out, {.step = 0.4f, .lean = 26, .head = -12, .left_leg = -36, .right_leg = 44, .left_arm = 40, .right_arm = -44, .blade = 222, .squash = 0.12f}},
    {0.38f, Ease::Out, {.step = 1.1f, .lift = 0.85f, .lean = -22, .head = 10, .left_leg = -54, .right_leg = 60, .left_arm = 120, .right_arm = 132, .blade = 0, .squash = -0.08f}},
    {0.5f, Ease::In, {.step = 2.1f, .lean = 36, .head = -18, .left_leg = -46, .right_leg = 48, .left_arm = -60, .right_arm = 54, .blade = 128, .squash = 0.12f}},
    {0.74f, Ease::Out, {.step = 2.1f, .lean = 40, .head = -20, .left_leg = -48, .right_leg = 48, .left_arm = -66, .right_arm = 40, .blade = 138, .squash = 0.05f}},
    {1, Ease::InOut, kReady},
}};

// He darts through and is back before it is seen.
constexpr std::array<Key, 6> kFast{{
    {0, Ease::Linear, kReady},
    {0.16f, Ease::Out, {.step = 0.6f, .lean = 24, .head = -12, .left_leg = -30, .right_leg = 40, .left_arm = 50, .right_arm = -50, .blade = 250, .squash = 0.08f}},
    {0.34f, Ease::In, {.step = 2.5f, .lean = 30, .head = -16, .left_leg = -56, .right_leg = 52, .left_arm = -70, .right_arm = 112, .blade = 74, .squash = -0.04f}},
    {0.5f, Ease::Out, {.step = 2.6f, .facing = -1, .lean = 12, .head = -6, .left_leg = -30, .right_leg = 36, .left_arm = -40, .right_arm = 128, .blade = 12, .squash = 0.02f}},
    {0.66f, Ease::In, {.step = 1.6f, .lean = 18, .head = -8, .left_leg = -26, .right_leg = 32, .left_arm = -40, .right_arm = 62, .blade = 118, .squash = 0.02f}},
    {1, Ease::InOut, kReady},
}};
// clang-format on

}  // namespace

RigPose RunPose(float share) {
  const float step = Wave(share);
  return {.lift = std::abs(step) * 0.1f,
          .lean = 10,
          .head = -6,
          .left_leg = step * 42,
          .right_leg = -step * 42,
          .left_arm = -step * 40,
          .right_arm = 30 + step * 16,
          .blade = 52 - step * 5,
          .squash = 0.03f - 0.05f * std::abs(step)};
}

RigPose RunningCutPose(float share, float cut) {
  const RigPose run = RunPose(share);
  RigPose pose = Lerp(run, StrokePose(0, 0, cut), std::min({1.f, 4 * cut, 4 * (1 - cut)}));
  pose.step = std::min(pose.step, 1.2f);  // not into whom he strikes
  pose.left_leg = run.left_leg;
  pose.right_leg = run.right_leg;
  return pose;
}

RigPose StrongPose(float share) { return Between(kStrong, share); }

RigPose FastPose(float share) { return Between(kFast, share); }

RigPose StunnedPose(float share) {
  const float sway = Wave(share);
  return {.step = 1 + 0.06f * sway,
          .lean = 12 + 5 * sway,
          .head = 16 + 8 * Wave(share + 0.2f),
          .left_leg = -8,
          .right_leg = 12,
          .left_arm = 8 + 6 * sway,
          .right_arm = 12 + 6 * sway,
          .blade = 158};
}

RigPose RestingPose(float share) {
  const float breath = Wave(share);
  return {.lean = breath, .head = -1.5f * breath, .left_arm = -14 - 2 * breath, .right_arm = 38 + 2 * breath};
}

RigPose VictoryPose(float share) {
  const float hop = std::max(Wave(share), 0.f);
  return {.lift = 0.3f * hop,
          .lean = -4,
          .head = 6,
          .left_leg = -10 - 14 * hop,
          .right_leg = 10 + 14 * hop,
          .left_arm = -60,
          .right_arm = 116 + 6 * hop,
          .blade = 28};
}

RigPose BeatenPose(float share) {
  const float breath = Wave(share);
  return {.lift = -0.52f,
          .lean = 4 + 2 * breath,
          .head = 16 + 2 * breath,
          .left_leg = 72,
          .right_leg = 84,
          .left_arm = -26,
          .right_arm = 24,
          .blade = 98};
}
