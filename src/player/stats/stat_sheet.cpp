#include "player/stats/stat_sheet.h"

#include "player/player_info.h"
#include "player/stats/calculate_manager.h"
#include "shell/game_manager.h"
#include "shell/public_library.h"

namespace {

using C = CalculateManager;

// Two decimals below 100, and none from there on.
template <typename T>
std::string Figure(const T& number) {
  const bool shows_decimals = std::floating_point<T> && number < 100 && number != 0;
  return engine::Format(shows_decimals ? "{0:N2}" : "{0:N0}", number);
}

// The kinds of rows: a formula of the calculator, called with these arguments, and how its result is shown.
template <auto kFormula, auto... arguments>
std::string Number(const C& stats) {
  return Figure((stats.*kFormula)(arguments...));
}
template <auto kFormula, auto... arguments>
std::string Percent(const C& stats) {
  return Number<kFormula, arguments...>(stats) + "%";
}
template <auto kFormula, auto... arguments>
std::string Units(const C& stats) {
  const auto result = (stats.*kFormula)(arguments...);
  if constexpr (std::floating_point<decltype(result)>) {
    return Publiclibrary::NumberToUnit(result);
  } else {
    return Publiclibrary::Change_Unit(result);
  }
}
template <auto kFormula, auto... arguments>
std::string UnitsPercent(const C& stats) {
  return Units<kFormula, arguments...>(stats) + "%";
}

}  // namespace

