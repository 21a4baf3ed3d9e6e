#pragma once
#include "goods/paid_action.h"
#include "growth/mercenaries/mercenary_actions.h"
#include "growth/mercenaries/soldier_equipment.h"
#include "shell/texts_of.h"

// The mercenaries' equipment: spinel is processed, pieces are made of that, and worn, converted or sold.

using EquipmentPiece = SoldierEquipment::SoldierEquipmentData;
using PieceSlot = SoldierEquipment::SlotType;
using PieceGrade = SoldierEquipment::RatingType;

constexpr int kEquipmentFromLevel = 2'000;  // of the hero
constexpr std::array kAllSlots{PieceSlot::목걸이, PieceSlot::귀걸이, PieceSlot::반지L, PieceSlot::반지R};
constexpr int kPiecesEach = SoldierEquipment::kPieceKinds * SoldierEquipment::kRatings;
constexpr int kTopSlotLevel = 5;
constexpr size_t kSpinelKinds = 5;
constexpr int kSpinelsAPiece = 5;

// In percent: which spinel comes of processing, and of each spinel which grade, from D to S.
constexpr std::array<float, kSpinelKinds> 스피넬가공확률{35, 30, 20, 10, 5};
constexpr std::array<std::array<float, SoldierEquipment::kRatings>, kSpinelKinds> 장비등장확률{
    {{66.86f, 26.37f, 6.77f, 0, 0},
     {47.83f, 38.46f, 13.16f, 0.56f, 0},
     {35.14f, 34.62f, 27.63f, 2.5f, 0.11f},
     {0, 67.32f, 23.68f, 8.33f, 0.67f},
     {0, 0, 87.78f, 10, 2.22f}}};
constexpr std::array 장비판매가격{1100, 1500, 2700, 25000, 250000};  // spinel, from D to S

inline constexpr TextsOf EquipmentText{LocalTableType::용병장비};

constexpr size_t IndexOf(PieceGrade grade) { return static_cast<size_t>(grade) - 1; }
constexpr PieceSlot KindFor(PieceSlot slot) { return std::min(slot, PieceSlot::반지L); }  // both rings are one kind

// Necklaces, earrings and rings, each from D to S.
std::span<const EquipmentPiece> PiecesOf(SoldierType soldier);
const EquipmentPiece& PieceOf(SoldierType soldier, PieceSlot slot, PieceGrade grade);
const EquipmentPiece* WornIn(SoldierType soldier, PieceSlot slot);  // none in an empty slot
int Get_아이템획득수량(const EquipmentPiece& piece);                // the worn ones included
int TimesWorn(const EquipmentPiece& piece);
int WornOfGrade(SoldierType soldier, PieceGrade least);
int Get_장착칸강화수치(SoldierType soldier, PieceSlot slot);
// The row with the price and the bonus of the step from this level to the next.
const EquipmentPiece& SlotStep(SoldierType soldier, int level);
BigInteger SaleValue(SoldierType soldier);  // of his spare pieces

// Each checks, tells why not, and saves.

enum class ProcessWith { Tickets, Spinel };
int ProcessingPrice(ProcessWith payment, int count);
using SpinelCounts = std::array<int, kSpinelKinds>;
std::optional<SpinelCounts> 스피넬가공(ProcessWith payment, int count);

// The choices of the workbench, as the player has left them.
struct PieceOrder {
  static constexpr int kAllKinds = kSpinelKinds;
  int spinel = -1;  // a 스피넬가공재화, or all kinds
  std::optional<int64_t> count;
  bool most = false;  // as many as there is spinel for
  SoldierType soldier{};
};
using PieceCounts = std::array<int, kPiecesEach>;  // in the order of PiecesOf
std::optional<PieceCounts> 제작(const PieceOrder& order);

PaidAction 선택장비장착(const EquipmentPiece& piece, PieceSlot slot);
bool 장착칸강화(SoldierType soldier, PieceSlot slot);
bool 장비변환(const EquipmentPiece& from, const EquipmentPiece* to);
bool 모두판매(SoldierType soldier);
