#include "growth/armour/armour_state.h"

#include "growth/armour/armour_piece.h"
#include "growth/mercenaries/mercenary_state.h"
#include "player/stats/stat_slot.h"
#include "shell/game_manager.h"
#include "shell/hooks.h"

// What the armour gives: its slots of the stat calculator, and the star force.

namespace {

using Slots = CalculateManager;

// By ArmorTranscendence::StatType.
constexpr std::array kTranscendenceSlots{
    &Slots::_방어구초월_방패_최종HP,        &Slots::_방어구초월_투구_능력치HP,
    &Slots::_방어구초월_반지_최종HP,        &Slots::_방어구초월_팬던트_능력치HP,
    &Slots::_방어구초월_방패Lv2_최종HP,     &Slots::_방어구초월_투구Lv2_능력치HP,
    &Slots::_방어구초월_반지Lv2_최종HP,     &Slots::_방어구초월_팬턴트Lv2_능력치HP,
    &Slots::_방어구초월_무기공격력퍼센트,   &Slots::_방어구초월_향상된무기공격력,
    &Slots::_방어구초월_현재치명타피해량,   &Slots::_방어구초월_최소최대데미지,
    &Slots::_방어구초월_최종전직공격력,     &Slots::_방어구초월_현재무기공격력,
    &Slots::_방어구초월_보너스어택데미지,   &Slots::_방어구초월_향상된최종HP,
    &Slots::_방어구초월_현재영혼공격력,     &Slots::_방어구초월_향상된전직공격력,
    &Slots::_방어구초월_각성된치명타피해량, &Slots::_방어구초월_최종보너스어택데미지,
    &Slots::_방어구초월_최종최소최대데미지, &Slots::_방어구초월_향상된능력치HP,
    &Slots::_방어구초월_각성된능력치HP,     &Slots::_방어구초월_향상된보너스어택데미지};

// A level that the chart lacks, as before it is loaded, fills nothing.
void FillSlots(const ArmourState& armour, const ArmorPiece& piece) {
  Slots& slots = Game().Of<CalculateManager>();
  SetSlot(slots, piece.reinforce_slot, ArmourState::Armor_Reinforce_Buff_Cal(armour.Armor_Reinforce[piece.Index()]));
  const std::vector<ArmourLevel>& rows = armour.Armor_Data[piece.Index()];
  const auto level = static_cast<size_t>(*armour.Armor_Count[piece.Index()]);
  if (level >= rows.size()) return;
  for (const ArmorPiece::Stat& stat : piece.stats) SetSlot(slots, stat.slot, rows[level].*stat.value);
}

const ArmorTranscendence::ChartData* FindRow(const ArmorTranscendence& armour, 방어구종류 piece, int level) {
  const auto row = std::ranges::find_if(armour.ChartDatas, [&](const ArmorTranscendence::ChartData& row) {
    return row.EquipmentType == piece && row.TranscendenceLevel == level;
  });
  return row != armour.ChartDatas.end() ? &*row : nullptr;
}

const SlotsAfterLoad kSlots([] {
  for (const ArmorPiece& piece : ArmorPiece::All()) {
    FillSlots(Game().Of<ArmourState>(), piece);
    Game().Of<ArmorTranscendence>().StatApply(piece.kind, piece.Transcendence());
  }
});

}  // namespace

ArmourState::ArmourState() {
  for (const ArmorPiece& piece : ArmorPiece::All()) {
    const auto fill = [this, &piece](const int&) { FillSlots(*this, piece); };
    Armor_Count[piece.Index()].SetEffect(fill);
    Armor_Reinforce[piece.Index()].SetEffect(fill);
  }
}

int ArmourState::Get_Rate(int Count) const {
  constexpr int kLessALevel = 10, kMoreAFailure = 5;
  return std::clamp(100 - kLessALevel * (Count % 10) + kMoreAFailure * std::min(*Fail_Count, 100), 0, 100);
}

float ArmourState::Armor_Reinforce_Buff_Cal(int Count) {
  constexpr int kBridgeFrom = 12;
  constexpr std::array kBridge{5.4f, 6.5f, 7.7f};  // between the two paces
  const int stars = std::min(Count, kMostReinforce);
  if (stars < kBridgeFrom) return 0.4f * static_cast<float>(stars);
  return stars - kBridgeFrom < std::ssize(kBridge) ? kBridge[stars - kBridgeFrom] : 0.6f * static_cast<float>(stars);
}

int ArmourState::StarPos_Reinforce_Damage_Cal() const {
  const auto stars = static_cast<float>(Armor_Reinforce_Sum() + Game().Of<MercenaryState>().Soldier_Evolution_Sum());
  return engine::Truncate<int>(double{0.1f * stars * stars + stars * -0.08f} + 0.06);
}

ArmorTranscendence::ArmorTranscendence() {
  for (const ArmorPiece& piece : ArmorPiece::All()) {
    TranscendenceDatas[piece.Index()].Level.SetEffect(
        [this, &piece](const int& level) { StatApply(piece.kind, level); });
  }
}

const ArmorTranscendence::ChartData& ArmorTranscendence::GetChartData(EquipmentType piece, int level) const {
  const ChartData* row = FindRow(*this, piece, level);
  if (!row) throw std::out_of_range("no such level of transcendence");
  return *row;
}

void ArmorTranscendence::StatApply(EquipmentType piece, int level) const {
  const ChartData* row = FindRow(*this, piece, level);
  if (!row) return;
  for (size_t i = 0; i < row->StatTypes.size(); ++i) {
    if (!engine::IsMember(row->StatTypes[i])) continue;
    const int64_t rate = row->StatRates[i];
    SetSlot(Game().Of<CalculateManager>(), kTranscendenceSlots.at(std::to_underlying(row->StatTypes[i])),
            static_cast<double>(rate + rate * row->BonusStat / 100));
  }
}
