#include "server/charts/service_charts.h"

namespace {

constexpr std::string_view kFilterIds[] = {"nickname_filter_korea", "nickname_filter_global"};

// Names that pass for the game's staff, and insults.
constexpr std::string_view kBannedWords[] = {
    "운영자", "관리자", "운영팀", "고객센터", "공지",     "시스템",    "씨발",   "시발",  "병신",    "개새끼",
    "지랄",   "좆",     "섹스",   "admin",    "operator", "moderator", "system", "staff", "support", "gamemaster",
    "fuck",   "shit",   "bitch",  "cunt",     "nigger",   "faggot",    "rape",   "porn",  "hitler",
};

Json BannedWords() {
  Json rows = Json::array();
  for (const std::string_view word : kBannedWords) rows.push_back({{"word", word}});
  return rows;
}

}  // namespace

std::vector<backend::Chart> ChartsForService() {
  std::vector<backend::Chart> charts;
  for (const Chart* chart : Chart::All()) {
    charts.push_back({chart->Name(), chart->Version(), [chart] { return chart->MakeRows(); }});
  }
  const auto words = static_cast<int>(std::hash<std::string>()(BannedWords().dump()) >> 33);
  for (const std::string_view id : kFilterIds) charts.push_back({std::string(id), words, BannedWords, std::string(id)});
  return charts;
}

std::string 닉네임필터링UUID(int server) { return std::string(kFilterIds[server == 1]); }

std::vector<ChartRequest> ChartsToAsk(const Json& list, int server) {
  std::vector<ChartRequest> requests;
  for (const Json& row : list) {
    const Chart* chart = Chart::Find(TextOf(row.value("chartName", Json())));
    if (chart && chart->IsAsked(server)) {
      requests.push_back({chart, TextOf(row.value("selectedChartFileId", Json()))});
    }
  }
  for (const Chart* chart : Chart::All()) {
    if (chart->IsAsked(server) && std::ranges::find(requests, chart, &ChartRequest::chart) == requests.end()) {
      throw BadValue("the service has no chart " + chart->Name());
    }
  }
  return requests;
}
