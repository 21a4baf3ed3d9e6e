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
  size_t type = 0;
  const auto set = [&](int& number) { number = choose(Game().Of<Costume>().parts.at(type++), number); };
  std::apply([&](const auto&... part) { (set(costume.*part.field), ...); }, Current_Costume::StoredMembers());
  return costume;
}

int Count(const Costume::Parts& parts) { return static_cast<int>(parts.items.size()); }

}  // namespace

std::optional<Color> PlayerLook::Glow() const {
  constexpr std::array kColors{Color::Hex(0x8fd8ff), Color::Hex(0x8effa0), Color::Hex(0xffd75a),
                               Color::Hex(0xff8a3c), Color::Hex(0xff5a7a), Color::Hex(0xc79bff)};
  const int step = awakening / 50;
  if (step < 1) return std::nullopt;
  return kColors[static_cast<size_t>(step - 1) % kColors.size()];
}

Picture PlayerLook::Cape() const {
  constexpr int kGrades = 4;
  constexpr int kMiddleFrom = 3, kLongFrom = 9;  // jobs on the ladder
  constexpr std::array kColors{"5A8A4A,C8A060", "3E6AC8,F2E0A0", "8A2A34,FFD75A", "2E8A9A,E8F0FF", "4A2A8A,FFD75A",
                               "D8303C,FFFFFF", "2E3048,8FD8FF", "E8E4F0,E0A83C", "B0567A,FFE0EC", "1E1A2E,FF5A6A"};
  if (job == ChangeJob::방랑자) return {};
  const int number = (std::to_underlying(job) - 1) / kGrades;
  const int length = number < kMiddleFrom ? 1 : number < kLongFrom ? 2 : 3;
  return Picture(Format("hero/cape_{0}?{1}", length, kColors[static_cast<size_t>(number) % kColors.size()]));
}

PlayerLook OwnLook() {
  const auto level = [](방어구종류 piece) -> int {
    return Game().Of<ArmourState>().Armor_Count[std::to_underlying(piece)];
  };
  const Weapon& weapon = Game().Of<Weapon>();
  return {Game().Of<Costume>().Worn(), weapon.Awakening_weapon.Num, weapon.Awakening_soul.Num, WornArmour::Of(level),
          Game().Of<PlayerInfo>().Current_Job};
}

void FollowOwnLook(Component& who, const std::function<void(const PlayerLook&)>& show) {
  const auto tell = [show](int) { show(OwnLook()); };
  who.WhileShown(Game().Of<Weapon>().Awakening_weapon.Num, tell);
  who.WhileShown(Game().Of<Weapon>().Awakening_soul.Num.Changed, tell);
  who.WhileShown(Game().Of<PlayerInfo>().Current_Job.Changed, [show](ChangeJob) { show(OwnLook()); });
  for (Costume::Parts& part : Game().Of<Costume>().parts) who.WhileShown(part.Num.Changed, tell);
  for (Property<int>& level : Game().Of<ArmourState>().Armor_Count) who.WhileShown(level.Changed, tell);
}

Current_Costume Wearable(Current_Costume costume) {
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
  const auto some = [&chance](int own) { return chance.Range((own + 1) / 2, own + 1); };
  const PlayerLook own = OwnLook();
  return {.costume = RandomCostume(chance),
          .awakening = some(own.awakening),
          .soul_awakening = some(own.soul_awakening),
          .armour = WornArmour::Of(
              [&](방어구종류 piece) { return some(Game().Of<ArmourState>().Armor_Count[std::to_underlying(piece)]); }),
          .job = static_cast<ChangeJob>(some(std::to_underlying(own.job)))};
}
