#include "growth/passives/passive_nodes.h"

#include "player/player_info.h"
#include "shell/game_manager.h"
#include "shell/public_library.h"

namespace {

constexpr int kBranch = PassiveNode::kBranch;
constexpr PassiveNode kNodes[]{
    // name, what it raises, position, tier, levels, and what opens a branch
    {"passive_damage", "공격력", 3, 1, 3'000},
    {"passive_criticaldmg", "치명타피해량", 4, 1, 13'000},
    {"passive_exp", "경험치획득량", 1, kBranch, 100},
    {"passive_gold", "골드획득량", 2, kBranch, 100},
    {"passive_upgrade_exp", "상급경험치획득량", 5, kBranch, 200, "passive_exp", 100},
    {"passive_upgrade_gold", "상급골드획득량", 6, kBranch, 200, "passive_gold", 100},
    {"passive_spinel", "스피넬획득확률", 7, kBranch, 200, "passive_damage", 500},
    {"passive_statDamage", "능력치공격력", 8, 2, 20'000},
    {"passive_finalDamage", "최종공격력", 9, 2, 15'000},
    {"passive_finalCriticalDamage", "최종치명타피해량", 10, 2, 15'000},
    {"passive_statHP", "능력치HP", 11, 2, 10'000},
    {"passive_finalHP", "최종HP", 12, 2, 10'000},
    {"passive_statDamage_Up", "향상된능력치공격력", 13, 3, 30'000},
    {"passive_FinalDamage_Up", "향상된최종공격력", 14, 3, 20'000},
    {"passive_FinalCriticalDamage_Up", "향상된최종치명타피해량", 15, 3, 20'000},
    {"passive_FinalHP_Up", "향상된최종HP", 16, 3, 13'000},
    {"passive_awakened_statDamage", "각성된능력치공격력", 17, 4, 25'000},
    {"passive_current_CriticalDamage", "현재치명타피해량", 18, 4, 20'000},
    {"passive_CommonDamage", "최소최대데미지", 19, 4, 20'000},
    {"passive_StatHPUp", "향상된능력치HP", 20, 4, 15'000},
    {"passive4_AwakenedWaeponDamage", "각성된무기공격력", 21, 5, 65'000},
    {"passive4_AwakenedFinalCriticalDmg", "각성된치명타피해량", 22, 5, 60'000},
    {"passive4_FinalCommonDamage", "최종최소최대데미지", 23, 5, 60'000},
    {"passive4_FinalHpUp", "각성된최종HP", 24, 5, 45'000},
};

}  // namespace

std::span<const PassiveNode> PassiveNode::All() { return kNodes; }

const PassiveNode& PassiveNode::Of(std::string_view name) {
  const PassiveNode* node = std::ranges::find(kNodes, name, &PassiveNode::name);
  if (node == std::end(kNodes)) throw std::out_of_range("no such passive");
  return *node;
}

engine::Property<int>& PassiveNode::Level() const { return Game().Of<PlayerInfo>().Passive(position); }

bool PassiveNode::IsOpen() const {
  if (opened_by) return Of(opened_by).Level() >= opened_at;
  return tier <= 1 || std::ranges::all_of(
                          kNodes, [this](const PassiveNode& node) { return node.tier != tier - 1 || node.IsFull(); });
}

std::string PassiveNode::ValueText(int level) const {
  if (&Level() == &Game().Of<PlayerInfo>().Passive_Damage_Level) {
    return "+ " + Publiclibrary::Change_Unit(PlayerPassives::passive_DamageCal(level));
  }
  // The slot's single precision would show: 16,110 levels give 64.44, not 64.43999.
  const double each = std::round(double{PlayerPassives::PassiveValue(position, 1)} * 1e4) / 1e4;
  return engine::Format("+ {0:0.####}%", each * level);
}

int PassiveNode::ClickEvent(int amount) const {
  engine::Property<int>& points = Game().Of<PlayerInfo>().Passive_Current_point;
  const int spent = std::min({amount, *points, maxCount - Level()});
  if (spent <= 0 || !IsOpen()) return 0;
  Level() += spent;
  points -= spent;
  return spent;
}
