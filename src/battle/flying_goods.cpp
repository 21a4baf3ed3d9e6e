#include "battle/flying_goods.h"

#include "engine/base/random.h"
#include "engine/drawing/graphics.h"
#include "engine/motion/tween.h"
#include "engine/objects/world.h"
#include "goods/goods_widgets.h"
#include "shell/game_manager.h"
#include "shell/object_pooler.h"

using namespace engine;

namespace {

constexpr int kPieces = 5;
constexpr Vec2 kHeader{42, 44};  // where the header counts them, on the screen

Vec2 InTheWorld(Vec2 on_screen) { return World::Get().camera.ToScreen().Back(on_screen); }

// One piece: it jumps out, falls to the ground, and is then drawn up to the header.
struct Piece : Component {
  Part<Image> image;
  Reword goods{};
  Vec2 from, jump;
  double start = 0;

  void Frame() override {
    constexpr float kFall = 0.45f, kFlight = 0.45f, kGravity = 22;
    const auto age = static_cast<float>(World::Get().GameTime() - start);
    if (age > kFall + kFlight) {
      GoodsArrived(goods);
      return object().Hide();
    }
    const float t = std::min(age, kFall);
    const Vec2 lies = from + jump * t - Vec2{0, kGravity * t * t / 2};
    const float flown = Eased(Ease::In, std::max(age - kFall, 0.f) / kFlight);
    object().position = Lerp(lies, InTheWorld(kHeader), flown);
    object().scale = Vec2{1, 1} * std::lerp(1.f, 0.6f, flown);
  }
};

constexpr int kBehindFighters = -5;  // or they would hide who has fallen

const Pool kPool("날아가는재화", 24, [](Object& object) {
  object.SetOrder(Layer::Unit, kBehindFighters);
  Piece& piece = object.Add<Piece>();
  piece.image = &object.Add<Image>(Picture(), Vec2{0.42f, 0});
});

// Experience, which flies in an arc down to the panel with the hero's stats.
struct EXP_move : Component {
  static constexpr int kIcons = 3;
  std::array<Object*, kIcons> icons{};
  std::array<Vec2, kIcons> from;
  double start = 0;

  void Frame() override {
    constexpr Vec2 kBar{-0.9f, -3.3f};
    constexpr float kFlight = 0.5f, kArc = 3.3f;
    const float share = static_cast<float>(World::Get().GameTime() - start) / kFlight;
    if (share >= 1) return object().Hide();
    for (size_t i = 0; i < icons.size(); ++i) {
      icons[i]->position = Lerp(from[i], kBar, share) + Vec2{0, kArc * std::sin(share * std::numbers::pi_v<float>)};
    }
  }
};

const Pool kExpPool("EXP_move", 6, [](Object& object) {
  object.SetOrder(Layer::Unit, kBehindFighters);
  EXP_move& exp = object.Add<EXP_move>();
  for (Object*& icon : exp.icons) {
    icon = &object.NewChild(
        "icon", [](Object& child) { child.Add<Image>(GameManager::Reword_EnumToImg(Reword::EXP), Vec2{0.34f, 0}); });
  }
});

}  // namespace

void FlyExp(Vec2 from) {
  EXP_move& exp = *ObjectPooler::SpawnFromPool("EXP_move", {}).Get<EXP_move>();
  exp.start = World::Get().GameTime();
  for (size_t i = 0; i < exp.from.size(); ++i) exp.from[i] = from + Vec2{0.35f * (static_cast<float>(i) - 1), 0};
}

void FlyGoods(Vec2 from, Reword goods) {
  Random& looks = Chance("looks");
  const Picture picture = GameManager::Reword_EnumToImg(goods);
  for (int i = 0; i < kPieces; ++i) {
    Piece& piece = *ObjectPooler::SpawnFromPool("날아가는재화", from).Get<Piece>();
    piece.image->Set(picture);
    piece.goods = goods;
    piece.from = from;
    piece.jump = {looks.Range(-2.6f, 2.2f), looks.Range(3.f, 6.f)};
    piece.start = World::Get().GameTime() - looks.Range(0.f, 0.08f);
  }
}
