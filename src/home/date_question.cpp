#include "backend/backend.h"
#include "home/loading_manager.h"
#include "server/session.h"
#include "shell/notices/notice_body.h"
#include "shell/texts_of.h"

using namespace engine;

namespace {

constexpr TextsOf Say{"날짜확인"};

std::string InWords(backend::Utc time) {
  const ServerTime date = ServerTime::FromUtc(time);
  return Say("날짜", date.Year(), Say(std::to_string(date.Month())), date.Day());
}

struct DateQuestion : PopUp_abstract {
  Part<Text> words;
  Part<Button> yes;

  void Ask(const backend::DoubtedDate& date) {
    const std::string ends = date.says > date.last ? Say("지난것") : "";
    words->Set(Say(date.is_new ? "처음" : "내용", InWords(date.says), InWords(date.last), ends));
  }
};

const Template kQuestion = Popup<DateQuestion>(
    "날짜확인",
    [](Ui& ui, DateQuestion& popup) {
      popup.words = NoticeBody(ui, "📅", {});
      ui.Row({.gap = 16}, [&] {
        BackButton(*ui.Button("아니요", theme::kBlue, {.height = 68, .grow = 1}));
        popup.yes = ui.Button("예", theme::kBlue, {.height = 68, .grow = 1});
      });
    },
    [](DateQuestion& popup) { popup.Ask({ServerTime(2037, 3, 3).ToUtc(), ServerTime(2026, 12, 28).ToUtc(), false}); });

}  // namespace

// Whatever closes the question without a yes is a no: then the game goes on from the last date.
Routine AskAboutDate() {
  backend::Backend* service = OwnService();
  const auto doubt = service ? service->DateInDoubt() : std::nullopt;
  if (!doubt) co_return;
  DateQuestion& question = PopupManager::Open<DateQuestion>("날짜확인");
  question.Ask(*doubt);
  question.yes->OnClick([service] {
    service->TrustDate();
    PopUp_abstract::CloseButton();
  });
  const Ref<Object> open = &question.object();
  co_await Until([&open] { return !open; });
}
