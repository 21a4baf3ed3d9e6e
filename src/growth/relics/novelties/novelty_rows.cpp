#include "growth/relics/novelties/novelty_rows.h"

#include "goods/paid_action.h"
#include "player/stats/calculate_manager.h"
#include "shell/game_manager.h"
#include "shell/public_library.h"
#include "shell/texts_of.h"

namespace {

using enum Novelties::InjectionType;

// name, picture, its two abilities, then twice {spinel, debris, what a percent gives, what a level gives}
// clang-format off
constexpr NoveltyRow kNovelties[]{
    {"진실된찻잔", "🍵", "능력치공격력", "향상된능력치공격력",
     {52'500, 2600, 2100, 12'000}, {63'000, 3120, 3800, 29'250}},
    {"거짓된찻잔", "☕", "최종공격력", "향상된최종공격력",
     {59'500, 2950, 615, 13'000}, {71'400, 3540, 1110, 21'850}},
    {"부유섬조각", "🏝️", "각성된능력치공격력", "초월된능력치공격력",
     {56'000, 2800, 42, 25}, {67'200, 3360, 76, 28}},
    {"슬픈눈의가면", "🎭", "각성된최종공격력", "초월된최종공격력",
     {59'500, 2950, 45, 25}, {71'400, 3540, 81, 28}},
    {"임프의뿔피리", "📯", "최종치명타피해량", "향상된치명타피해량",
     {56'000, 2800, 450, 8200}, {67'200, 3360, 810, 13'100}},
    {"고대유적열쇠", "🗝️", "각성된치명타피해량", "초월된치명타피해량",
     {59'500, 2950, 17, 25}, {71'400, 3540, 31, 53}},
    {"제국의깃발", "🚩", "전직공격력%", "최종전직공격력",
     {45'500, 2250, 3000, 35'000}, {63'000, 3120, 6000, 73'500}},
    {"신비로운시계", "🕰️", "능력치HP", "향상된능력치HP",
     {45'500, 2250, 250, 350}, {54'600, 2700, 475, 665}},
};
// clang-format on

// Prices rise one level before the values do.
constexpr int kDearerFromLevel = 5, kStrongerFromLevel = 6;

float SumOfLevels(const NoveltyRow& novelty, int levels, float NoveltyRow::Band::* value) {
  const int lower = std::clamp(levels, 0, kStrongerFromLevel);
  return static_cast<float>(lower) * novelty.lower.*value + static_cast<float>(levels - lower) * novelty.upper.*value;
}

PaidAction Buy(const NoveltyRow& novelty, PaidAction::Condition condition, const _Reword_Item& price,
               const char* logged_as, const char* notice, std::function<void()> change) {
  const int level = novelty.State().Level;
  return {
      .conditions = {{level < Novelties::kMaxLevel, InfoType::최대강화}, std::move(condition)},
      .price = {price},
      .log = {"신력",
              {{engine::EnumName(price.reword), Publiclibrary::재화_현재보유개수(price.reword).str()},
               {"영력", novelty.Rate(SpiritualEnergy)},
               {"신력", novelty.Rate(DivineEnergy)},
               {"레벨", level},
               {"인덱스", novelty.Index()},
               {logged_as, "O"}}},
      .change = std::move(change),
      .tell = [notice] { Publiclibrary::NoticePoPUP(TextsOf{"신물"}(notice)); },
  };
}

}  // namespace

Novelties::Novelties() {
  for (const NoveltyRow& novelty : kNovelties) {
    auto& [spiritual, divine, level] = NoveltiesDatas[novelty.Index()];
    for (auto* value : {&spiritual, &divine, &level}) value->SetEffect([&novelty](int&) { novelty.FillSlots(); });
  }
}

std::span<const NoveltyRow> NoveltyRow::All() { return kNovelties; }

Novelties::NoveltiesData& NoveltyRow::State() const { return Game().Of<Novelties>().NoveltiesDatas[Index()]; }

int NoveltyRow::Rate(InjectionType type) const {
  return type == SpiritualEnergy ? State().SpiritualEnergyInjectionRate : State().DivineEnergyInjectionRate;
}

int NoveltyRow::TotalRate() const { return engine::AddClamped(Rate(SpiritualEnergy), Rate(DivineEnergy)); }

float NoveltyRow::GetInjectionAbilityCalc(int more_percent) const {
  const int level = State().Level;
  const Band& band = level < kStrongerFromLevel ? lower : upper;
  return 100 * SumOfLevels(*this, level, &Band::per_percent) +
         static_cast<float>(TotalRate() + more_percent) * band.per_percent;
}

float NoveltyRow::GetLevelAbilityCalc(int level) const { return SumOfLevels(*this, level, &Band::per_level); }

void NoveltyRow::FillSlots() const {
  const int number = static_cast<int>(Index()) + 1;
  Game().Of<CalculateManager>().신물주입_Calc(number, GetInjectionAbilityCalc());
  Game().Of<CalculateManager>().신물단계_Calc(number, GetLevelAbilityCalc(State().Level));
}

int NoveltyRow::GetMaxInjectionRate(InjectionType type) const {
  return std::min(Novelties::kLimitInjectionRate - Rate(type), 100 - TotalRate());
}

_Reword_Item NoveltyRow::GetInjectionCost(InjectionType type, int percent) const {
  const Band& band = State().Level < kDearerFromLevel ? lower : upper;
  if (type == SpiritualEnergy) return {Reword::스피넬, BigInteger(band.spinel) * percent};
  return {Reword::유물잔해, BigInteger(band.debris) * percent};
}

_Reword_Item NoveltyRow::GetReinforcedCost(bool with_stone) const {
  if (with_stone) return {Reword::빛나는제련석, 1};
  return {Reword::바친제물, State().Level < kDearerFromLevel ? 1000 : 1100};
}

PaidAction NoveltyRow::Injection(InjectionType type, int percent) const {
  auto& rate = type == SpiritualEnergy ? State().SpiritualEnergyInjectionRate : State().DivineEnergyInjectionRate;
  return Buy(*this, {percent > 0 && percent <= GetMaxInjectionRate(type), InfoType::구매불가능},
             GetInjectionCost(type, percent), "주입강화", "알림_주입완료", [&rate, percent] { rate += percent; });
}

PaidAction NoveltyRow::Reinforced(bool with_stone) const {
  return Buy(*this, {TotalRate() >= 100, InfoType::조건부족}, GetReinforcedCost(with_stone), "레벨강화",
             "알림_단계강화", [&state = State()] {
               ++state.Level;
               state.SpiritualEnergyInjectionRate = 0;
               state.DivineEnergyInjectionRate = 0;
             });
}
