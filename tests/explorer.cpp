#include "explorer.h"

#include <gtest/gtest.h>

#include "battle/run/contents_manager.h"
#include "engine/widgets/second_tap.h"
#include "home/bottom_tab.h"
#include "prices.h"
#include "server/tables/table.h"
#include "shell/on_top.h"
#include "shell/popup.h"

using namespace engine;

namespace {

constexpr int kMostAlike = 4, kMostVisits = 40, kSettlingFrames = 3;
constexpr double kSlideIn = 0.3, kPatience = 60, kFightBegun = 18, kLongestRun = 600, kLongestEnd = 10;  // seconds
constexpr const char *kHome = "MainScene", *kOutside = "", *kQuestion = "확인상자", *kExit = "콘텐츠나가기";
constexpr std::string_view kWaysOut[]{"▼", "×", "취소", "포기하기", "나가기"};

std::string WithoutNumbers(std::string text) {
  std::erase_if(text, [](char c) { return (c >= '0' && c <= '9') || c == '.' || c == ','; });
  return text;
}

// What a button says and shows.
std::string Label(const Button& button) {
  std::string label = WordsOn(button);
  if (const Image* image = button.object().GetBelow<Image>(); image && image->Get()) label += image->Get().Name();
  return WithoutNumbers(label);
}

bool IsApart(const Object& object) { return object.FindLayout() && object.FindLayout()->box.apart; }

// The same for a button each time that its screen is made.
std::string Key(const Button& button) {
  std::string key = Label(button);
  for (const Object* at = &button.object(); at->GetSpace() != Space::Canvas && at->Parent(); at = at->Parent()) {
    // A sheet within a popup comes to the front when it is shown, which moves the others.
    const auto before = at->Parent()->Children() | std::views::take(at->Index());
    if (!IsApart(*at))
      key += '/' + std::to_string(std::ranges::count_if(before, [](auto& one) { return !IsApart(*one); }));
  }
  return key;
}

// One template serves many questions, which differ by their titles.
std::string PlaceOf(const Object& popup) {
  const Text* title = popup.GetBelow<Text>();
  return popup.name == kQuestion && title ? popup.name + title->Get() : popup.name;
}

// Closes the top popup by a double click, or by Escape, which leaves the next one open however quickly it is pressed
// again.
void GoBackTwice(Stand& stand) {
  const Ref<Object> popup = PopupManager::Top();
  const size_t open = PopupManager::Count();
  Button* out = FindWayOut();
  if (out && stand.world.FrameCount() % 2 == 0) {
    TapTwice(stand, *out);
  } else {
    for (int press = 0; press < 2; ++press) {
      stand.world.touch.back_held = true;
      stand.Frames(2);
      stand.world.touch.back_held = false;
      stand.Frames(8);
    }
    EXPECT_GE(PopupManager::Count() + 1, open) << "were closed by Escape";
  }
  if (popup) PopupManager::Close_PopUp();  // it only has a sheet less, or can't be left now
}

bool TryToTap(Stand& stand, Button& button) {
  try {
    TapTwice(stand, button);
    return true;
  } catch (const std::runtime_error&) {
    return false;  // something lies over it
  }
}

}  // namespace

std::set<std::string> WhatHeHas(Stand& stand) {
  std::set<std::string> all{std::to_string(Service().Pending()) + " requests"};
  for (const auto& [id, table] : Table::All())
    all.insert(table->Name() + ' ' + std::to_string(std::hash<std::string>()(table->Bytes())));
  for (const PopUp_abstract* popup : stand.world.FindAll<PopUp_abstract>()) all.insert(popup->object().name);
  all.erase(kQuestion);
  if (stand.game.IsChangingScene()) all.insert("another scene");
  return all;
}

