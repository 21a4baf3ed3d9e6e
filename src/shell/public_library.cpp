#include "shell/public_library.h"

#include "engine/base/numbers.h"
#include "server/outbox.h"
#include "server/save.h"
#include "server/session.h"
#include "shell/game_manager.h"
#include "shell/sound_manager.h"

namespace {

constexpr size_t kUnits = 110;

// The word of each group of four digits above the lowest.
constexpr std::array<std::string_view, kUnits> kKoreanUnits{
    "",   "만", "억", "조", "경", "해", "자", "양", "구", "간", "정", "재", "극", "항", "하", "사", "아", "승", "기",
    "모", "키", "초", "와", "나", "유", "타", "카", "가", "다", "라", "마", "바", "차", "전", "파", "하", "거", "너",
    "더", "러", "머", "버", "서", "어", "저", "처", "퍼", "허", "고", "노", "도", "로", "무", "보", "소", "오", "주",
    "추", "코", "포", "토", "호", "그", "느", "드", "르", "므", "브", "스", "으", "즈", "츠", "크", "트", "프", "흐",
    "기", "니", "디", "리", "미", "비", "시", "이", "지", "치", "키", "티", "피", "히", "개", "내", "대", "래", "매",
    "배", "새", "애", "재", "채", "캐", "태", "패", "해", "게", "네", "데", "레", "메", "베"};

// A to Z, then Aa to Az, Ba and so on.
std::string LetterUnit(size_t index) {
  if (index == 0) return {};
  if (index <= 26) return {static_cast<char>('A' + index - 1)};
  return {static_cast<char>('A' + (index - 27) / 26), static_cast<char>('a' + (index - 27) % 26)};
}

}  // namespace

std::string Publiclibrary::Change_Unit(const BigInteger& number) {
  if (number < 0) return "-" + Change_Unit(BigInteger(-number));
  if (number < 10000) return number.str();
  // Only two groups are shown, and a hit's hundreds of digits take long to write out.
  static const auto kGroups = [] {
    std::array<BigInteger, kUnits - 1> powers{1};
    for (size_t i = 1; i < powers.size(); ++i) powers[i] = powers[i - 1] * 10000;
    return powers;
  }();
  const size_t least_top = msb(number) * 3 / 10 / 4;  // a bit is a little more than 0.3 digits
  const size_t dropped = std::clamp<size_t>(least_top, 1, kGroups.size()) - 1;
  const std::string digits = BigInteger(number / kGroups[dropped]).str();
  // Beyond the last unit the top group simply has more digits.
  const size_t top = std::min((digits.size() - 1) / 4 + dropped, kUnits - 1);
  const size_t first = digits.size() - (top - dropped) * 4;
  const std::string head = digits.substr(0, first), next = digits.substr(first, 4);
  const bool korean = engine::Texts::Get().Selected() == engine::Texts::Language::Korean;
  if (next == "0000") return head + (korean ? std::string(kKoreanUnits[top]) : LetterUnit(top));
  if (!korean) return head + "." + next + LetterUnit(top);
  return head + std::string(kKoreanUnits[top]) + next.substr(next.find_first_not_of('0')) +
         std::string(kKoreanUnits[top - 1]);
}

std::string Publiclibrary::NumberToUnit(double number) { return Change_Unit(engine::TruncateBig(number)); }

float Publiclibrary::Change_BigIntegerToFloat(const BigInteger& current, const BigInteger& max) {
  if (max == 0) return 0;
  const auto share = engine::ClampTo<int64_t>(BigInteger(current * 10000 / max));
  return std::min(static_cast<float>(share) * 0.0001f, 1.f);
}

BigInteger Publiclibrary::MultiplyBigIntegerAndDouble(const BigInteger& value, double factor) {
  const double product = value.convert_to<double>() * factor;
  if (std::isfinite(product)) return engine::TruncateBig(product);
  return value * engine::TruncateBig(factor);
}

void Publiclibrary::NoticePoPUP_Global(InfoType kind) {
  if (kind == InfoType::강화실패) SoundManager::Effect_Play(System_Type::강화실패);
  // Wherever a request has failed, the player reads why.
  const std::string trouble = kind == InfoType::네트워크오류 ? ServiceTrouble() : std::string();
  NoticePoPUP(trouble.empty() ? GameManager::Get_InfoPopUp(kind) : trouble);
}
void Publiclibrary::NoticePoPUP_Global_To_Direct(std::string_view korean, std::string_view other) {
  NoticePoPUP(Global_To_Direct_Context(korean, other));
}

backend::Answer Publiclibrary::Insert_Log(const std::string& title, const Json& content) {
  if (!ServiceListens()) return {503, "Silent", "the service doesn't answer"};
  Queue_Log(title, content);
  return {};
}

// None in a game that runs without a service, a test's or the workbench's, which keeps its log nowhere.
void Publiclibrary::Queue_Log(const std::string& title, const Json& content) {
  if (IsConnected()) Game().Of<Outbox>().Add(title, content);
}
