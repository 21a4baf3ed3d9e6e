#include "goods/can_pay.h"
#include "goods/goods_kinds.h"
#include "growth/mercenaries/equipment_actions.h"
#include "growth/mercenaries/mercenary_actions.h"
#include "growth/mercenaries/mercenary_requests.h"
#include "growth/mercenaries/mercenary_state.h"
#include "growth/mercenaries/roster.h"
#include "growth/mercenaries/soldier_promotion.h"
#include "growth/pets/pets.h"
#include "player/player_info.h"
#include "stand/feature.h"
#include "stand/habit.h"
#include "store/shops/exchanges.h"

namespace {

bool HasMarks(int marks) { return CanPay({Reword::용병의징표, marks}); }

// Raises them in the order of the list, takes the strongest along, and keeps the others at work.
struct Mercenaries : Habit {
  using Habit::Habit;
  MercenaryState& State() const { return game.Of<MercenaryState>(); }

  bool IsOpen() const override { return game.Of<PlayerInfo>().swordsmanship_Level >= kSoldiersFromLevel; }
  // When the pets need no more offerings, he trades half of them for marks.
  void EachDay() override {
    constexpr int kOfferingsATrade = 30;
    const int trades = HeldCount(Reword::바친제물) / 2 / kOfferingsATrade;
    if (trades > 0 && PetRules::Of(펫타입::모리).MaxPetCheck()) Exchange("용병의징표변환소", trades).Run();
  }
  void EachVisit() override {
    if (game.Of<PlayerInfo>().swordsmanship_Level >= kRequestsFromLevel) {
      WorkTheBoard();
      Equip();
    }
    Often();
    if (IsAtTop(SoldierType::미카)) Promote();
    SpendPoints();
  }
  void Often() override {
    while (Enhance() || Transcend()) {
    }
    // One who has only just joined is weaker than one at his top.
    SoldierType best = Get_용병강화레벨(SoldierType::톰) > 0 ? SoldierType::톰 : SoldierType::없음;
    for (const SoldierType soldier : kAllSoldiers) {
      if (IsAtTop(soldier)) best = soldier;
    }
    if (std::to_underlying(best) > State().Soldier_Current_Index) 용병동행(best);
  }
  void Report(Json& line) const override { line["mercenary_levels"] = SumOfSoldierLevels(); }

  static bool Enhance() {
    const auto next = std::ranges::find_if(kAllSoldiers, [](auto one) { return IsUnlocked(one) && !IsAtTop(one); });
    return next != kAllSoldiers.end() && HasMarks(Soldier_Get_Cost(*next, Get_용병강화레벨(*next))) &&
           !용병연속강화(*next, 30).Run().results.empty();
  }

  // Only while nobody waits to be enhanced.
  static bool Transcend() {
    if (std::ranges::any_of(kAllSoldiers, [](auto one) { return IsUnlocked(one) && !IsAtTop(one); })) return false;
    const SoldierType lowest = std::ranges::min(std::span(kAllSoldiers).first(10), {}, Get_용병초월수치);
    const int step = Get_용병초월수치(lowest);
    return step < kTopTranscendence && HasMarks(Get_용병초월비용(step)) && 초월강화(lowest).Run();
  }

  void SpendPoints() const {
    const engine::Property<int>& points = State().Soldier_Current_Point;
    const auto buy = [&](SoldierStat stat) {
      if (points > 0 && Get_용병능력치_레벨(stat) < TopLevelOf(stat)) 용병능력치증가(stat, points);
    };
    buy(SoldierStat::AttackSpeed);
    for (const SoldierType soldier : kAllSoldiers) {
      for (size_t trait = 0; trait < kTraitSteps.size(); ++trait) {
        while (Get_용병초월수치(soldier) >= kTraitSteps[trait] &&
               Get_용병초월스킬레벨(soldier, trait) < kTopTraitLevel && points >= kPointsATranscendencePoint &&
               용병포인트To초월포인트_교환(1)) {
          초월포인트투자(soldier, trait);
        }
      }
    }
    buy(SoldierStat::Damage);
  }

