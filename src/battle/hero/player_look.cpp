/*
 * Gathers how the player looks from the state of his game, and makes up looks by chance for
 * others. OwnLook reads costume, awakenings, armour and job in one go, and FollowOwnLook has it
 * read again after each change. A PlayerLook keeps plain numbers; blade light and cape are worked
 * out from them on request. Wearable and RandomCostume both pass a costume's numbers through
 * EachPart.
 */
#include "battle/hero/player_look.h"

#include "growth/armour/armour_state.h"
#include "growth/weapon/weapon.h"
#include "player/player_info.h"
#include "shell/game_manager.h"

using namespace engine;

namespace {

// A costume whose every number is what `choose(parts, number)` makes of it.
template <typename F>
Current_Costume EachPart(Current_Costume costume, F choose) {
  // `type` counts along with the stored members, from the first to the last, so these and the
  // costume's lists must keep the same order. A member without a list makes `at` throw.
  size_t type = 0;
  const auto set = [&](int& number) { number = choose(Game().Of<Costume>().parts.at(type++), number); };
  std::apply([&](const auto&... part) { (set(costume.*part.field), ...); }, Current_Costume::StoredMembers());
  return costume;
}

// How what a blade sheds moves: it glints where it is, climbs to the tip, scatters, or whirls around.
enum class Drift { Glints, Climbs, Scatters, Whirls };

BladeGlow Glowing(uint32_t light, const char* picture, Drift drift, int count, float size) {
  EffectLook things{.picture = picture, .count = count, .size = size, .loop = true};
  switch (drift) {
    case Drift::Glints:
      things.life = 0.5f, things.speed = 0, things.area = 0.4f, things.end_size = 0.05f, things.spin = 90;
      break;
    case Drift::Climbs:
      things.life = 0.7f, things.speed = 1.4f, things.spread = 30, things.area = 0.25f, things.end_size = 0.1f;
      break;
    case Drift::Scatters:
      things.life = 1.2f, things.speed = 0.9f, things.area = 0.3f, things.end_size = 0.8f * size, things.spin = 120;
      break;
    case Drift::Whirls:
      things.life = 0.9f, things.speed = 0.5f, things.area = 0.45f, things.end_size = 0.6f * size, things.spin = 420;
      break;
  }
  // Set after the switch, because each drift has its own life: one round of the loop lasts as long
  // as one thing lives.
  things.seconds = things.life;
  return {Color::Hex(light), things};
}

// By step.
const BladeGlow kGlows[]{
    Glowing(0x8fd8ff, "effects/spark", Drift::Glints, 6, 0.48f),
    Glowing(0x8effa0, "🍃", Drift::Scatters, 4, 0.34f),
    Glowing(0xffd75a, "effects/star?FFE27A", Drift::Glints, 5, 0.4f),
    Glowing(0xff8a3c, "🔥", Drift::Climbs, 6, 0.4f),
    Glowing(0xff9ac8, "🌸", Drift::Scatters, 5, 0.32f),
    Glowing(0x8a7aff, "⚡", Drift::Glints, 5, 0.48f),
    Glowing(0xc8f4ff, "❄️", Drift::Whirls, 5, 0.36f),
    Glowing(0xff4a6a, "🦇", Drift::Scatters, 5, 0.4f),
    Glowing(0xe0e0ff, "🌙", Drift::Whirls, 5, 0.36f),
    Glowing(0xff7ae8, "💎", Drift::Climbs, 6, 0.34f),
    Glowing(0x7affe8, "🪶", Drift::Scatters, 6, 0.4f),
    Glowing(0xffe27a, "☀️", Drift::Whirls, 6, 0.4f),
};

int Count(const Costume::Parts& parts) { return static_cast<int>(parts.items.size()); }

}  // namespace

const BladeGlow* PlayerLook::Glow() const {
  // 49 gives step 0 and no glow, 50 gives the first entry, and from 600 on it stays with the
  // twelfth. Looks of one step get the same pointer, by which the rig knows that nothing has
  // changed.
  const int step = std::min<int>(awakening / BladeGlow::kLevels, std::size(kGlows));
  return step < 1 ? nullptr : &kGlows[static_cast<size_t>(step) - 1];
}

