#include "battle/scenery.h"

#include "engine/base/random.h"
#include "engine/objects/world.h"
#include "engine/widgets/layout.h"

using namespace engine;

namespace {

constexpr float kWidth = kScreen.x / kPixelsPerUnit, kHeight = kScreen.y / kPixelsPerUnit;
// More than the screen, for when the camera draws back and shakes.
constexpr Vec2 kArea{1.2f * kWidth + 1, kHeight + 1};
constexpr float kHorizon = 1.5f, kGround = -1.7f, kStrip = -1.25f;
constexpr float kNearSpeed = 2.2f;
constexpr Vec2 kLamp{2.7f, 4.6f};  // the sun's or the moon's foot, which no wall covers

// A day begins bright, and its last hour leads over to the next.
constexpr float kDay = 900, kHourStep = 2;  // seconds
constexpr std::array<Color, 5> kDaylight{
    {{1, 1, 1, 1}, {1, 0.94f, 0.82f, 1}, {1, 0.8f, 0.7f, 1}, {0.8f, 0.76f, 0.94f, 1}, {1, 0.9f, 0.88f, 1}}};

Picture Drawing(std::string_view name) { return Picture("scenery/" + std::string(name)); }

// The drawing's first colour, at a share of its brightness.
Color ColorOf(std::string_view name, float shade) {
  uint32_t rgb = 0;
  name.remove_prefix(name.find('?') + 1);
  std::from_chars(name.data(), name.data() + 6, rgb, 16);
  return Color::Hex(rgb) * Color{shade, shade, shade, 1};
}

// What grows or lies at the near edge of the ground, in its colour.
Picture StripOf(std::string_view ground) {
  const std::string color(ground.substr(ground.find('?')));
  return Drawing((ground.starts_with("ground?") ? "front_grass" : "front_stones") + color);
}

// Stands on the horizon. A high wall sinks into the ground as far as it would cover the sun.
SceneryLayer Standing(std::string_view name, float speed, const Color& light) {
  const Picture drawing = Drawing(name);
  return {drawing, {0, std::min(kHorizon, kLamp.y - kWidth / drawing.Aspect())}, speed, 1, light};
}

// What grows before a wall: small enough to leave its windows free.
SceneryLayer BelowWindows(SceneryLayer layer) {
  constexpr float kSize = 0.45f, kWindows = 2.1f;
  layer.size = kSize;
  layer.place.y = std::min(kHorizon, kWindows - kSize * kWidth / layer.picture.Aspect());
  return layer;
}

}  // namespace

SceneryLook SceneryOf(const Place& place, const Color& light, const char* lamp) {
  constexpr float kGroundEdge = 0.84f;  // the ground darkens towards its lower edge
  const bool inside = place.above.starts_with("cave");
  SceneryLook look{.sky_top = place.sky_top * light,
                   .sky_bottom = place.sky_bottom * light,
                   .earth = ColorOf(place.ground, kGroundEdge) * light};
  if (inside) {  // a roof of the far rocks' colour, which goes on as high as the camera ever looks
    look.layers.push_back(
        {Drawing("cave_roof" + std::string(place.far.substr(place.far.find('?')))), {0, 6}, 0.25f, 1, light});
  } else {
    look.layers.push_back({.picture = lamp, .place = kLamp, .size = 1.9f});
    look.layers.push_back({Drawing(place.above), {0, 5}, 0.25f, 1, light});
    look.layers.push_back({Drawing(place.above), {0, 9.5f}, 0.15f, 1, light});  // seen when the camera looks up
  }
  look.layers.push_back(Standing(place.far, 0.4f, light));
  look.layers.push_back(Standing(place.middle, 1, light));
  const auto is_wall = [](std::string_view name) { return name.starts_with("tower"); };
  const SceneryLayer near = Standing(place.near, kNearSpeed, light);
  look.layers.push_back(is_wall(place.middle) && !is_wall(place.near) ? BelowWindows(near) : near);
  look.layers.push_back({.place = {0, kHorizon}, .speed = kNearSpeed, .tint = light, .passes = true});
  look.layers.push_back({Drawing(place.ground), {0, kGround}, 5, 1, light});
  look.layers.push_back({StripOf(place.ground), {0, kStrip}, 7, 1, light, false, true});
  return look;
}

