#include "shell/notices/save_notices.h"

#include "backend/backend.h"
#include "engine/base/device.h"
#include "engine/base/log.h"
#include "server/device_copy.h"
#include "server/session.h"
#include "shell/notices/notice_body.h"
#include "shell/popup.h"
#include "shell/texts_of.h"

using namespace engine;

namespace {

constexpr const char* kTexts = "기록보관";

constexpr TextsOf Say{kTexts};

std::string InWords(backend::Utc time) {
  const ServerTime at = ServerTime::FromUtc(time);
  return Format("{0}-{1:00}-{2:00} {3:00}:{4:00}", at.Year(), at.Month(), at.Day(), at.Hour(), at.Minute());
}

// Tells what became of the save, and names the place on the disk.
struct 기록보관_Popup : PopUp_abstract {
  Part<Text> words;
};

// The last save has failed. The game stays open unless the player insists.
struct Unsaved_Exit : PopUp_abstract {};

Object& Tell(const std::string& words) {
  기록보관_Popup& popup = PopupManager::Open<기록보관_Popup>(kTexts);
  popup.words->Set(words);
  return popup.object();
}

const Template kRecovered = Popup<기록보관_Popup>(
    kTexts,
    [](Ui& ui, 기록보관_Popup& popup) {
      popup.words = NoticeBody(ui, "📜", {});
      popup.words->plain = true;
      BackButton(*ui.Button("확인", theme::kGold, {.height = 68}));
    },
    [](기록보관_Popup& popup) {
      popup.words->Set(RecoveryText(
          {device::DataFolder() / "korea.db.aside-1", {"Weapon", "Pet"}, ServerTime(2026, 3, 1, 20, 15).ToUtc()}));
    });

const Template kUnsaved = Popup<Unsaved_Exit>("저장실패", [](Ui& ui, Unsaved_Exit&) {
  NoticeBody(ui, "💾");
  ui.Row({.gap = 16}, [&] {
    ui.Button("그래도종료", theme::kBlue, {.height = 68, .grow = 1})->OnClick(device::Quit);
    BackButton(*ui.Button("계속하기", theme::kGold, {.height = 68, .grow = 1}));
  });
});

}  // namespace

std::string RecoveryText(const backend::Recovery& recovery) {
  std::string text = Say("손상");
  if (!recovery.taken.empty()) text += "\n" + Say("사본에서", InWords(recovery.copied));
  if (recovery.lost) text += "\n" + Say("사본없음");
  if (recovery.taken.empty() && !recovery.lost) text += "\n" + Say("손실없음");
  if (!recovery.aside.empty()) text += "\n\n" + Say("보관위치", recovery.aside.string());
  return text;
}

Routine TellRecovery() {
  if (std::exchange(Game().Of<DeviceCopy>().gave_back, false)) {
    const Ref<Object> told = &Tell(Say("서버복원"));
    co_await Until([&told] { return !told; });
  }
  backend::Backend* service = OwnService();
  const std::optional<backend::Recovery> recovery = service ? service->TakeRecovery() : std::nullopt;
  if (!recovery) co_return;
  for (const std::string& table : recovery->taken) Log("taken from the copy of the save: " + table);
  const Ref<Object> told = &Tell(RecoveryText(*recovery));
  co_await Until([&told] { return !told; });
}

void TellFolderTrouble(const std::string& reason) { Tell(Say("폴더사용불가", device::DataFolder().string(), reason)); }
void TellNewerSave() { Tell(Say("새버전기록", device::DataFolder().string())); }
