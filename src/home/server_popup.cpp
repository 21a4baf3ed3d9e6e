#include "home/server_popup.h"

#include "shell/texts_of.h"

using namespace engine;

void Select_Server::Init(LoadingManager::서버 server) {
  CurrentServer = server;
  현재서버->Fill(EnumName(server));
  for (size_t i = 0; i < 서버버튼.size(); ++i) {
    const bool chosen = i == static_cast<size_t>(server);
    서버버튼[i]->SetText(TextsOf{LocalTableType::서버선택}(chosen ? "선택중" : "선택하기"));
    서버버튼[i]->SetInteractable(!chosen);
  }
}

void Select_Server::Started() {
  PopUp_abstract::Started();
  for (size_t i = 0; i < 서버버튼.size(); ++i) {
    서버버튼[i]->OnClick([this, i] { Init(static_cast<LoadingManager::서버>(i)); });
  }
  확인버튼->OnClick([this] {
    LoadingManager::서버설정(CurrentServer);
    CloseButton();
  });
}

static const Template kSelectServer = Popup<Select_Server>(
    "서버선택",
    [](Ui& ui, Select_Server& popup) {
      Title(ui, "제목");
      ui.Text("안내", theme::Aligned(theme::kNote, Align::Center));
      const std::array<const char*, 2> pictures{"🏯", "🌏"};
      for (size_t i = 0; i < pictures.size(); ++i) {
        const std::string name(EnumNames<LoadingManager::서버>()[i]);
        ui.Panel(theme::kCard, {.flow = Flow::Row, .gap = 16, .padding = 14}, [&] {
          ui.Panel(theme::kFrame, {.width = 76, .height = 76, .padding = 10},
                   [&] { ui.Image(pictures[i], {.fill = true}); });
          ui.Column({.grow = 1}, [&] {
            ui.Text("", theme::kHeading)->Set(name);
            ui.Text("설명_" + name, theme::kNote);
          });
          popup.서버버튼[i] = ui.Button("선택하기", theme::kBlue, {.width = 170, .height = 64});
        });
      }
      popup.현재서버 = ui.Text("현재서버", theme::kCentered);
      popup.확인버튼 = ui.Button("확인", theme::kGold, {.height = 68});
    },
    [](Select_Server& popup) { popup.Init(LoadingManager::서버::Korea); });
