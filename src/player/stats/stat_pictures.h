#pragma once
#include "prelude.h"

// The one picture of each stat, by its name in the texts. What is enhanced, awakened or transcended has the same one
// with a chevron more each time. A constant that asks for a stat without a picture doesn't compile.
constexpr const char* StatPicture(std::string_view stat) {
  constexpr std::pair<std::string_view, const char*> kPictures[]{
      {"공격력", "💪"},
      {"공격속도", "⏱️"},
      {"기본공격력", "🗡️"},
      {"데미지", "⚔️"},
      {"전직공격력", "🔰"},
      {"영혼공격력", "👻"},
      {"최종영혼공격력", "stats/soul_attack"},
      {"모험가최종데미지", "🧝"},
      {"능력치공격력", "👊"},
      {"향상된능력치공격력", "stats/fist_1"},
      {"각성된능력치공격력", "stats/fist_2"},
      {"초월된능력치공격력", "stats/fist_3"},
      {"최종공격력", "⚔️"},
      {"향상된최종공격력", "stats/battle_1"},
      {"각성된최종공격력", "stats/battle_2"},
      {"초월된최종공격력", "stats/battle_3"},
      {"무기공격력", "🗡️"},
      {"향상된무기공격력", "stats/sword_1"},
      {"각성된무기공격력", "stats/sword_2"},
      {"초월된무기공격력", "stats/sword_3"},
      {"향상된최종물리데미지", "stats/physical_1"},

      {"치명타확률", "🎯"},
      {"치명타피해량", "💥"},
      {"현재치명타피해량", "🧨"},
      {"최종치명타피해량", "☄️"},
      {"향상된최종치명타피해량", "stats/critical_1"},
      {"각성된치명타피해량", "stats/critical_2"},
      {"초월된치명타피해량", "stats/critical_3"},
      {"최종무기치명타피해량", "stats/weapon_critical"},
      {"향상된무기치명타피해량", "stats/weapon_critical_1"},

      {"최소데미지", "stats/minimum"},
      {"최대데미지", "stats/maximum"},
      {"최소최대데미지", "📊"},
      {"최종최소최대데미지", "📈"},
      {"보너스어택확률", "🎲"},
      {"보너스어택데미지", "⚡"},
      {"마법보너스어택데미지", "🪄"},
      {"최종마법보너스어택데미지", "🔮"},
      {"스테이지피해량", "🗺️"},
      {"황금동굴피해량", "💰"},
      {"광산입구피해량", "⛏️"},

      {"HP", "❤️"},
      {"체력", "❤️"},
      {"능력치HP", "💗"},
      {"향상된능력치HP", "stats/heart_1"},
      {"최종HP", "💖"},
      {"향상된최종HP", "stats/final_heart_1"},
      {"각성된최종HP", "stats/final_heart_2"},
      {"방어력", "🛡️"},
      {"마법방어력", "stats/magic_armour"},
      {"몬스터방어력감소", "stats/armour_break"},
      {"회피율", "💨"},

      {"경험치획득량", "goods/exp"},
      {"상급경험치획득량", "📚"},
      {"골드획득량", "🪙"},
      {"상급골드획득량", "💰"},
      {"경험치골드획득량", "💰"},
      {"스피넬획득확률", "💎"},
      {"커버스톤획득확률", "💠"},
      {"커버스톤2개획득확률", "💠"},
      {"유물잔해획득확률", "goods/relic_debris"},
      {"찢어진비급서획득확률", "goods/torn_manual"},
      {"영혼석3개획득확률", "goods/soulstone"},
      {"영혼석4개획득확률", "goods/soulstone"},

      // of the weapon's traits
      {"현재무기공격력", "🗡️"},
      {"순수무기공격력합", "🗡️"},
      {"무기공격력곱", "🗡️"},
      {"무기치명타피해량", "stats/weapon_critical"},
      {"현재무기치명타피해량", "stats/weapon_critical"},
      {"순수무기치명타합", "stats/weapon_critical"},
      {"최종보너스어택데미지", "⚡"},
      {"숙련된보너스어택데미지", "⚡"},
      {"방어력감소", "stats/armour_break"},
      {"마법방어력감소", "stats/armour_break"},
      {"추가스피넬", "💎"},
      {"최종경험치증가", "goods/exp"},
      {"미지의크리스탈획득증가", "goods/crystal"},

      // of the wisdom cave
      {"스킬공격력", "🔮"},
      {"스킬공격속도", "🌀"},
      {"스킬공격시타격횟수", "🌠"},
      {"즉시회복", "🧪"},
      {"기본공격시최대체력회복", "🩸"},
      {"스킬사용시최대체력회복", "💚"},
      {"회피시최대체력회복", "🍀"},
      {"무효", "🌟"},
  };
  for (const auto& [name, picture] : kPictures) {
    if (name == stat) return picture;
  }
  throw std::out_of_range("no picture of the stat " + std::string(stat));
}
