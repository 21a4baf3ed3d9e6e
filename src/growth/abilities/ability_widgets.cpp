#include "growth/abilities/ability_widgets.h"

#include "growth/abilities/ability_rolls.h"
#include "growth/abilities/ability_state.h"
#include "player/stats/stat_pictures.h"
#include "shell/tabs.h"

using namespace engine;

namespace {

struct AbilitySelection_Tab : InfoTab_Condition {
  AbilityState& abilities = Abilities();

  bool 단계별조건가져오기(int tab) override { return tab < abilities.Ability_Preset_Count; }
  void 잠금개방알림(int) override {}  // the action tells

  void Created() override {
    InfoTab_Condition::Created();
    may_select = [](int tab) { return ApplyPreset(tab + 1).Run(); };
    WhileShown(abilities.Ability_Apply_Number, [this](int preset) { Select(preset - 1); });
  }
};

}  // namespace

Picture AbilityPicture(Ablity_type type) { return type == Ablity_type::없음 ? "❔" : StatPicture(EnumName(type)); }

void GradeBadge::Set(Ablity_Rate rate) {
  frame->look = GradeFrame(RarityOf(rate));
  letter->Set(EnumName(rate));
}

GradeBadge* GradeBadgeOf(Ui& ui, const Box& box) {
  return ui.Part<GradeBadge>(box, [&](GradeBadge& badge) {
    badge.frame = &badge.object().Add<Panel>(theme::kFrame);
    badge.frame->touchable = false;
    badge.letter = ui.Text({}, theme::Sized(theme::kTitle, 30), {.fill = true});
  });
}

void AbilityPresetSwitch(Ui& outer) {
  outer.Row({.gap = 8}, [&] {
    Ui ui(outer.Here(), "어빌리티");
    Tabs* tabs = ui.Tabs<AbilitySelection_Tab>(theme::kBlue, theme::kBright);
    ui.Text("제목", theme::kNote, {.padding = {6, 0}});
    for (size_t i = 0; i < Abilities().ability_List.size(); ++i) {
      Button* button = ui.Button("프리셋", theme::kBlue, {.height = 50, .grow = 1, .padding = 4});
      button->label->Fill(i + 1);
      tabs->Add(*button);
    }
  });
}
