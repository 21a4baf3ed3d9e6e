#include "shell/popup.h"

using namespace engine;

namespace {

// What the game keeps of its player.
struct Privacy_Context : PopUp_abstract {};

const Template kPrivacy = Popup<Privacy_Context>("개인정보처리방침", [](Ui& ui, Privacy_Context&) {
  Title(ui, "제목", false);
  ui.Column({.gap = 14, .padding = 8}, [&] {
    for (const char* part : {"수집", "목적", "보관", "문의", "권리"}) {
      ui.Text(std::string(part) + "_제목", theme::kHeading);
      ui.Text(part, {.size = 24, .color = theme::kSoft});
    }
  });
  BackButton(*ui.Button("확인", theme::kGold, {.height = 68}));
});

}  // namespace