  void WorkTheBoard() const {
    for (const auto& request : std::vector(*State().ProceedingList)) {
      if (request.EndTime <= Now()) 보상수령함수(request.Index);
    }
    if (Now() >= State().InitTime_용병의뢰) 의뢰서초기화_Func();
    for (const int index : std::vector(*State().의뢰목록리스트)) {
      if (const auto party = 자동선택함수(State().Solider_Request_struct_List.at(index))) 의뢰하기함수(index, *party);
    }
  }

  // Tickets become pieces for him who wears the fewest good ones.
  void Equip() const {
    constexpr int kBatch = 50;
    const SoldierEquipment& equipment = game.Of<SoldierEquipment>();
    const int price = ProcessingPrice(ProcessWith::Tickets, kBatch);
    while (equipment.스피넬가공티켓 >= price && 스피넬가공(ProcessWith::Tickets, kBatch)) {
    }
    const SoldierType soldier = std::ranges::min(kAllSoldiers, {}, [](SoldierType one) {
      return std::pair(Get_용병강화레벨(one) == 0, WornOfGrade(one, PieceGrade::D) + WornOfGrade(one, PieceGrade::A));
    });
    const bool enough = std::ranges::any_of(equipment.가공된스피넬, [](int held) { return held >= kSpinelsAPiece; });
    if (!enough || !제작({.spinel = PieceOrder::kAllKinds, .most = true, .soldier = soldier})) return;
    for (const PieceSlot slot : kAllSlots) {
      for (const EquipmentPiece& piece : PiecesOf(soldier)) {
        const EquipmentPiece* worn = WornIn(soldier, slot);
        const bool better = piece.SlotType == KindFor(slot) && (!worn || piece.RatingType > worn->RatingType);
        if (better && Get_아이템획득수량(piece) > TimesWorn(piece)) 선택장비장착(piece, slot).Run();
      }
    }
    if (SaleValue(soldier) > 0) 모두판매(soldier);
  }

  static void Promote() {
    for (NextPromotion next = 승급조건가져오기(); !next.all_done && next.has_pieces; next = 승급조건가져오기()) {
      if (next.has_slot) 용병능력치_포인트반환();  // it costs points, and he keeps none aside
      if (!(next.has_slot ? 승급하기().Run() : 장착칸강화(next.soldier, PieceSlot::목걸이))) return;
    }
  }
};

const HabitEntry kMercenaries(HabitTurn::Spend, MakeHabit<Mercenaries>);

int Promotion() { return Game().Of<SoldierPromotion>().현재진행도; }
const FeatureEntry kMercenaryFeatures([] {
  Features all{
      {"mercenary stats", FromLevel(kSoldiersFromLevel), [] { return *::Mercenaries().Soldier_AttackSpeed_Level; }},
      {"mercenary requests", FromLevel(kRequestsFromLevel), [] { return Count(*::Mercenaries().ProceedingList); }},
      {"mercenary equipment", FromLevel(kEquipmentFromLevel),
       [] { return Sum(kAllSoldiers, [](SoldierType soldier) { return WornOfGrade(soldier, PieceGrade::D); }); }},
      {"mercenary transcendence", [] { return !Soldier_Evolution_Condition(); },
       [] { return ::Mercenaries().Soldier_Evolution_Sum(); },
       [] { return Count(::Mercenaries().초월_용병정보) * kTopTranscendence; }},
      {"mercenary promotion", [] { return IsAtTop(kAllSoldiers.back()); }, Promotion,
       [] { return SoldierPromotion::용병승급최대인덱스; }},
  };
  for (const SoldierType soldier : kAllSoldiers) {
    all.push_back({"mercenary " + engine::EnumName(soldier),
                   [=] { return FromLevel(kSoldiersFromLevel)() && IsUnlocked(soldier); },
                   [=] { return Get_용병강화레벨(soldier); }});
  }
  return all;
});
const FeatureEntry kPromotions([] {
  return Steps("promoted mercenary", 1, SoldierPromotion::용병승급최대인덱스, Promotion);
});

}  // namespace
