#include "growth/armour/armour_piece.h"

#include "engine/base/random.h"
#include "goods/can_pay.h"
#include "goods/goods_kinds.h"
#include "goods/paid_action.h"
#include "growth/armour/armour_state.h"
#include "growth/armour/worn_armour.h"
#include "player/player_info.h"
#include "shell/deeds.h"
#include "shell/game_manager.h"
#include "shell/public_library.h"
#include "shell/texts_of.h"

using namespace engine;

namespace {

constexpr bool kFlat = false;
constexpr int kOfferingEvery = 10;  // levels; these never fail

ArmourState& Armour() { return Game().Of<ArmourState>(); }
int HeroLevel() { return Game().Of<PlayerInfo>().swordsmanship_Level; }
void TellSuccess() { Publiclibrary::NoticePoPUP_Global(InfoType::강화성공); }

int LookAt(int level) { return std::clamp(level, 0, ArmourState::kMostLevel) / 50; }

// In the colours of its level.
Picture PictureAt(const std::string& drawing, 방어구종류 kind, int level) {
  // Body, trim and gem, of the first four pieces and of the others.
  constexpr std::array<std::array<const char*, 5>, 2> kColors{
      {{"A9764A,6E4A2C,8FD8FF", "A8B0C0,6E7890,8FD8FF", "C9D6EC,E0A83C,4A9BFF", "5C8BE0,FFD75A,FF5A6A",
        "F4F0FF,FFD75A,FF3A7A"},
       {"5A5470,38324C,B8FF8F", "6E4E9C,B0A8C8,B8FF8F", "8A3FC0,E0A83C,5AFFC8", "B02A48,FFD75A,5AFFE8",
        "2C2444,FF9A3C,5AF0FF"}}};
  constexpr int kHorned = 6;  // what the second helmet becomes, so that its wearer is known from afar
  const int look = LookAt(level);
  const bool has_horns = kind == 방어구종류::투구Lv2 && look == std::ssize(kColors[0]) - 1;
  return Picture(
      Format("{0}_{1}?{2}", drawing, has_horns ? kHorned : look + 1, kColors[kind >= 방어구종류::방패Lv2][look]));
}

std::vector<PaidAction::Condition> MayReinforce(const ArmorPiece& piece) {
  return {{piece.IsFull() && HeroLevel() >= kReinforceFromLevel, InfoType::조건부족},
          {piece.Stars() < ArmourState::kMostReinforce, InfoType::최대강화}};
}

}  // namespace

std::span<const ArmorPiece> ArmorPiece::All() {
  using enum 방어구종류;
  using Row = ArmourLevel;
  using Slots = CalculateManager;
  static const ArmorPiece pieces[]{
      {방패,
       "shield",
       {{"HP", &Row::HP, &Slots::armor_Shield_HP},
        {"방어력", &Row::Armor, &Slots::armor_Shield_Armor, kFlat},
        {"마법방어력", &Row::Magic_armor, &Slots::armor_Shield_MagicArmor, kFlat},
        {"회피", &Row::Evasion, &Slots::armor_Shield_Evasionrate, kFlat},
        {"경험치", &Row::Exp_bonus, &Slots::armor_Shield_Exp},
        {"골드", &Row::Gold_bonus, &Slots::armor_Shield_Gold}},
       &Slots::shield_Reinforce_Final_Gold},
      {투구,
       "helmet",
       {{"치명타피해량", &Row::Critical_Dmg, &Slots::armor_Helmet_Dmg},
        {"능력치HP", &Row::Stat_HP, &Slots::armor_Helmet_HP},
        {"최종치명타피해량", &Row::Final_Critical_Dmg, &Slots::armor_Helmet_Final_Dmg}},
       &Slots::helmet_Reinforce_Final_Exp},
      {반지,
       "ring",
       {{"능력치공격력", &Row::Stat_Dmg, &Slots::armor_Ring_Damage},
        {"마법방어력", &Row::Magic_armor, &Slots::armor_Ring_MagicArmor, kFlat},
        {"최소데미지", &Row::Minimum_Damage, &Slots::armor_Ring_minimum_Damage}},
       &Slots::ring_Reinforce_Final_Gold},
      {팬던트,
       "pendant",
       {{"능력치HP", &Row::Stat_HP, &Slots::armor_Pendant_HP},
        {"경험치", &Row::Exp_bonus, &Slots::armor_Pendant_Exp},
        {"골드", &Row::Gold_bonus, &Slots::armor_Pendant_Gold},
        {"커버스톤2개", &Row::coverstone_Get_two, &Slots::armor_Pendant_Coverstone_Get_Two}},
       &Slots::pendant_Reinforce_Final_Exp},
      {방패Lv2,
       "shield",
       {{"HP", &Row::HP, &Slots::armor_Shield_Lv2_HP},
        {"방어력", &Row::Armor, &Slots::armor_Shield_Lv2_Armor, kFlat},
        {"마법방어력", &Row::Magic_armor, &Slots::armor_Shield_Lv2_MagicArmor, kFlat},
        {"스피넬", &Row::Spinel, &Slots::armor_Shield_Lv2_Spinel}},
       &Slots::shield_Lv2_Reinforce_Final_Gold},
      {투구Lv2,
       "helmet",
       {{"치명타피해량", &Row::Critical_Dmg, &Slots::armor_Helmet_Lv2_CriticalDmg},
        {"무기치명타피해량", &Row::Weapon_CriticalDamage, &Slots::armor_Helmet_Lv2_Weapon_Final_CriticalDmg},
        {"커버스톤3개", &Row::Coverstone3, &Slots::armor_Helmet_Lv2_Coverstone_Get_Three}},
       &Slots::helmet_Lv2_Reinforce_Final_Exp},
      {반지Lv2,
       "ring",
       {{"순수HP", &Row::HP, &Slots::armor_Ring_Lv2_HP, kFlat},
        {"영혼석3개", &Row::SoulStone3, &Slots::armor_Ring_Lv2_Soulstone3},
        {"제물", &Row::Sacrifice, &Slots::armor_Ring_Lv2_offering}},
       &Slots::ring_Lv2_Reinforce_Final_Gold},
      {팬던트Lv2,
       "pendant",
       {{"최종HP", &Row::Final_HP, &Slots::armor_Pendant_Lv2_FinalHP},
        {"영혼석4개", &Row::SoulStone4, &Slots::armor_Pendant_Lv2_Soulstone4},
        {"크리스탈", &Row::Crystal_Count, &Slots::armor_Pendant_Lv2_Crystal, kFlat}},
       &Slots::pendant_Lv2_Reinforce_Final_Exp}};
  return pieces;
}

