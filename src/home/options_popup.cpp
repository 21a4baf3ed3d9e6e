#include "engine/base/device.h"
#include "server/upkeep.h"
#include "shell/game_manager.h"
#include "shell/local_data.h"
#include "shell/popup.h"
#include "shell/push_manager.h"
#include "shell/red_dot.h"
#include "shell/texts_of.h"

using namespace engine;

namespace {

// A setting that is on or off.
struct Switch {
  const char *key, *picture;
  Property<bool> LocalData::* setting;
  bool on = true;  // the setting's value when the switch is on
  void (*then)(bool) = nullptr;
};
constexpr std::array kSwitches{
    Switch{"배경음악", "🎧", &LocalData::BGM_OnOFF}, Switch{"효과음", "🔊", &LocalData::Effect_OnOFF},
    Switch{"푸시알림", "🔔", &LocalData::Push_OnOFF, true, [](bool on) { PushManager::SetPush(on, true); }},
    Switch{"피해숫자", "💥", &LocalData::Is_DamageTextOff, false},
    Switch{"공격효과", "✨", &LocalData::Is_AttackEffect}};

// What else is opened from here.
constexpr struct {
  const char *popup, *picture;
} kShortcuts[]{{"절전모드", "🌙"}, {"공지사항", "📢"}, {"출석", "📅"}, {"이벤트출석", "🎉"}, {"쿠폰", "🎟️"}};

// The settings of this device, and the way out of the game.
struct Option : PopUp_abstract {
  std::array<Part<Button>, kSwitches.size()> switches;
  Part<DropDown> BGM_Select;
  Part<Button> SaveBtn;

  void Created() override {
    LocalData& settings = Game().Of<LocalData>();
    for (size_t i = 0; i < kSwitches.size(); ++i) {
      WhileShown(settings.*kSwitches[i].setting, [this, i](bool value) { Set_SoundImg(i, value == kSwitches[i].on); });
    }
    WhileShown(BGM_Select->Changed, [&settings](int music) { settings.BGM_Selected = music; });
  }

  void Started() override {
    PopUp_abstract::Started();
    LocalData& settings = Game().Of<LocalData>();
    for (size_t i = 0; i < kSwitches.size(); ++i) {
      Property<bool>& setting = settings.*kSwitches[i].setting;
      switches[i]->OnClick([&setting, then = kSwitches[i].then] {
        setting = !setting;
        if (then) then(setting);
      });
    }
    BGM_Select->SetOptions({"BGM 1", "BGM 2", "BGM 3"});
    BGM_Select->SetQuiet(std::clamp(settings.BGM_Selected.Get(), 0, 2));
    SaveBtn->OnClick([] { SaveAndQuit(); });
  }

  void Set_SoundImg(size_t i, bool on) {
    switches[i]->SetLook(on ? theme::kBright : theme::kGrey);
    switches[i]->SetText(TextsOf{LocalTableType::옵션}(on ? "켜짐" : "꺼짐"));
  }
};

Object& Line(Ui& ui, const char* picture, std::string_view key, const Ui::Fill& control) {
  return ui
      .Panel(theme::kCard, {.flow = Flow::Row, .gap = 16, .padding = {16, 10}},
             [&] {
               ui.Image(picture, {.width = 44, .height = 44});
               ui.Text(key, theme::kBody, {.grow = 1});
               control();
             })
      ->object();
}

const Template kOptions = Popup<Option>("옵션", [](Ui& ui, Option& popup) {
  Title(ui, "제목");
  for (size_t i = 0; i < kSwitches.size(); ++i) {
    Object& line = Line(ui, kSwitches[i].picture, kSwitches[i].key,
                        [&] { popup.switches[i] = ui.Button("켜짐", theme::kBright, {.width = 130, .height = 54}); });
    line.Show(kSwitches[i].setting != &LocalData::Push_OnOFF || device::HasPush());
    if (i == 0) Line(ui, "🎸", "음악선택", [&] { popup.BGM_Select = ui.DropDown({.width = 190, .height = 54}); });
  }
  ui.Grid(2, {.gap = 12}, [&] {
    for (const auto& shortcut : kShortcuts) {
      Button* button = ui.Button(shortcut.picture, shortcut.popup, theme::kBlue, {.height = 62});
      Ui on_button(button->object(), {});
      DotOf(on_button, shortcut.popup);
      button->OnClick([&shortcut] {
        PopUp_abstract::CloseButton();
        PopupManager::Open_PopUP(shortcut.popup);
      });
    }
  });
  popup.SaveBtn = ui.Button("💾", "저장하고종료", theme::kBright, {.height = 68});
});

}  // namespace
