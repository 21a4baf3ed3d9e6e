#include "growth/jobs/job_skills.h"

#include "backend/json_text.h"
#include "goods/paid_action.h"
#include "growth/jobs/job_skill_state.h"
#include "player/player_info.h"
#include "player/stats/stat_slot.h"
#include "shell/game_manager.h"
#include "shell/hooks.h"
#include "shell/parts/part_texts.h"

namespace {

using C = CalculateManager;
using enum JobSkillNode::Mercenary;

constexpr const char *kPercent = "{0}%", *kBonus = "+{0}%", *kPoints = "{0}";

// Values that rise evenly for some levels, and then at another pace.
struct Stretch {
  int levels, each;
};
std::vector<int> Rising(std::initializer_list<Stretch> stretches) {
  std::vector<int> values;
  int value = 0;
  for (const auto& [levels, each] : stretches) {
    for (int i = 0; i < levels; ++i) values.push_back(value += each);
  }
  return values;
}

// clang-format off
const JobSkillNode kNodes[2 * kBranchNodes]{
    // name, effect, form, slot, values; then what a mercenary gets
    {"Physical_Skill_1", "물리데미지", kPercent, &C::jobSKill_Physical_1_1_Damage,
     {800, 2000}},
    {"Physical_Skill_2", "방어력감소", kPoints, &C::jobSKill_Physical_1_2_ArmorDown,
     {70, 120, 200}},
    {"Physical_Skill_3", "숙련치명확률", kPercent, &C::jobSKill_Physical_1_3_Skilled_Critical_Rate,
     {10, 20, 35, 50, 70, 100}},
    {"Physical_Skill_4", "숙련치명피해", kBonus, &C::jobSKill_Physical_1_4_Skilled_Critical_Dmg,
     {700, 2000, 4000, 7000}},
    {"Physical_Skill_5", "최종물리데미지", kBonus, &C::jobSKill_Physical_1_5_Final_Damage,
     {300, 800, 1500, 2400, 3600, 5100, 6900, 9000, 11400, 14100}},
    {"Physical_Skill_6", "방어력비율감소", kBonus, &C::jobSKill_Physical_1_6_ArmorPercent_Down,
     {15, 30, 45, 65}},
    {"Physical_Skill_7", "각성치명확률", kBonus, &C::jobSKill_Physical_Awakened_Critical_Rate,
     Rising({{10, 10}})},
    {"Physical_Skill_8", "물리데미지증가", kBonus, &C::jobSKill_Physical_1_8_Improved_Damage_UP,
     {12, 36, 72, 120, 180, 255, 345, 450, 570, 710}},
    {"Physical_Skill_9", "각성치명피해", kBonus, &C::jobSKill_Physical_Awakened_Critical_Dmg,
     {70, 140, 235, 330, 460, 590, 760, 930, 1130, 1350}},
    {"Physical_Skill_10", "최종물리데미지", kBonus, &C::jobSKill_Physical_1_10_Final_Damage,
     {1500, 3750, 6750, 10500, 15000, 20500, 27000, 34500, 43000, 53000}},
    {"Physical_Skill_11", "물리데미지증가", kBonus, &C::jobSKill_Physical_1_11_Improved_Damage_UP,
     {25, 75, 150, 250, 375, 530, 715, 930, 1175, 1450}},
    {"Physical_Skill_12", "각성치명피해", kBonus, &C::jobSKill_Physical_1_12_Awakened_Critical_Dmg,
     {120, 300, 540, 840, 1200, 1660, 2220, 2880, 3640, 4500}},
    {"Physical_Skill_13", "숙련치명피해", kBonus, &C::jobSKill_Physical_1_13_Skilled_Critical_Dmg,
     {40000, 85000, 140000, 210000, 300000, 410000, 540000, 690000, 860000, 1060000}},
    {"Physical_Skill_14", "최종숙련치명피해", kBonus, &C::jobSKill_Physical_1_14_Final_Skilled_Critical_Dmg,
     {100, 200, 325, 450, 600, 750, 925, 1100, 1300, 1500, 1730, 1960, 2220, 2480,
      2770, 3060, 3380, 3700, 4050, 4400}},
    {"Physical_Skill_15", "각성치명피해", kBonus, &C::jobSKill_Physical_1_15_Awakened_Critical_Dmg,
     Rising({{10, 3500}, {10, 4500}, {10, 5500}})},
    {"Physical_Skill_Two_1", "숙련보너스확률", kBonus, &C::jobSKill_Physical_2_1_Skilled_BonusAttack_Critical_Rate,
     {10, 20, 35, 50, 75, 100}},
    {"Physical_Skill_Two_2", "숙련보너스피해", kBonus, &C::jobSKill_Physical_2_2_Skilled_BonusAttack_Critical_Dmg,
     {150, 300, 500, 700, 950, 1200}},
    {"Physical_Skill_Two_3", "숙련치명피해", kBonus, &C::jobSKill_Physical_2_3_Skilled_Critical_Dmg,
     {800, 2300, 4600, 7800, 12000, 18000, 26000, 36500, 49500, 66000}, Quarter},
    {"Physical_Skill_Two_4", "물리데미지", kBonus, &C::jobSKill_Physical_2_4_Damage,
     {1000, 2500, 4500, 7000}, Quarter},
    {"Physical_Skill_Two_5", "최종물리데미지", kBonus, &C::jobSKill_Physical_2_5_Final_Damage,
     {800, 2000, 3600, 5600, 8100, 11600, 16200, 22500}, Quarter},
    {"Physical_Skill_Two_6", "숙련치명피해", kBonus, &C::jobSKill_Physical_2_6_Skilled_Critical_Dmg,
     {6000, 15000, 29000, 50000, 80000, 120000, 170000, 230000, 300000, 380000}, Quarter},
    {"Physical_Skill_Two_7", "숙련보너스피해", kBonus, &C::jobSKill_Physical_2_7_Skilled_BonusAttack_Dmg,
     {300, 600, 1050, 1500, 2100, 2700, 3500, 4300, 5300, 6500}},
    {"Physical_Skill_Two_8", "모험가물리데미지", kBonus, &C::jobSKill_Physical_2_8_Damage,
     {2000, 4000, 7000, 10000, 14000, 18000, 23000, 28000, 34000, 40000}},
    {"Physical_Skill_Two_9", "최종숙련치명피해", kBonus, &C::jobSKill_Physical_2_9_Final_Skilled_Critical_Dmg_모험가,
     {25, 50, 80, 110, 150, 190, 245, 300, 375, 450},
     Unshown, &C::jobSKill_Physical_2_9_Final_Skilled_Critical_Dmg_용병,
     {30, 60, 105, 150, 210, 280, 360, 455, 585, 750}},
    {"Physical_Skill_Two_10", "최종물리데미지", kBonus, &C::jobSKill_Physical_2_10_Final_Damage_모험가,
     {1500, 3750, 6750, 10500, 15000, 20500, 27000, 34500, 43000, 53000},
     Own, &C::jobSKill_Physical_2_10_Final_Damage_용병,
     {1800, 4200, 7400, 11400, 16400, 22400, 29600, 38000, 48000, 60000}},
    {"Physical_Skill_Two_11", "숙련보너스피해", kBonus, &C::jobSKill_Physical_2_11_Skilled_BonusAttack_Dmg_모험가,
     {400, 800, 1300, 1800, 2450, 3100, 3950, 4800, 5900, 7000},
     Own, &C::jobSKill_Physical_2_11_Skilled_BonusAttack_Dmg_용병},
    {"Physical_Skill_Two_12", "물리데미지", kBonus, &C::jobSKill_Physical_2_12_Damage_모험가,
     {2500, 5000, 8000, 11000, 14500, 18000, 22000, 26000, 30500, 35000, 41000, 47000, 54500, 62000,
      71000, 80000, 90500, 101000, 113000, 125000},
     Own, &C::jobSKill_Physical_2_12_Damage_용병},
    {"Physical_Skill_Two_13", "최종물리데미지", kBonus, &C::jobSKill_Physical_2_13_Final_Damage_모험가,
     Rising({{9, 27000}, {10, 33000}, {11, 39000}}),
     Own, &C::jobSKill_Physical_2_13_Final_Damage_용병},
    {"Magic_Skill_1", "마법데미지", kPercent, &C::jobSKill_Magic_1_1_Magic_Damage,
     {50, 150}},
    {"Magic_Skill_2", "마법방어력감소", kPoints, &C::jobSKill_Magic_1_2_MagicArmorDown,
     {10, 20, 40}},
    {"Magic_Skill_3", "마법치명확률", kPercent, &C::jobSKill_Magic_1_3_Magic_Critical_Rate,
     {10, 20, 35, 50, 70, 100}},
    {"Magic_Skill_4", "마법치명피해", kBonus, &C::jobSKill_Magic_1_4_Magic_Critical_Dmg,
     {55, 120, 240, 360, 500, 650, 900, 1200}},
    {"Magic_Skill_5", "더블어택", kPercent, &C::jobSKill_Magic_1_5_Magic_doubleAttack_Dmg,
     {20, 40, 70, 100, 140, 200}},
    {"Magic_Skill_6", "트리플어택", kPercent, &C::jobSKill_Magic_1_6_Magic_tripleAttack_Dmg,
     {25, 50, 80, 110, 145, 180}},
    {"Magic_Skill_7", "숙련마법치명확률", kBonus, &C::jobSKill_Magic_1_7_Skilled_Magic_Critical_Rate,
     Rising({{10, 10}})},
    {"Magic_Skill_8", "마법치명피해", kBonus, &C::jobSKill_Magic_1_8_Magic_Critical_Dmg,
     {80, 160, 300, 440, 640, 840, 1100, 1360, 1700, 2050}},
    {"Magic_Skill_9", "숙련마법치명피해", kBonus, &C::jobSKill_Magic_1_9_Magic_Skilled_Critical_Dmg,
     {20, 40, 60, 80, 100, 135, 170, 205, 240, 275}},
    {"Magic_Skill_10", "마법데미지", kPercent, &C::jobSKill_Magic_1_10_Magic_Damage,
     {150, 300, 480, 660, 870, 1080, 1320, 1560, 1845, 2175}},
    {"Magic_Skill_11", "마법데미지증가", kPercent, &C::jobSKill_Magic_1_11_Magic_Damage_Up,
     {10, 20, 30, 40, 50, 65, 80, 95, 110, 130}},
    {"Magic_Skill_12", "최종마법데미지", kBonus, &C::jobSKill_Magic_1_12_Final_Magic_Dmg,
     {8, 16, 28, 40, 56, 72, 92, 112, 136, 160}},
    {"Magic_Skill_13", "숙련마법치명피해", kBonus, &C::jobSKill_Magic_1_13_Skilled_Magic_Critical_Dmg,
     {30, 60, 90, 120, 150, 200, 250, 300, 350, 400}},
    {"Magic_Skill_14", "마법데미지", kBonus, &C::jobSKill_Magic_1_14_Magic_Damage,
     {225, 450, 750, 1050, 1425, 1800, 2250, 2700, 3225, 3750, 4425, 5100, 5925, 6750,
      7725, 8700, 9825, 10950, 12225, 13500}},
    {"Magic_Skill_15", "마법데미지증가", kBonus, &C::jobSKill_Magic_1_15_Magic_Damage_Up,
     Rising({{9, 46}, {10, 66}, {11, 86}})},
    {"Magic_Skill_Two_1", "강한일격", kBonus, &C::jobSKill_Magic_2_1_Magic_Stronger_Damage,
     {75, 150, 250, 350, 475, 600}},
    {"Magic_Skill_Two_2", "마법데미지", kBonus, &C::jobSKill_Magic_2_2_Magic_Damage,
     {55, 110, 220, 340, 500, 700}},
    {"Magic_Skill_Two_3", "강한더블어택", kBonus, &C::jobSKill_Magic_2_3_Magic_Double_Stronger_Damage,
     {75, 150, 250, 350, 475, 600}},
    {"Magic_Skill_Two_4", "최종마법데미지", kBonus, &C::jobSKill_Magic_2_4_Final_Magic_Dmg,
     {9, 18, 30, 42, 56, 70}},
    {"Magic_Skill_Two_5", "강한트리플어택", kBonus, &C::jobSKill_Magic_2_5_Magic_Triple_Stronger_Damage,
     {50, 100, 165, 230, 315, 400, 500, 600}},
    {"Magic_Skill_Two_6", "더블어택", kPercent, &C::jobSKill_Magic_2_6_Magic_Double_Attack_DamageUp,
     {20, 40, 60, 85, 110, 135, 165, 195, 225, 275}},
    {"Magic_Skill_Two_7", "강한일격확률", kBonus, &C::jobSKill_Magic_2_7_Magic_Single_StrongAttack_Rate,
     Rising({{10, 8}})},
    {"Magic_Skill_Two_8", "강한더블확률", kBonus, &C::jobSKill_Magic_2_8_Magic_Double_StrongAttack_Rate,
     Rising({{10, 8}})},
    {"Magic_Skill_Two_9", "강한트리플확률", kBonus, &C::jobSKill_Magic_2_9_Magic_Double_StrongAttack_Rate,
     Rising({{10, 8}})},
    {"Magic_Skill_Two_10", "마법치명피해", kBonus, &C::jobSKill_Magic_2_10_Magic_Critical_Dmg,
     {100, 200, 340, 480, 660, 840, 1060, 1280, 1540, 1800}},
    {"Magic_Skill_Two_11", "강한일격", kBonus, &C::jobSKill_Magic_2_11_Magic_Stronger_Damage,
     {70, 140, 225, 310, 410, 510, 630, 750, 890, 1050}},
    {"Magic_Skill_Two_12", "강한더블어택", kBonus, &C::jobSKill_Magic_2_12_Magic_Double_Stronger_Damage,
     {125, 250, 400, 550, 725, 900, 1100, 1300, 1525, 1750, 2000, 2250, 2550, 2850,
      3200, 3550, 3950, 4350, 4800, 5250}},
    {"Magic_Skill_Two_13", "트리플어택", kBonus, &C::jobSKill_Magic_2_13_Magic_TripleAttack_Dmg,
     Rising({{9, 700}, {10, 830}, {11, 960}})},
};
// clang-format on

// The node of the main line on which the second line hangs, by branch.
constexpr size_t kForks[]{2, 4};

int At(const std::vector<int>& values, int level) {
  return level >= 1 && level <= std::ssize(values) ? values[level - 1] : 0;
}

engine::Property<int>& LevelOf(JobSkillState& skills, size_t index) {
  const bool physical = index < kBranchNodes;
  const size_t place = index % kBranchNodes;
  if (place < kMainLineNodes) return (physical ? skills.Job_Physical_Skill : skills.Job_Magic_Skill)[place];
  return (physical ? skills.Job_Physical_Skill_Two : skills.Job_Magic_Skill_Two)[place - kMainLineNodes];
}

// Of the third lines too, which have no nodes.
std::vector<engine::Property<int>*> AllLevels() {
  JobSkillState& skills = Game().Of<JobSkillState>();
  std::vector<engine::Property<int>*> levels;
  for (const JobSkillNode& node : kNodes) levels.push_back(&node.Level());
  for (auto& level : skills.Job_Physical_Skill_Three) levels.push_back(&level);
  for (auto& level : skills.Job_Magic_Skill_Three) levels.push_back(&level);
  return levels;
}

void FillSlots(const JobSkillNode& node, int level) {
  SetSlot(Game().Of<CalculateManager>(), node.slot, node.Value(level));
  if (node.mercenary_slot) SetSlot(Game().Of<CalculateManager>(), *node.mercenary_slot, node.MercenaryValue(level));
}

const SlotsAfterLoad kSlots([] {
  for (const JobSkillNode& node : kNodes) FillSlots(node, node.Level());
});

}  // namespace

