#include "player/stats/stat_shop.h"

#include "player/player_info.h"
#include "player/stats/stat_prices.h"
#include "shell/deeds.h"
#include "shell/game_manager.h"
#include "shell/parts/cards.h"
#include "shell/parts/grades.h"
#include "shell/public_library.h"

namespace {

// From here on, a level of final soul attack costs the same; a purchase stops at it.
constexpr int kFinalSoulAttackStop = 126'000;

// Where a great number looks the same after a purchase, it tells what that adds.
template <auto value>
std::string Amount(int level, int more) {
  const auto now = value(level), next = value(level + more);
  const std::string text = Publiclibrary::NumberToString(now), next_text = Publiclibrary::NumberToString(next);
  if (next_text != text || next == now) return NowAndNext(text, next == now ? "" : next_text);
  return text + InColor(" +" + Publiclibrary::NumberToString(decltype(now)(next - now)), engine::theme::kGreen);
}
template <auto value>
std::string Percent(int level, int more) {
  const auto text = [](int at) { return Publiclibrary::NumberToString(value(at)) + "%"; };
  return NowAndNext(text(level), more > 0 ? text(level + more) : "");
}

constexpr StatShopRow kRows[] = {
    {"Shop_Damage", &PlayerStat::damage_Level, 20'000'000, true, &PlayerGoods::gold, stat_prices::Attack,
     Amount<&PlayerStat::Get_Damage>},
    {"Shop_HP", &PlayerStat::Hp_Level, 1'000'000, true, &PlayerGoods::gold, stat_prices::Health,
     Amount<&PlayerStat::Get_HP>},
    {"Shop_CriticalRate", &PlayerStat::critical_Rate_Level, 250, false, &PlayerGoods::gold, stat_prices::CriticalRate,
     Percent<&PlayerStat::Get_CriticalRate>},
    {"Shop_CriticalDamage", &PlayerStat::critical_Damage_Level, 1'000, false, &PlayerGoods::gold,
     stat_prices::CriticalDamage, Percent<&PlayerStat::Get_CriticalDamage>},
    {"Shop_Armor", &PlayerStat::Armor_Level, 2'000, false, &PlayerGoods::gold, stat_prices::Armor,
     Amount<&PlayerStat::Get_Armor>, &PlayerStat::Hp_Level, 9'999},
    {"Shop_StatDamage", &PlayerStat::StatDamage_Level, 100'000, false, &PlayerGoods::gold, stat_prices::StatAttack,
     Percent<&PlayerStat::Get_StatDamage>, &PlayerStat::damage_Level, 19'999'999},
    {"Shop_SoulDamage", &PlayerStat::SoulDamage_Level, 20'000'000, false, &PlayerGoods::SoulStone,
     stat_prices::SoulAttack, Amount<&PlayerStat::Get_SoulDamage>, &PlayerStat::damage_Level, 19'999'999},
    {"Shop_FinalSoulDamage", &PlayerStat::Final_SoulDamage_Level, 130'000, false, &PlayerGoods::gold,
     stat_prices::FinalSoulAttack, Percent<&PlayerStat::Get_SoulFinalDamage>, &PlayerStat::StatDamage_Level, 99'999},
    {"Shop_FinalStatDamage_Up", &PlayerStat::Final_statDamage_Up_Level, 100'000, false, &PlayerGoods::platinum,
     stat_prices::Platinum, Percent<&PlayerStat::Get_FinalStatDamage_Up>, &PlayerStat::Final_SoulDamage_Level, 129'999},
    {"Shop_FinalCriticalDamage_Up", &PlayerStat::Final_Critical_Dmg_Up_Level, 100'000, false, &PlayerGoods::platinum,
     stat_prices::Platinum, Percent<&PlayerStat::Get_FinalCriticalDamage_Up>, &PlayerStat::Final_SoulDamage_Level,
     129'999},
    {"Shop_FinalHP_Up", &PlayerStat::Final_Final_HP_UP_Level, 100'000, false, &PlayerGoods::platinum,
     stat_prices::Platinum, Percent<&PlayerStat::Get_FinalHP_Up>, &PlayerStat::Final_SoulDamage_Level, 129'999},
};
static_assert(std::size(kRows) == 11);

const PlayerStat& Stats() { return Game().Of<PlayerStat>(); }

Deed ToldAs(Reword paid_in) {
  if (paid_in == Reword::영혼석) return Deed::StatsBoughtForSoulStones;
  return paid_in == Reword::백금화 ? Deed::StatsBoughtForPlatinum : Deed::StatsBought;
}

}  // namespace

std::span<const StatShopRow> StatShop() { return kRows; }

int StatShopRow::Level() const { return Stats().*level; }

int StatShopRow::MaxCount() const {
  return level == &PlayerStat::SoulDamage_Level ? PlayerStat::GetSoulDamageMax(Stats().StatDamage_Level) : most;
}

int StatShopRow::RisesAt() const {
  return MaxCount() < most ? PlayerStat::SoulDamageMaxRisesAt(Stats().StatDamage_Level) : 0;
}

bool StatShopRow::IsOpen() const { return !opened_by || Stats().*opened_by > opened_above; }

int StatShopRow::PossibleCount(int multiplier) const {
  constexpr std::array kGreat{1, 50, 200, 1'000, 10'000};
  constexpr std::array kSmall{1, 50, 200, 200, 200};
  int count = (great_steps ? kGreat : kSmall).at(multiplier);
  const int now = Level();
  if (level == &PlayerStat::Final_SoulDamage_Level && now < kFinalSoulAttackStop) {
    count = std::min(count, kFinalSoulAttackStop - now);
  }
  return std::clamp(MaxCount() - now, 0, count);
}

Reword StatShopRow::PaidIn() const {
  if (paid_in == &PlayerGoods::SoulStone) return Reword::영혼석;
  return paid_in == &PlayerGoods::platinum ? Reword::백금화 : Reword::골드;
}

BigInteger StatShopRow::Cost(int count) const { return price(count, Level() + 1); }

PaidAction StatShopRow::Buy(int count) const {
  return {
      .conditions = {{count > 0 && count <= MaxCount() - Level() && IsOpen(), InfoType::최대강화}},
      .price = {{PaidIn(), Cost(count)}},
      .change =
          [this, count] {
            Game().Of<PlayerStat>().*level += count;
            Tell(ToldAs(PaidIn()), count);
          },
      .save_soon = true,
  };
}
