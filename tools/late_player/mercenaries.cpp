#include "growth/mercenaries/equipment_actions.h"
#include "growth/mercenaries/mercenary_state.h"
#include "server/game_clock.h"
#include "stand/late_player.h"

namespace {

// Twelve at their top, one on his way and three to come; the first ones are far transcended.
const LateLines kGrowth(LateTurn::Features, [](GameManager& game) {
  MercenaryState& state = game.Of<MercenaryState>();
  for (size_t i = 0; i < 12; ++i) state.Soldier_Lv[i] = kTopSoldierLevel;
  state.Soldier_Lv[12] = 27;
  for (int step = 28; MercenaryState::Soldier_Evolution & soldier : state.초월_용병정보) {
    soldier = {.Current_Step = step, .SP_Level = {5, 3, step >= kTraitSteps.back() ? 2 : 0}};
    step -= 2;
  }
  state.Soldier_Current_Index = std::to_underlying(SoldierType::레오);
  state.Soldier_Current_Point = 640;
  state.Soldier_Evolution_Point = 12;
  for (int stat = 0; stat < kSoldierStats; ++stat) {
    Set_용병능력치_레벨(SoldierStat(stat), std::min(150, TopLevelOf(SoldierStat(stat)) / 2));
  }
});

// One request is done and one under way.
const LateLines kRequests(LateTurn::Features, [](GameManager& game) {
  using enum 용병의뢰::용병타입;
  MercenaryState& state = game.Of<MercenaryState>();
  state.ProceedingList = {{.Index = 0, .EndTime = Now().AddHours(-1), .Soldiers = {데일, 없음, 없음}},
                          {.Index = 20, .EndTime = Now().AddHours(9), .Soldiers = {아샤, 리디, 지오}}};
  state.의뢰서목록초기화();
});

// The first six wear a full set, the first of them the best.
const LateLines kEquipment(LateTurn::Features, [](GameManager& game) {
  SoldierEquipment& equipment = game.Of<SoldierEquipment>();
  for (int held = 4000; engine::Property<int> & spinels : equipment.가공된스피넬) spinels = held /= 2;
  equipment.스피넬가공티켓 = 180;
  for (size_t soldier = 0; soldier < 6; ++soldier) {
    for (size_t slot = 0; slot < kAllSlots.size(); ++slot) {
      const PieceGrade grade = soldier == 0 && slot < 2 ? PieceGrade::S : soldier < 3 ? PieceGrade::A : PieceGrade::B;
      equipment.장착장비[soldier][slot] = PieceOf(kAllSoldiers[soldier], kAllSlots[slot], grade).Index;
      equipment.장착칸강화수치[soldier][slot] = 3 - static_cast<int>(slot);
    }
    for (size_t kind = 0; kind < SoldierEquipment::kPieceKinds; ++kind) {
      equipment.아이템획득수량[soldier * SoldierEquipment::kPieceKinds + kind] = {24, 15, 7, 2,
                                                                                  soldier == 0 && kind < 2 ? 1 : 0};
    }
  }
});

}  // namespace