Scenery& Scenery::Make(Object& parent, const SceneryLook& look) {
  constexpr float kCeiling = 8.8f;  // from here on the sky has one colour
  return parent.NewChild<Scenery>("scenery", [&](Object& object, Scenery& scenery) {
    object.SetOrder(Layer::Ground, 0);
    scenery.PutPanel(object, {kArea.x, 2 * kCeiling + 0.1f}, look.sky_top, look.sky_bottom);
    for (const auto& [y, color] : {std::pair{kCeiling + kArea.y / 2, look.sky_top}, {-kHeight / 2, look.earth}}) {
      object.NewChild("beyond", [&](Object& beyond) {
        beyond.position = {0, y};
        scenery.PutPanel(beyond, kArea, color, color);
      });
    }
    scenery.landmarks_ = look.landmarks;
    for (const SceneryLayer& layer : look.layers) scenery.Add(layer);
    if (!look.has_days) scenery.lit_.clear();
  });
}

void Scenery::PutPanel(Object& object, Vec2 size, const Color& top, const Color& bottom) {
  Panel& panel = object.Add<Panel>(PanelLook{.top = top, .bottom = bottom});
  panel.size = size;
  lit_.push_back({&panel.look.top, top});
  lit_.push_back({&panel.look.bottom, bottom});
}

void Scenery::Add(const SceneryLayer& layer) {
  constexpr int kBeforeFighters = 60;
  constexpr float kFirst = 5.4f;
  if (layer.passes && landmarks_.empty()) return;
  object().NewChild(layer.picture.Name(), [&](Object& child) {
    child.position = layer.place;
    if (layer.in_front) child.SetOrder(Layer::Unit, kBeforeFighters);
    Image& image = child.Add<Image>(layer.picture, Vec2{layer.size, 0});
    image.pivot = {0.5f, 0};
    image.look.tint = layer.tint;
    lit_.push_back({&image.look.tint, layer.tint});
    if (layer.passes) {
      landmark_ = &image;
      next_landmark_ = Chance("looks").Range<size_t>(0, landmarks_.size());
      PutLandmark(kFirst);
    } else if (layer.speed > 0) {
      image.size = {kArea.x, kWidth * layer.size / layer.picture.Aspect()};
      image.look.repeat = {kArea.x / (kWidth * layer.size), 1};
      image.look.scroll.x = 0.37f * static_cast<float>(moving_.size());  // alike drawings don't cover each other
      moving_.emplace_back(&image, layer.speed / (kWidth * layer.size));
    }
  });
}

void Scenery::PutLandmark(float x) {
  const Picture& landmark = landmarks_.at(next_landmark_++ % landmarks_.size());
  landmark_->Set(landmark);
  landmark_->size = {landmark.Box().width / kPixelsPerUnit, 0};
  landmark_->object().position.x = x;
}

void Scenery::ShowDaylight() {
  const double hour = std::floor(World::Get().GameTime() / kHourStep) * kHourStep / kDay * kDaylight.size();
  const auto before = static_cast<size_t>(hour);
  const Color light = Lerp(kDaylight[before % kDaylight.size()], kDaylight[(before + 1) % kDaylight.size()],
                           static_cast<float>(hour - std::floor(hour)));
  for (const auto& [color, own] : lit_) *color = own * light;
}

void Scenery::Scroll(float seconds) {
  constexpr float kBetweenLandmarks = 36;
  for (const auto& [image, speed] : moving_) {
    float& offset = image->look.scroll.x;
    offset += speed * seconds;
    offset -= std::floor(offset);
  }
  if (landmark_) {
    float& x = landmark_->object().position.x;
    x -= kNearSpeed * seconds;
    if (x < -(kArea.x + landmark_->size.x) / 2) PutLandmark(x + kBetweenLandmarks);
  }
  ShowDaylight();
}
