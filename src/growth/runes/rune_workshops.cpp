#include "growth/runes/rune_workshops.h"

#include "player/stats/calculate_manager.h"
#include "shell/game_manager.h"
#include "shell/public_library.h"

using namespace engine;

namespace {

using C = CalculateManager;

// What a piece with a big slot counts in.
constexpr const char* kBigUnit = "3.33333333333333E34";
constexpr bool kFractional = true;

// {slot, stat}, what a level gives
constexpr RuneWorkshop::Piece kBase[]{
    {{&C::rune_Stat_Damage_Up, "향상된능력치공격력"}, 195},
    {{&C::rune_Final_Damage_Up, "향상된최종공격력"}, 138},
    {{&C::rune_Awakened_Stat_Damage, "각성된능력치공격력"}, 11},
    {{&C::rune_awakened_Final_Damage_Up, "각성된최종공격력"}, 14},
    {{&C::rune_Stat_SoulDamage, "영혼공격력퍼센트"}, 119},
    {{&C::rune_Current_SoulDamage, "현재영혼공격력"}, 15},
    {{&C::rune_Current_WeaponDamage, "현재무기공격력"}, 16},
    {{&C::rune_Final_WeaponDamage_UP, "향상된무기공격력"}, 270},
    {{&C::rune_Current_Weapon_Critical_Dmg, "현재무기치명타피해량"}, 21},
    {{&C::rune_Weapon_Critical_Dmg, "최종무기치명타피해량"}, 1250},
    {{&C::rune_Weapon_Critical_Dmg_Up, "향상된무기치명타피해량"}, 195},
    {{&C::rune_FinalbonusAttack_Damage, "최종보너스어택데미지"}, 18, kFractional},
    {{&C::rune_Awakened_StatHP, "각성된능력치HP"}, 2, kFractional},
    {{&C::rune_Job_dmg, "전직공격력퍼센트"}, 650},
    {{&C::rune_모험가최종데미지, "모험가최종데미지"}, 80},
    {{&C::rune_Final_Job_dmg, "최종전직공격력"}, 55},
};
constexpr RuneWorkshop::Piece kImproved[]{
    {{&C::rune_Improved_Awakened_Stat_Damage, "각성된능력치공격력"}, 35},
    {{&C::rune_Improved_awakened_Final_Damage_Up, "각성된최종공격력"}, 33},
    {{&C::rune_Improved_Awakened_Waepon_Damage, "각성된무기공격력"}, 9},
    {{&C::rune_Improved_SoulDamage_Up, "향상된영혼공격력"}, 350},
    {{&C::rune_Improved_Current_Weapon_Critical_Dmg, "현재무기치명타피해량"}, 35},
    {{&C::rune_Improved_FinalbonusAttack_Damage, "최종보너스어택데미지"}, 33},
    {{&C::rune_Improved_Final_Job_dmg, "최종전직공격력"}, 600},
    {{&C::rune_Improved_Stat_SoulDamage, "영혼공격력퍼센트"}, 1200},
    {{&C::rune_Improved_Current_Critical_Dmg, "현재치명타피해량"}, 17},
    {{&C::rune_Improved_Critical_Dmg_Up, "향상된최종치명타피해량"}, 400},
    {{&C::rune_Improved_Awakened_Weapon_Critical_Dmg, "각성된무기치명타피해량"}, 12},
    {{&C::rune_Improved_Awakened_Critical_Dmg, "각성된최종치명타피해량"}, 20},
    {{&C::rune_Improved_FinalHP_Up, "향상된최종HP"}, 30, kFractional},
    {{&C::rune_Improved_Stat_Damage_Up, "향상된능력치공격력"}, 650},
    {{&C::rune_Improved_Final_Damage_Up, "향상된최종공격력"}, 450},
    {{&C::rune_Improved_StageDamage, "스테이지피해량"}, 250},
};
constexpr RuneWorkshop::Piece kAwakened[]{
    {{&C::rune_Awakend_Awakened_Stat_Damage, "각성된능력치공격력"}, 50},
    {{&C::rune_Awakend_awakened_Final_Damage_Up, "각성된최종공격력"}, 50},
    {{&C::rune_Awakend_Awakened_Waepon_Damage, "각성된무기공격력"}, 12},
    {{&C::rune_Awakend_Current_SoulDamage, "현재영혼공격력"}, 600},
    {{&C::rune_Awakend_Current_Weapon_Critical_Dmg, "현재무기치명타피해량"}, 65},
    {{&C::rune_Awakend_FinalbonusAttack_Damage, "최종보너스어택데미지"}, 51},
    {{&C::rune_Awakend_Final_Job_dmg, "최종전직공격력"}, 850},
    {{&C::rune_Awakend_Stat_SoulDamage, "영혼공격력퍼센트"}, 2000},
    {{&C::rune_Awakend_Current_Critical_Dmg, "현재치명타피해량"}, 25},
    {{&C::rune_Awakend_Critical_Dmg_Up, "향상된최종치명타피해량"}, 900},
    {{&C::rune_Awakend_Awakened_Weapon_Critical_Dmg, "각성된무기치명타피해량"}, 18},
    {{&C::rune_Awakend_Awakened_Critical_Dmg, "각성된최종치명타피해량"}, 30},
    {{&C::rune_Awakend_FinalHP_Up, "향상된최종HP"}, 60, kFractional},
    {{&C::rune_Awakend_Stat_Damage_Up, "향상된능력치공격력"}, 1050},
    {{&C::rune_Awakend_Final_Damage_Up, "향상된최종공격력"}, 800},
    {{&C::rune_Awakend_StageDamage, "스테이지피해량"}, 400},
};
constexpr RuneWorkshop::Piece kCorroded[]{
    {{&C::Corrosion_룬가공소_영혼공격력_1, "영혼공격력", kFlatBonus}, 1},
    {{&C::Corrosion_룬가공소_향상된영혼공격력_1, "향상된영혼공격력"}, 333},
    {{&C::Corrosion_룬가공소_각성된영혼공격력_1, "각성된영혼공격력"}, 3},
    {{&C::Corrosion_룬가공소_초월된영혼공격력_1, "초월된영혼공격력"}, 1},
    {{&C::Corrosion_룬가공소_스테이지피해량_2, "스테이지피해량"}, 333},
    {{&C::Corrosion_룬가공소_최종스테이지피해량_2, "최종스테이지피해량"}, 30},
    {{&C::Corrosion_룬가공소_향상된스테이지피해량_2, "향상된스테이지피해량"}, 2},
    {{&C::Corrosion_룬가공소_각성된스테이지피해량_2, "각성된스테이지피해량"}, 1},
    {{&C::Corrosion_룬가공소_영혼공격력_3, "영혼공격력", kFlatBonus}, 1},
    {{&C::Corrosion_룬가공소_향상된영혼공격력_3, "향상된영혼공격력"}, 333},
    {{&C::Corrosion_룬가공소_각성된영혼공격력_3, "각성된영혼공격력"}, 3},
    {{&C::Corrosion_룬가공소_초월된영혼공격력_3, "초월된영혼공격력"}, 1, kFractional},
    {{&C::Corrosion_룬가공소_스테이지피해량_4, "스테이지피해량"}, 333},
    {{&C::Corrosion_룬가공소_최종스테이지피해량_4, "최종스테이지피해량"}, 30},
    {{&C::Corrosion_룬가공소_향상된스테이지피해량_4, "향상된스테이지피해량"}, 2},
    {{&C::Corrosion_룬가공소_각성된스테이지피해량_4, "각성된스테이지피해량"}, 1},
};

template <typename T>
T WithItem(const T& value, bool complete) {
  return complete ? value + value * RuneWorkshop::kCompletePercent / 100 : value;
}

BigInteger Held(Reword kind) { return Publiclibrary::재화_현재보유개수(kind); }

}  // namespace