JobSkillState::JobSkillState() {
  for (size_t i = 0; i < std::size(kNodes); ++i) {
    LevelOf(*this, i).SetEffect([i](int& level) { FillSlots(kNodes[i], level); });
  }
}

bool JobSkillState::IsPhysical(const Json& column) {
  // Another player wrote it, and may have nested it deeper than the stack allows.
  const Json levels = column.is_string() ? backend::ReadJson(column.get<std::string>()).value_or(Json()) : column;
  if (!levels.is_object()) return true;
  double lead = 0;
  for (const auto& [name, level] : levels.items()) {
    if (!level.is_number()) continue;
    if (name.starts_with("Physical_Skill_")) lead += level.get<double>();
    if (name.starts_with("Magic_Skill_")) lead -= level.get<double>();
  }
  return lead >= 0;
}

std::span<const JobSkillNode> JobSkillNodes(JobBranch branch) {
  return std::span(kNodes).subspan(std::to_underlying(branch) * kBranchNodes, kBranchNodes);
}

int JobSkillNode::Value(int level) const { return At(values, level); }

int JobSkillNode::MercenaryValue(int level) const {
  return At(mercenary_values.empty() ? values : mercenary_values, level) / (shown == Quarter ? 4 : 1);
}

engine::Property<int>& JobSkillNode::Level() const { return LevelOf(Game().Of<JobSkillState>(), this - kNodes); }

