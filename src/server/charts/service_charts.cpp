#include "server/charts/service_charts.h"

#include "server/service.h"

namespace {

constexpr std::string_view kFilterIds[] = {"nickname_filter_korea", "nickname_filter_global"};

// No nickname and no guild's name may hold either; the chat masks the insults.
constexpr std::string_view kStaffWords[] = {
    "운영자",    "관리자", "운영팀", "고객센터", "공지",       "알림",      "notice", "시스템",   "admin", "operator",
    "moderator", "system", "staff",  "support",  "gamemaster", "developer", "개발자", "official", "공식",  "wayblade"};
constexpr std::string_view kInsults[] = {"씨발", "시발",  "병신", "개새끼", "지랄",   "좆",   "섹스", "fuck",
                                         "shit", "bitch", "cunt", "nigger", "faggot", "rape", "porn", "hitler"};
const ServiceEntry kFilters([](backend::Options& options) {
  options.rules["insults"] = kInsults;
  options.rules["staffWords"] = kStaffWords;
});

Json BannedWords() {
  Json rows = Json::array();
  for (const std::string_view word : kStaffWords) rows.push_back({{"word", word}});
  for (const std::string_view word : kInsults) rows.push_back({{"word", word}});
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
      requests.push_back({chart, chart->Name()});
    }
  }
  return requests;
}
