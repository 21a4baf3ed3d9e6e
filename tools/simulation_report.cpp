#include "simulation_report.h"

#include "battle/stage/stage.h"
#include "engine/base/enum_name.h"
#include "engine/base/log.h"
#include "goods/goods_kinds.h"
#include "modes/hub/hub_tile.h"
#include "modes/hub/mode_entry.h"
#include "player/player_info.h"
#include "player/stats/calculate_manager.h"
#include "progress/guides/guides.h"

using namespace engine;

namespace {

constexpr double kDay = 86'400, kBetweenLooks = 60;
// What is promised: so many seconds after the start, this stage.
constexpr std::pair<double, int> kMarks[]{{300, 20},        {3600, 100},       {kDay, 400},
                                          {7 * kDay, 1000}, {30 * kDay, 2000}, {365 * kDay, 8400}};

double Tenths(double value) { return std::round(value * 10) / 10; }
Json OrNull(std::optional<double> day) { return day ? Json(*day) : Json(); }

}  // namespace

SimulationReport::SimulationReport(ScriptedGame& run) : run_(run) {
  for (const Feature& feature : features_) {
    if (feature.progress) courses_[feature.name].best = feature.progress();
  }
  FollowGoods();
  following_.push_back(run.Restarted.Follow([this] {
    FollowGoods();
    sources_.Follow();
  }));
  following_.push_back(run.Acted.Follow([this] { Look(); }));
  following_.push_back(ModeEntered.Follow([this](const HubTile* mode) {
    Course& course = courses_[mode->Name()];
    if (!course.opened) course.opened = course.moved = Day();
    if (!course.used) course.used = Day();
  }));
}

double SimulationReport::Day() const { return std::round(run_.Played() / kDay * 1000) / 1000; }

void SimulationReport::FollowGoods() {
  following_goods_.clear();
  const auto follow = [this](Account& account, auto& amount) {
    account.held = static_cast<double>(amount.Get());
    following_goods_.push_back(amount.Changed.Follow([this, &account, &amount](const auto&) {
      const auto held = static_cast<double>(amount.Get());
      const double change = held - std::exchange(account.held, held);
      if (change == 0) return;
      (change > 0 ? account.in : account.out)[run_.Doing()] += std::abs(change);
      if (change > 0) {
        account.received = Day();
      } else {
        account.spent = Day();
      }
    }));
  };
  for (const GoodsKind& kind : GoodsKind::All()) {
    kind.WithAmount([&](auto& amount) { follow(goods_[kind.kind], amount); });
  }
  follow(goods_[Reword::EXP], run_.game.Of<PlayerInfo>().swordsmanship_Level);  // counted in levels
}

void SimulationReport::Look() {
  while (marks_.size() < std::size(kMarks) && run_.Played() >= kMarks[marks_.size()].first) {
    const auto [seconds, planned] = kMarks[marks_.size()];
    marks_.push_back({seconds, planned, run_.game.Of<Stage>().current_Stage});
  }
  LookAtVisit();
  if (run_.Played() < next_look_) return;
  next_look_ = run_.Played() + kBetweenLooks;
  for (const HubTile* mode : HubTile::Shown()) {
    Course& course = courses_[mode->Name()];
    if (!course.opened && mode->IsOpen()) course.opened = course.moved = Day();
  }
  for (const Feature& feature : features_) LookAt(feature, courses_[feature.name]);
  LookAtGuide();
}

void SimulationReport::LookAtVisit() {
  const int stage = run_.game.Of<Stage>().current_Stage;
  if (visit_.began != run_.VisitBegan()) visit_ = {run_.VisitBegan(), stage};
  visit_.gain = 100.0 * (stage - visit_.from) / visit_.from;
  if (visit_.began >= 7 * kDay && visit_.gain > best_visit_.gain) best_visit_ = visit_;
}

void SimulationReport::LookAt(const Feature& feature, Course& course) const {
  if (!course.opened && feature.is_open()) course.opened = course.moved = Day();
  if (!course.opened || !feature.progress || (feature.top ? course.ended : course.used)) return;
  if (Day() - course.moved > course.longest_standstill) {
    course.longest_standstill = Day() - course.moved;
    course.stood_at = course.best;
  }
  const int progress = feature.progress();
  if (progress <= course.best) return;
  course.best = progress;
  course.moved = Day();
  if (!course.used) course.used = Day();
  if (feature.top && progress >= feature.top()) course.ended = Day();
}

