#include "home/loading_manager.h"
#include "shell/popup.h"

using namespace engine;

namespace {

// Chooses the language, at once.
struct Select_Languege : PopUp_abstract {
  std::array<Part<Button>, 2> 언어버튼;

  void Started() override {
    PopUp_abstract::Started();
    for (size_t i = 0; i < 언어버튼.size(); ++i) {
      const auto language = static_cast<LoadingManager::언어>(i);
      언어버튼[i]->SetLook(i == static_cast<size_t>(Texts::Get().Selected()) ? theme::kGold : theme::kBlue);
      언어버튼[i]->OnClick([language] {
        LoadingManager::언어설정(language);
        CloseButton();
      });
    }
  }
};

const Template kSelectLanguage = Popup<Select_Languege>("언어선택", [](Ui& ui, Select_Languege& popup) {
  Title(ui, "제목");
  for (size_t i = 0; i < popup.언어버튼.size(); ++i) {
    popup.언어버튼[i] = ui.Button("", theme::kBlue, {.height = 84});
    popup.언어버튼[i]->SetText(std::string(EnumNames<LoadingManager::언어>()[i]));
  }
});

}  // namespace
