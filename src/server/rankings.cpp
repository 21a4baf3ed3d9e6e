#include "server/rankings.h"

#include "backend/session.h"
#include "server/data_manager.h"
#include "server/tables/table.h"
#include "shell/hooks.h"

using backend::Season;
using engine::ServerTime;

static std::vector<backend::Ranking (*)()>& Registry() {
  static std::vector<backend::Ranking (*)()> rankings;
  return rankings;
}

RankingEntry::RankingEntry(backend::Ranking (*make)()) { Registry().push_back(make); }

std::vector<backend::Ranking> RankingsForService() {
  std::vector<backend::Ranking> made;
  for (const auto make : Registry()) made.push_back(make());
  return made;
}

ServerTime EndOfSeason(Season season) {
  return season == Season::Day    ? DataManager::Get_Init_12AM_ServerTime()
         : season == Season::Week ? DataManager::Get_Init_Monday_12AM_ServerTime()
                                  : DataManager::Get_Init_MonthFirstDay_12AM_ServerTime();
}

// --- The player's own scores ---

namespace {

struct Kept {
  std::string ranking, table, columns;  // the last as JSON
  int64_t score = 0;
  ServerTime season_end;
  STORED_MEMBERS(Kept, ranking, table, columns, score, season_end)

  bool Counts() const { return DataManager::Now() < season_end; }
  bool Post() const {
    const DataManager& data = *DataManager::instance;
    return data.session().Call(backend::PostScore(ranking, table, data.Indate(table), ParseText(columns))).Success();
  }
};
struct KeptScores {
  std::vector<Kept> list;  // one a ranking
};
const TableOf<KeptScores> kTable("Scores", [](TableOf<KeptScores>& table) { table.Column("Kept", &KeptScores::list); });

std::vector<Kept>& Scores() { return Game().Of<KeptScores>().list; }
const OnClock kServiceAnswers([] {
  for (const Kept& score : std::vector(Scores())) {  // a copy, as an answer may have the list saved
    if (score.Counts() && score.Post()) ForgetKeptScore(score.ranking);
  }
});

}  // namespace

bool PostScore(const std::string& ranking, const std::string& table, const Json& columns) {
  const std::vector<backend::Ranking> all = RankingsForService();
  const backend::Ranking& described = *std::ranges::find(all, ranking, &backend::Ranking::id);
  ForgetKeptScore(ranking);
  Scores().push_back({ranking, table, columns.dump(), columns.at(described.score), EndOfSeason(described.season)});
  DataManager::instance->Server_Save();
  DataManager::instance->SendSaves();  // first, so that not even a kill loses it
  if (!Scores().back().Post()) return false;
  ForgetKeptScore(ranking);
  DataManager::instance->Server_Save(SaveTime::Soon);
  return true;
}

void ForgetKeptScore(const std::string& ranking) {
  std::erase_if(Scores(), [&](const Kept& score) { return score.ranking == ranking; });
}

std::optional<int64_t> KeptScore(const std::string& ranking) {
  const auto kept = std::ranges::find(Scores(), ranking, &Kept::ranking);
  return kept != Scores().end() && kept->Counts() ? std::optional(kept->score) : std::nullopt;
}

std::optional<RankPlace> PlaceIn(const backend::Answer& answer) {
  constexpr int kUnranked = 404;
  if (!answer.Success() && answer.status != kUnranked) return std::nullopt;
  if (answer.Rows().empty()) return RankPlace();
  const Json& row = answer.Rows()[0];
  return RankPlace{row.value("score", int64_t{0}), row.value("rank", 0)};
}

std::optional<int64_t> OwnScore(const std::string& ranking) {
  const std::optional<RankPlace> own = PlaceIn(DataManager::instance->session().Call(backend::OwnRank(ranking)));
  return own ? std::optional(KeptScore(ranking).value_or(own->score)) : std::nullopt;
}
