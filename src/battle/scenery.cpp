#include "battle/scenery.h"

#include "engine/widgets/layout.h"

using namespace engine;

namespace {

Picture Drawing(std::string_view name) { return Picture("scenery/" + std::string(name)); }

// The drawing's first colour, at a share of its brightness.
Color ColorOf(std::string_view name, float shade) {
  uint32_t rgb = 0;
  name.remove_prefix(name.find('?') + 1);
  std::from_chars(name.data(), name.data() + 6, rgb, 16);
  return Color::Hex(rgb) * Color{shade, shade, shade, 1};
}

}  // namespace

SceneryLook SceneryOf(const Place& place, const Color& light, const char* lamp) {
  constexpr float kHorizon = 1.5f, kGround = -1.7f;
  constexpr float kGroundEdge = 0.84f;  // the ground darkens towards its lower edge
  const bool inside = std::string_view(place.above).starts_with("cave");
  SceneryLook look{.sky_top = place.sky_top * light,
                   .sky_bottom = place.sky_bottom * light,
                   .earth = ColorOf(place.ground, kGroundEdge) * light};
  if (inside) {  // a roof of the far rocks' colour, which goes on as high as the camera ever looks
    const std::string_view rock = place.far;
    look.layers.push_back({Drawing("cave_roof" + std::string(rock.substr(rock.find('?')))), {0, 6}, 0.25f, 1, light});
  } else {
    look.layers.push_back({.picture = lamp, .place = {2.7f, 4.6f}, .size = 1.9f});
    look.layers.push_back({Drawing(place.above), {0, 5}, 0.25f, 1, light});
    look.layers.push_back({Drawing(place.above), {0, 9.5f}, 0.15f, 1, light});  // seen when the camera looks up
  }
  look.layers.push_back({Drawing(place.far), {0, kHorizon}, 0.4f, 1, light});
  look.layers.push_back({Drawing(place.middle), {0, kHorizon}, 1, 1, light});
  look.layers.push_back({Drawing(place.near), {0, kHorizon}, 2.2f, 1, light});
  look.layers.push_back({Drawing(place.ground), {0, kGround}, 5, 1, light});
  return look;
}

Scenery& Scenery::Make(Object& parent, const SceneryLook& look) {
  constexpr float kWidth = kScreen.x / kPixelsPerUnit, kHeight = kScreen.y / kPixelsPerUnit;
  // More than the screen, for when the camera draws back and shakes.
  constexpr Vec2 kArea{1.2f * kWidth + 1, kHeight + 1};
  constexpr float kCeiling = 8.8f;  // from here on the sky has one colour
  return parent.NewChild<Scenery>("scenery", [&](Object& object, Scenery& scenery) {
    object.SetOrder(Layer::Ground, 0);
    object.Add<Panel>(PanelLook{.top = look.sky_top, .bottom = look.sky_bottom}).size = {kArea.x, 2 * kCeiling + 0.1f};
    for (const auto& [y, color] : {std::pair{kCeiling + kArea.y / 2, look.sky_top}, {-kHeight / 2, look.earth}}) {
      object.NewChild("beyond", [&](Object& beyond) {
        beyond.position = {0, y};
        beyond.Add<Panel>(PanelLook{.top = color, .bottom = color}).size = kArea;
      });
    }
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
