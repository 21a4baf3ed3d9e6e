/*
 * Turns the stat slots of CalculateManager, together with values read from other game records at
 * call time, into the final figures for damage, critical hits, health and rewards. The plain sums
 * are generated from stat_formulas.inc by two macros, and the larger formulas build on them:
 * Get_Damage_Cal rolls a factor for Get_Damage, which joins the soul, job and weapon parts. Flat
 * amounts come first and percentages follow in stages. Whole-number types drop a fraction at each
 * stage, so swapping or merging stages changes results. The methods only read the slots, which
 * must be filled beforehand.
 */
#include "engine/base/numbers.h"
#include "engine/base/random.h"
#include "engine/objects/world.h"
#include "growth/abilities/ability_state.h"
#include "growth/mercenaries/mercenary_state.h"
#include "growth/mercenaries/soldier_equipment.h"
#include "growth/relics/relics.h"
#include "growth/relics/statues/statue_state.h"
#include "growth/weapon/weapon.h"
#include "modes/challenges/challenge_stage.h"
#include "player/player_info.h"
#include "player/stats/calculate_manager.h"
#include "server/data_manager.h"
#include "shell/game_manager.h"
#include "store/store.h"

namespace {

// What other records add.
const SoldierEquipment& Equipment() { return *Game().soldierEquipment; }
const WeaponInfo& Tier() { return Game().weapon->weaponinfo_list.at(Game().weapon->Weapon_Type); }
// `getter` is a pointer to a member function of the weapon object, called with the current weapon
// type and reinforcement level.
auto OfWeapon(auto getter) {
  return (*Game().weapon.*getter)(Game().weapon->Weapon_Type, Game().weapon->reinforce_Level);
}
double LimitBreak(Ablity_type type) { return Game().Of<AbilityState>().Ability_한계돌파_적용(type); }
int HoldingEffect(SoldierType soldier) { return Game().Of<MercenaryState>().용병_보유지속효과(soldier); }
int Statue(int number) { return Game().Of<StatueState>().조각상_능력치(number); }
// `number` counts from 1, and only full hundreds count: 250 offerings give 2, 99 give 0.
int Offerings(int number) { return Game().relics->Offering_num.at(number - 1) / 100; }
int TeacherFloor() { return Game().challengeStage->Teacher_Floor; }
ChallengeStage::TeacherBuff Teacher() { return Game().challengeStage->Teacher_Get_Buff(); }
// Without a world the name is empty and matches none of the scenes compared below, so the rules
// for ordinary scenes apply.
std::string_view SceneName() { return engine::World::Exists() ? engine::World::Get().SceneName() : std::string_view(); }
bool HotTime() { return DataManager::instance && DataManager::instance->Is_HotTime; }

// Whole numbers are added up in 64 bits, so that no sum of slots can overflow on the way.
int64_t Wide(int value) { return value; }
template <typename T>
const T& Wide(const T& value) {
  // An `int` takes the overload above; floating-point and big values pass through in their own
  // type.
  return value;
}

template <typename T, typename Value>
T To(const Value& value) {
  // A whole number beyond the range of `int` stops at its limit, so 3,000,000,000 becomes
  // 2,147,483,647. A floating-point value just loses its fraction and must already fit.
  if constexpr (std::same_as<T, int> && std::integral<Value>) {
    return static_cast<int>(
        std::clamp<int64_t>(value, std::numeric_limits<int>::min(), std::numeric_limits<int>::max()));
  } else {
    return static_cast<T>(value);
  }
}

template <typename... Terms>
auto Add(const Terms&... terms) {
  // Adds from left to right. Ints alone give a 64-bit sum, while one floating-point or big term
  // decides the type of the result.
  return (... + Wide(terms));
}

// The value raised by one percentage after the other, calculated in the value's own type.
template <int kUnit = 100, typename T, typename... Percents>
T Raised(T value, const Percents&... percents) {
  ((value = To<T>(value + Wide(value) * percents / kUnit)), ...);
  // Each stage works on the result of the one before, and a whole type loses the fraction every
  // time: 150 raised by 10 and 10 becomes 165, then 181, where a single 20 would give 180.
  return value;
}

// The whole `scale`-ths of a percentage, of which `Width` holds no more than fit. A `float` stays one on the way.
template <std::integral Width = int64_t>
Width Parts(std::floating_point auto percent, int scale) {
  // With a scale of 100, 12.345 % becomes 1234 hundredths of a percent.
  return engine::Truncate<Width>(percent * scale);
}

// A big amount takes a percentage only in whole hundredths, or other parts, of a percent.
template <std::integral Width = int64_t>
void Raise(BigInteger& amount, std::floating_point auto percent, int scale = 100) {
  // Multiplying before dividing keeps the precision: 1000 raised by 12.5 is 1000 * 1250 / 10000 =
  // 125 more. An amount too small for a whole unit stays as it is, such as 7 raised by 10.
  amount += amount * Parts<Width>(percent, scale) / (100 * scale);
}

}  // namespace

