#include "battle/monsters/boss_pattern.h"
#include "engine/base/enum_name.h"
#include "shell/deeds.h"
#include "shell/popup.h"
#include "shell/texts_of.h"

using namespace engine;

namespace {

constexpr std::array kPictures{"🛡️",  "💨", "💫", "💢", "💚", "🪞", "⏳", "💔",
                               "🩸", "☠️",  "😱", "🐌", "🎯", "🔮", "☄️"};  // by Boss_Buff

// Explains what bosses can do. Reading it counts once for an achievement.
struct Common_Popup : PopUp_abstract {
  void Started() override {
    PopUp_abstract::Started();
    Tell(Deed::BossPatternsRead);
  }
};

const Template kBossPatterns = Popup<Common_Popup>("보스패턴정보", [](Ui& ui, Common_Popup&) {
  Title(ui, "제목", false);
  ui.Text("안내", theme::Aligned(theme::kNote, Align::Center));
  ui.Scroll({.height = 910, .gap = 8}, [&] {
    for (size_t i = 0; i < kPictures.size(); ++i) {
      const auto pattern = static_cast<Boss_Buff>(i);
      const auto [weakest, strongest] = BossPatten_Class::StrengthOf(pattern);
      ui.Panel(theme::kCard, {.flow = Flow::Row, .gap = 14, .padding = 12}, [&] {
        ui.Panel(theme::kFrame, {.width = 68, .height = 68, .padding = 10},
                 [&] { ui.Image(kPictures[i], {.fill = true}); });
        ui.Column({.grow = 1, .gap = 2}, [&] {
          ui.Text({}, theme::kBody)->Set(TextsOf{LocalTableType::enum_Boss_Buff}(EnumName(pattern)));
          ui.Text(EnumName(pattern), theme::kNote)->Fill(weakest, strongest);
        });
      });
    }
  });
  BackButton(*ui.Button("확인", theme::kGold, {.height = 68}));
});

}  // namespace
