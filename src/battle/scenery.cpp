#include "battle/scenery.h"

#include "engine/widgets/layout.h"

using namespace engine;

Scenery& Scenery::Make(Object& parent, const SceneryLook& look) {
  constexpr float kWidth = kScreen.x / kPixelsPerUnit, kHeight = kScreen.y / kPixelsPerUnit;
  constexpr Vec2 kArea{kWidth + 1, kHeight + 1};  // a little more than the screen, for when the camera shakes
  return parent.NewChild<Scenery>("scenery", [&](Object& object, Scenery& scenery) {
    object.SetOrder(Layer::Ground, 0);
    object.Add<Panel>(PanelLook{.top = look.sky_top, .bottom = look.sky_bottom}).size = kArea;
    object.NewChild("earth", [&](Object& earth) {
      earth.position = {0, -kHeight / 2};
      earth.Add<Panel>(PanelLook{.top = look.earth, .bottom = look.earth}).size = kArea;
    });
    for (const SceneryLayer& layer : look.layers) {
      object.NewChild(layer.picture.Name(), [&](Object& child) {
        child.position = layer.place;
        Image& image = child.Add<Image>(layer.picture, Vec2{layer.size, 0});
        image.pivot = {0.5f, 0};
        image.look.tint = layer.tint;
        if (layer.speed == 0) return;
        image.size = {kArea.x, kWidth * layer.size / layer.picture.Aspect()};
        image.look.repeat = {kArea.x / (kWidth * layer.size), 1};
        image.look.scroll.x =
            0.37f * static_cast<float>(scenery.moving_.size());  // alike drawings don't cover each other
        scenery.moving_.emplace_back(&image, layer.speed / (kWidth * layer.size));
      });
    }
  });
}

void Scenery::Scroll(float seconds) {
  for (const auto& [image, speed] : moving_) {
    float& offset = image->look.scroll.x;
    offset += speed * seconds;
    offset -= std::floor(offset);
  }
}