// Defines one const method that sums its terms wide and converts only the finished sum to the
// return type.
#define STAT(type, name, ...) \
  type CalculateManager::name() const { return To<type>(Add(__VA_ARGS__)); }
// Like STAT, but the result is held between 0 and 100, as a chance in percent needs.
#define RATE(type, name, ...) \
  type CalculateManager::name() const { return std::clamp<type>(Add(__VA_ARGS__), 0, 100); }
#include "player/stats/stat_formulas.inc"

BigInteger CalculateManager::Get_Damage_Cal(bool Is_Soldier, bool Apply) const {
  double low = Get_Minimum(), high = Get_Maximum();
  if (Is_Soldier) {
    // The effects of held mercenaries widen or shift the range for soldiers only, each end by its
    // own percentage.
    low = Raised(low, HoldingEffect(SoldierType::리디));
    high = Raised(high, Add(pet_Final_SoldierMax_Damage, HoldingEffect(SoldierType::아샤)));
  }
  // Bonuses can push the minimum past the maximum; the maximum then wins and the roll has a single
  // possible value.
  low = std::min(low, high);
  // With a range of 150 to 350 and a draw of 0.5 the roll is 2.5, which counts as 2. A roll below
  // 1 is lifted to 1, so a hit never falls under Get_Damage itself.
  const double roll = (low + (high - low) * engine::Chance("hits").Range(0.0, 1.0)) / 100;
  // Only whole multiples count: 299 % is twice the damage.
  return Get_Damage(Is_Soldier, Apply) * engine::TruncateBig(std::max(roll, 1.0));
}

BigInteger CalculateManager::Get_Damage(bool Is_Soldier, bool Is_Apply) const {
  BigInteger damage = Add(stat_Damage, 종합영혼공격력_Cal(), 종합전직공격력_Cal(), smeltery_Damage, sword_Damage,
                          status_Damage, relics_1_Damage, mine_Green_stat_Damage);
  constexpr std::array<std::string_view, 4> kWithoutTeacher = {"MainScene", "GoldDungeon", "SkyIsland",
                                                               "TrainingSchool"};
  // The adventurer's own attack joins the flat sum before any percentage, so the stages below
  // raise it too. Soldiers, calls without `Is_Apply` and the listed scenes go without it.
  if (Is_Apply && !Is_Soldier && std::ranges::find(kWithoutTeacher, SceneName()) == kWithoutTeacher.end()) {
    damage += 모험가순수공격력_Cal();
  }
  Raise(damage, 종합능력치공격력_Cal());
  // The weapon is a factor, not an addition: if its multiplier comes out as 0, so does the whole
  // damage. The final percentage after it counts in tenths of a percent.
  damage *= Get_Weapon_Damage(무기공격력_Cal());
  Raise(damage, 종합최종공격력_Cal(), 10);
  return damage;
}

