/*
 * Shows a dressed player as a whole figure on a rig or as a face of layered images. Make joins the
 * rig with the souls and a resting move; Show dresses them, and Frame then poses the rig from the
 * world's clock. FigureOfPlayer fits such a figure into a box of a screen. The face has no
 * movement: its Show computes the place of each layer anew.
 */
#include "battle/hero/player_figure.h"

#include "battle/hero/hero_moves.h"
#include "engine/objects/world.h"

using namespace engine;

PlayerFigure& PlayerFigure::Make(Object& parent) {
  return parent.NewChild<PlayerFigure>("player", [](Object& object, PlayerFigure& figure) {
    figure.rig = &Rigmar_SpriteList::Make(object);
    figure.영혼이펙트 = NewSouls(object);
    figure.move = RestingPose;
  });
}

void PlayerFigure::Show(const PlayerLook& look) {
  look_ = look;
  rig->Wear(look);
  ShowSouls(영혼이펙트, look.soul_awakening);
}

void PlayerFigure::ShowUnarmed(const PlayerLook& look) {
  Show(look);
  rig->Put_In_Hand({});
}

void PlayerFigure::ShowBeaten(PlayerLook look) {
  look.awakening = look.soul_awakening = 0;  // nothing shines on him any more
  Show(look);
  move = BeatenPose;
  rig->ShowGrey(true);
}

void PlayerFigure::Frame() {
  // The share runs from 0 towards 1 and starts over: with 2.4 seconds for a move, 6 seconds give
  // 2.5 and so 0.5. The remainder is taken in double, before the cast, so that a long-running
  // clock loses no precision.
  if (move) rig->Hold(move(static_cast<float>(std::fmod(World::Get().clock().Seconds() / move_seconds, 1))));
}

PlayerFigure* FigureOfPlayer(Ui& ui, float height) {
  constexpr float kLow = -18, kHigh = 268;  // what is shown above his feet, in the units of his drawings
  PlayerFigure* figure = nullptr;
  ui.Free({.width = 0.8f * height, .height = height}, [&] {
    ui.Here().NewChild("stand", [&](Object& stand) {
      const float scale = height / (kHigh - kLow);
      stand.SetSpace(Space::World);
      stand.scale = {scale, scale};
      // The shown range has its middle at 125 units above the feet. At a height of 286 the scale
      // is 1, and 143 units remain on either side of that middle.
      stand.position.y = scale * (kLow + kHigh) / 2;
      figure = &PlayerFigure::Make(stand);
    });
  });
  return figure;
}

// The parts are put together at their joints like the hero himself.
void PlayerFace::Show(const Current_Costume& costume, const WornArmour& armour) {
  const Picture worn = costume.HasOwnHair() ? armour.helmet : Picture();
  const float scale = worn ? 0.42f : 0.5f;
  const Vec2 middle{0, worn ? -176.f : -164.f};
  const auto put = [&](Image& image, const Picture& picture, Vec2 joint) {
    image.Set(picture);
    const Rect box = picture.Box();
    Box& place = image.object().GetLayout().box;
    place.width = box.width * scale;
    place.height = box.height * scale;
    // The box is measured from its joint. A head centred 40 above it, without a helmet, lands at
    // (-120 - 40 + 164) * 0.5 = 2 from the middle.
    place.offset = (joint + box.Center() - middle) * scale;
    image.object().LayoutChanged();
  };
  put(*hair_back, HairBackPicture(costume.Hair_Num), {0, -124});
  put(*head, "hero/head", {0, -120});
  put(*eyes, CostumePicture(Costume_Parts_Type::얼굴, costume.Eyes_Num), {2, -162});
  put(*hair, CostumePicture(Costume_Parts_Type::머리, costume.Hair_Num), {0, -120});
  put(*helmet, worn, {0, -120});
  (std::ranges::count(Costume::DollType_HairNum, costume.Hair_Num) > 0 ? hair : eyes)->object().ToFront();
  // Last, so that the helmet also covers the hair or eyes that have just come forward.
  helmet->object().ToFront();
}

PlayerFace* FaceOfPlayer(Ui& ui, float size) {
  return ui.Part<PlayerFace>({.width = size, .height = size, .clip = true}, [&](PlayerFace& face) {
    for (Part<Image>* part : {&face.hair_back, &face.head, &face.eyes, &face.hair, &face.helmet}) *part = ui.Image();
  });
}
