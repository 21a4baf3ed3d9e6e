#include "events/minigames/pad_walker.h"

#include "battle/hero/hero_moves.h"
#include "engine/base/device.h"
#include "engine/objects/world.h"

using namespace engine;

namespace {

constexpr PanelLook kPad{.top = theme::kInk.WithAlpha(0.3f),
                         .bottom = theme::kInk.WithAlpha(0.5f),
                         .border = theme::kWhite.WithAlpha(0.6f),
                         .border_width = 3,
                         .radius = 40};
constexpr PanelLook kHeldPad{.top = theme::kYellow.WithAlpha(0.35f),
                             .bottom = theme::kYellow.WithAlpha(0.55f),
                             .border = theme::kYellow,
                             .border_width = 4,
                             .radius = 40};

}  // namespace

void Pads::Hold(int direction) {
  direction_ = direction;
  LeftInput->look = direction < 0 ? kHeldPad : kPad;
  RightInput->look = direction > 0 ? kHeldPad : kPad;
}

void Pads::Frame() {
  if (const int steered = device::Steering(); std::exchange(steered_, steered) != steered) Hold(steered);
}

Pads* WalkingPads(Ui& ui) {
  const Box lower_half{.width = kScreen.x, .height = kScreen.y / 2, .padding = 24, .anchor = {0.5f, 1}};
  return ui.Part<Pads>(lower_half, [&](Pads& pads) {
    pads.object().Add<Panel>(theme::kClear);
    const auto arrow = [&](float side) {
      return ui.Panel(kPad, {.width = 210, .height = 170, .anchor = {side, 1}},
                      [&] { ui.Image("minigames/arrow", {.width = 96, .height = 96})->look.mirror = side == 0; });
    };
    pads.LeftInput = arrow(0);
    pads.RightInput = arrow(1);
  });
}

PadWalker& PadWalker::Make(Object& parent, const Gait& gait) {
  return parent.NewChild<PadWalker>("walker", [&](Object& object, PadWalker& walker) {
    object.SetOrder(Layer::Unit, 0);
    object.scale = {gait.PlayerSize, gait.PlayerSize};
    walker.gait_ = gait;
    walker.figure = &PlayerFigure::Make(object);
    walker.figure->ShowUnarmed(OwnLook());
  });
}

void PadWalker::End(RigPose (*move)(float share)) {
  ended_ = true;
  figure->move = move;
  figure->move_seconds = 0.9f;
}

void PadWalker::Frame() {
  if (ended_) return;
  const auto direction = static_cast<float>(pads ? pads->Direction() : 0);
  figure->move = direction == 0 ? RestingPose : RunPose;
  figure->move_seconds = direction == 0 ? 2.4f : 0.4f;
  if (direction == 0) return;
  const float way = direction * gait_.PlayerSpeed * World::Get().DeltaTime();
  object().position.x = std::clamp(X() + way, -gait_.reach, gait_.reach);
  object().scale.x = direction * gait_.PlayerSize;
}

RigPose DazedPose(float share) {
  RigPose pose = StunnedPose(share);
  pose.step -= 1;
  return pose;
}