const ArmorPiece& ArmorPiece::Of(방어구종류 kind) {
  if (!IsMember(kind)) throw std::out_of_range("no such piece of armour");
  return All()[std::to_underlying(kind)];
}

const std::string& ArmorPiece::Name() const { return GameManager::EnumToString(kind); }

Picture ArmorPiece::Picture() const { return PictureAt("armour/" + std::string(shape), kind, Level()); }

WornArmour WornArmour::Of(const std::function<int(방어구종류)>& level) {
  const auto worn = [&](const char* drawing, 방어구종류 first, 방어구종류 second) {
    const bool is_richer = level(second) > 0 && LookAt(level(second)) >= LookAt(level(first));
    const 방어구종류 piece = is_richer ? second : first;
    return level(piece) > 0 ? PictureAt(drawing, piece, level(piece)) : Picture();
  };
  return {worn("armour/shield", 방어구종류::방패, 방어구종류::방패Lv2),
          worn("hero/helmet", 방어구종류::투구, 방어구종류::투구Lv2)};
}

// --- Levels ---

Property<int>& ArmorPiece::Level() const { return Armour().Armor_Count[Index()]; }

const ArmourLevel& ArmorPiece::Row() const { return Armour().Armor_Data[Index()].at(*Level()); }

bool ArmorPiece::IsOpen() const { return Index() == 0 || All()[Index() - 1].IsFull(); }

bool ArmorPiece::IsCheapToRaise() const {
  return IsOpen() && !IsFull() && CanSpare(Upgarde_Armor(1).action.Price().front());
}