void TapTwice(Stand& stand, Button& button) {
  constexpr int kLasts = 3, kHastes[]{10, 15, 24};  // frames from the first press
  const Object* window = PopupManager::Top();
  const std::string what = WordsOn(button), where = stand.TopPopup();
  const bool repeats = button.Get<Repeats>(), leads_out = button.Get<WayOut>();
  TapAndCount(stand, button);
  const Vec2 place = stand.world.touch.Point();
  for (int passed = kLasts; const int after : kHastes) {
    stand.Frames(after - std::exchange(passed, after));
    const TouchTarget* there = TargetAt(place);
    if (repeats && there && there->Get<Repeats>()) return;  // as he raises or claims one after the other
    const std::set<std::string> before = WhatHeHas(stand);
    stand.world.touch.Press(place);
    stand.world.touch.Release(place);
    if (PopupManager::Top() != window) stand.world.touch.Confirmed();
    const std::set<std::string> now = WhatHeHas(stand);
    std::vector<std::string> changed;
    std::ranges::set_difference(now, before, std::back_inserter(changed));
    if (leads_out) {
      std::erase_if(changed, PopupManager::Exists);  // the next window may go, too, and lead back to another
    } else {
      std::ranges::set_difference(before, now, std::back_inserter(changed));
    }
    ASSERT_EQ(changed, std::vector<std::string>())
        << "by a second tap on '" << what << "' in " << where << " after " << after << " frames";
  }
}

std::set<std::string> Explorer::Explore(std::string_view entry, std::set<std::string> wanted) {
  missed_ = wanted_ = std::move(wanted);
  const auto done = [&] { return missed_.empty(); };
  Place& outside = places_[kOutside];
  while (!done() && outside.tried.emplace(entry).second) {
    stand_.world.Find<Info_BottomTab>()->이전탭닫기();
    stand_.Tap(entry);
    stand_.Wait(kSlideIn);
    Settle();
    Object* panel = stand_.world.FindName("BottomPanel");
    sheet_ = Here() != kHome ? nullptr : panel ? panel : stand_.world.FindName("Info_Chat");
    trail_ = {{kOutside, std::string(entry), Here()}};
    places_[Here()].tried_tabs.clear();
    while (!done()) {
      if (IsOfInterest() && TapNext()) continue;
      if (Here() == kHome) break;
      Leave();
    }
  }
  return missed_;
}

bool Explorer::IsOfInterest() const {
  const std::string popup = stand_.TopPopup();
  return popup.empty() || popup == kQuestion || wanted_.contains(popup) || trail_.size() == 1;
}

std::string Explorer::Here() const {
  return PopupManager::Top() ? PlaceOf(*PopupManager::Top()) : stand_.world.SceneName();
}

std::set<std::string> Explorer::OpenPlaces() const {
  std::set<std::string> open{stand_.world.SceneName()};
  for (const auto& canvas : stand_.world.Scene().Children()) {
    if (!canvas->Gone() && PopupManager::Exists(canvas->name)) open.insert(PlaceOf(canvas->Child(1)));
  }
  return open;
}

// A page's own buttons come first, then the tabs that lead away from it, the inner before the outer.
bool Explorer::TapNext() {
  const std::string here = Here();
  Place& place = places_[here];
  const Object* root = PopupManager::Top();
  if (!root) root = here == kHome ? sheet_.Get() : &stand_.world.Scene();
  if (!root) return false;

  std::vector<Button*> buttons = root->GetAllBelow<Button>();
  std::set<const Button*> tabs;
  for (const Tabs* bar : root->GetAllBelow<Tabs>() | std::views::reverse) {
    for (size_t i = 0; i < bar->Count(); ++i) {
      if (std::erase(buttons, &bar->At(i)) == 0) continue;
      buttons.push_back(&bar->At(i));
      tabs.insert(buttons.back());
    }
  }
  // A switch is turned back only when he has tried what it brought.
  std::erase_if(tapped_, [](const Ref<Button>& button) { return !button; });
  for (const Ref<Button>& button : tapped_) {
    const auto own_end = buttons.end() - std::ssize(tabs), again = std::find(buttons.begin(), own_end, button.Get());
    if (again != own_end) std::rotate(again, again + 1, own_end);
  }

  place.covered = false;
  for (Button* button : buttons) {
    const bool is_tab = tabs.contains(button);
    const std::string key = Key(*button), label = Label(*button);
    const bool gives_up = std::ranges::count(kWaysOut, label) > 0 || (label == "🚪" && !missed_.contains(kExit));
    if (!button->IsInteractable() || gives_up) continue;
    std::set<std::string>& tried = is_tab ? place.tried_tabs : place.tried;
    if (tried.contains(key) || (!is_tab && place.alike[label] >= kMostAlike)) continue;
    const Ref<Button> tapped = button;
    if (!TryToTap(stand_, *button)) {
      place.covered = true;
      continue;
    }
    tapped_.push_back(tapped);
    tried.insert(key);
    ++place.alike[label];
    if (is_tab) place.alike.clear();
    Settle();
    const std::string reached = Here();
    if (reached != here && reached != kHome && std::ranges::count(trail_, reached, &Step::to) == 0) {
      trail_.push_back({here, key, reached});
      if (!places_[reached].finished) places_[reached].tried_tabs.clear();
    }
    Retrace();
    return true;
  }
  return false;
}

