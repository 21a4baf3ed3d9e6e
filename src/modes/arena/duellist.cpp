#include "modes/arena/duellist.h"

#include "engine/base/numbers.h"
#include "engine/base/random.h"
#include "growth/manuals/specific_sword_info.h"
#include "growth/mercenaries/mercenary_state.h"
#include "growth/mercenaries/roster.h"
#include "growth/pets/pet_state.h"
#include "growth/weapon/weapon.h"
#include "modes/arena/pve_class.h"
#include "player/player_info.h"
#include "player/stats/player_stat.h"
#include "server/session.h"
#include "shell/game_manager.h"

using namespace engine;

constexpr size_t kFirstSoldier = 10;  // from 0, of those who count

BigInteger Duellist::Levels::전투력() const {
  int64_t weapon = 무기레벨;
  for (const int64_t level : 각성레벨) weapon += level / 4;
  const int64_t others = std::accumulate(용병레벨.begin() + 1, 용병레벨.end(), int64_t{0});
  const int64_t mercenaries = 용병레벨[0] + 용병초월총레벨 + 2 * others + 1;
  const int64_t pets = 펫zu레벨 / 5 + 펫모리레벨 / 2;
  const int64_t stats =
      능력치공격력레벨 / 1000 + 비급특성레벨 / 3 + 영혼공격력레벨 / 30'000 + 최종영혼공격력레벨 / 500 + 1;
  return BigInteger(5 * 검술레벨) * weapon * mercenaries * pets * stats;
}

Duellist Duellist::Own() {
  const GameManager& game = Game();
  const Weapon& weapon = game.Of<Weapon>();
  const MercenaryState& soldiers = game.Of<MercenaryState>();
  Levels levels{.검술레벨 = std::to_underlying(*game.Of<PlayerInfo>().Current_Swordsmanship),
                .무기레벨 = *weapon.Weapon_Type,
                .각성레벨 = {*weapon.Awakening_weapon.Num, *weapon.Awakening_soul.Num, *weapon.Awakening_transcend.Num,
                             *weapon.Awakening_immortality.Num},
                .용병초월총레벨 = soldiers.Soldier_Evolution_Sum(),
                .펫zu레벨 = *game.Of<PetState>().Radu.Pet_Count,
                .펫모리레벨 = *game.Of<PetState>().MoRi.Pet_Count,
                .능력치공격력레벨 = *game.Of<PlayerStat>().StatDamage_Level,
                .영혼공격력레벨 = *game.Of<PlayerStat>().SoulDamage_Level,
                .최종영혼공격력레벨 = *game.Of<PlayerStat>().Final_SoulDamage_Level};
  for (size_t i = kFirstSoldier; int64_t& level : levels.용병레벨) level = *soldiers.Soldier_Lv.at(i++);
  for (const auto node : Specific_SwordInfo::Nodes())
    levels.비급특성레벨 += game.Of<Specific_SwordInfo>().GetSkillLevel(node);
  return {.nickname = Service().Nickname(),
          .score = game.Of<PVEClass>().Rank_Point,
          .levels = levels,
          .arts = game.Of<PVEClass>().Option,
          .look = OwnLook()};
}

Duellist Duellist::Generated() {
  const auto below = [](int limit = 30) { return Chance("arena").Range(1, limit); };
  const Levels levels{.검술레벨 = below(),
                      .무기레벨 = below(50),
                      .각성레벨 = {below(), below(), below()},
                      .용병레벨 = {below(), below(), below()},
                      .용병초월총레벨 = below(),
                      .펫zu레벨 = below(),
                      .펫모리레벨 = below(),
                      .능력치공격력레벨 = below(30'000),
                      .영혼공격력레벨 = below(20'000'000),
                      .최종영혼공격력레벨 = below(100)};
  return {.levels = levels, .look = RandomLook()};
}

std::vector<TableName> Duellist::TablesToCopy() {
  return {"PlayerInfo", "Weapon", "Soldier", "Costume", "Contents", "Pet", "PlayerStat", "SpecificSword"};
}

Duellist Duellist::CopyOf(const PlayerRows& rows) {
  const auto read = [&](TableName table, const std::string& path) { return rows.Number(table, path).value_or(0); };
  const PlayerLook look = rows.Look(RandomCostume());
  const auto technique = rows.Kind<Swordsmanship>("PlayerInfo", "New_SwordType").value_or(Swordsmanship::기본공격);
  Levels levels{.검술레벨 = std::to_underlying(technique),
                .무기레벨 = read("Weapon", "weapon_Type"),
                .각성레벨 = {look.awakening, look.soul_awakening, read("Weapon", "TranscendAwakening/Transcend_Num")},
                .펫zu레벨 = read("Pet", "RaDu/Pet_Count"),
                .펫모리레벨 = read("Pet", "MoRi/Pet_Count"),
                .능력치공격력레벨 = read("PlayerStat", "StatDamage"),
                .영혼공격력레벨 = read("PlayerStat", "SoulDamage"),
                .최종영혼공격력레벨 = read("PlayerStat", "FinalSoulDamage")};
  for (size_t i = kFirstSoldier; int64_t& level : levels.용병레벨) level = read("Soldier", Format("Level_{0}", ++i));
  for (size_t i = 0; i < Game().Of<MercenaryState>().초월_용병정보.size(); ++i) {
    levels.용병초월총레벨 +=
        rows.Number("Soldier", Format("Evolution/{0}/Current_Step", i), kTopTranscendence).value_or(0);
  }
  for (const auto node : Specific_SwordInfo::Nodes()) {
    levels.비급특성레벨 +=
        read("SpecificSword", Format("SkillLevels/{0}/{1}/0", std::to_underlying(node.tree), node.tier));
  }
  return {.levels = levels, .look = look};
}

Duellist::Arts Set_Awakening_Info(std::string_view text) {
  std::vector<int> numbers;
  for (const auto item : std::views::split(text, '|')) numbers.push_back(ParseNumber<int>(std::string_view(item)));
  Duellist::Arts arts{};
  if (numbers.size() != 2 * arts.size()) return arts;
  for (size_t slot = 0; slot < arts.size(); ++slot) {
    const Awakening_Sword art{Awakening_Kind{numbers[2 * slot]}, Awakening_Level{numbers[2 * slot + 1]}};
    const bool twice = std::ranges::count(arts, art.kind, &Awakening_Sword::kind) > 0;
    if (Awakening_SwordInfo::Exists(art) && !twice) arts[slot] = art;
  }
  return arts;
}