BigInteger CalculateManager::종합영혼공격력_Cal() const {
  // If the percentage is 50 and two later stages give 100 and 20, it grows to 100 and then 120,
  // and the attack is raised once by 120 %. With a base percentage of 0 the later stages add
  // nothing.
  BigInteger damage = 영혼공격력_Cal() + 순수영혼공격력_Cal();
  Raise<int>(damage, 현재영혼공격력_Cal());
  // The later stages raise the percentage, not the attack.
  Raise(damage, Raised(영혼공격력퍼센트_Cal(), 최종영혼공격력_Cal(), 향상된영혼공격력_Cal(), 각성된영혼공격력_Cal(),
                       초월된영혼공격력_Cal()));
  return damage;
}

BigInteger CalculateManager::종합전직공격력_Cal() const {
  // Unlike the soul attack, each stage here raises the attack itself: 1000 with 10 % twice becomes
  // 1100, then 1210. A stage at 0 does not cancel the others.
  BigInteger damage = 전직공격력_Cal();
  Raise(damage, 전직공격력퍼센트_Cal());
  Raise(damage, 최종전직공격력_Cal());
  Raise<int>(damage, 향상된전직공격력_Cal());
  return damage;
}

BigInteger CalculateManager::WeaponMultiplier(BigInteger attack) const {
  // This addition is already divided by 100 and goes in undiminished for both callers, although
  // Get_Weapon_Damage passes a hundredth of the weapon attack and 종합무기공격력_Cal the full amount.
  attack += specificity_스테이터스_1단계_순수무기공격력합 / 100;
  Raise<int>(attack, 현재무기공격력_Cal());
  Raise(attack, Raised(무기공격력퍼센트_Cal(), 향상된무기공격력_Cal(), 각성된무기공격력_Cal(), 초월된무기공격력_Cal()),
        1000);
  return attack;
}

BigInteger CalculateManager::Get_Weapon_Damage(const BigInteger& weaponDamage) const {
  return WeaponMultiplier(weaponDamage / 100);
}
BigInteger CalculateManager::종합무기공격력_Cal() const { return WeaponMultiplier(무기공격력_Cal()); }

int CalculateManager::Get_Sword_Damage_Count() const {
  return SceneName() == "TestTower" || SceneName() == "SwordsmanPath" ? 6 : sword_Damage_Count;
}

BigInteger CalculateManager::Get_Sword_Damage_Percent() const {
  if (SceneName() == "SwordsmanPath") return static_cast<int>(*Game().playerInfo->Current_Swordsmanship);
  return SceneName() == "TestTower" ? BigInteger(1) : sword_Damage_Percent;
}

BigInteger CalculateManager::Get_Fast_Sword_Damage_Percent() const {
  // The result is in hundredths: a sum of 12.5 gives 1250.
  return Parts<int>(laurasia_fastsword_Damage + specialSword_Fastsword_Damage, 100);
}

BigInteger CalculateManager::Get_Critical_Damage_Cal() const {
  BigInteger percent = 치명타피해량_Cal();
  Raise(percent, 현재치명타피해량_Cal());
  for (const double raise :
       {최종치명타피해량_Cal(), 향상된치명타피해량_Cal(), 각성된치명타피해량_Cal(), double{초월된치명타피해량_Cal()}}) {
    // A scale of 1 lets only whole percents count, so 150 raised by 10.9 gives 165. The stages
    // multiply each other.
    Raise(percent, raise, 1);
  }
  return percent;
}

BigInteger CalculateManager::치명타피해량_Cal() const {
  // The 100 is the base that stands without any bonus. The two terms that go through Truncate lose
  // their fractions separately, so 0.6 and 0.6 add nothing.
  return Add(100, stat_Critical_Dmg, sword_Critical_Dmg, mine_Blue_Critical_Damage, 종합무기치명타피해량_Cal(),
             mine_Red_Bonus_Stat, conversion_Critical_Dmg, conversion_Critical_Dmg_Lv2, relics_1_Critical_Dmg,
             offering_Critical_Dmg, armor_Helmet_Dmg, armor_Helmet_Lv2_CriticalDmg, smeltery_Critical_Dmg,
             Pet_Ability_Up_CriticalDamage_Cal(), History_Critical_Dmg_Synergy(),
             engine::Truncate<int64_t>(ability_Critlcal_Damage), middleSmeltery_Critical_Dmg,
             engine::Truncate<int64_t>(LimitBreak(Ablity_type::치명타피해량)));
}

