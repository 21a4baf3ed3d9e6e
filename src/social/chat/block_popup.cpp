#include "backend/requests/chat.h"
#include "goods/popup_head.h"
#include "server/session.h"
#include "shell/parts/empty_note.h"
#include "shell/parts/lines.h"
#include "shell/popup.h"
#include "shell/public_library.h"
#include "shell/sound_manager.h"

using namespace engine;

namespace {

struct ItemList : Component {
  Part<Text> NickName;
  Part<Button> lift;
};

// The players whose lines the player doesn't get.
struct Info_Block : PopUp_abstract {
  Part<List<ItemList>> ListRoot;
  Part<Object> empty;

  void Created() override { Get_blockList(); }

  void Get_blockList() {
    Service().Send(backend::BlockList(), [self = Ref(this)](const backend::Answer& answer) {
      if (!self) return;
      if (!answer.Success()) return Publiclibrary::NoticePoPUP_Global(InfoType::네트워크오류), self->Close();
      self->Show(answer.Rows());
    });
  }

  void Show(const Json& blocked) {
    empty->Show(blocked.empty());
    ListRoot->Show(blocked.size(), [this, blocked](ItemList& row, size_t index) {
      row.NickName->Set(blocked.at(index).at("nickname"));
      row.lift->OnClick([this, player = blocked[index].value("gamerInDate", "")] { BlockCancle_Func(player); });
    });
  }

  void BlockCancle_Func(const std::string& player) {
    constexpr int kNotBlocked = 404;
    const backend::Answer answer = Service().Call(backend::Unblock(player));
    if (answer.Success()) {
      SoundManager::Effect_Play(System_Type::포인트및능력치누르기);
      Publiclibrary::NoticePoPUP_Global_To_Direct("차단을 해제하였습니다", "Unblocked");
    } else if (answer.status == kNotBlocked) {
      Publiclibrary::NoticePoPUP_Global_To_Direct("해당 유저는 차단 목록에 존재하지 않습니다",
                                                  "This user is not on the block list");
    } else {
      return Publiclibrary::NoticePoPUP_Global(InfoType::네트워크오류);
    }
    Get_blockList();
  }
};

const Template kBlocks = Popup<Info_Block>("차단목록", [](Ui& ui, Info_Block& popup) {
  Head(ui, {.title = "제목", .about = "설명", .picture = "🚫", .color = theme::kRed});
  ui.Panel(theme::kWell, {.height = 560, .padding = 8}, [&] {
    popup.ListRoot = ui.List<ItemList>(80, {.fill = true}, [](Ui& line, ItemList& row) {
      line.Set({.flow = Flow::Row, .gap = 14, .padding = {16, 8}});
      line.Here().Add<Panel>(theme::kCard);
      line.Image("🙊", {.width = 48, .height = 48});
      row.NickName = PlainLines(line, theme::kBody, {.grow = 1});
      row.lift = line.Button("해제", theme::kBlue, {.width = 160, .height = 56});
    });
    popup.empty = EmptyNote(ui, "🕊️", "비었음");
  });
});

}  // namespace
