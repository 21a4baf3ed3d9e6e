#include "engine/objects/world.h"
#include "guild/membership/own_guild.h"
#include "server/session.h"
#include "shell/game_manager.h"
#include "shell/hooks.h"
#include "shell/notices/notice_body.h"
#include "shell/public_library.h"
#include "shell/texts_of.h"

using namespace engine;

// What others do in the guild reaches a game that is running: it loads the guild anew, and tells the player what was
// decided about him.

namespace {

constexpr const char* kPopup = "길드소식";
constexpr double kAskEvery = 4;  // seconds

struct GuildNews_Popup : PopUp_abstract {
  Part<Text> words;
};

const Template kNews = Popup<GuildNews_Popup>(
    kPopup,
    [](Ui& ui, GuildNews_Popup& popup) {
      popup.words = NoticeBody(ui, "🚩", {});
      BackButton(*ui.Button("확인", theme::kGold, {.height = 68}));
    },
    [](GuildNews_Popup& popup) { popup.words->Set(TextsOf{kPopup}(backend::guild::kAccepted, "Owls")); });

// It stays until he is back, but covers neither a fight nor what he is reading.
void Tell(const std::string& news) {
  if (PopupManager::Top() || World::Get().SceneName() != "MainScene") return Publiclibrary::NoticePoPUP(news);
  PopupManager::Open<GuildNews_Popup>(kPopup).words->Set(news);
}

void AskForNews();

void Hear(const backend::Answer& answer) {
  GuildState& state = Game().Of<GuildState>();
  state.asks_for_news = false;
  if (answer.Success()) state.news_told.clear();
  if (!answer.Success() || Game().IsChangingScene()) return;  // the next scene asks again
  std::string news;
  for (const Json& row : answer.Rows()) {
    news += (news.empty() ? "" : "\n") + TextsOf{kPopup}(row.value("kind", ""), Verbatim(row.value("guildName", "")));
    state.news_told = row.value("inDate", "");
  }
  if (!news.empty()) Tell(news);
  state.applies = answer.body.value("applies", false);
  state.applied_to = answer.body.value("appliedTo", std::set<std::string>());
  const LoadedGuild guild = OwnGuild();
  const std::string its = answer.body.value("guild", "");
  const auto changes = answer.body.value("changes", int64_t{0});
  const bool as_before = guild ? guild->inDate == its && guild->changes == changes : its.empty();
  if (!as_before) Guild_BuffCheck();
  if (!state.news_told.empty()) AskForNews();  // or he would be told again at his next start
}

void AskForNews() {
  GuildState& state = Game().Of<GuildState>();
  if (!IsConnected() || std::exchange(state.asks_for_news, true)) return;
  Service().Send(backend::GuildNews(state.news_told), Hear);
}

const AfterSceneChange kAsks(AskForNews);
// On his own service there is nobody else.
const AfterLoad kAsksOften([] {
  if (OwnService()) return;
  Every(kAskEvery, [] {
    if (OwnGuild() || Game().Of<GuildState>().applies) AskForNews();
  });
});

}  // namespace