BigInteger CalculateManager::Get_Weapon_CriticalDamage(int weaponDamage) const {
  // There is no base of 100 here, so without weapon bonuses the result stays 0.
  BigInteger percent = 순수무기치명타피해량_Cal() + weaponDamage;
  for (const double raise : {현재무기치명타피해량_Cal(), 최종무기치명타피해량_Cal(), 향상된무기치명타피해량_Cal(),
                             각성된무기치명타피해량_Cal(), 초월된무기치명타피해량_Cal()}) {
    Raise<int>(percent, raise);
  }
  return percent;
}

int CalculateManager::History_Critical_Dmg_Synergy() const {
  constexpr std::pair<int, int> kMilestones[] = {{1, 40},  {3, 40},  {5, 45},  {7, 45},
                                                 {10, 50}, {13, 50}, {16, 65}, {20, 65}};
  const int offerings = Offerings(1);
  int percent = offerings * 10;
  for (const auto& [milestone, bonus] : kMilestones) {
    // Milestones add up: 5 offerings give 50 + 40 + 40 + 45 = 175 percent. Past 20 only the 10 per
    // offering still grows.
    if (milestone <= offerings) percent += bonus;
  }
  return Raised(history_Critical_Dmg, percent, Statue(2));
}

// Of the job skills that name no share of their own, mercenaries have a quarter.
BigInteger CalculateManager::Get_Skilled_Physical_Critical_Damage_Cal(bool IsAdventurer) const {
  const int share = IsAdventurer ? 1 : 4;
  const BigInteger skilled =
      Add(200, jobSKill_Physical_1_4_Skilled_Critical_Dmg, jobSKill_Physical_1_13_Skilled_Critical_Dmg,
          jobSKill_Physical_2_3_Skilled_Critical_Dmg / share, jobSKill_Physical_2_6_Skilled_Critical_Dmg / share);
  // The final percentages are summed and raise once: 300 with 10 and 10 becomes 360, not 363.
  return Raised(skilled, Add(pet_Final_Physical_Critical_Dmg, jobSKill_Physical_1_14_Final_Skilled_Critical_Dmg,
                             IsAdventurer ? jobSKill_Physical_2_9_Final_Skilled_Critical_Dmg_모험가
                                          : jobSKill_Physical_2_9_Final_Skilled_Critical_Dmg_용병));
}

double CalculateManager::Base_Get_Magic_Damage() const {
  // Bonuses add up within a group and multiply between groups: 100 with groups of 20 and 10 gives
  // 120, then 132. In `double` no stage loses its fraction.
  return Raised(
      double{Add(pandea_Magic_Damage, jobSKill_Magic_1_1_Magic_Damage, newFinds_Magic_Damage, smeltery_Magic_Damage,
                 midleSmeltery_Magic_Damage, newSmeltery_Magic_Damage, jobSKill_Magic_2_2_Magic_Damage,
                 jobSKill_Magic_1_10_Magic_Damage, jobSKill_Magic_1_14_Magic_Damage)},
      Add(jobSKill_Magic_1_12_Final_Magic_Dmg, jobSKill_Magic_2_4_Final_Magic_Dmg),
      Add(jobSKill_Magic_1_15_Magic_Damage_Up, jobSKill_Magic_1_11_Magic_Damage_Up));
}

double CalculateManager::Base_Get_Physical_Damage(bool is_Adventurer) const {
  const int64_t skills = is_Adventurer ? Add(jobSKill_Physical_2_4_Damage, jobSKill_Physical_2_8_Damage,
                                             jobSKill_Physical_2_12_Damage_모험가)
                                       : Add(jobSKill_Physical_2_12_Damage_용병, jobSKill_Physical_2_4_Damage / 4);
  return 최종물리퍼센트계산(Add(pandea_Physical_Damage, jobSKill_Physical_1_1_Damage, newFinds_Physical_Damage,
                                smeltery_Physical_Damage, skills),
                            0, is_Adventurer);
}

