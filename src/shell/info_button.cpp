#include "shell/info_button.h"

#include "server/save.h"
#include "shell/on_top.h"
#include "shell/popup.h"

using namespace engine;

void InfoButton_abstract::Started() {
  Info->Hide();
  InfoBtn->OnClick([this] { text->Fill(), Popup_On(*Info); });
  InfoBtnClose->OnClick([this] {
    Popup_Off(*Info);
    if (std::exchange(first_visit_, false)) Save();
  });
  정보창열기();
}

void InfoButton_abstract::정보창열기() {
  if (!seen || *seen != 0) return;
  *seen = 1;
  first_visit_ = true;
  text->Set(text->Get().substr(0, text->Get().find("\n\n")));
  Popup_On(*Info);
}

InfoButton_abstract* InfoButton(Ui& ui, Property<int>* seen, std::string_view title, std::string_view text,
                                const Box& box) {
  InfoButton_abstract& info = ui.Here().Add<InfoButton_abstract>();
  info.seen = seen;
  info.InfoBtn = ui.Button(theme::kBlue, box, [&] { ui.Text("?", theme::kTitle, {.fill = true}); });
  const Box window{.width = 600, .flow = Flow::Column, .gap = 20, .padding = 28, .apart = true};
  info.Info = &ui.Panel(theme::kSheet, window, [&] {
                   ui.Text(title, theme::kTitle);
                   info.text = ui.Text(text, theme::kBody);
                   info.InfoBtnClose = ui.Button("", theme::kGold, {.height = 64});
                   info.InfoBtnClose->object().Add<WayOut>();
                   info.InfoBtnClose->SetText(std::string(Texts::Get().Either("확인", "OK")));
                 })->object();
  return &info;
}
