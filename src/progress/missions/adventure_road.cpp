#include "goods/chart_goods.h"
#include "goods/paid_action.h"
#include "growth/armour/armour_state.h"
#include "growth/manuals/awakening_sword_info.h"
#include "growth/pets/pet_state.h"
#include "growth/relics/offerings.h"
#include "growth/relics/relics.h"
#include "growth/weapon/specificity.h"
#include "growth/weapon/traits.h"
#include "player/player_info.h"
#include "progress/claims.h"
#include "progress/missions/missions.h"
#include "progress/quest.h"
#include "shell/game_manager.h"
#include "shell/labels.h"
#include "shell/red_dot.h"
#include "shell/texts_of.h"

namespace {

int Sum(const auto& levels) { return std::accumulate(levels.begin(), levels.end(), 0); }
int Opened(const auto& flags) { return static_cast<int>(std::ranges::count(flags, true)); }
int Complete(const auto& items) {
  return static_cast<int>(std::ranges::count_if(items, [](const auto& item) { return item.IsComplete(); }));
}

// --- How far mission m of each category is ---

int Armour(size_t m) { return Game().Of<ArmourState>().Armor_Count.at(m); }
int Pet(size_t) { return Game().Of<PetState>().Radu.Pet_Count; }

int Traits(size_t m) {
  const Specificity& traits = Game().Of<Specificity>();
  const std::array lines{Sum(traits.Executor), Sum(traits.BonusAttack), Sum(traits.Status), Sum(traits.Conversion),
                         Sum(traits.SoulHunter)};
  if (m < lines.size()) return lines[m];
  static constexpr int kPerfect = 20;
  return static_cast<int>(std::ranges::count_if(traits.Advanced_Step.at(m - lines.size()), [](const auto& item) {
    return item.Current_progress == kPerfect && item.Select_Index == kPerfect;
  }));
}

// Each line full, then all five items of each of the first nine steps.
std::vector<int> TraitTargets() {
  std::vector<int> targets(kTraitLines);
  for (const TraitNode& node : TraitNodes()) targets.at(static_cast<size_t>(node.line)) += node.maxCount;
  targets.insert(targets.end(), 9, 5);
  return targets;
}

int RelicsAndBottles(size_t m) {
  const Relics& relics = Game().Of<Relics>();
  const std::array finds{Sum(relics.Item.back()), Sum(relics.Astana_find),      Sum(relics.Laurasia_find),
                         Sum(relics.Pandea_find), Opened(relics.New_find.Open), Sum(relics.New_find.Levels)};
  if (m < finds.size()) return finds[m];
  const std::array bottles{&relics.Soulbowl_Items, &relics.Improved_Soulbowl_Items, &relics.Awakened_Soulbowl_Items};
  return Complete(*bottles.at((m - finds.size()) / 2));
}

// Two missions for each smeltery, its slots opened and all complete; then one for each with the first few complete.
int Smelteries(size_t m) {
  const Relics& relics = Game().Of<Relics>();
  const std::array all{&relics.Smeltery, &relics.MiddleSmeltery, &relics.NewSmeltery};
  if (m >= 2 * all.size()) return Complete(all.at(m - 2 * all.size())->Items);
  return m % 2 == 0 ? Opened(all[m / 2]->Buy_List) : Complete(all[m / 2]->Items);
}

int Manuals(size_t m) {
  const PlayerInfo& player = Game().Of<PlayerInfo>();
  const std::array levels{*player.Strong_Sword,       *player.Fast_Sword,        *player.Defense_Sword,
                          *player.Basic_Sword_Damage, *player.Basic_Sword_Speed, *player.Fast_Sword_Damage};
  if (m < levels.size()) return std::to_underlying(levels[m]);
  return Game().Of<Awakening_SwordInfo>().Condition_마스터개수(static_cast<Awakening_Level>(m - levels.size() + 1));
}

// The gems' numbers, in the order of their missions.
constexpr std::array kGems{6, 7, 8, 11, 1, 2, 3, 4, 5, 9, 10, 12, 13, 14, 17, 18, 19, 20, 21, 22, 15, 16};
const OfferingRow& Gem(size_t m) { return OfferingRow::Of(static_cast<보석이름>(kGems.at(m))); }
int Offerings(size_t m) { return Gem(m).Points(); }

std::vector<int> OfferingTargets() {
  std::vector<int> targets;
  for (size_t m = 0; m < kGems.size(); ++m) targets.push_back(Gem(m).max);
  return targets;
}

int Runes(size_t m) {
  constexpr size_t kPieces = 4;  // of an item
  constexpr int kFull = 10;
  const auto pieces = std::span(Game().Of<Relics>().Rune.조각).subspan(m * kPieces, kPieces);
  return static_cast<int>(std::ranges::count_if(pieces, [](int level) { return level >= kFull; }));
}

struct Category {
  const char *title = "", *picture = "";
  Reword goods{};
  int (*progress)(size_t m) = nullptr;
  std::vector<int> targets;
  std::vector<size_t> order;  // of the list, where it isn't that of the record
};

// By their place in the record. Of two missions with one quantity, the earlier asks for a third.
const std::vector<Category>& Categories() {
  static const std::vector<Category> categories{
      {"방어구", "🛡️", Reword::바친제물, Armour, {50, 50, 50, 50, 50, 50, 50, 50}},
      {"펫", "🐕", Reword::스피넬, Pet, {90, 180, 270, 450, 700}},
      {"무기특성", "🗡️", Reword::커버스톤, Traits, TraitTargets()},
      {"유물", "🏺", Reword::유물잔해, RelicsAndBottles, {4500, 10000, 20000, 30000, 16, 100, 5, 15, 5, 15, 5, 15}},
      {"제련소", "⚒️", Reword::빛나는제련석, Smelteries, {15, 15, 15, 15, 15, 15, 5, 5, 5}, {0, 6, 1, 2, 7, 3, 4, 8, 5}},
      {"비급", "goods/torn_manual", Reword::찢어진비급서, Manuals, {6, 6, 6, 6, 6, 6, 4, 5, 6, 6, 6}},
      {"제물", "🕯️", Reword::영혼석, Offerings, OfferingTargets()},
      {},
      {},
      {},
      {"룬", "🔷", Reword::유물잔해, Runes, {4, 4, 4, 4}},
  };
  return categories;
}

const DotRule kRoadDot(
    "모험의길", [] { return IsRoadOpen() && std::ranges::any_of(RoadMissions(), &RoadMission::Waits); }, FollowClaims);

}  // namespace