double CalculateManager::최종물리퍼센트계산(double Cal, double Final_Value, bool IsAdventurer) const {
  const int64_t skills = IsAdventurer
                             ? Add(jobSKill_Physical_2_5_Final_Damage, jobSKill_Physical_2_10_Final_Damage_모험가,
                                   jobSKill_Physical_2_13_Final_Damage_모험가)
                             : Add(jobSKill_Physical_2_10_Final_Damage_용병, jobSKill_Physical_2_5_Final_Damage / 4,
                                   jobSKill_Physical_2_13_Final_Damage_용병);
  const double percent = Add(jobSKill_Physical_1_5_Final_Damage, midleSmeltery_Final_Physical_Damage, Final_Value,
                             jobSKill_Physical_1_10_Final_Damage, skills);
  // The percentage is raised before it is used: 100 with a percentage of 50, itself raised by 20,
  // becomes 160, and a further improvement of 10 makes it 176.
  return Raised(Cal, Raised(percent, ability_PhysicalDamage_Up + LimitBreak(Ablity_type::향상된최종물리데미지)),
                Add(jobSKill_Physical_1_8_Improved_Damage_UP, jobSKill_Physical_1_11_Improved_Damage_UP));
}

// Physical and magic values lend each other a part of themselves, which adds at most half.
double CalculateManager::Get_Physical_Damage(bool is_Adventurer) const {
  // Both sides lend from their base values. Calling Get_Magic_Damage here would never end, since
  // each method would wait for the other. A physical 4000 with a magic 2 gains min(3000, 2000) and
  // becomes 6000.
  const double physical = Base_Get_Physical_Damage(is_Adventurer);
  return physical + std::min(Base_Get_Magic_Damage() * 1500, physical * 0.5);
}
double CalculateManager::Get_Magic_Damage(bool is_Adventurer) const {
  const double magic = Base_Get_Magic_Damage();
  return magic + std::min(Base_Get_Physical_Damage(is_Adventurer) * 0.03, magic * 0.5);
}
float CalculateManager::Get_Armor_Down() const {
  const float armor = Base_Get_Armor_Down();
  // The cap is half of the receiver's own value, so an armour reduction of 0 stays 0 whatever the
  // magic side lends.
  return armor + std::min(Base_Get_MagicArmor_Down() * 2.5f, armor * 0.5f);
}
float CalculateManager::Get_MagicArmor_Down() const {
  const float armor = Base_Get_MagicArmor_Down();
  return armor + std::min(Base_Get_Armor_Down() * 2.5f, armor * 0.5f);
}

int CalculateManager::Base_Get_Skilled_Physical_Bonus_Damage_Cal(bool isAdventurer) const {
  // Get_Magic_BonusAttack_Damage subtracts this base of 200 again, so the two numbers must change
  // together.
  return To<int>(
      Add(200, specificity_보너스어택_7단계_숙련된보너스어택데미지, specificity_보너스어택_8단계_숙련된보너스어택데미지,
          specificity_보너스어택_9단계_숙련된보너스어택데미지, jobSKill_Physical_2_2_Skilled_BonusAttack_Critical_Dmg,
          jobSKill_Physical_2_7_Skilled_BonusAttack_Dmg,
          isAdventurer ? jobSKill_Physical_2_11_Skilled_BonusAttack_Dmg_모험가
                       : jobSKill_Physical_2_11_Skilled_BonusAttack_Dmg_용병));
}

BigInteger CalculateManager::Get_Skilled_Physical_Bonus_Damage_Cal(bool isAdventurer) const {
  const BigInteger skilled = Base_Get_Skilled_Physical_Bonus_Damage_Cal(isAdventurer);
  return skilled + std::min<BigInteger>(engine::TruncateBig(Base_Get_Magic_BonusAttack_Damage() * 0.1), skilled / 2);
}

double CalculateManager::Base_Get_Magic_BonusAttack_Damage() const {
  return Raised<10000>(마법보너스데미지_Cal(), Parts<int>(최종마법보너스데미지_Cal(), 100));
}