AttemptPress ArmorPiece::Upgarde_Armor(int steps) const {
  constexpr int kOwnPressEvery = 100;  // levels, which a press reaches only with its first step
  // The step after so many successes.
  const auto next = [this](int successes) -> std::optional<NextAttempt> {
    const int level = Level() + successes + 1;
    if (level > ArmourState::kMostLevel || (successes > 0 && level % kOwnPressEvery == 0)) return std::nullopt;
    const ArmourLevel& row = Armour().Armor_Data[Index()].at(level);
    if (level % kOfferingEvery == 0) return NextAttempt{{Reword::바친제물, row.Sacrifice_count}, true};
    return NextAttempt{{Reword::스피넬, row.Cost_spinel}};
  };
  const auto step = [this] {
    ArmourState& armour = Armour();
    const int level = Level() + 1;
    if (level % kOfferingEvery == 0) return ++Level(), AttemptResult::Promotion;
    if (!Chance("armour").Happens(armour.Get_Rate(level))) return ++armour.Fail_Count, AttemptResult::Failure;
    armour.Fail_Count = 0;
    return ++Level(), AttemptResult::Success;
  };
  const std::optional<NextAttempt> first = next(0);
  return AttemptPress::Of(
      {
          .conditions = {{IsOpen(), InfoType::조건부족},
                         {first.has_value(), InfoType::최대강화},
                         {first && CanPay(first->price), InfoType::재화부족}},
          .at_most = MostOf(steps, next),
          .log = {"방어구강화",
                  {{"종류", EnumName(kind)},
                   {"레벨", *Level()},
                   {"보유스피넬", HeldCount(Reword::스피넬)},
                   {"보유제물", HeldCount(Reword::바친제물)}}},
      },
      [=, this](AttemptRun& run) {
        for (int i = 0; i < steps; ++i) {
          if (i > 0 && (Level() + 1) % kOwnPressEvery == 0) break;
          const std::optional<NextAttempt> attempt = next(0);
          if (!attempt || !run.Pay(attempt->price)) break;
          run.results.push_back(step());
        }
        Tell(Deed::ArmourStrengthened, static_cast<int>(run.results.size()));
      });
}

// --- Stars ---

Property<int>& ArmorPiece::Stars() const { return Armour().Armor_Reinforce[Index()]; }

Property<int>& ArmorPiece::Failures() const { return Armour().Armor_Reinforce_Count[Index()]; }

// It is highest at the last safe star, and falls again from there.
constexpr int kFirstSafeStars = 10, kLastSafeStar = 15;

int ArmorPiece::FailRate() const { return 5 * (kLastSafeStar - std::abs(Stars() - kLastSafeStar)); }

bool ArmorPiece::FallsOnFailure() const { return Stars() > kFirstSafeStars && Stars() != kLastSafeStar; }

const std::vector<_Reword_Item>& ArmorPiece::ReinforcePrice() {
  static const std::vector<_Reword_Item> price{
      {Reword::바친제물, 15}, {Reword::어빌리티석, 50}, {Reword::잔해가공품, 1}};
  return price;
}

std::optional<ArmorPiece::Outcome> ArmorPiece::Reinforce() const {
  std::optional<Outcome> outcome;
  const auto attempt = [&] {
    if (Chance("armour").Happens(100 - FailRate())) return ++Stars(), Outcome::Won;
    Failures() = AddClamped(*Failures(), 1);
    if (Failures() >= ArmourState::FailMaxCount) return Stars() = ArmourState::kMostReinforce, Outcome::Ceiling;
    if (!FallsOnFailure()) return Outcome::Kept;
    return --Stars(), Outcome::Fell;
  };
  PaidAction{
      .conditions = MayReinforce(*this),
      .price = ReinforcePrice(),
      .needs_service = true,
      .change = [&] { outcome = attempt(); },
      .save_soon = true,
      .tell =
          [&] {
            if (outcome == Outcome::Won) return TellSuccess();
            if (outcome == Outcome::Kept) return Publiclibrary::NoticePoPUP_Global(InfoType::강화실패);
            Publiclibrary::NoticePoPUP(
                TextsOf{LocalTableType::방어구제련시스템}(outcome == Outcome::Fell ? "강화하락알림" : "천장알림"));
          },
  }
      .Run();
  return outcome;
}

PaidAction ArmorPiece::SpecialBuy_Reinforce() const {
  return {
      .conditions = MayReinforce(*this),
      .price = {{Reword::빛나는제련석, 1}},
      .log = {"방어구제련", {{"방어구이름", Name()}, {"현재레벨", *Stars()}, {"확정강화", "O"}}},
      .change = [this] { ++Stars(); },
      .tell = TellSuccess,
  };
}

// --- Transcendence ---

Property<int>& ArmorPiece::Transcendence() const {
  return Game().Of<ArmorTranscendence>().TranscendenceDatas[Index()].Level;
}

const ArmorTranscendence::ChartData& ArmorPiece::TranscendenceRow() const {
  return Game().Of<ArmorTranscendence>().GetChartData(kind, Transcendence());
}

PaidAction ArmorPiece::TranscendenceLevelUp() const {
  return {
      .conditions = {{HeroLevel() >= kTranscendFromLevel, InfoType::조건부족},
                     {Transcendence() < ArmorTranscendence::LimitTranscendenceLevel, InfoType::최대강화}},
      .price = {{Reword::바친제물, TranscendenceRow().Cost}},
      .change = [this] { ++Transcendence(); },
      .save_soon = true,
      .tell = TellSuccess,
  };
}
