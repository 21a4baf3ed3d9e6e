#include "shell/notices/save_notices.h"

#include "backend/backend.h"
#include "engine/base/device.h"
#include "engine/base/log.h"
#include "server/device_copy.h"
#include "server/loading_text.h"
#include "server/service.h"
#include "server/session.h"
#include "shell/error_popup.h"
#include "shell/hooks.h"
#include "shell/notices/notice_body.h"
#include "shell/parts/lines.h"
#include "shell/popup.h"
#include "shell/texts_of.h"

using namespace engine;

namespace {

constexpr const char *kTexts = "기록보관", *kChoice = "기록선택";

constexpr TextsOf Say{kTexts}, Word{kChoice};

std::string InWords(backend::Utc time) {
  const ServerTime at = ServerTime::FromUtc(time);
  return Format("{0}-{1:00}-{2:00} {3:00}:{4:00}", at.Year(), at.Month(), at.Day(), at.Hour(), at.Minute());
}

std::string HeroOf(const backend::SaveShown& save) {
  const auto number = [&save](const char* table, const char* column) {
    return ParseNumber<int>(TextOf(save.rows.value(table, Json::object()).value(column, Json())), 1);
  };
  return Word("영웅", save.nickname, number("PlayerInfo", "swordsmanship_Level"), number("Stage", "current_Stage"));
}

// Tells what became of the save, and names the place on the disk.
struct 기록보관_Popup : PopUp_abstract {
  Part<Text> words;
};

// The last save has failed. The game stays open unless the player insists.
struct Unsaved_Exit : PopUp_abstract {};

// Two saves are there, or one that was deleted. Nothing but an answer closes it.
struct SaveChoice : PopUp_abstract {
  struct Save {
    Part<Button> button;
    Part<Text> hero, changed;

    void Show(const std::string& name, const std::optional<backend::SaveShown>& save) const {
      button->SetText(name);
      hero->object().Show(save.has_value());
      changed->object().Show(save.has_value());
      if (!save) return;
      hero->Set(HeroOf(*save));
      changed->Set(InWords(save->changed));
    }
  };
  Part<Text> words;
  Save played, other;

  void Ask(const backend::Replaced& saves) {
    words->Set(Word(saves.deleted ? "삭제" : "교체") + "\n\n" + Word("보관", device::DataFolder().string()));
    played.Show(Word("플레이한것"), saves.played);
    other.Show(Word(saves.deleted ? "새로시작" : "놓인것"), saves.other);
  }
};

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

// His next start asks which save goes on, where this one could be kept.
void TellReplaced() {
  const char* told = "에러_기록바뀜_1";
  std::function<void()> again;
  try {
    OwnService()->KeepPlayed();
  } catch (const std::exception& error) {
    Log(error.what());
    told = "에러_기록바뀜_2";
    again = TellReplaced;
  }
  ShowError(LoadingText("에러_기록바뀜_0"), LoadingText(told), again);
}

const AfterLoad kWatchesTheFile([] {
  if (!OwnService()) return;
  Every(1, [] {  // whoever is killed before that loses the session
    if (!ShownError() && OwnService()->IsReplaced()) TellReplaced();
  });
});

const Template kSaveChoice = Popup<SaveChoice>(
    kChoice,
    [](Ui& ui, SaveChoice& popup) {
      popup.words = NoticeBody(ui, "📜", {});
      popup.words->plain = true;
      for (SaveChoice::Save* save : {&popup.played, &popup.other}) {
        const Box box{.height = 116, .flow = Flow::Column, .across = Across::Center, .along = Align::Center};
        save->button = ui.Button(theme::kBlue, box, [&] {
          ui.Text({}, theme::kButtonText);
          save->hero = PlainText(ui, theme::kNote);
          save->changed = ui.Text({}, theme::kNote);
        });
      }
    },
    [](SaveChoice& popup) {
      const auto save = [](const char* nickname, int level, int stage, ServerTime changed) {
        return backend::SaveShown{
            nickname,
            {{"PlayerInfo", {{"swordsmanship_Level", level}}}, {"Stage", {{"current_Stage", stage}}}},
            changed.ToUtc()};
      };
      popup.Ask({save("Rowan", 15, 32, {2026, 3, 1, 20, 15}),
                 save("가나다라마바사아자차카타", 123'456, 12'345, {2026, 3, 1, 20, 15})});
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

Routine AskWhichSave(int region) {
  const std::optional<backend::Replaced> saves = ReplacedSave(region);
  if (!saves) co_return;
  SaveChoice& question = PopupManager::Open<SaveChoice>(kChoice);
  question.Ask(*saves);
  std::optional<bool> played;
  question.played.button->OnClick([&played] { played = true; });
  question.other.button->OnClick([&played] { played = false; });
  co_await Until([&played] { return played.has_value(); });
  question.Close();
  ChooseSave(region, *played);
}

void TellFolderTrouble(const std::string& reason) { Tell(Say("폴더사용불가", device::DataFolder().string(), reason)); }
void TellNewerSave() { Tell(Say("새버전기록", device::DataFolder().string())); }
