#include "shell/damage_text.h"

#include "engine/base/random.h"
#include "engine/motion/tween.h"
#include "engine/objects/world.h"
#include "engine/widgets/theme.h"
#include "shell/game_manager.h"
#include "shell/labels.h"
#include "shell/menu_icon.h"
#include "shell/object_pooler.h"
#include "shell/public_library.h"

using namespace engine;

// In the main scene the icons stand on both sides, and would hide a long number's unit. Its width is guessed, since
// most numbers are never laid out where nothing is drawn.
static float BetweenTheIcons(float x, const Text& text) {
  constexpr float kRoom = kScreen.x - 2 * (kIconWidth + 12), kDigit = 0.6f;
  if (World::Get().SceneName() != "MainScene") return x;
  const auto letters = std::ranges::count_if(text.Get(), [](char byte) { return (byte & 0xC0) != 0x80; });
  const float width = static_cast<float>(letters + std::ssize(text.Get())) / 2 * kDigit * text.Look().size;
  const Camera& camera = World::Get().camera;
  const float reach = std::max(kRoom - width, 0.f) * camera.size / kScreen.y;
  return std::clamp(x, camera.position.x - reach, camera.position.x + reach);
}

void FloatingText::Shown() {
  start_ = object().position;
  age_ = 0;
  Frame();
}

void FloatingText::Frame() {
  const float share = age_ / Delay;
  if (share >= 1) return object().Hide();
  const float size = std::lerp(pop, 1.f, Eased(Ease::OutBack, std::min(age_ / 0.16f, 1.f)));
  object().scale = {size, size};
  object().position = {BetweenTheIcons(start_.x, *text), start_.y + rise * Eased(Ease::Out, share)};
  object().alpha = std::min((1 - share) * 3, 1.f);
  age_ += World::Get().DeltaTime();
}

void UI_Damage::Setup(const BigInteger& damage) { text->Set(Publiclibrary::Change_Unit(damage)); }

void UI_Executor::Show(Vec2 place, int count) {
  ObjectPooler::SpawnFromPool("즉시처형", place).Get<UI_Executor>()->Setup(count);
}

namespace {

constexpr Color kHot = Color::Hex(0xff8a3c), kViolet = Color::Hex(0xd59bff), kBlood = Color::Hex(0x4a0c12),
                kNight = Color::Hex(0x2a1060);

// What hits harder is larger and warmer, stays longer and pops up from a larger size.
struct Look {
  Dmage_Type type;
  float size;
  Color color, outline;
  float pop, seconds;
};
constexpr Look kLooks[]{
    {Dmage_Type::기본데미지, 32, theme::kWhite, theme::kInk, 1.3f, 0.7f},
    {Dmage_Type::치명타데미지, 42, theme::kYellow, theme::kInk, 1.5f, 0.85f},
    {Dmage_Type::Miss, 30, theme::kSoft, theme::kInk, 1, 0.7f},
    {Dmage_Type::Hill, 32, theme::kGreen, Color::Hex(0x0c3a20), 1.3f, 0.8f},
    {Dmage_Type::보너스데미지, 28, Color::Hex(0xffd0a0), theme::kInk, 1.3f, 0.7f},
    {Dmage_Type::숙련된보너스데미지, 32, Color::Hex(0xffb070), theme::kInk, 1.4f, 0.75f},
    {Dmage_Type::마법데미지, 32, theme::kCyan, kNight, 1.3f, 0.7f},
    {Dmage_Type::숙련된치명타데미지, 45, Color::Hex(0xffc04a), kBlood, 1.55f, 0.9f},
    {Dmage_Type::마법치명타데미지, 42, kViolet, kNight, 1.5f, 0.85f},
    {Dmage_Type::강화마법데미지, 36, Color::Hex(0x9fb4ff), kNight, 1.5f, 0.8f},
    {Dmage_Type::강력한물리데미지, 46, kHot, kBlood, 1.6f, 0.9f},
    {Dmage_Type::강력한마법데미지, 46, Color::Hex(0xb98aff), kNight, 1.6f, 0.9f},
    {Dmage_Type::각성된치명타데미지, 50, Color::Hex(0xff7a3a), kBlood, 1.7f, 1},
    {Dmage_Type::숙련된마법치명타데미지, 46, Color::Hex(0xf08cff), kNight, 1.6f, 0.9f},
    {Dmage_Type::PVE_Blue, 36, Color::Hex(0x7cc4ff), theme::kInk, 1.5f, 0.8f},
    {Dmage_Type::PVE_Red, 36, theme::kRed, theme::kInk, 1.5f, 0.8f},
    {Dmage_Type::현재HP데미지, 34, Color::Hex(0xff8fa3), kBlood, 1.4f, 0.8f},
    {Dmage_Type::최대HP데미지, 38, Color::Hex(0xff5f8a), kBlood, 1.6f, 0.85f},
};
constexpr int kNumbersOfAKind = 24;

template <typename T>
T& Floating(Object& object, std::string text, const TextLook& look) {
  object.SetSpace(Space::Screen);
  object.SetOrder(Layer::Unit, 1000);
  T& floating = object.Add<T>();
  floating.text = &object.Add<Text>(std::move(text), look);
  floating.text->wrap = false;
  return floating;
}

std::deque<Pool> MakeNumbers() {
  std::deque<Pool> pools;
  for (const Look& look : kLooks) {
    pools.emplace_back(std::string(EnumName(look.type)), kNumbersOfAKind, [&look](Object& object) {
      object.group = kDamageTextGroup;
      const std::string text = look.type == Dmage_Type::Miss ? "Miss" : "";
      UI_Damage& number = Floating<UI_Damage>(
          object, text, {.size = look.size, .outline = look.outline, .outline_width = look.size / 11, .bold = true});
      number.text->SetColor(look.color);
      number.Delay = look.seconds;
      number.pop = look.pop;
    });
  }
  return pools;
}
const std::deque<Pool> kNumbers = MakeNumbers();

constexpr TextLook kShout{.size = 40, .color = theme::kYellow, .outline = kBlood, .outline_width = 4, .bold = true};

const Pool kExecution("즉시처형", 4,
                      [](Object& object) { Floating<UI_Executor>(object, "Combo X {0}", kShout).Delay = 1; });
const Pool kWarExecution("길드점령전처형", 4, [](Object& object) {
  Floating<FloatingText>(object, Publiclibrary::Global_To_Direct_Context("즉시 처형!", "Executed!"), kShout).Delay = 1;
});
const Pool kLevelUp("검술레벨업", 1, [](Object& object) {
  FloatingText& text = Floating<FloatingText>(object, "LEVEL UP!", kShout);
  text.Delay = 1.4f;
  text.rise = 1.2f;
});

// The numbers' places are no part of the game's course, so they draw from a source of their own.
float Sideways() {
  static Random random;
  return random.Range(-0.1f, 0.1f);
}

template <typename T>
void ShowNumber(const T& shown, Vec2 place, Dmage_Type type) {
  if (!(World::Get().camera.groups >> kDamageTextGroup & 1)) return;  // switched off by the player
  UI_Damage* number = ObjectPooler::SpawnFromPool(std::string(EnumName(type)), place).Get<UI_Damage>();
  if (type != Dmage_Type::Miss) number->Setup(shown);
}

}  // namespace

void GameManager::CreateDmgText(const BigInteger& damage, Vec2 place, Dmage_Type type) {
  ShowNumber(damage, place + Vec2{Sideways(), 0}, type);
}

void GameManager::CreateDmgText(const std::string& message, Vec2 place, Dmage_Type type) {
  ShowNumber(message, place, type);
}