constinit const std::array<RuneWorkshop, 4> RuneWorkshop::kAll{{
    {.name = "룬가공소",
     .state = &RuneState::Rune,
     .pieces = kBase,
     .max_level = 10,
     .prices = {.first = 6000, .step = 2000, .chosen = 40'000},
     .level_spinel = 325'000,
     .item_stones = 2,
     .item_spinel = 2'000'000},
    {.name = "향상된룬가공소",
     .state = &RuneState::Rune_Improved,
     .pieces = kImproved,
     .max_level = 10,
     .prices = {.first = 7200, .step = 2400, .chosen = 48'000},
     .level_spinel = 390'000,
     .item_stones = 2,
     .item_spinel = 2'000'000},
    {.name = "각성된룬가공소",
     .state = &RuneState::Rune_Awakened,
     .pieces = kAwakened,
     .max_level = 10,
     .prices = {.first = 8400, .step = 2800, .chosen = 56'000},
     .level_spinel = 465'000,
     .item_stones = 2,
     .item_spinel = 2'800'000},
    {.name = "침식된룬가공소",
     .state = &RuneState::침식된_Rune,
     .pieces = kCorroded,
     .max_level = 30,
     .prices = {.first = 60'000, .step = 20'000, .chosen = 400'000},
     .level_spinel = 1'000'000,
     .item_stones = 10,
     .item_spinel = 20'000'000},
}};

RuneState::RuneState() {
  for (const RuneWorkshop& workshop : RuneWorkshop::kAll) {
    Workshop& own = this->*workshop.state;
    for (size_t item = 0; item < own.아이템.size(); ++item) {
      const size_t first = item * RuneWorkshop::kPiecesOfItem, end = first + RuneWorkshop::kPiecesOfItem;
      const auto fill_slots = [&workshop, &own, item, first, end](auto&) {
        for (size_t i = first; i < end; ++i) {
          workshop.pieces[i].bonus.Fill(workshop.pieces[i].Value(own.조각[i], own.아이템[item]));
        }
      };
      own.아이템[item].SetEffect(fill_slots);
      for (size_t i = first; i < end; ++i) own.조각[i].SetEffect(fill_slots);
    }
  }
}

RelicBonus::Value RuneWorkshop::Piece::Value(int level, bool complete) const {
  const int64_t plain = int64_t{level} * each;
  if (bonus.Is<BigInteger>()) return WithItem(Exact(kBigUnit) * plain, complete);
  return fractional ? WithItem(static_cast<float>(plain), complete) : static_cast<double>(WithItem(plain, complete));
}

RuneState::Workshop& RuneWorkshop::State() const { return Game().Of<RuneState>().*state; }

Openings RuneWorkshop::Places() const {
  return {State().OpenList, prices, [this](size_t index, bool random) {
            return PaidAction::Log{name,
                                   {{random ? "랜덤개방" : "잠금해제인덱스", index + 1},
                                    {"사용전유물잔해", Held(Reword::유물잔해).str()}}};
          }};
}

int RuneWorkshop::PiecesAtMax(size_t item) const {
  const auto levels = std::span(State().조각).subspan(item * kPiecesOfItem, kPiecesOfItem);
  return static_cast<int>(std::ranges::count_if(levels, [this](int level) { return level >= max_level; }));
}

PaidAction RuneWorkshop::LevelUp(size_t piece) const {
  Property<int>& level = State().조각.at(piece);
  return {
      .conditions = {{State().OpenList[piece], InfoType::미개방}, {level < max_level, InfoType::최대강화}},
      .price = {{Reword::스피넬, level_spinel}},
      .log = {name, {{"능력치강화인덱스", piece + 1}, {"사용전스피넬", ClampTo<int64_t>(Held(Reword::스피넬))}}},
      .change = [&level] { ++level; },
      .save_soon = true,
      .tell = [] { Publiclibrary::NoticePoPUP_Global(InfoType::강화성공); },
  };
}

_Reword_Item RuneWorkshop::ItemPrice(bool with_stones) const {
  return with_stones ? _Reword_Item{Reword::빛나는제련석, item_stones} : _Reword_Item{Reword::스피넬, item_spinel};
}

PaidAction RuneWorkshop::Complete(size_t item, bool with_stones) const {
  Property<bool>& complete = State().아이템.at(item);
  Json log{{"룬완성", item + 1}};
  if (with_stones) {
    log["사용전빛나는제련석"] = Held(Reword::빛나는제련석).str();
  } else {
    log["사용전스피넬"] = ClampTo<int64_t>(Held(Reword::스피넬));
  }
  return {
      .conditions = {{!complete, InfoType::이미구입}, {PiecesAtMax(item) == kPiecesOfItem, InfoType::조건부족}},
      .price = {ItemPrice(with_stones)},
      .log = {name, log},
      .change = [&complete] { complete = true; },
      .save_soon = true,
  };
}