void SimulationReport::LookAtGuide() {
  if (CurrentGuide() != Guide::Adventure) {
    if (!guide_.contains("closed")) guide_["closed"] = Day();
    return;
  }
  guide_["left"] = Json::object();
  for (int day = 0; day < kGuideDays; ++day) {
    for (const GuideQuest& quest : QuestsOfDay(day)) {
      const std::string name = Format("{0} {1}", quest.index, quest.Data().QuestName);
      if (!quest.IsClaimed()) {
        guide_["left"][name] = {quest.AdventureGuide_IndexToQuestCount(), quest.Data().QuestCondition};
      } else if (Json& done = guide_["done"][name]; done.is_null()) {
        done = Day();
      }
    }
  }
}

bool SimulationReport::KeptToPlan() const {
  return std::ranges::all_of(
      marks_, [](const Mark& mark) { return 4 * std::abs(mark.reached - mark.planned) <= mark.planned; });
}

Json SimulationReport::Line() {
  const GameManager& game = run_.game;
  Json line{{"seconds", std::llround(run_.Played())},
            {"seconds_in_game", std::llround(run_.InGame())},
            {"stage", game.Of<Stage>().current_Stage.Get()},
            {"level", game.Of<PlayerInfo>().swordsmanship_Level.Get()},
            {"kills", run_.Kills()},
            {"gold", static_cast<double>(game.Of<PlayerInfo>().gold.Get())},
            {"platinum", static_cast<double>(game.Of<PlayerInfo>().platinum.Get())},
            {"attack", static_cast<double>(game.Of<CalculateManager>().Get_Damage(false, false))}};
  run_.Report(line);
  line["visits_in_vain"] = run_.VisitsInVain();
  line["errors"] = ErrorCount();
  return line;
}

Json SimulationReport::Whole() {
  next_look_ = 0;
  Look();
  Json line = Line();
  for (const Mark& mark : marks_) {
    line["plan"].push_back({{"seconds", mark.seconds}, {"planned", mark.planned}, {"stage", mark.reached}});
  }
  ReportFeatures(line);
  line["first_guide"] = guide_;
  ReportGoods(line);
  line["goods_from"] = sources_.Shares();
  line["processor_seconds"] = static_cast<double>(std::clock() - begin_) / CLOCKS_PER_SEC;
  return line;
}

// Nothing opens meanwhile, and no ladder comes to its end.
double SimulationReport::LongestWithoutNews() const {
  std::set<double> days{0, Day()};
  for (const auto& [name, course] : courses_) {
    for (const std::optional<double>& day : {course.opened, course.ended}) days.insert(day.value_or(0));
  }
  double longest = 0;
  for (auto day = std::next(days.begin()); day != days.end(); ++day)
    longest = std::max(longest, *day - *std::prev(day));
  return longest;
}

void SimulationReport::ReportFeatures(Json& line) const {
  constexpr size_t kFirstDays = 7;
  Json opened_by_day(kFirstDays, Json::array());
  for (const auto& [name, course] : courses_) {
    line["features"][name] = {{"opened", OrNull(course.opened)}, {"used", OrNull(course.used)}};
    if (course.opened.value_or(kFirstDays) < kFirstDays) opened_by_day[static_cast<size_t>(*course.opened)] += name;
  }
  line["first_week_opens"] = opened_by_day;
  line["longest_without_news"] = Tenths(LongestWithoutNews());
  line["best_later_visit"] = {
      {"day", Tenths(best_visit_.began / kDay)}, {"from", best_visit_.from}, {"percent", Tenths(best_visit_.gain)}};
  for (const Feature& feature : features_) {
    if (!feature.progress) line["features"][feature.name].erase("used");
    if (!feature.top) continue;
    const Course& course = courses_.at(feature.name);
    line["ladders"][feature.name] = {{"reached", course.best},
                                     {"top", feature.top()},
                                     {"ended", OrNull(course.ended)},
                                     {"longest_standstill", Tenths(course.longest_standstill)},
                                     {"stood_at", course.stood_at}};
  }
}

void SimulationReport::ReportGoods(Json& line) const {
  const auto with_sum = [](const ByHabit& amounts) {
    Json all{{"all", 0.0}};
    for (const auto& [habit, amount] : amounts) {
      all["all"] = all["all"].get<double>() + amount;
      all[std::string(habit)] = amount;
    }
    return all;
  };
  constexpr double kLately = 60;
  line["goods_never_given"] = Json::array();
  // For so many days, though more came in since; with the last day.
  line["goods_no_longer_spent"] = Json::object();
  for (const auto& [kind, account] : goods_) {
    line["goods"][EnumName(kind)] = {{"in", with_sum(account.in)}, {"out", with_sum(account.out)}};
    if (account.in.empty()) {
      line["goods_never_given"] += EnumName(kind);
    } else if (kind != Reword::EXP && account.spent.value_or(0) < std::min(Day() - kLately, account.received)) {
      line["goods_no_longer_spent"][EnumName(kind)] = OrNull(account.spent);
    }
  }
}
