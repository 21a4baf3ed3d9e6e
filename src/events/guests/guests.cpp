#include "events/guests/guests.h"

#include "battle/hero/rig.h"
#include "engine/base/random.h"
#include "engine/motion/flourish.h"
#include "engine/motion/tween.h"
#include "engine/objects/world.h"
#include "events/event.h"
#include "events/event_chat_list.h"
#include "events/season/months.h"
#include "goods/goods_widgets.h"
#include "player/costume/costume.h"
#include "shell/game_manager.h"
#include "shell/hooks.h"
#include "shell/labels.h"
#include "shell/public_library.h"
#include "shell/sound_manager.h"
#include "shell/texts_of.h"
#include "store/store.h"

using namespace engine;

namespace {

const RecordOf<Event_ChatList> kRecord;

using enum Reword;
using Gifts = std::vector<_Reword_Item>;

constexpr double kCoinEvery = 30, kGuestEvery = 90;  // seconds
constexpr float kCrossing = 10, kRabbitEvery = 40;

void Grant(const _Reword_Item& gift) {
  GameManager::Get_Reword({gift});
  UI_Material::ShowUnlessReading(gift.Count, gift.reword);
}

// --- How they look. Each gives the gifts of which he brings one. ---

Gifts Coin(EventGuest& guest, Object& body) {
  NewImage(body, "effects/glow", {2.2f, 0}, {}).look.tint = theme::kYellow;
  NewImage(body, "icons/balloon", {0.9f, 0}, {0, 0.8f}).object().Add<DressedByMonth>();
  Object& coin = NewImage(body, GameManager::Reword_EnumToImg(이벤트코인), {0.9f, 0}, {}).object();
  guest.pose = [&](float seconds) {
    body.position.y = 0.15f * std::sin(seconds * 2);
    coin.scale.x = 0.7f + 0.3f * std::cos(seconds * 4);
  };
  return {{이벤트코인, 1}, {이벤트코인, 2}};
}

Gifts 김첨지(EventGuest& guest, Object& body) {
  using Speaker = Event_ChatList::ChatType;
  static const struct {
    Current_Costume clothes;
    const char *load, *sign;
    float pace, stoop;
    std::optional<Speaker> speaks;
    Gifts gifts;
  } kMoods[]{
      // Worn out, himself, and on the hottest day.
      {{5, 3, 1, 1}, "🪨", "💦", 5, 24, std::nullopt, {{스피넬, 100}, {커버스톤, 125}, {영혼석, 150}}},
      {{2, 1, 3, 2}, "💰", "🎵", 9, 10, Speaker::김첨지, {{찢어진비급서, 8}, {용병의징표, 2}, {유물잔해, 3}}},
      {{3, 2, 5, 3}, "🍉", "🔥", 15, 4, Speaker::복날의김첨지, {{스피넬, 750}, {에테르, 10}, {어빌리티석, 2}}},
  };
  constexpr std::array 김첨지등장확률{50.0, 35.0, 15.0};
  const auto& mood = kMoods[Chance("guests").PickWeighted(김첨지등장확률)];

  Object& load = NewImage(body, mood.load, {0.8f, 0}, {-1.3f, 0.35f}).object();
  NewImage(body, "events/cart", {2.3f, 0}, {-0.85f, -0.15f}).object().Add<DressedByMonth>();
  Object& wheel = NewImage(body, "events/cart_wheel", {0.9f, 0}, {-1.3f, -0.5f}).object();
  Object& stand = body.NewChild();
  stand.position = {0.4f, -0.95f};
  stand.scale = {0.62f, 0.62f};
  Rigmar_SpriteList& rig = Rigmar_SpriteList::Make(stand);
  rig.Get_Costume(mood.clothes);
  rig.Put_In_Hand({});
  NewImage(body, mood.sign, {0.5f, 0}, {1.1f, 0.8f});
  if (mood.speaks) {
    const std::vector<std::string> lines = Game().Of<Event_ChatList>().Get_ChatDatas(*mood.speaks);
    if (!lines.empty()) {
      SpeechBubble(guest.object(), {0, 2}).Set(Chance("looks").Pick(lines));  // above the health bars
    }
  }
  guest.pose = [&](float seconds) {
    const float stride = std::sin(seconds * mood.pace);
    rig.Hold({.lift = 0.08f * std::abs(stride),
              .lean = mood.stoop,
              .left_leg = 32 * stride,
              .right_leg = -32 * stride,
              .left_arm = -40,
              .right_arm = -30});
    wheel.rotation = -seconds * 160;
    load.rotation = 8 * stride;
  };
  return mood.gifts;
}

Gifts Santa(EventGuest& guest, Object& body) {
  NewImage(body, "🎁", {0.7f, 0}, {1.55f, 0.3f});
  NewImage(body, "events/santa", {2.6f, 0}, {0.3f, 0.5f});
  NewImage(body, "events/sleigh", {2, 0}, {0.9f, -0.2f}).object().Add<DressedByMonth>();
  Object& deer = body.NewChild();
  deer.position = {-1.1f, 0.1f};
  std::array<Object*, 4> legs{};
  const auto add_leg = [&](size_t i) {
    Image& leg = NewImage(deer, "events/reindeer_leg", {0.26f, 0}, {i % 2 == 0 ? -0.3f : 0.5f, -0.4f});
    leg.pivot = {0.5f, 0.8f};  // it swings from its hip
    legs[i] = &leg.object();
  };
  for (const size_t far : {0, 1}) add_leg(far);
  NewImage(deer, "events/reindeer", {1.85f, 0}, {});
  for (const size_t near : {2, 3}) add_leg(near);
  body.Add<Effect>(EffectLook{.picture = "❄️",
                              .count = 12,
                              .seconds = 1.2f,
                              .life = 1.2f,
                              .speed = 1,
                              .gravity = -2,
                              .size = 0.3f,
                              .loop = true});
  guest.pose = [&body, &deer, legs](float seconds) {
    body.position.y = 0.35f * std::sin(seconds * 1.6f);
    body.rotation = -7 * std::cos(seconds * 1.6f);
    deer.rotation = 5 * std::sin(seconds * 9);
    for (size_t i = 0; i < legs.size(); ++i) {  // it gallops: the fore legs together, then the hind ones
      legs[i]->rotation = (i % 2 == 0 ? -35 : 35) * std::sin(seconds * 9 + (i < 2 ? 0.6f : 0));
    }
  };
  return {{스피넬, 300}, {커버스톤, 380}, {영혼석, 500}, {찢어진비급서, 15}, {유물잔해, 15}};
}

Gifts Surfer(EventGuest& guest, Object& body) {
  constexpr double kFallPercent = 70;
  constexpr float kFallsAt = 3.5f, kSize = 0.55f;
  const bool falls = Chance("guests").Happens(kFallPercent);
  const float way = Chance("looks").Happens(50) ? 1 : -1;  // head first, or backwards
  Object& board = NewImage(body, "events/surfboard", {2.4f, 0}, {-0.15f, -0.25f}).object();
  board.Add<DressedByMonth>();
  Object& rider = body.NewChild();
  rider.scale = {-kSize, kSize};  // he looks where he goes
  Rigmar_SpriteList& rig = Rigmar_SpriteList::Make(rider);
  rig.Get_Costume({.Hair_Num = 26, .Eyes_Num = 23, .Top_Num = 30, .Bottom_Num = 24});  // for the beach
  rig.Put_In_Hand({});
  NewImage(body, "events/surf", {3.2f, 0}, {0.1f, -0.75f});
  guest.pose = [&board, &rider, &rig, falls, way](float seconds) {
    const float fall = falls ? std::clamp(seconds - kFallsAt, 0.f, 1.f) : 0, wave = std::sin(seconds * 4);
    board.rotation = 7 * wave + 25 * fall;
    board.position.y = -0.25f + 0.06f * std::sin(seconds * 5) - 0.2f * fall;
    // Then he swims on, with the water up to his chest.
    rider.position = {-0.2f, -0.2f + 0.06f * std::sin(seconds * 5) + 6 * fall * (1 - fall) - 0.95f * fall};
    rider.rotation = 5 * wave * (1 - fall) + 360 * way * fall;
    const float stroke = std::sin(seconds * 7);
    rig.Hold(
        Lerp({.lean = 8, .left_leg = -24, .right_leg = 30, .left_arm = -75 + 12 * wave, .right_arm = 80 + 12 * wave},
             {.lean = 10, .left_arm = 100 + 60 * stroke, .right_arm = 100 - 60 * stroke}, fall));
  };
  if (falls) return {{스피넬, 100}, {커버스톤, 160}, {영혼석, 200}, {유물잔해, 7}, {이벤트코인, 5}};
  return {{스피넬, 450}, {찢어진비급서, 30}, {용병의징표, 5}, {에테르, 12}, {이벤트코인, 10}};
}

// --- Where they go ---

struct Visit {
  const char* name;
  Gifts (*dress)(EventGuest& guest, Object& body);
  Vec2 from, to;  // one who goes nowhere waits until he is tapped
  Vec2 reach;     // of a tap, in the screen's units
};
// Above the rabbit, clear of the menu, the boss's clock and the damage numbers.
constexpr Visit kCoin{"RaduCoin", Coin, {-3.5f, 4.35f}, {-3.5f, 4.35f}, {130, 170}};
constexpr Visit kInTurn[]{
    {"김첨지", 김첨지, {-5.5f, 2.45f}, {6, 2.45f}, {300, 190}},
    {"산타", Santa, {6, 4.6f}, {-6.5f, 4.6f}, {290, 180}},
    {"서핑", Surfer, {6, 1}, {-6, 1}, {230, 190}},
};

// He stands in the world, so every button of the interface lies over him.
EventGuest& Send(Object& scene, const Visit& visit) {
  return scene.NewChild<EventGuest>(visit.name, [&](Object& object, EventGuest& guest) {
    object.SetOrder(Layer::Unit, -2);  // he covers nobody's face
    object.position = visit.from;
    guest.EndPos = visit.to;
    guest.Speed = (visit.to - visit.from).Length() * static_cast<float>(kFrameTime) / kCrossing;
    const Gifts gifts = visit.dress(guest, object.NewChild("body"));
    guest.Reword_Item = Chance("guests").Pick(gifts);
    Object& reach = object.NewChild("reach");
    reach.SetSpace(Space::Screen);
    guest.touch = Ui(reach, {}).Button(theme::kPlain, {.width = visit.reach.x, .height = visit.reach.y}, nullptr);
    guest.touch->OnClick([&guest] { guest.GetReward(); });
  });
}

Routine CoinsCome(Object* scene) {
  bool& waits = Game().Of<Event>().Coin_Waits;
  while (true) {
    if (!waits) co_await RealSeconds(kCoinEvery);
    if (Store::Is_End_Event()) co_return;
    waits = true;
    const Ref<EventGuest> coin = &Send(*scene, kCoin);
    co_await Until([&coin] { return !coin; });
    waits = false;
  }
}

Routine GuestsCome(Object* scene) {
  // By the clock, so that it isn't always the same one after a run.
  for (auto turn = static_cast<size_t>(World::Get().clock().Seconds() / kGuestEvery);; ++turn) {
    co_await RealSeconds(kGuestEvery);
    if (!Store::Is_End_Event()) Send(*scene, kInTurn[turn % std::size(kInTurn)]);
  }
}

// Sits at the field's edge, and digs up a gift whenever its gauge is full.
struct BlackRabbit_Animation : Component {
  Part<Object> body;
  Part<Slider> Skill_Gauge;
  float Current_Time = 0;

