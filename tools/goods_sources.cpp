#include "goods_sources.h"

#include "goods/chart_goods.h"
#include "goods/running_action.h"

using namespace engine;

namespace {

constexpr double kHour = 3600;
constexpr std::pair<const char*, double> kTimes[]{{"hour", kHour}, {"day", 24 * kHour}, {"week", 7 * 24 * kHour}};

constexpr std::string_view kGifts = "gifts", kQuests = "quests", kModes = "modes", kStage = "stage", kOther = "other";

// What is paid in the main scene, by the title of the action's log.
constexpr std::pair<std::string_view, std::string_view> kSources[]{
    {"우편수령", kGifts},      {"일일상점", kGifts},    {"출석보상", kGifts},        {"모험지원출석판", kGifts},
    {"접속이벤트", kGifts},    {"", kQuests},           {"미션", kQuests},           {"패스", kQuests},
    {"모험길라잡이", kQuests}, {"콜렉션정보", kQuests}, {"성장가속퀘스트", kQuests}, {"황금동굴입장", kModes},
    {"수련장입장", kModes},    {"정령의숲", kModes},    {"오프라인보상", kStage}};

// None for what he pays for himself.
std::string_view SourceNow() {
  const PaidAction* action = RunningAction;
  if (World::Get().SceneName() != "MainScene") return kModes;
  if (!action) return kStage;
  const auto source = std::ranges::find(kSources, action->log.title, [](const auto& row) { return row.first; });
  const bool bought = !action->price.empty() && (source == std::end(kSources) || source->second != kModes);
  if (bought) return {};
  return source == std::end(kSources) ? kOther : source->second;
}

}  // namespace

GoodsSources::GoodsSources(Stand& stand) : stand_(stand), worth_(std::size(kTimes)) { Follow(); }

void GoodsSources::Follow() {
  following_ = stand_.game.Info_Material_재화획득이벤트.Follow([this](const BigInteger& count, Reword kind) {
    const std::string_view source = SourceNow();
    if (count <= 0 || source.empty() || IsOfEvent(kind)) return;
    for (size_t i = 0; i < worth_.size(); ++i) {
      if (Played() <= kTimes[i].second) worth_[i][source] += WorthOf({kind, count});
    }
  });
}

Json GoodsSources::Shares() const {
  Json shares = Json::object();
  for (size_t i = 0; i < worth_.size() && (i == 0 || Played() > 2 * kTimes[i - 1].second); ++i) {
    double all = 0;
    for (const double worth : std::views::values(worth_[i])) all += worth;
    for (const auto& [source, worth] : worth_[i]) {
      shares[kTimes[i].first][std::string(source)] = std::round(worth / all * 1000) / 1000;
    }
  }
  return shares;
}