double CalculateManager::Get_Magic_BonusAttack_Damage(bool isAdventurer) const {
  const double damage = Base_Get_Magic_BonusAttack_Damage();
  const double skills = Base_Get_Skilled_Physical_Bonus_Damage_Cal(isAdventurer) - 200;
  // The 3000 is the subtracted 200 times 15: a skilled value of 260 lends at most 60 * 15 + 3000 =
  // 3900, limited to half of `damage`.
  return damage + std::min(damage * 0.5, skills * 15 + 3000);
}

BigInteger CalculateManager::Get_HP() const {
  constexpr int kLeast = 10;
  BigInteger health = HP_Cal() + 순수HP_Cal();
  Raise(health, 종합능력치HP_Cal());
  // Weapon_HP_Cal is a share of the whole, not an increase: 150 makes 1000 health 1500, and 100
  // changes nothing.
  health = std::max<BigInteger>(health, kLeast) * Parts(Weapon_HP_Cal(), 100) / 10000;
  Raise(health, 종합최종HP_Cal());
  // The least value is needed a second time, because a weapon share under 100 can bring 10 down
  // again, for example to 5 at 50 %.
  return std::max<BigInteger>(health, kLeast);
}

int CalculateManager::종합보스공격력_Cal(bool is_Adventurer) const {
  const int percent = Raised(보스공격력_Cal(), is_Adventurer ? 모험가보스공격력_Cal() : 0);
  return Raised<10000>(percent, Parts<int>(specificSword_최종보스공격력증가, 100));
}

BigInteger CalculateManager::Get_Gold(const BigInteger& Gold, bool Is_ExCutor) const {
  // Get_Gold_Cal is the full percentage, so 100 pays exactly `Gold`. Hot time comes last and adds
  // half of everything gathered up to then.
  BigInteger gold = Gold * Parts(Get_Gold_Cal(), 100) / 10000;
  if (Is_ExCutor) Raise<int>(gold, executor_Lv3_Gold + relics_6_Executor_Gold);
  gold = Raised(gold, smeltery_Stage_Gold);
  return HotTime() ? gold + gold / 2 : gold;
}

BigInteger CalculateManager::Get_Platinum(const BigInteger& Gold, bool Is_ExCutor) const {
  // Dividing by 1,000,000 instead of 10,000 makes platinum a hundredth of the gold: 10,000 at 100
  // % gives 100.
  BigInteger platinum = Gold * engine::TruncateBig(Get_Gold_Cal() * 100) / 1'000'000 * (smeltery_Stage_Gold / 100 + 1);
  if (Is_ExCutor) {  // its gold counts for a fifth
    const double percent = (executor_Lv3_Gold + relics_6_Executor_Gold) * 100;
    // An executor sum of 50 becomes a factor of 110 hundredths. The fraction is cut, so 54 gives
    // the same.
    platinum = platinum * engine::TruncateBig((percent / 10000 * 20 / 100 + 1) * 100) / 100;
  }
  return HotTime() ? platinum + platinum / 2 : platinum;
}

uint64_t CalculateManager::Get_Exp(uint64_t exp, bool Is_TrainingCenter, bool Is_ExCutor) const {
  // Kept a hundredfold so that both shares come from one product: 100 experience at 150 % gives
  // 150, and hot time adds 75.
  const auto hundredfold = engine::Truncate<uint64_t>(Get_Exp_Cal() * static_cast<double>(exp));
  uint64_t gained = hundredfold / 100;
  if (HotTime() && !Is_TrainingCenter) gained += hundredfold / 200;
  if (Is_ExCutor) {
    const float percent = Add(specificity_익시큐터_4단계_최종경험치증가, specificity_익시큐터_5단계_최종경험치증가,
                              specificity_익시큐터_6단계_최종경험치증가);
    // The product is formed as a big number, where it cannot overflow, and then limited to 64
    // bits.
    gained = engine::ClampTo<uint64_t>(Raised<10000>(BigInteger(gained), Parts<uint64_t>(percent, 100)));
  }
  // The package doubles the gain, which stops at the largest value instead of wrapping round.
  return Game().store->ExpBoost_Package ? engine::AddClamped(gained, gained) : gained;
}
