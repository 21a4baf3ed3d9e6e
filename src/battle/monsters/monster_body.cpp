#include "battle/monsters/monster_body.h"

#include "battle/field.h"
#include "engine/motion/tween.h"
#include "engine/objects/world.h"

using namespace engine;

namespace {

constexpr float kEnterTime = 0.2f, kRecoilTime = 0.3f, kStrikeTime = 0.35f, kReleaseTime = 0.08f, kFallTime = 0.6f;
constexpr float kHoverHeight = 0.35f;
constexpr PictureLook kHit{.tint = {1, 0.25f, 0.2f, 1}, .flash = 0.4f};
constexpr Color kCasting = Color::Hex(0xd9b8ff);

// From 0 up to 1 and back while `age` runs through `length`; 0 before and after.
float Bump(double age, float length, float peak) {
  const float share = static_cast<float>(age) / length;
  if (share <= 0 || share >= 1) return 0;
  return share < peak ? Eased(Ease::Out, share / peak) : 1 - Eased(Ease::InOut, (share - peak) / (1 - peak));
}

// How much of a move backwards, by `way` and leaning by `degrees`, a body can make before the screen ends.
float ShareInSight(const Object& body, Vec2 size, float way, float degrees) {
  const float edge = World::Get().camera.ToScreen().Back({kScreen.x, 0}).x;
  const float room = edge - body.WorldPosition().x - size.x / 2;
  return std::clamp(room / (way + size.y * std::sin(degrees * std::numbers::pi_v<float> / 180)), 0.f, 1.f);
}

}  // namespace

MonsterBody& MonsterBody::Make(Object& parent) {
  return parent.NewChild<MonsterBody>("body", [](Object& object, MonsterBody& body) {
    object.SetOrder(Layer::Unit, 0);
    object.NewChild("shadow", [&](Object& child) { body.shadow_ = &child.Add<Image>("battle/shadow"); });
    object.NewChild("picture", [&](Object& child) {
      body.picture_ = &child.Add<Image>();
      body.picture_->pivot = {0.5f, 0};
    });
  });
}

void MonsterBody::Wear(const MonsterLook& look) {
  look_ = look;
  height_ = look.size * kHeroHeight;
  picture_->Set(look.picture);
  picture_->size = {0, height_};
  picture_->look = look.Colours();
  shadow_->size = {height_ * look.picture.Aspect() * 0.9f, 0};
}

void MonsterBody::Recoil() { hit_at_ = World::Get().GameTime(); }

void MonsterBody::Flash(float seconds) { flash_until_ = World::Get().GameTime() + seconds; }

void MonsterBody::Strike() { strike_at_ = World::Get().GameTime(); }

void MonsterBody::WindUp(float seconds) { wind_up_ = {World::Get().GameTime(), seconds}; }

void MonsterBody::Cast(float seconds) { cast_ = {World::Get().GameTime(), seconds}; }

void MonsterBody::Fall() {
  const Vec2 place = object().WorldPosition();
  object().SetParent(World::Get().Scene());
  object().SetWorldPosition(place);
  fell_at_ = World::Get().GameTime();
}

float MonsterBody::Span::Share(double now) const {
  const auto age = static_cast<float>(now - begin);
  return age < seconds ? Eased(Ease::Out, age / seconds) : std::max(1 - (age - seconds) / kReleaseTime, 0.f);
}

void MonsterBody::ShowFall(double now) {
  const float share = static_cast<float>(now - *fell_at_) / kFallTime;
  if (share >= 1) return object().Destroy();
  Object& shown = picture_->object();
  // His feet slip forwards, or a tall one would fall out of the picture.
  shown.position = {-Eased(Ease::Out, share) * height_ * 0.3f, Bump(now - *fell_at_, kFallTime, 0.3f) * 0.6f};
  shown.rotation = -85 * Eased(Ease::Out, share);
  picture_->look = share < 0.25f ? kHit : look_.Colours();
  object().alpha = 1 - Eased(Ease::In, share);
}

Vec2 MonsterBody::Center() const {
  return object().WorldPosition() + Vec2{0, height_ / 2 + (look_.hovers ? kHoverHeight : 0)};
}

void MonsterBody::Shown() {
  shown_at_ = World::Get().GameTime();
  hit_at_ = flash_until_ = strike_at_ = -10;
  Frame();
}

void MonsterBody::Frame() {
  const double now = World::Get().GameTime();
  if (fell_at_) return ShowFall(now);
  const float reared = wind_up_.Share(now), risen = cast_.Share(now);
  const float entered = Eased(Ease::Out, std::min(static_cast<float>(now - shown_at_) / kEnterTime, 1.f));
  const float pushed = Bump(now - hit_at_, kRecoilTime, 0.2f);
  const float struck = Bump(now - strike_at_, kStrikeTime, 0.4f);
  const float wave = std::sin(static_cast<float>(std::fmod(now - shown_at_, 60)) * (look_.hovers ? 3.2f : 6.f));

  const float back = pushed * 0.45f + reared * 0.5f, lean = pushed * 12 + reared * 14;
  const float share = back > 0 ? ShareInSight(object(), {height_ * look_.picture.Aspect(), height_}, back, lean) : 0;

  Object& shown = picture_->object();
  shown.position = {
      (1 - entered) * 1.6f + back * share - struck * 0.8f,
      (look_.hovers ? kHoverHeight + wave * 0.1f : std::abs(wave) * 0.05f) + struck * 0.25f + risen * 0.5f};
  shown.rotation = -lean * share + struck * 10 + (look_.hovers ? 0 : wave * 1.5f);
  shown.scale = {1 + pushed * 0.12f - reared * 0.06f, 1 - pushed * 0.18f + (reared + risen) * 0.1f};
  shadow_->object().position = {shown.position.x, 0};
  object().Parent()->alpha = entered;  // with its health bar

  picture_->look = risen > 0 ? PictureLook{.tint = kCasting, .flash = risen * 0.5f} : look_.Colours();
  if (now < flash_until_) picture_->look = kHit;
}
