#include "server/charts/service_charts.h"

#include "server/service.h"

namespace {

constexpr std::string_view kFilterIds[] = {"nickname_filter_korea", "nickname_filter_global"};

// No nickname and no guild's name may hold either; the chat masks the insults. A space stands for a word's end (see
// backend::FindWord), which leaves people their names: Badminton, Stafford, Devin, Yamashita, Grape, 공지영.
constexpr std::string_view kStaffWords[] = {
    "wayblade",  " admin",    "admin ",       " gm",       " cm ",       " mod ",     " dev ",       "operator",
    "moderator", "developer", "gamemaster",   " official", " staff ",    " support ", " system",     " server ",
    " notice",   "helpdesk",  "웨이블레이드", "운영자",    "운영팀",     "운영진",    " 운영",       "관리자",
    "관리팀",    " 관리 ",    "개발자",       "개발팀",    "개발진",     "고객센터",  "고객지원",    "게임마스터",
    "지엠",      "쥐엠",      "시스템",       " 공식",     "공지사항",   "공지봇",    "공지 ",       " 알림",
    "알림 ",     " 서버 ",    "점검 ",        "어드민",    "보안팀",     "announce",  "maintenance", "liveops",
    "csteam",    "스태프",    "담당자",       "매니저",    "모더레이터", "고객팀",    "지원팀",      "기술팀",
    "결제팀",    "환불팀",    "이벤트팀",     "안내봇",    "안내 ",      " manager ", "gameteam",    "eventteam",
    "상담원",    "알리미",    "helpcenter",   "customer",  "서버관리",   "게임관리",  "moderation",  "서버운영",
    "게임운영"};
constexpr std::string_view kInsults[] = {"씨발",  "시발",    "병신",   "개새끼", "지랄",  "좆",
                                         "섹스",  "fuck",    " shit",  "shit ",  "bitch", " cunt",
                                         "cunt ", " nigger", "faggot", " rape",  "porn",  "hitler"};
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
  for (const Chart* chart : Chart::All()) {
    if (!chart->IsAsked(server)) continue;
    const auto is_it = [chart](const Json& row) { return row.value("chartName", Json()) == chart->Name(); };
    const auto row = std::ranges::find_if(list, is_it);
    if (row == list.end()) {
      requests.push_back({chart, chart->Name()});
    } else if (row->value("version", Json()) == chart->Version()) {
      chart->Fill();
    } else {
      requests.push_back({chart, TextOf(row->value("selectedChartFileId", Json()))});
    }
  }
  return requests;
}
