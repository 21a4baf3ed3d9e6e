#include "growth/relics/offerings.h"

#include "goods/can_pay.h"
#include "growth/armour/armour_piece.h"
#include "growth/relics/relics.h"
#include "player/player_info.h"
#include "player/stats/calculate_manager.h"
#include "shell/deeds.h"
#include "shell/game_manager.h"
#include "shell/public_library.h"

namespace {

using C = CalculateManager;
using enum 보석이름;

// gem, picture, {slot, stat}, what a point gives, most points, soul stones, processed debris, {gate}, {steps}
// clang-format off
constexpr OfferingRow kOfferings[]{
    {힘의보석, "relics/gem_cut?E8484A,FF9C94", {&C::offering_Damage, "능력치공격력"},
     0.02, 2000, 9000, 1, {}, {0.27f, 0.03f, 1.5f}},
    {파괴의보석, "relics/gem_cut?9A54E8,D3AEFF", {&C::offering_Critical_Dmg, "치명타피해량"},
     2, 2000, 7500, 1, {}, {27, 3, 150}},
    {체력의보석, "relics/gem_cut?3DBE62,A2F0B4", {&C::offering_HP, "능력치HP"},
     0.2, 2000, 6000, 1, {}, {2.7f, 0.3f, 15}},
    {안정의보석, "relics/gem_round?4A8FE8,A9D2FF", {&C::offering_minimum_Damage, "최소데미지"},
     0.1, 100, 14'000, 1},
    {괴력의보석, "relics/gem_round?E8742A,FFC08A", {&C::offering_Maximum_Damage, "최대데미지"},
     0.3, 100, 45'000, 1},
    {조화의보석, "relics/gem_round?B98A58,EBD0A8", {&C::offering_Pouder, "유물잔해획득확률"},
     0.02, 100, 15'000, 1},
    {성장의보석, "relics/gem_drop?35C4D8,AEF2FA", {&C::offering_Coverstone, "커버스톤1개획득확률"},
     0.1, 100, 25'000, 1},
    {경험의보석, "relics/gem_drop?8CCB3A,DDF7A6", {&C::offering_Exp, "경험치획득량"},
     2, 400, 15'000, 1},
    {재물의보석, "relics/gem_drop?F2BE2E,FFF0A6", {&C::offering_Gold, "골드획득량"},
     2, 400, 15'000, 1},
    {열정의보석, "relics/gem_heart?F2467E,FFB0CB", {&C::offering_StageDamage, "최종스테이지피해량"},
     0.3, 200, 20'000, 1},
    {순수의보석, "relics/gem_drop?D8DEEF,FFFFFF", {&C::offering_Sword_Paper, "찢어진비급서획득확률"},
     0.03, 100, 20'000, 1},
    {분노의보석, "relics/gem_round?B8202E,F27A70", {&C::offering_dailyCoverstone_Add, "일일커버스톤증가"},
     0.1, 300, 20'000, 1},
    {끈기의보석, "relics/gem_heart?E8A32A,FFE0A0", {&C::offering_GoldDungeon_Spinel_Limit_Add, "황금동굴스피넬한도", kFlatBonus},
     20, 600, 10'000, 1},
    {인내의보석, "relics/gem_heart?3A7AD8,A8CCFF", {&C::offering_TrainingCenter_Coverstone_Limit_Add, "수련장커버스톤한도", kFlatBonus},
     10, 800, 10'000, 1},
    {향상된힘의보석, "relics/gem_star?E8484A,FF9C94", {&C::offering_Gold_Cave_Gold, "황금동굴골드"},
     50, 20, 150'000, 20, {힘의보석, 1000}},
    {향상된파괴의보석, "relics/gem_star?9A54E8,D3AEFF", {&C::offering_SoldierMark, "용병의징표획득확률"},
     0.02, 20, 150'000, 20, {파괴의보석, 1500}},
    {향상된체력의보석, "relics/gem_star?3DBE62,A2F0B4", {&C::offering_Pet_Ability_Up, "펫능력치"},
     10, 20, 150'000, 20, {체력의보석, 1500}},
    {영혼의보석, "relics/gem_drop?7A6AF0,CFC8FF", {&C::offering_SoulDamage_Up, "영혼공격력퍼센트"},
     3, 50, 60'000, 8, {힘의보석, 2000}},
    {지휘관의보석, "relics/gem_star?F2BE2E,FFF0A6", {&C::offering_JobDamage_Up, "전직공격력퍼센트"},
     6, 50, 60'000, 8, {파괴의보석, 2000}},
    {견고의보석, "relics/gem_cut?7C8AA0,CBD5E6", {&C::offering_StatHP_Up, "향상된능력치HP"},
     0.3, 50, 60'000, 8, {체력의보석, 2000}},
    {의지의보석, "relics/gem_heart?22B8A0,A0F2E2", {&C::offering_Pure_HP, "순수HP", kFlatBonus},
     100'000, 300, 10'000, 1, {체력의보석, 300}},
    {행운의보석, "relics/gem_round?4CCB52,D0FFB8", {&C::offering_DailyGoldShop, "일일황금상자"},
     5, 100, 10'000, 1, {재물의보석, 200}},
    {혼돈의보석, "relics/gem_star?4A3670,B06AE8", {&C::offering_받는피해경감, "받는피해경감"},
     0.01, 500, 60'000, 8, {견고의보석, 50}},
};
// clang-format on

}  // namespace

std::span<const OfferingRow> OfferingRow::All() { return kOfferings; }

const OfferingRow* OfferingRow::CallsForDebris() {
  const auto saves = [](const OfferingRow& offering) {
    return offering.IsOpen() && offering.Points() < offering.max ? offering.soul_stones / offering.processed_debris : 0;
  };
  const OfferingRow& best = *std::ranges::max_element(kOfferings, {}, saves);
  const bool calls = saves(best) > 0 && CanSpare({Reword::잔해가공품, best.processed_debris}) &&
                     Game().Of<PlayerInfo>().swordsmanship_Level < kReinforceFromLevel;
  return calls ? &best : nullptr;
}

std::string OfferingRow::Name() const { return GameManager::EnumToString(gem); }

engine::Property<int>& OfferingRow::Points() const {
  return Game().Of<Relics>().Offering_num[std::to_underlying(gem) - 1];
}

double OfferingRow::Value(int points) const {
  if (steps.most == 0) return bonus.Times(points, each);
  float sum = 0;
  for (int ten = 1; ten <= points / 10; ++ten) {
    sum += std::min(steps.base + steps.growth * static_cast<float>(ten), steps.most);
  }
  return sum + static_cast<float>(bonus.Times(points, each));
}

int OfferingRow::Affordable(Reword pays) const {
  return std::max(std::min(PayableTimes({pays, Price(pays)}), max - Points()), 0);
}

PaidAction OfferingRow::Buy(Reword pays, int points) const {
  const BigInteger cost = BigInteger(Price(pays)) * points, left = Publiclibrary::재화_현재보유개수(pays) - cost;
  const Json log =
      pays == Reword::영혼석
          ? Json{{"Count", points}, {"Price", engine::ClampTo<int>(cost)}, {"Name", Name()}, {"영혼석", left.str()}}
          : Json{{"Count", points}, {"Name", Name()}, {"잔해가공품", engine::ClampTo<int>(left)}};
  return {
      .conditions = {{IsOpen(), InfoType::미개방}, {points > 0 && points <= max - Points(), InfoType::구매불가능}},
      .price = {{pays, cost}},
      .change =
          [this, points] {
            Points() += points;
            Tell(Deed::OfferingsRaised, points);
          },
      .gain = {{Reword::바친제물, points}},
      .log_after = {"제물교환소", log},
      .tell = [] { Publiclibrary::NoticePoPUP_Global(InfoType::구매완료); },
  };
}
