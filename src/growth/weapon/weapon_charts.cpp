#include "growth/weapon/weapon.h"
#include "server/charts/chart.h"
#include "server/charts/curves.h"

namespace {

using namespace curves;

constexpr size_t kNamedTiers = 206;  // the awakening's notices name tiers up to 205

// Ten tiers of the weapon are one sword, in ten states.
constexpr BothTexts kStates[] = {
    {"낡은 ", "Worn "},      {"손질한 ", "Polished "}, {"단단한 ", "Sturdy "},    {"날카로운 ", "Keen "},
    {"정교한 ", "Fine "},    {"빛나는 ", "Gleaming "}, {"축복받은 ", "Blessed "}, {"룬을 새긴 ", "Runed "},
    {"용맹한 ", "Valiant "}, {"완벽한 ", "Perfect "},
};
constexpr BothTexts kSwords[] = {
    {"연습용 검", "Training Sword"},
    {"소검", "Short Sword"},
    {"철검", "Iron Sword"},
    {"강철검", "Steel Sword"},
    {"병사의 검", "Soldier's Sword"},
    {"장검", "Longsword"},
    {"대검", "Greatsword"},
    {"기사의 검", "Knight's Sword"},
    {"은검", "Silver Sword"},
    {"푸른 강철검", "Blue Steel Sword"},
    {"늑대이빨 검", "Wolf Fang Sword"},
    {"가시장미 검", "Thorn Rose Sword"},
    {"파도의 검", "Wave Sword"},
    {"불꽃의 검", "Flame Sword"},
    {"바람의 검", "Wind Sword"},
    {"대지의 검", "Earth Sword"},
    {"서리의 검", "Frost Sword"},
    {"번개의 검", "Lightning Sword"},
    {"흑요석 검", "Obsidian Sword"},
    {"수정검", "Crystal Sword"},
    {"달빛의 검", "Moonlight Sword"},
    {"새벽의 검", "Daybreak Sword"},
    {"그림자 검", "Shadow Sword"},
    {"왕실의 검", "Royal Sword"},
    {"수호자의 검", "Guardian's Sword"},
    {"그리핀의 검", "Griffin Sword"},
    {"불사조의 검", "Phoenix Sword"},
    {"해룡의 검", "Sea Dragon Sword"},
    {"화룡의 검", "Fire Dragon Sword"},
    {"고룡의 검", "Elder Dragon Sword"},
    {"유성의 검", "Meteor Sword"},
    {"은하의 검", "Galaxy Sword"},
    {"월식의 검", "Eclipse Sword"},
    {"폭풍군주의 검", "Storm Lord's Sword"},
    {"빙하군주의 검", "Glacier Lord's Sword"},
    {"태양왕의 검", "Sun King's Sword"},
    {"심연의 검", "Abyss Sword"},
    {"정령왕의 검", "Spirit King's Sword"},
    {"천사의 검", "Angel's Sword"},
    {"천상의 검", "Heaven's Sword"},
    {"시간의 검", "Sword of Time"},
    {"창세의 검", "Sword of Genesis"},
    {"영원의 검", "Sword of Eternity"},
    {"여명의 성검", "Dawn's Holy Sword"},
    {"황혼의 성검", "Dusk's Holy Sword"},
    {"북극성의 검", "North Star Sword"},
    {"혜성의 검", "Comet Sword"},
    {"성운의 검", "Nebula Sword"},
    {"오로라의 검", "Aurora Sword"},
    {"세계수의 검", "World Tree Sword"},
    {"거신의 검", "Titan's Sword"},
    {"꿈의 검", "Dream Sword"},
    {"운명의 검", "Sword of Fate"},
    {"공허의 검", "Void Sword"},
    {"혼돈의 검", "Chaos Sword"},
    {"조화의 검", "Sword of Harmony"},
    {"무한의 검", "Sword of Infinity"},
    {"길의 검", "Sword of the Way"},
};

std::vector<WeaponInfo> MakeWeapons() {
  constexpr int kFirstOfPlatinum = 216;
  // For which stage a tier is made. Tier 55 comes a little early, so that the awakening opens in the second week.
  constexpr Point kStageOfTier[] = {
      {0, 1}, {25, 501}, {50, 1130}, {55, 1185}, {70, 1460}, {kFirstOfPlatinum, 4321}, {579, 10'129}};
  // So many powers less gold or platinum, or a hero who stands before a wall could not pay for the tiers that lead him
  // on. From the four hundredth tiers on the stats cost no platinum any more, so the weapon takes more of it.
  constexpr Point kLessGold[] = {
      {0, 0},   {90, 0},  {110, 2}, {140, 3.5}, {190, 5}, {kFirstOfPlatinum - 1, 5}, {kFirstOfPlatinum, 3},
      {260, 2}, {380, 2}, {420, 0}, {579, 0.6}};
  // What a tier multiplies the attack by. Only the first sword's are great, which a new player holds in his first hour:
  // the weapon is one of many systems, and no more than a sixth of a hero's strength.
  constexpr int kFirstSword = 10;
  constexpr double kFirstGrowth = 1.76, kGrowth = 1.33, kLateGrowth = 1.07;
  std::vector<WeaponInfo> rows(std::size(kSwords) * std::size(kStates));
  double attack = 3;  // its power
  int critical_damage = 50;
  for (int tier = 0; tier < static_cast<int>(rows.size()); ++tier) {
    const BothTexts &state = kStates[tier % std::size(kStates)], &sword = kSwords[tier / std::size(kStates)];
    const int stage = static_cast<int>(std::lround(OnLines(kStageOfTier, tier)));
    const bool platinum = tier >= kFirstOfPlatinum;
    const double growth = platinum ? kLateGrowth : tier < kFirstSword ? kFirstGrowth : kGrowth;
    // By the seventieth tiers it is great enough for the enhancement's own not to come as a leap.
    const int critical_increment = 1 + std::min(tier, 75) / 3;
    rows[tier] = {
        .weapon_name_ko = std::string(state.ko).append(sword.ko),
        .weapon_name_en = std::string(state.en).append(sword.en),
        .gold_type = platinum,
        .pay_gold = FromPower((platinum ? GoldPower(stage) + std::log10(3 * Minutes(stage))
                                        : GoldPower(std::min(stage, kPlatinumStage - 1)) +
                                              std::log10(std::max(1.0, 2 * Minutes(stage)))) -
                              OnLines(kLessGold, tier)),
        .pay_spinel = 20 + stage,
        .pay_coverstone = PromotionPrice(tier),
        .attack = FromPower(attack),
        .attack_increment = FromPower(attack + std::log10((0.96 * growth - 1) / 50)),
        .critical = static_cast<float>(0.02 * tier),
        .criticaldmg = critical_damage,
        .criticaldmg_increment = critical_increment,
        .hp = 100 + Weapon::kTopLevel * tier,
        .hp_increment = 1,
        .maggic_bonusattack = static_cast<float>(0.05 * tier),
        .powderrate = static_cast<float>(1 + tier / 7.0),  // debris is what the later relics wait for
        .gold = tier,
        .exp = tier,
    };
    attack += std::log10(growth);
    critical_damage += Weapon::kTopLevel * critical_increment;
  }
  return rows;
}

const ChartOf<WeaponInfo> kWeaponChart(
    "무기_v12", MakeWeapons, [](auto rows) { Game().Of<Weapon>().weaponinfo_list = std::move(rows); },
    [](auto& chart) {
      chart.Column("weapon_name_ko", &WeaponInfo::weapon_name_ko)
          .Column("weapon_name_en", &WeaponInfo::weapon_name_en)
          .Column("rewardtype", &WeaponInfo::gold_type)
          .Column("pay_gold", &WeaponInfo::pay_gold)
          .Column("pay_spinel", &WeaponInfo::pay_spinel)
          .Column("pay_coverstone", &WeaponInfo::pay_coverstone)
          .Column("attack", &WeaponInfo::attack)
          .Column("attack_increment", &WeaponInfo::attack_increment)
          .Column("critical", &WeaponInfo::critical)
          .Column("criticaldmg", &WeaponInfo::criticaldmg)
          .Column("criticaldmg_increment", &WeaponInfo::criticaldmg_increment)
          .Column("hp", &WeaponInfo::hp)
          .Column("hp_increment", &WeaponInfo::hp_increment)
          .Column("maggic_bonusattack", &WeaponInfo::maggic_bonusattack)
          .Column("powderrate", &WeaponInfo::powderrate)
          .Column("gold", &WeaponInfo::gold)
          .Column("exp", &WeaponInfo::exp)
          .Needs(kNamedTiers);
    });

}  // namespace