void Explorer::Leave() {
  Place& place = places_[Here()];
  if (PopupManager::Top() && IsOfInterest() && place.waited_at != place.tried.size()) {
    place.waited_at = place.tried.size();
    WaitForAChange(kPatience);  // for a search, or a hand that is being played
  } else if (Object* popup = PopupManager::Top(); popup && Here() != kExit && stand_.world.SceneName() != kHome &&
                                                  popup->GetBelow<Button>() && ++place.visits < kMostVisits) {
    place.finished = true;
    popup->GetBelow<Button>()->Click();  // a run goes on only when its question is answered
  } else if (popup) {
    // A sheet that has opened within the popup is gone when he comes again.
    place.finished = !IsOfInterest() || !place.covered ||
                     place.tried.size() == std::exchange(place.tried_before, place.tried.size());
    GoBackTwice(stand_);
  } else {
    PlayToTheEnd(place);
  }
  Settle();
  Retrace();
}

void Explorer::PlayToTheEnd(Place& scene) {
  if (run_ && run_->IsRunning()) {
    // Counted from its start, however often it stops to ask something.
    if (WaitForAChange(run_began_ + kFightBegun - stand_.world.GameTime())) return;
    run_->Player_Stage_ = Player_Stage::Win;
  }
  if (!run_) scene.finished = true;
  if (!WaitForAChange(run_ ? kLongestEnd : kLongestRun)) stand_.GoTo(kHome);
}

bool Explorer::WaitForAChange(double seconds) {
  const Object* popup = PopupManager::Top();
  for (; seconds > 0 && PopupManager::Top() == popup && !stand_.game.IsChangingScene(); seconds -= kFrameTime) {
    stand_.Frames(1);
  }
  return seconds > 0;
}

void Explorer::CountRun() {
  ContentsManager* run = stand_.world.Find<ContentsManager>();
  if (!run || run_ == run) return;
  run_ = run;
  run_began_ = stand_.world.GameTime();
  stand_.Frames(1);  // in which it starts
  Place& scene = places_[stand_.world.SceneName()];
  scene.finished = ++scene.runs > 1;
  if (scene.finished) run_->Player_Stage_ = Player_Stage::TimeOver;
}

// Lets what was set off happen, and notes what there is to see.
void Explorer::Settle() {
  stand_.Frames(kSettlingFrames);
  stand_.WaitUntil([&] {
    CountRun();  // a strong hero wins before the fade has ended
    return !stand_.game.IsChangingScene();
  });
  stand_.Frames(kSettlingFrames);
  missed_.erase(stand_.world.SceneName());
  const auto note = [&](const Object& object) {
    if (!object.Get<Button>()) missed_.erase(object.name);  // a button may be named like the screen behind it
    return true;
  };
  stand_.world.Kept().Visit(note, false);
  stand_.world.Scene().Visit(note, false);
  if (Object* cover = stand_.world.FindName("절전모드")) cover->Destroy();  // which takes a long press to lift
}

// Where a place has closed before he has seen all of it, the buttons that led there count as untried.
void Explorer::Retrace() {
  const std::set<std::string> open = OpenPlaces();
  while (!trail_.empty() && !open.contains(trail_.back().to)) {
    const Step step = trail_.back();
    trail_.pop_back();
    Place &left = places_[step.to], &from = places_[step.from];
    if (left.finished || ++left.visits > kMostVisits) continue;
    from.tried.erase(step.button);
    from.alike.clear();
    from.finished = false;
  }
}
