#pragma once
#include "engine/objects/template.h"

// A page of a bottom panel ("능력치상점", "장비", "스킬"). It registers itself, in its feature's file:
//
//   const PanelPage kArmour({.name = "방어구", .panel = "장비", .place = 4, .label = "탭_방어구"},
//                           Screen<ArmourPage>("장비", [](Ui& ui, ArmourPage& page) { … }));
//
// A panel is there as soon as one of its pages is, and opens on the first. It has a tab for each page, with the dot of
// the page's name (`DotRule`), which the panel's bottom tab carries too. A page is made when it is first opened, and
// fills what the tabs leave.
class PanelPage : public engine::Template {
 public:
  struct Tab {
    const char* name;  // of the page's own template
    const char* panel;
    int place;                   // in the bar, from the left
    const char* label;           // a key of the table named like the panel
    bool (*open)() = nullptr;    // while it says no, the tab shows a lock
    void (*locked)() = nullptr;  // tells why, at a tap
  };

  PanelPage(const Tab& tab, Build build, std::function<void(engine::Object&)> example = nullptr);
};
