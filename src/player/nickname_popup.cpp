#include "player/nickname_popup.h"

#include "backend/names.h"
#include "engine/base/device.h"
#include "events/event.h"
#include "player/banned_words.h"
#include "server/device_copy.h"
#include "server/save.h"
#include "server/session.h"
#include "server/start_up.h"
#include "shell/game_manager.h"
#include "shell/hooks.h"
#include "shell/links.h"
#include "shell/public_library.h"
#include "shell/sound_manager.h"
#include "shell/texts_of.h"
#include "store/store.h"

using namespace engine;
using backend::Answer;

Signal<std::string> NickName_Create::Renamed;

namespace {

constexpr TextsOf Say{LocalTableType::닉네임생성};

bool IsStart() { return World::Get().SceneName() == "LoadingScene"; }

// A change that was bought and not made yet is asked for again.
const OnMainScene kBoughtChange([](Component&) {
  if (Game().Of<Store>().ChangeNickname_Purchased) PopupManager::Open_PopUP("닉네임생성");
});

}  // namespace

void NickName_Create::SetEventExchangePurchase(int event_goods) {
  price = event_goods;
  isEventExchangePurchase = true;
  Game().Of<Store>().PreviousNickname = Service().Nickname();
}

void NickName_Create::Created() {
  Final_Notice->Hide();
  Success_Notice->Hide();
  WhileShown(Check->Changed, [this](bool agreed) {
    ShowConsent(agreed);
    ErrorMessege->Set("");
    NickNameText->Focus();
  });
  WhileShown(NickNameText->Changed, [this](const std::string&) { ErrorMessege->Set(""); });
  WhileShown(NickNameText->Confirmed, [this](const std::string&) { CreateNickName(); });
}

void NickName_Create::Started() {
  PopUp_abstract::Started();
  ShowConsent(Check->IsOn());
  Create_Btn->OnClick([this] { CreateNickName(); });
  Privacy_Btn->OnClick([] {
    if (!device::OpenLink(kPrivacyPage)) PopupManager::Open_PopUP("개인정보처리방침");
  });
  Final_YesBtn->OnClick([this] { Final_Yes(); });
  BackButton(*Final_NoBtn, *Final_Notice);
  Final_NoBtn->AddClick([this] { NickNameText->Focus(); });
  BackButton(*Success_Btn);
}

// Tapped without it, the button says what is missing.
void NickName_Create::ShowConsent(bool agreed) { Create_Btn->SetLook(agreed ? theme::kGold : theme::kGrey); }

void NickName_Create::CreateNickName() {
  const std::string& name = NickNameText->Get();
  const auto refuse = [this](const char* reason) {
    ErrorMessege->Set(Say(reason));
    SoundManager::Effect_Play(System_Type::거절);
    NickNameText->Focus();
  };
  ErrorMessege->Set("");
  if (name.empty()) return refuse("빈이름");
  const std::optional<bool> banned = HasBannedWord(name);
  if (!banned) return Publiclibrary::NoticePoPUP_Global(InfoType::네트워크오류);
  if (!backend::HasOnlyLetters(name)) return refuse("닉네임생성제한");
  if (*banned) return refuse("닉네임변경불가");
  if (!Check->IsOn()) return refuse("동의필요");
  Final_NickName->Set(Say("닉네임생성확인", name));
  Popup_On(*Final_Notice);
}

void NickName_Create::Final_Yes() {
  if (IsStart()) {
    if (!SetName()) return;
    Game().Of<StartUp>().Begin();
    return Close();
  }
  if (!MayChange() || !WriteLog() || !SetName()) return;
  Pay();
  Renamed(Service().Nickname());
  Popup_Off(*Final_Notice);
  Popup_On(*Success_Notice);
}

