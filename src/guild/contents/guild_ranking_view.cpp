#include "guild/contents/guild_ranking_view.h"

#include "guild/contents/guild_contents.h"
#include "guild/membership/guild_actions.h"
#include "modes/hub/allowance.h"
#include "modes/hub/mode_screens.h"
#include "server/session.h"
#include "shell/parts/time_left.h"

using namespace engine;

namespace {

std::vector<RankEntry> GuildsOf(const backend::Answer& answer) {
  std::vector<RankEntry> entries;
  for (const Json& row : answer.Rows()) {
    entries.push_back({row.value("rank", 0), row.value("guildName", ""), row.value("guildInDate", ""),
                       row.value("score", int64_t{0})});
  }
  return entries;
}

struct EntryWords : Component {
  const HubTile* content = nullptr;
  Part<Text> entries;

  void Started() override {
    content->row.allowance->Renew();
    FollowEntries(*this, *content, [this] {
      entries->Set(GuildText(GuildContentsAreOpen() ? "오늘입장" : "휴무", content->State().text));
      entries->SetColor(MayEnter(*content) ? theme::kGreen : theme::kSoft);
    });
  }
};

}  // namespace

void LoadGuildRanks(const std::string& ranking, int around, std::function<void(GuildRanks)> then) {
  constexpr int kBest = 100;
  backend::Session& session = Service();
  session.Send(backend::OwnGuildRank(ranking, around), [=, &session](const backend::Answer& answer) {
    GuildRanks ranks{
        .failed = answer.ServerError() || answer.status == 408 || answer.status == 401 || answer.TooManyRequests(),
        .entries = GuildsOf(answer),
        .own = {.nickname = "-"}};
    if (const LoadedGuild guild = OwnGuild()) {
      const auto own = std::ranges::find(ranks.entries, guild->inDate, &RankEntry::player);
      ranks.own = own != ranks.entries.end() ? *own : RankEntry{.nickname = guild->guildName, .player = guild->inDate};
    }
    if (ranks.failed || around > 0) return then(std::move(ranks));
    session.Send(backend::GuildRankingPage(ranking, kBest), [=](const backend::Answer& page) {
      then({.failed = !page.Success(), .entries = GuildsOf(page), .own = ranks.own});
    });
  });
}

void EntryState(Ui& outer, const HubTile& content) {
  Ui ui(outer.Here(), "길드");
  ui.Part<EntryWords>({.flow = Flow::Column, .gap = 8}, [&](EntryWords& words) {
    words.content = &content;
    words.entries = ui.Text({}, theme::Sized(theme::kOutside, 28));
    ui.Row([&] { TimeLeftPill(ui)->UntilEach(GuildContentsNextTurn); });
    ui.Text("운영시간", theme::kOutside);
  });
}
