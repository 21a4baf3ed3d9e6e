/*
 * Finds the picture for a stat name by exact text: StatPicture takes a leading mark word off the
 * name, looks up the rest in one constant table and lays the mark's picture over the result. A
 * name without a row ends in an exception, so a new stat needs its row before it is shown. The
 * tables are never changed, so calls do not depend on each other.
 */
#include "player/stats/stat_pictures.h"

namespace {

// Keys must match the stat texts byte for byte. The search stops at the first match, so a second
// row with the same key would never be reached. The paths are `const char*` so that a std::string
// can be appended to them directly.
constexpr std::pair<std::string_view, const char*> kPictures[]{
    {"공격력", "icons/strength"},
    {"기본공격력", "icons/sword"},
    {"능력치공격력", "icons/fist"},
    {"무기공격력", "icons/sword"},
    {"현재무기공격력", "icons/sword"},
    {"순수무기공격력합", "icons/sword"},
    {"무기공격력곱", "icons/sword"},
    {"최종공격력", "icons/battle"},
    {"데미지", "icons/battle"},
    {"최종물리데미지", "icons/glove"},
    {"전직공격력", "goods/job_point"},
    {"영혼공격력", "icons/ghost"},
    {"최종영혼공격력", "stats/soul_attack"},
    {"모험가최종데미지", "icons/hero"},
    {"공격속도", "icons/stopwatch"},

    {"치명타확률", "icons/target"},
    {"치명타피해량", "icons/burst"},
    {"현재치명타피해량", "icons/dynamite"},
    {"최종치명타피해량", "icons/comet"},
    {"무기치명타피해량", "stats/weapon_critical"},
    {"현재무기치명타피해량", "stats/weapon_critical"},
    {"최종무기치명타피해량", "stats/weapon_critical"},
    {"순수무기치명타합", "stats/weapon_critical"},

    {"최소데미지", "stats/minimum"},
    {"최대데미지", "stats/maximum"},
    {"최소최대데미지", "icons/stats"},
    {"최종최소최대데미지", "icons/rise"},
    {"보너스어택확률", "goods/dice"},
    {"보너스어택데미지", "icons/lightning"},
    {"최종보너스어택데미지", "icons/lightning"},
    {"숙련된보너스어택데미지", "icons/lightning"},
    {"마법보너스어택데미지", "icons/wand"},
    {"최종마법보너스어택데미지", "icons/magic"},
    {"스테이지피해량", "icons/map"},
    {"황금동굴피해량", "icons/money_bag"},
    {"광산입구피해량", "icons/mine"},

    {"HP", "icons/heart?E8484C"},
    {"체력", "icons/heart?E8484C"},
    {"능력치HP", "icons/heart_grow"},
    {"최종HP", "icons/heart_bright"},
    {"방어력", "icons/shield"},
    {"마법방어력", "stats/magic_armour"},
    {"방어력감소", "stats/armour_break"},
    {"마법방어력감소", "stats/armour_break"},
    {"몬스터방어력감소", "stats/armour_break"},
    {"회피율", "icons/wind"},

    {"경험치획득량", "goods/exp"},
    {"최종경험치증가", "goods/exp"},
    {"상급경험치획득량", "icons/books"},
    {"골드획득량", "goods/gold"},
    {"상급골드획득량", "icons/money_bag"},
    {"경험치골드획득량", "icons/money_bag"},
    {"추가스피넬", "goods/spinel"},
    {"스피넬획득확률", "goods/spinel"},
    {"커버스톤획득확률", "goods/cover_stone"},
    {"커버스톤2개획득확률", "goods/cover_stone"},
    {"유물잔해획득확률", "goods/relic_debris"},
    {"찢어진비급서획득확률", "goods/torn_manual"},
    {"영혼석3개획득확률", "goods/soulstone"},
    {"영혼석4개획득확률", "goods/soulstone"},
    {"미지의크리스탈획득증가", "goods/crystal"},

    // of the wisdom cave
    {"스킬공격력", "icons/magic"},
    {"스킬공격속도", "icons/swirl"},
    {"스킬공격시타격횟수", "icons/shooting_star"},
    {"즉시회복", "icons/potion"},
    {"기본공격시최대체력회복", "icons/drop?E0383C"},
    {"스킬사용시최대체력회복", "icons/heart?5CC24C"},
    {"회피시최대체력회복", "icons/clover"},
    {"무효", "icons/star_shining"},
};
// The words are tried once, in this order, so a name should begin with at most one of them.
constexpr std::pair<std::string_view, const char*> kMarks[]{
    {"향상된", "stats/enhanced"}, {"각성된", "stats/awakened"}, {"초월된", "stats/transcended"}};

}  // namespace

engine::Picture StatPicture(std::string_view stat) {
  std::string mark;
  for (const auto& [word, picture] : kMarks) {
    if (!stat.starts_with(word)) continue;
    // Moves only the local view, by the length of the word in bytes; the caller's text is
    // untouched.
    stat.remove_prefix(word.size());
    // 향상된공격력 ends up as "icons/strength@-5,-4,0,0.9+stats/enhanced@0,0".
    mark = std::string("@-5,-4,0,0.9+") + picture + "@0,0";
  }
  const auto* found = std::ranges::find(kPictures, stat, &std::pair<std::string_view, const char*>::first);
  // The message holds the name without its mark, which is the key that is absent from the table.
  if (found == std::end(kPictures)) throw std::out_of_range("no picture of the stat " + std::string(stat));
  return engine::Picture(found->second + mark);
}
