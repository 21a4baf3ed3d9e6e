#pragma once
#include "goods/goods_widgets.h"
#include "goods/popup_head.h"
#include "growth/mercenaries/mercenary_actions.h"
#include "growth/mercenaries/soldier_card.h"
#include "shell/popup.h"
#include "shell/public_library.h"

// What the mercenaries' screens share.

// Shows everything when it starts, and anew after each action on the mercenaries, whichever screen has made it.
template <typename Base = PopUp_abstract>
struct MercenaryScreen : Base {
  virtual void Refresh() = 0;
  void Started() override {
    Base::Started();
    this->WhileAlive(MercenariesChanged, [this] { Refresh(); });
    Refresh();
  }
};

// A wide popup whose texts are keys of `table`.
template <typename T>
engine::Template MercenaryPopup(std::string name, std::string table, void (*fill)(engine::Ui&, T&),
                                std::function<void(T&)> example = nullptr) {
  const auto in_table = [table, fill](engine::Ui& own, T& popup) {
    engine::Ui ui(own.Here(), table);
    fill(ui, popup);
  };
  return Popup<T>(name, in_table, example, {.width = 690, .flow = engine::Flow::Column, .gap = 12, .padding = 18});
}

constexpr engine::Color kCampColor = engine::Color::Hex(0xffb060);
constexpr const char* kTranscendencePoint = "🌠";
constexpr const char* kProcessingTicket = "icons/ticket";

// A tab bar, and below it the pages in a place of one height.
struct TabPage {
  std::string_view label;
  engine::Ui::Fill fill;
};
engine::Tabs* TabPages(engine::Ui& ui, float height, const std::vector<TabPage>& pages);

void HelpButton(engine::Ui& ui, std::string popup);  // in the head

// For the balance of what isn't goods.
engine::Text* CountPill(engine::Ui& ui, engine::Picture picture);

std::string LevelText(SoldierType soldier);  // "+12", "+MAX"
std::string SkillText(SoldierType soldier);

// The parts of the popup "용병" that have files of their own.
void OpenTranscendence(SoldierType soldier);
void StatPage(engine::Ui& ui);
void ExchangePage(engine::Ui& ui);