  void Frame() override {
    Current_Time += World::Get().DeltaTime();
    Skill_Gauge->Set(std::floor(Current_Time) / kRabbitEvery);
    body->scale.y = 1 + 0.04f * std::sin(Current_Time * std::numbers::pi_v<float>);
    if (Current_Time < kRabbitEvery) return;
    Current_Time -= kRabbitEvery;
    if (Store::Is_End_Event()) return object().Destroy();
    const _Reword_Item gift = Chance("guests").Happens(50) ? _Reword_Item{이벤트재화, 6} : _Reword_Item{이벤트코인, 4};
    Grant(gift);
    Tween::MoveBy(*body, {0, 0.6f}, 0.2f).Loop(4, true).Play();
    body->GetBelow<Effect>()->Play();
  }
};

void SeatTheRabbit(Object& scene) {
  scene.NewChild<BlackRabbit_Animation>("BlackRabbit", [](Object& object, BlackRabbit_Animation& rabbit) {
    object.SetOrder(Layer::Unit, -1);
    object.position = {-3.5f, 2.05f};  // behind the hero, clear of the pets and the bars
    rabbit.body = &NewImage(object, "events/rabbit", {0.85f, 0}, {}).object();
    rabbit.body->Add<DressedByMonth>();
    rabbit.body->NewChild().Add<Effect>(EffectLook{.picture = "✨", .count = 10, .speed = 2.5f, .spread = 140}, false);
    Object& gauge = object.NewChild("gauge");
    gauge.position = {0, -0.65f};
    gauge.SetSpace(Space::Screen);
    rabbit.Skill_Gauge = Ui(gauge, {}).Bar(theme::kOrange, {.width = 60, .height = 10});
  });
}

const OnMainScene kTheyCome([](Component& scene) {
  if (Store::Is_End_Event()) return;
  SeatTheRabbit(scene.object());
  scene.Start(CoinsCome(&scene.object()));
  scene.Start(GuestsCome(&scene.object()));
});

}  // namespace

void EventGuest::LateFrame() {
  if (Speed > 0 && !Walk()) return;
  age_ += static_cast<float>(kFrameTime);
  pose(age_);
}

bool EventGuest::GetReward() {
  const std::optional<_Reword_Item> gift = std::exchange(Reword_Item, std::nullopt);
  if (!gift) return false;
  Grant(*gift);
  FlyGoods(touch->object(), gift->reword);
  Sparkle(touch->object());
  SoundManager::Effect_Play(System_Type::재화획득);
  Tween::ScaleTo(object(), {0, 0}, 0.3f, Ease::In).RealTime().AtEnd([this] { object().Destroy(); }).Play();
  return true;
}

std::vector<std::string> Event_ChatList::Get_ChatDatas(ChatType speaker) const {
  std::vector<std::string> lines;
  for (const ChatData& line : ChatDatas) {
    if (line.Type == ChatType::공용 || line.Type == speaker) {
      lines.push_back(TextsOf{"김첨지대사"}(line.ChatContent));
    }
  }
  return lines;
}