std::vector<AdventureRoadMissions> NewAdventureRoad() {
  constexpr double kSpinelAStep = 5000;
  std::vector<AdventureRoadMissions> road;
  for (const Category& category : Categories()) {
    std::vector<Missions> missions(category.targets.size());
    for (size_t m = 0; m < missions.size(); ++m) {
      missions[m].MissionContext = engine::Format("모험의길_{0}_{1}", road.size(), m);
      missions[m].Max_Count = category.targets[m];
      missions[m].reword = category.goods;
      missions[m].Reword_Count = AmountWorth(category.goods, kSpinelAStep * static_cast<double>(m + 1));
    }
    road.push_back({category.title, std::move(missions)});
  }
  return road;
}

int Mission::모험의길클리어개수가져오기() const {
  int cleared = 0;
  for (const AdventureRoadMissions& category : adventureRoadMissions_) {
    cleared += static_cast<int>(std::ranges::count_if(category.AdventureRoadMissionList, &Missions::IsClear));
  }
  return cleared;
}

bool IsRoadOpen() { return Game().Of<Quest>().Main_Index >= kQuestsBeforeRoad; }

std::vector<RoadMission> RoadMissions() {
  std::vector<RoadMission> missions, claimed;
  for (size_t c = 0; c < Categories().size(); ++c) {
    const Category& category = Categories()[c];
    for (size_t i = 0; i < category.targets.size(); ++i) {
      const RoadMission mission{c, category.order.empty() ? i : category.order[i]};
      (mission.Get().IsClear ? claimed : missions).push_back(mission);
    }
  }
  std::ranges::copy(claimed, std::back_inserter(missions));
  return missions;
}

Missions& RoadMission::Get() const {
  return Game().Of<Mission>().adventureRoadMissions_.at(category).AdventureRoadMissionList.at(index);
}

std::string RoadMission::Text() const { return TextsOf{LocalTableType::미션}(Get().MissionContext, Get().Max_Count); }

engine::Picture RoadMission::IconImage() const { return Categories().at(category).picture; }
int RoadMission::Progress() const { return Categories().at(category).progress(index); }
bool RoadMission::Waits() const { return !Get().IsClear && Progress() >= Get().Max_Count; }

bool RoadMission::Claim() const {
  Missions& mission = Get();
  const std::string& title = Game().Of<Mission>().adventureRoadMissions_[category].AdventureRoadTitle;
  return PaidAction{
      .conditions = {{!mission.IsClear, InfoType::이미보상획득}, {IsRoadOpen() && Waits(), InfoType::조건부족}},
      .log = {"미션", {{"모험의길", title}, {"내용", Text()}}},
      .change = [&] { mission.IsClear = true; },
      .gain = {{mission.reword, mission.Reword_Count}},
      .tell =
          [&] {
            UI_Material::Show(mission.Reword_Count, mission.reword);
            RewardClaimed();
          },
  }
      .Run();
}