const std::array<StatRow, 113> kStatSheet = {{
    {"종합능력치공격력", UnitsPercent<&C::종합능력치공격력_Cal>},
    {"능력치공격력", Percent<&C::능력치공격력_Cal>},
    {"향상된능력치공격력", Percent<&C::향샹된능력치공격력_Cal>},
    {"각성된능력치공격력", Percent<&C::각성된능력치공격력_Cal>},
    {"초월된능력치공격력", Percent<&C::초월된능력치공격력_Cal>},
    {"종합최종공격력", UnitsPercent<&C::종합최종공격력_Cal>},
    {"최종공격력", Percent<&C::최종공격력_Cal>},
    {"향상된최종공격력", Percent<&C::향샹된최종공격력_Cal>},
    {"각성된최종공격력", Percent<&C::각성된최종공격력_Cal>},
    {"초월된최종공격력", Percent<&C::초월된최종공격력_Cal>},
    {"종합무기공격력", Units<&C::종합무기공격력_Cal>},
    {"무기공격력", Units<&C::무기공격력_Cal>},
    {"순수무기공격력", Units<&C::순수무기공격력_Cal>},
    {"현재무기공격력", Percent<&C::현재무기공격력_Cal>},
    {"무기공격력퍼센트", Percent<&C::무기공격력퍼센트_Cal>},
    {"향상된무기공격력", Percent<&C::향상된무기공격력_Cal>},
    {"각성된무기공격력", Percent<&C::각성된무기공격력_Cal>},
    {"초월된무기공격력", Percent<&C::초월된무기공격력_Cal>},
    {"종합영혼공격력", Units<&C::종합영혼공격력_Cal>},
    {"영혼공격력", Units<&C::영혼공격력_Cal>},
    {"순수영혼공격력", Units<&C::순수영혼공격력_Cal>},
    {"현재영혼공격력", Percent<&C::현재영혼공격력_Cal>},
    {"영혼공격력퍼센트", Percent<&C::영혼공격력퍼센트_Cal>},
    {"최종영혼공격력", Percent<&C::최종영혼공격력_Cal>},
    {"향상된영혼공격력", Percent<&C::향상된영혼공격력_Cal>},
    {"각성된영혼공격력", Percent<&C::각성된영혼공격력_Cal>},
    {"초월된영혼공격력", Percent<&C::초월된영혼공격력_Cal>},
    {"종합전직공격력", Units<&C::종합전직공격력_Cal>},
    {"전직공격력", Units<&C::전직공격력_Cal>},
    {"전직공격력퍼센트", Percent<&C::전직공격력퍼센트_Cal>},
    {"최종전직공격력", Percent<&C::최종전직공격력_Cal>},
    {"향상된전직공격력", Percent<&C::향상된전직공격력_Cal>},
    {"모험가순수공격력", Units<&C::모험가순수공격력_Cal>},
    {"보스공격력", UnitsPercent<&C::보스공격력_Cal>},
    {"모험가보스공격력", UnitsPercent<&C::모험가보스공격력_Cal>},
    {"종합치명타피해량", Units<&C::Get_Critical_Damage_Cal>},
    {"치명타피해량", Units<&C::치명타피해량_Cal>},
    {"현재치명타피해량", Percent<&C::현재치명타피해량_Cal>},
    {"최종치명타피해량", Percent<&C::최종치명타피해량_Cal>},
    {"향상된최종치명타피해량", Percent<&C::향상된치명타피해량_Cal>},
    {"각성된최종치명타피해량", Percent<&C::각성된치명타피해량_Cal>},
    {"초월된최종치명타피해량", Percent<&C::초월된치명타피해량_Cal>},
    {"종합무기치명타피해량", Units<&C::종합무기치명타피해량_Cal>},
    {"무기치명타피해량", Number<&C::무기치명타피해량_Cal>},
    {"순수무기치명타피해량", Number<&C::순수무기치명타피해량_Cal>},
    {"현재무기치명타피해량", Percent<&C::현재무기치명타피해량_Cal>},
    {"최종무기치명타피해량", Percent<&C::최종무기치명타피해량_Cal>},
    {"향상된무기치명타피해량", Percent<&C::향상된무기치명타피해량_Cal>},
    {"각성된무기치명타피해량", Percent<&C::각성된무기치명타피해량_Cal>},
    {"초월된무기치명타피해량", Percent<&C::초월된무기치명타피해량_Cal>},
    {"종합스테이지피해량", UnitsPercent<&C::종합스테이지피해량>},
    {"스테이지피해량", Percent<&C::스테이지피해량>},
    {"최종스테이지피해량", Percent<&C::최종스테이지피해량>},
    {"향상된스테이지피해량", Percent<&C::향상된스테이지피해량>},
    {"각성된스테이지피해량", Percent<&C::각성된스테이지피해량>},
    {"몬스터방어력감소", Number<&C::Get_Armor_Down>},
    {"몬스터마법방어력감소", Number<&C::Get_MagicArmor_Down>},
    {"물리데미지", UnitsPercent<&C::Get_Physical_Damage, true>},
    {"마법데미지", UnitsPercent<&C::Get_Magic_Damage, true>},
    {"모험가최종데미지", Percent<&C::모험가최종데미지_Cal>},
    {"종합최소데미지", UnitsPercent<&C::Get_Minimum>},
    {"최소데미지", Percent<&C::최소데미지_Cal>},
    {"최종최소데미지", Percent<&C::최종최소데미지_Cal>},
    {"향상된최소데미지", Percent<&C::향상된최소데미지_Cal>},
    {"종합최대데미지", UnitsPercent<&C::Get_Maximum>},
    {"최대데미지", Percent<&C::최대데미지_Cal>},
    {"최종최대데미지", Percent<&C::최종최대데미지_Cal>},
    {"향상된최대데미지", Percent<&C::향상된최대데미지_Cal>},
    {"종합보너스어택데미지", UnitsPercent<&C::Get_BonusAttack_Damage>},
    {"보너스어택데미지", Percent<&C::보너스어택데미지_Cal>},
    {"최종보너스어택데미지", Percent<&C::최종보너스어택데미지_Cal>},
    {"숙련된보너스어택데미지", UnitsPercent<&C::Get_Skilled_Physical_Bonus_Damage_Cal, true>},
    {"향상된보너스어택데미지", Percent<&C::향상된보너스어택데미지_Cal>},
    {"종합마법보너스어택데미지", UnitsPercent<&C::Get_Magic_BonusAttack_Damage, true>},
    {"마법보너스어택데미지", Percent<&C::마법보너스데미지_Cal>},
    {"최종마법보너스어택데미지", Percent<&C::최종마법보너스데미지_Cal>},
    {"황금동굴피해량", Percent<&C::황금동굴피해량_Cal>},
    {"광산입구피해량", Percent<&C::광산입구피해량_Cal>},
    {"스텟HP", Units<&C::HP_Cal>},
    {"순수HP", Units<&C::순수HP_Cal>},
    {"종합능력치HP", UnitsPercent<&C::종합능력치HP_Cal>},
    {"능력치HP", Percent<&C::능력치HP_Cal>},
    {"향상된능력치HP", Percent<&C::향상된능력치HP_Cal>},
    {"각성된능력치HP", Percent<&C::각성된능력치HP_Cal>},
    {"현재무기HP", Percent<&C::Weapon_HP_Cal>},
    {"종합최종HP", Percent<&C::종합최종HP_Cal>},
    {"최종HP", Percent<&C::최종HP_Cal>},
    {"향상된최종HP", Percent<&C::향상된최종HP_Cal>},
    {"방어력", Number<&C::Get_Armor>},
    {"마법방어력", Number<&C::Get_MagicArmor>},
    {"회피율", [](const C& stats) { return Figure(stats.Get_Evasionrate() * 100) + "%"; }},
    {"받는피해경감", Percent<&C::받는피해경감>},
    {"종합골드획득량", Percent<&C::Get_Gold_Cal>},
    {"골드획득량", Percent<&C::골드획득량_Cal>},
    {"최종골드획득량", Percent<&C::최종골드획득량_Cal>},
    {"종합경험치획득량", Percent<&C::Get_Exp_Cal>},
    {"경험치획득량", Percent<&C::경험치획득량_Cal>},
    {"최종경험치획득량", Percent<&C::최종경험치획득량_Cal>},
    {"스피넬획득확률", Percent<&C::Get_Spinel>},
    {"커버스톤1개획득확률", Percent<&C::Get_CoverStone>},
    {"커버스톤2개획득확률", Percent<&C::Get_CoverStone_Two>},
    {"커버스톤3개획득확률", Percent<&C::Get_CoverStone_Three>},
    {"영혼석2개획득확률", Percent<&C::Get_SoulStone_2>},
    {"영혼석3개획득확률", Percent<&C::Get_SoulStone_3>},
    {"영혼석4개획득확률", Percent<&C::Get_SoulStone_4>},
    {"영혼석5개획득확률", Percent<&C::Get_SoulStone_5>},
    {"유물잔해획득확률", Percent<&C::Get_Pouder>},
    {"크리스탈획득확률", Percent<&C::Get_Crystal>},
    {"용병의징표획득확률", Percent<&C::Get_SoldierMark>},
    {"찢어진비급서획득확률", Percent<&C::Get_SwordPaper>},
    {"바친제물획득확률", Percent<&C::Get_Offering>},
    {"에테르획득확률", Percent<&C::Get_Ether>},
    {"속성경험치추가획득량", [](const C&) { return std::to_string(Game().Of<PlayerInfo>().Property_Exp()); }},
}};
