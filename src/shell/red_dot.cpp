#include "shell/red_dot.h"

#include "engine/objects/repeat.h"
#include "engine/objects/template.h"

using namespace engine;

namespace {

constexpr double kAskEvery = 1;  // seconds

struct Rule {
  std::function<bool()> waits;
  std::function<void(RedDot&)> follow;
};

std::map<std::string, std::vector<Rule>, std::less<>>& Registry() {
  static std::map<std::string, std::vector<Rule>, std::less<>> rules;
  return rules;
}

std::span<const Rule> RulesOf(std::string_view screen) {
  const auto found = Registry().find(screen);
  return found == Registry().end() ? std::span<const Rule>() : found->second;
}

bool AnyWaits(std::span<const Rule> rules) {
  return std::ranges::any_of(rules, [](const Rule& rule) { return rule.waits(); });
}

void FollowAll(std::span<const Rule> rules, RedDot& dot) {
  for (const Rule& rule : rules) {
    if (rule.follow) rule.follow(dot);
  }
}

}  // namespace

DotRule::DotRule(std::string screen, std::function<bool()> waits, std::function<void(RedDot&)> follow) {
  Registry()[std::move(screen)].push_back({std::move(waits), std::move(follow)});
}

void DotRule::LeadsTo(std::string menu, std::string screen, std::function<bool()> open) {
  const std::vector<Rule>& rules = Registry()[std::move(screen)];  // those that are still to come, too
  Registry()[std::move(menu)].push_back({[&rules, open] { return (!open || open()) && AnyWaits(rules); },
                                         [&rules](RedDot& dot) { FollowAll(rules, dot); }});
}

bool DotRule::Waits(std::string_view screen) { return AnyWaits(RulesOf(screen)); }

std::vector<std::string> DotRule::Screens() {
  std::vector<std::string> screens;
  for (const auto& [screen, rules] : Registry()) {
    if (!rules.empty()) screens.push_back(screen);
  }
  return screens;
}

void RedDot::Check() { dot->Show((!open || open()) && DotRule::Waits(screen)); }

void RedDot::Created() { FollowAll(RulesOf(screen), *this); }

void RedDot::Shown() {
  if (RulesOf(screen).empty()) return;
  Start(NowAndEvery(kAskEvery, [this] { Check(); }));
}

Object* Dot(Ui& ui) {
  constexpr PanelLook kDot{.top = Color::Hex(0xff6a5e),
                           .bottom = Color::Hex(0xe0262f),
                           .border = {1, 1, 1, 0.9f},
                           .border_width = 2,
                           .radius = 10};
  Panel* dot = ui.Panel(kDot, {.width = 20, .height = 20, .anchor = {1, 0}, .offset = {5, -5}, .apart = true});
  dot->touchable = false;
  dot->object().Hide();
  return &dot->object();
}

Object* DotOf(Ui& ui, std::string screen, std::function<bool()> open) {
  RedDot& keeper = ui.Here().Add<RedDot>();
  keeper.screen = std::move(screen);
  keeper.open = std::move(open);
  return keeper.dot = Dot(ui);
}
