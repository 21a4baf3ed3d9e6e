#include "guild/battle/battle_rules.h"

#include "engine/base/random.h"
#include "shell/texts_of.h"

using namespace engine;

namespace {

using Trait = SynergyData::Trait;
using enum AttackType;
using enum Property_Type;
using enum 아르카나::카드등급;

std::vector<Trait> Times(size_t count, Trait trait) { return std::vector(count, trait); }

// Of each rule's rows the first that a group meets counts.
const SynergyData kSynergies[]{{Times(5, Physics), SynergyType::PhysicalAttack, 100},
                               {Times(5, Magic), SynergyType::MagicAttack, 100},
                               {Times(4, Physics), SynergyType::PhysicalAttack, 80},
                               {Times(4, Magic), SynergyType::MagicAttack, 80},
                               {{Physics, Physics, Magic, Magic}, SynergyType::Attack, 120},
                               {Times(4, 불), SynergyType::BonusAttack, 20},
                               {Times(4, 물), SynergyType::Hp, 25},
                               {Times(4, 대지), SynergyType::DamageReduction, 15},
                               {Times(4, 바람), SynergyType::AttackSpeed, 20},
                               {{불, 물, 대지, 바람}, SynergyType::FinalAttack, 30},
                               {Times(4, 레어), SynergyType::Attack, 60},
                               {Times(4, 에픽), SynergyType::Attack, 80},
                               {Times(4, 레전드), SynergyType::Attack, 100},
                               {Times(4, 에이전트), SynergyType::Attack, 120}};

const SynergyData* SynergyOf(std::span<const GuildMemberData> group, size_t rule) {
  std::vector<Trait> held;
  for (const GuildMemberData& member : group) held.push_back(TraitsOf(member)[rule]);
  const auto found = std::ranges::find_if(kSynergies, [&](const SynergyData& row) {
    return std::ranges::all_of(row.icons, [&](const Trait& icon) {
      return std::ranges::count(held, icon) >= std::ranges::count(row.icons, icon);
    });
  });
  return found == std::end(kSynergies) ? nullptr : found;
}

int64_t Raised(int64_t base, int percent) { return base * (100 + percent) / 100; }

}  // namespace

std::span<const SynergyData> SynergyData::All() { return kSynergies; }

std::string SynergyData::GetSynergyDescription() const { return TextsOf{"길드대전편성"}(EnumName(type), SynergyValue); }

std::array<Trait, SynergyData::kRules> TraitsOf(const GuildMemberData& member) {
  return {member.AttackType, member.PropertyType, member.ArcanaGrade};
}

std::vector<const SynergyData*> GetSynergyDatas(std::span<const GuildMemberData> side) {
  std::vector<const SynergyData*> synergies;
  for (size_t first = 0; first < side.size(); first += SynergyData::kGroup) {
    const auto group = side.subspan(first, std::min(SynergyData::kGroup, side.size() - first));
    for (size_t rule = 0; rule < SynergyData::kRules; ++rule) synergies.push_back(SynergyOf(group, rule));
  }
  return synergies;
}

BaseStatDatas::BaseStatDatas(const GuildMemberData& member, std::span<const SynergyData* const> synergies) {
  const auto sum = [&](SynergyType type) {
    int percent = 0;
    for (const SynergyData* synergy : synergies)
      percent += synergy && synergy->type == type ? synergy->SynergyValue : 0;
    return percent;
  };
  const int of_his_kind = sum(member.AttackType == Physics ? SynergyType::PhysicalAttack : SynergyType::MagicAttack);
  Hp = MaxHp = std::max<int64_t>(Raised(member.Level, sum(SynergyType::Hp)), 1);
  Attack =
      Raised(Raised(member.GetBattlePower(), sum(SynergyType::Attack) + of_his_kind), sum(SynergyType::FinalAttack));
  AttackSpeed = 1 + static_cast<float>(sum(SynergyType::AttackSpeed)) / 100;
  BonusAttack = sum(SynergyType::BonusAttack);
  DamageReduction = sum(SynergyType::DamageReduction);
}

int64_t BaseStatDatas::GetDamage(int64_t damage) {
  constexpr int minDamagePer = 10, maxDamagePer = 90;  // of his full health
  damage -= damage * DamageReduction / 100;
  damage = std::max<int64_t>(std::clamp(damage, MaxHp * minDamagePer / 100, MaxHp * maxDamagePer / 100), 1);
  Hp = std::max<int64_t>(Hp - damage, 0);
  return damage;
}

bool BaseStatDatas::RollBonusAttack() const { return Chance("guild battle").Range(0, 100) < BonusAttack; }