const JobSkillNode* JobSkillNode::Prerequisite() const {
  const size_t index = this - kNodes, place = index % kBranchNodes;
  if (place == 0) return nullptr;
  return place == kMainLineNodes ? this - place + kForks[index / kBranchNodes] - 1 : this - 1;
}

bool JobSkillNode::IsOpen() const { return !Prerequisite() || Prerequisite()->IsFull(); }

bool JobSkillNode::CanBuy() const { return Game().Of<PlayerInfo>().Job_Point > 0 && IsOpen() && !IsFull(); }

bool JobSkillNode::GetPoint() const {
  PlayerInfo& player = Game().Of<PlayerInfo>();
  return PaidAction{
      .conditions = {{IsOpen(), InfoType::조건부족},
                     {!IsFull(), InfoType::최대강화},
                     {player.Job_Point > 0, InfoType::포인트부족}},
      .change = [&] { ++Level(), --player.Job_Point; },
      .save_soon = true,
  }
      .Run();
}

int SpentJobPoints() {
  int spent = 0;
  for (const engine::Property<int>* level : AllLevels()) spent += *level;
  return spent;
}

PaidAction Job_Use_TicketInit() {
  const int spent = SpentJobPoints();
  return {
      .conditions = {{spent > 0, PartText("초기화없음")}},
      .price = {{Reword::전직티켓, 1}},
      .change =
          [spent] {
            for (engine::Property<int>* level : AllLevels()) *level = 0;
            engine::Property<int>& points = Game().Of<PlayerInfo>().Job_Point;
            points = engine::AddClamped(*points, spent);
          },
  };
}
