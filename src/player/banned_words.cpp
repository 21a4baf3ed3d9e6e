#include "player/banned_words.h"

#include "backend/names.h"
#include "server/service.h"
#include "server/session.h"

namespace {

constexpr const char* kFilterIds[] = {"nickname_filter_korea", "nickname_filter_global"};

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

Json BannedWords() {
  Json rows = Json::array();
  for (const std::string_view word : kStaffWords) rows.push_back({{"word", word}});
  for (const std::string_view word : kInsults) rows.push_back({{"word", word}});
  return rows;
}

const ServiceEntry kFilters([](backend::Options& options) {
  options.rules["insults"] = kInsults;
  options.rules["staffWords"] = kStaffWords;
  const auto version = static_cast<int>(std::hash<std::string>()(BannedWords().dump()) >> 33);
  for (const std::string id : kFilterIds) options.charts.push_back({id, version, BannedWords, id});
});

}  // namespace

std::string 닉네임필터링UUID(int server) { return kFilterIds[server == 1]; }

std::optional<bool> HasBannedWord(std::string_view text) {
  const backend::Answer answer = Service().Call(backend::ChartRows(닉네임필터링UUID(ServiceRegion())));
  if (!answer.Success()) return std::nullopt;
  return std::ranges::any_of(answer.Rows(), [&](const Json& row) {
    return !backend::FindWord(text, TextOf(row.value("word", Json("")))).empty();
  });
}