// Whether the change is paid for and the name is free.
bool NickName_Create::MayChange() const {
  const GameManager& game = Game();
  const bool paid =
      isEventExchangePurchase ? game.Of<Event>().Event_Goods_Count >= price : game.Of<Store>().ChangeNickname_Purchased;
  if (!paid) {
    Publiclibrary::NoticePoPUP_Global(isEventExchangePurchase ? InfoType::재화부족 : InfoType::사용불가);
    return false;
  }
  const std::string& name = NickNameText->Get();
  const Answer answer = Service().Call(backend::FindPlayer(name));
  if (answer.status == 404) return true;
  // It may be his by now, where only the answer to the last try was lost.
  if (answer.Success() && answer.body.at("inDate") == Service().InDate() && name != Service().Nickname()) return true;
  if (answer.Success()) {
    Publiclibrary::NoticePoPUP(Say("알림_사용중닉네임"));
  } else {
    Publiclibrary::NoticePoPUP_Global(InfoType::네트워크오류);
  }
  return false;
}

bool NickName_Create::WriteLog() {
  const Store& store = Game().Of<Store>();
  Json content;
  if (isEventExchangePurchase) {
    content = {{"교환품목", "닉네임"}, {"이벤트재화", Game().Of<Event>().Event_Goods_Count.Get()}, {"가격", price}};
  }
  content["이전닉네임"] = store.PreviousNickname;
  content["현재닉네임"] = NickNameText->Get();
  const Answer answer = Publiclibrary::Insert_Log(isEventExchangePurchase ? store.EventLogName : "닉네임변경", content);
  if (!answer.Success()) Publiclibrary::NoticePoPUP_Global(InfoType::네트워크오류);
  return answer.Success();
}

bool NickName_Create::SetName() {
  const Answer answer = Service().Call(backend::SetNickname(NickNameText->Get()));
  if (answer.status == 400) {
    Publiclibrary::NoticePoPUP(Say("알림_잘못된닉네임"));
  } else if (answer.status == 409) {
    Publiclibrary::NoticePoPUP(Say("알림_사용중닉네임"));
  } else if (answer.TooManyRequests()) {
    Publiclibrary::NoticePoPUP(Say("알림_변경과다"));
  } else if (!answer.Success()) {
    Publiclibrary::NoticePoPUP_Global(InfoType::네트워크오류);
  }
  return answer.Success();
}

void NickName_Create::Pay() {
  if (isEventExchangePurchase) {
    ++Game().Of<Event>().Event_ExChange_NickName;
    Publiclibrary::재화값변동(Reword::이벤트재화, -price);
    Save();
  } else {
    Game().Of<Store>().ChangeNickname_Purchased = false;
    Save();
  }
}

static const Template kNickname = Popup<NickName_Create>("닉네임생성", [](Ui& ui, NickName_Create& popup) {
  Title(ui, "제목", !IsStart());
  const std::string before = IsStart() ? Game().Of<DeviceCopy>().Nickname() : "";
  ui.Text(before.empty() ? "안내" : "이름잃음", theme::kCentered);
  popup.NickNameText = ui.Input("입력", backend::kLongestNickname, {.height = 72});
  popup.NickNameText->Set(before);
  popup.ErrorMessege = ui.Text("", theme::Colored(theme::kSmall, theme::kRed), {.height = 28});
  ui.Row({.gap = 12}, [&] {
    popup.Check = ui.Toggle("동의", {.grow = 1});
    popup.Privacy_Btn = ui.Button("보기", theme::kBlue, {.width = 120, .height = 52});
  });
  popup.Create_Btn = ui.Button("만들기", theme::kGold, {.height = 68});

  const Box window{.width = 560, .flow = Flow::Column, .gap = 22, .padding = 26, .apart = true};
  popup.Final_Notice = &ui.Panel(theme::kSheet, window, [&] {
                            popup.Final_NickName = ui.Text("", theme::kCentered);
                            ui.Row({.gap = 16}, [&] {
                              popup.Final_NoBtn = ui.Button("다시정하기", theme::kBlue, {.height = 64, .grow = 1});
                              popup.Final_YesBtn = ui.Button("좋아요", theme::kGold, {.height = 64, .grow = 1});
                            });
                          })->object();
  popup.Success_Notice = &ui.Panel(theme::kSheet, window, [&] {
                              ui.Text("변경완료", theme::kCentered);
                              popup.Success_Btn = ui.Button("확인", theme::kGold, {.height = 64});
                            })->object();
});