Picture PlayerLook::Cape() const {
  constexpr int kGrades = 4;
  constexpr int kMiddleFrom = 3, kLongFrom = 9;  // jobs on the ladder
  constexpr std::array kColors{"5A8A4A,C8A060", "3E6AC8,F2E0A0", "8A2A34,FFD75A", "2E8A9A,E8F0FF", "4A2A8A,FFD75A",
                               "D8303C,FFFFFF", "2E3048,8FD8FF", "E8E4F0,E0A83C", "B0567A,FFE0EC", "1E1A2E,FF5A6A"};
  if (job == ChangeJob::방랑자) return {};
  // Values 1 to 4 are grades of one job and give 0, 5 to 8 give 1. The length grows at 3 and at 9,
  // while the colours start over after ten: number 10 has the colours of 0 on the longest cape.
  const int number = (std::to_underlying(job) - 1) / kGrades;
  const int length = number < kMiddleFrom ? 1 : number < kLongFrom ? 2 : 3;
  return Picture(Format("hero/cape_{0}?{1}", length, kColors[static_cast<size_t>(number) % kColors.size()]));
}

PlayerLook OwnLook() {
  const auto level = [](방어구종류 piece) -> int {
    return Game().Of<ArmourState>().Armor_Count[std::to_underlying(piece)];
  };
  const Weapon& weapon = Game().Of<Weapon>();
  // Filled by position. The two awakenings stand side by side as plain numbers, so a new order of
  // the fields in PlayerLook has to be followed here.
  return {Game().Of<Costume>().Worn(), weapon.Awakening_weapon.Num, weapon.Awakening_soul.Num, WornArmour::Of(level),
          Game().Of<PlayerInfo>().Current_Job};
}

void FollowOwnLook(Component& who, const std::function<void(const PlayerLook&)>& show) {
  // The changed number is ignored and the whole look is gathered again. `show` is copied into each
  // listener, so what it refers to must stay valid as long as they can be called.
  const auto tell = [show](int) { show(OwnLook()); };
  who.WhileShown(Game().Of<Weapon>().Awakening_weapon.Num, tell);
  who.WhileShown(Game().Of<Weapon>().Awakening_soul.Num.Changed, tell);
  who.WhileShown(Game().Of<PlayerInfo>().Current_Job.Changed, [show](ChangeJob) { show(OwnLook()); });
  for (Costume::Parts& part : Game().Of<Costume>().parts) who.WhileShown(part.Num.Changed, tell);
  for (Property<int>& level : Game().Of<ArmourState>().Armor_Count) who.WhileShown(level.Changed, tell);
}

Current_Costume Wearable(Current_Costume costume) {
  // Each list needs at least one item, since clamp doesn't allow an upper limit below the lower
  // one. With 5 items, 9 becomes 4 and -2 becomes 0.
  return EachPart(costume, [](const Costume::Parts& parts, int worn) { return std::clamp(worn, 0, Count(parts) - 1); });
}

Current_Costume RandomCostume(Random& chance) {
  Current_Costume costume =
      EachPart({}, [&chance](const Costume::Parts& parts, int) { return chance.Range(0, Count(parts)); });
  // Sword and chat window are the player's own: a sword tells how far its bearer has come.
  const Current_Costume own = Game().Of<Costume>().Worn();
  costume.Weapon_Num = own.Weapon_Num;
  costume.Chat_Window_Num = own.Chat_Window_Num;
  return costume;
}

PlayerLook RandomLook(Random& chance) {
  // From half of the player's own number, rounded up, to that number itself: 7 gives 4 to 7, 1
  // stays 1 and 0 stays 0.
  const auto some = [&chance](int own) { return chance.Range((own + 1) / 2, own + 1); };
  const PlayerLook own = OwnLook();
  // The initialisers run from top to bottom, so the draws are taken from `chance` in this order.
  // Another order would turn the same sequence of chance into another look.
  return {.costume = RandomCostume(chance),
          .awakening = some(own.awakening),
          .soul_awakening = some(own.soul_awakening),
          .armour = WornArmour::Of(
              [&](방어구종류 piece) { return some(Game().Of<ArmourState>().Armor_Count[std::to_underlying(piece)]); }),
          .job = static_cast<ChangeJob>(some(std::to_underlying(own.job)))};
}
