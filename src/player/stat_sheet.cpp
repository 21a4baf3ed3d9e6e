#include "player/stat_sheet.h"

#include "engine/numbers.h"
#include "player/calculate_manager.h"
#include "player/player_info.h"
#include "shell/game_manager.h"
#include "shell/public_library.h"

using C = CalculateManager;
using enum StatRow::Style;

template <auto kFormula>
static engine::Argument Of(const C& stats) {
  return engine::ToArgument((stats.*kFormula)());
}
template <auto kFormula>
static engine::Argument OfHero(const C& stats) {
  return engine::ToArgument((stats.*kFormula)(true));
}

const std::array<StatRow, 113> kStatSheet = {{
    {"종합능력치공격력", Of<&C::종합능력치공격력_Cal>, kUnitsPercent},
    {"능력치공격력", Of<&C::능력치공격력_Cal>, kPercent},
    {"향상된능력치공격력", Of<&C::향샹된능력치공격력_Cal>, kPercent},
    {"각성된능력치공격력", Of<&C::각성된능력치공격력_Cal>, kPercent},
    {"초월된능력치공격력", Of<&C::초월된능력치공격력_Cal>, kPercent},
    {"종합최종공격력", Of<&C::종합최종공격력_Cal>, kUnitsPercent},
    {"최종공격력", Of<&C::최종공격력_Cal>, kPercent},
    {"향상된최종공격력", Of<&C::향샹된최종공격력_Cal>, kPercent},
    {"각성된최종공격력", Of<&C::각성된최종공격력_Cal>, kPercent},
    {"초월된최종공격력", Of<&C::초월된최종공격력_Cal>, kPercent},
    {"종합무기공격력", Of<&C::종합무기공격력_Cal>, kUnits},
    {"무기공격력", Of<&C::무기공격력_Cal>, kUnits},
    {"순수무기공격력", Of<&C::순수무기공격력_Cal>, kUnits},
    {"현재무기공격력", Of<&C::현재무기공격력_Cal>, kPercent},
    {"무기공격력퍼센트", Of<&C::무기공격력퍼센트_Cal>, kPercent},
    {"향상된무기공격력", Of<&C::향상된무기공격력_Cal>, kPercent},
    {"각성된무기공격력", Of<&C::각성된무기공격력_Cal>, kPercent},
    {"초월된무기공격력", Of<&C::초월된무기공격력_Cal>, kPercent},
    {"종합영혼공격력", Of<&C::종합영혼공격력_Cal>, kUnits},
    {"영혼공격력", Of<&C::영혼공격력_Cal>, kUnits},
    {"순수영혼공격력", Of<&C::순수영혼공격력_Cal>, kUnits},
    {"현재영혼공격력", Of<&C::현재영혼공격력_Cal>, kPercent},
    {"영혼공격력퍼센트", Of<&C::영혼공격력퍼센트_Cal>, kPercent},
    {"최종영혼공격력", Of<&C::최종영혼공격력_Cal>, kPercent},
    {"향상된영혼공격력", Of<&C::향상된영혼공격력_Cal>, kPercent},
    {"각성된영혼공격력", Of<&C::각성된영혼공격력_Cal>, kPercent},
    {"초월된영혼공격력", Of<&C::초월된영혼공격력_Cal>, kPercent},
    {"종합전직공격력", Of<&C::종합전직공격력_Cal>, kUnits},
    {"전직공격력", Of<&C::전직공격력_Cal>, kUnits},
    {"전직공격력퍼센트", Of<&C::전직공격력퍼센트_Cal>, kPercent},
    {"최종전직공격력", Of<&C::최종전직공격력_Cal>, kPercent},
    {"향상된전직공격력", Of<&C::향상된전직공격력_Cal>, kPercent},
    {"모험가순수공격력", Of<&C::모험가순수공격력_Cal>, kUnits},
    {"보스공격력", Of<&C::보스공격력_Cal>, kUnitsPercent},
    {"모험가보스공격력", Of<&C::모험가보스공격력_Cal>, kUnitsPercent},
    {"종합치명타피해량", Of<&C::Get_Critical_Damage_Cal>, kUnits},
    {"치명타피해량", Of<&C::치명타피해량_Cal>, kUnits},
    {"현재치명타피해량", Of<&C::현재치명타피해량_Cal>, kPercent},
    {"최종치명타피해량", Of<&C::최종치명타피해량_Cal>, kPercent},
    {"향상된최종치명타피해량", Of<&C::향상된치명타피해량_Cal>, kPercent},
    {"각성된최종치명타피해량", Of<&C::각성된치명타피해량_Cal>, kPercent},
    {"초월된최종치명타피해량", Of<&C::초월된치명타피해량_Cal>, kPercent},
    {"종합무기치명타피해량", Of<&C::종합무기치명타피해량_Cal>, kUnits},
    {"무기치명타피해량", Of<&C::무기치명타피해량_Cal>, kNumber},
    {"순수무기치명타피해량", Of<&C::순수무기치명타피해량_Cal>, kNumber},
    {"현재무기치명타피해량", Of<&C::현재무기치명타피해량_Cal>, kPercent},
    {"최종무기치명타피해량", Of<&C::최종무기치명타피해량_Cal>, kPercent},
    {"향상된무기치명타피해량", Of<&C::향상된무기치명타피해량_Cal>, kPercent},
    {"각성된무기치명타피해량", Of<&C::각성된무기치명타피해량_Cal>, kPercent},
    {"초월된무기치명타피해량", Of<&C::초월된무기치명타피해량_Cal>, kPercent},
    {"종합스테이지피해량", Of<&C::종합스테이지피해량>, kUnitsPercent},
    {"스테이지피해량", Of<&C::스테이지피해량>, kPercent},
    {"최종스테이지피해량", Of<&C::최종스테이지피해량>, kPercent},
    {"향상된스테이지피해량", Of<&C::향상된스테이지피해량>, kPercent},
    {"각성된스테이지피해량", Of<&C::각성된스테이지피해량>, kPercent},
    {"몬스터방어력감소", Of<&C::Get_Armor_Down>, kNumber},
    {"몬스터마법방어력감소", Of<&C::Get_MagicArmor_Down>, kNumber},
    {"물리데미지", OfHero<&C::Get_Physical_Damage>, kUnitsPercent},
    {"마법데미지", OfHero<&C::Get_Magic_Damage>, kUnitsPercent},
    {"모험가최종데미지", Of<&C::모험가최종데미지_Cal>, kPercent},
    {"종합최소데미지", Of<&C::Get_Minimum>, kUnitsPercent},
    {"최소데미지", Of<&C::최소데미지_Cal>, kPercent},
    {"최종최소데미지", Of<&C::최종최소데미지_Cal>, kPercent},
    {"향상된최소데미지", Of<&C::향상된최소데미지_Cal>, kPercent},
    {"종합최대데미지", Of<&C::Get_Maximum>, kUnitsPercent},
    {"최대데미지", Of<&C::최대데미지_Cal>, kPercent},
    {"최종최대데미지", Of<&C::최종최대데미지_Cal>, kPercent},
    {"향상된최대데미지", Of<&C::향상된최대데미지_Cal>, kPercent},
    {"종합보너스어택데미지", Of<&C::Get_BonusAttack_Damage>, kUnitsPercent},
    {"보너스어택데미지", Of<&C::보너스어택데미지_Cal>, kPercent},
    {"최종보너스어택데미지", Of<&C::최종보너스어택데미지_Cal>, kPercent},
    {"숙련된보너스어택데미지", OfHero<&C::Get_Skilled_Physical_Bonus_Damage_Cal>, kUnitsPercent},
    {"향상된보너스어택데미지", Of<&C::향상된보너스어택데미지_Cal>, kPercent},
    {"종합마법보너스어택데미지", OfHero<&C::Get_Magic_BonusAttack_Damage>, kUnitsPercent},
    {"마법보너스어택데미지", Of<&C::마법보너스데미지_Cal>, kPercent},
    {"최종마법보너스어택데미지", Of<&C::최종마법보너스데미지_Cal>, kPercent},
    {"황금동굴피해량", Of<&C::황금동굴피해량_Cal>, kPercent},
    {"광산입구피해량", Of<&C::광산입구피해량_Cal>, kPercent},
    {"스텟HP", Of<&C::HP_Cal>, kUnits},
    {"순수HP", Of<&C::순수HP_Cal>, kUnits},
    {"종합능력치HP", Of<&C::종합능력치HP_Cal>, kUnitsPercent},
    {"능력치HP", Of<&C::능력치HP_Cal>, kPercent},
    {"향상된능력치HP", Of<&C::향상된능력치HP_Cal>, kPercent},
    {"각성된능력치HP", Of<&C::각성된능력치HP_Cal>, kPercent},
    {"현재무기HP", Of<&C::Weapon_HP_Cal>, kPercent},
    {"종합최종HP", Of<&C::종합최종HP_Cal>, kPercent},
    {"최종HP", Of<&C::최종HP_Cal>, kPercent},
    {"향상된최종HP", Of<&C::향상된최종HP_Cal>, kPercent},
    {"방어력", Of<&C::Get_Armor>, kNumber},
    {"마법방어력", Of<&C::Get_MagicArmor>, kNumber},
    {"회피율", [](const C& stats) { return engine::ToArgument(stats.Get_Evasionrate() * 100); }, kPercent},
    {"받는피해경감", Of<&C::받는피해경감>, kPercent},
    {"종합골드획득량", Of<&C::Get_Gold_Cal>, kPercent},
    {"골드획득량", Of<&C::골드획득량_Cal>, kPercent},
    {"최종골드획득량", Of<&C::최종골드획득량_Cal>, kPercent},
    {"종합경험치획득량", Of<&C::Get_Exp_Cal>, kPercent},
    {"경험치획득량", Of<&C::경험치획득량_Cal>, kPercent},
    {"최종경험치획득량", Of<&C::최종경험치획득량_Cal>, kPercent},
    {"스피넬획득확률", Of<&C::Get_Spinel>, kPercent},
    {"커버스톤1개획득확률", Of<&C::Get_CoverStone>, kPercent},
    {"커버스톤2개획득확률", Of<&C::Get_CoverStone_Two>, kPercent},
    {"커버스톤3개획득확률", Of<&C::Get_CoverStone_Three>, kPercent},
    {"영혼석2개획득확률", Of<&C::Get_SoulStone_2>, kPercent},
    {"영혼석3개획득확률", Of<&C::Get_SoulStone_3>, kPercent},
    {"영혼석4개획득확률", Of<&C::Get_SoulStone_4>, kPercent},
    {"영혼석5개획득확률", Of<&C::Get_SoulStone_5>, kPercent},
    {"유물잔해획득확률", Of<&C::Get_Pouder>, kPercent},
    {"크리스탈획득확률", Of<&C::Get_Crystal>, kPercent},
    {"용병의징표획득확률", Of<&C::Get_SoldierMark>, kPercent},
    {"찢어진비급서획득확률", Of<&C::Get_SwordPaper>, kPercent},
    {"바친제물획득확률", Of<&C::Get_Offering>, kPercent},
    {"에테르획득확률", Of<&C::Get_Ether>, kPercent},
    {"속성경험치추가획득량",
     [](const C&) { return engine::ToArgument(GameManager::instance->playerInfo->Property_Exp()); }, kPlain},
}};

static std::string NumberText(const engine::Argument& value) {
  const auto shows_decimals = []<typename T>(const T& number) {
    if constexpr (std::floating_point<T>) {
      return number < 100 && number != 0;
    } else {
      return false;
    }
  };
  return engine::FormatValue(value, std::visit(shows_decimals, value) ? "N2" : "N0");
}

static std::string UnitText(const engine::Argument& value) {
  const auto whole = []<typename T>(const T& number) -> BigInteger {
    if constexpr (std::floating_point<T>) {
      return engine::TruncateBig(number);
    } else if constexpr (std::constructible_from<BigInteger, T> && !std::same_as<T, std::string>) {
      return BigInteger(number);
    } else {
      return 0;
    }
  };
  return Publiclibrary::Change_Unit(std::visit(whole, value));
}

std::string StatRow::Text(const CalculateManager& stats) const {
  const engine::Argument result = value(stats);
  switch (style) {
    case kUnits:
      return UnitText(result);
    case kUnitsPercent:
      return UnitText(result) + "%";
    case kNumber:
      return NumberText(result);
    case kPercent:
      return NumberText(result) + "%";
    case kPlain:
      return engine::FormatValue(result, "");
  }
  return {};
}
