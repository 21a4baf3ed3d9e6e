#include "progress/achievements/achievement_list.h"

#include "progress/achievements/achievement_rules.h"
#include "progress/attendance/popularity.h"
#include "progress/goal_row.h"
#include "progress/mission.h"
#include "shell/game_manager.h"
#include "shell/texts_of.h"

using namespace engine;

namespace {

struct AchievementManager : Component {
  Part<List<GoalRow>> list;
  Part<Image> worn_icon;
  Part<Text> worn, cleared;
  std::vector<AchievementType> order;
  Mission& mission = Game().Of<Mission>();

  void Started() override {
    Popularity_Check([page = Ref<AchievementManager>(this)] {
      if (page) page->list->Refill();
    });
  }

  // What waits stands first. Who wears no title yet finds those that he has earned next.
  void Shown() override {
    const bool wears_none = mission.Achievement_Number == AchievementType::없음;
    const auto rank = [&](AchievementType type) {
      return AchievementWaits(type) ? 0 : wears_none && mission.Of(type).IsClear ? 1 : 2;
    };
    order.clear();
    for (const int wanted : {0, 1, 2}) {
      std::ranges::copy_if(AllAchievements(), std::back_inserter(order),
                           [&](auto type) { return rank(type) == wanted; });
    }
    Update();
  }

  bool Claim(AchievementType type) {
    if (!ClaimAchievement(type)) return false;
    NextTakesPlace<AchievementType>(order, type, AchievementWaits);
    Update();
    return true;
  }

  void Update() {
    const bool wears = mission.Achievement_Number != AchievementType::없음;
    worn_icon->Set(wears ? Get_Context(mission.Achievement_Number).icon : "🏷️");
    worn->Fill(wears ? GameManager::EnumToString(mission.Achievement_Number) : "-");
    cleared->Fill(std::ranges::count_if(mission.achievements, &Mission::Achievement::IsClear), order.size());
    list->Show(order.size(), [this](GoalRow& row, size_t i) { Fill(row, order[i]); });
  }

  void Fill(GoalRow& row, AchievementType type) {
    const AchievementLook look = Get_Context(type);
    const bool claimed = mission.Of(type).IsClear;
    row.Show({.picture = look.icon,
              .frame = look.frame,
              .stars = look.tier,
              .title = GameManager::EnumToString(type),
              .about = look.context,
              .done = Current_Count(type),
              .target = Max_Count(type),
              .reward = RewardOf(type),
              .claimed = claimed,
              .claim = [this, type] { return Claim(type); }});
    if (!claimed) return;
    const bool is_worn = mission.Achievement_Number == type;
    row.Offer(TextsOf{LocalTableType::미션}(is_worn ? "장착중" : "장착"), is_worn ? theme::kBright : theme::kBlue,
              [this, type] {
                Get_Select_Achievement(type);
                Update();
              });
  }
};

}  // namespace

Object& AchievementPage(Ui& ui, const Box& box) {
  return ui
      .Part<AchievementManager>(box,
                                [&](AchievementManager& page) {
                                  ui.Panel(theme::kRibbon,
                                           {.height = 56, .flow = Flow::Row, .gap = 10, .padding = {20, 4}}, [&] {
                                             page.worn_icon = ui.Image({}, {.width = 38, .height = 38});
                                             page.worn = ui.Text("칭호", theme::kBody, {.grow = 1});
                                             ui.Image("🏆", {.width = 32, .height = 32});
                                             page.cleared = ui.Text("{0} / {1}", theme::kLevel);
                                           });
                                  page.list = GoalList(ui, GoalRow::kHeightWithAbout, {.height = 0, .grow = 1});
                                })
      ->object();
}
