#include "events/season/months.h"

#include "engine/drawing/joints.h"
#include "engine/widgets/widgets.h"
#include "events/event.h"
#include "server/dates.h"
#include "shell/game_manager.h"
#include "shell/texts_of.h"

using namespace engine;

namespace {

constexpr FairMonth kMonths[]{
    {"1월", "B4DCF4", "FFFFFF", "icons/snowflake"}, {"2월", "E0407C", "FFD0DC", "icons/heart_gift"},
    {"3월", "A4CC48", "FFF3B0", "icons/growth"},    {"4월", "FF9FC8", "FFFFFF", "icons/chick"},
    {"5월", "4FA8F0", "FFD75A", "icons/kite"},      {"6월", "9A8AE8", "D8F0A0", "icons/snail"},
    {"7월", "2FB8B0", "FFE6A8", "icons/shell"},     {"8월", "5060E8", "FF8A5A", "icons/sunflower"},
    {"9월", "F2C040", "8A5A3C", "icons/moon"},      {"10월", "F07C2C", "5A3A7A", "icons/ghost"},
    {"11월", "C05A48", "E8B45A", "icons/maple"},    {"12월", "3FA860", "E0383C", "icons/bell"},
};

ServerTime LastDay() { return Game().Of<Dates>().Of(Dated::Season).End().AddDays(-1); }

}  // namespace

const FairMonth& FairMonth::Now() { return kMonths[LastDay().Month() - 1]; }

Color FairMonth::Light() const { return Color::Hex(static_cast<uint32_t>(std::stoul(cloth, nullptr, 16))); }

Picture FairMonth::Dress(const std::string& drawing) const {
  const std::string dyed = drawing + "?" + cloth + "," + trim;
  return Picture(LayerName(dyed, {}) + "+" + LayerName(decoration, JointsOf(Picture(dyed)).at(0)));
}

void DressedByMonth::Created() {
  Image& image = *Get<Image>();
  WhileShown(Game().Of<Dates>().month_end,
             [&image, drawing = image.Get().Name()](ServerTime) { image.Set(FairMonth::Now().Dress(drawing)); });
}

std::optional<Json> NoticeOfTheMonth() {
  constexpr TextsOf Say{"이벤트"};
  if (Game().Of<Dates>().Of(Dated::Season).IsOver()) return std::nullopt;
  const FairMonth& month = FairMonth::Now();
  const char* news = Game().Of<Event>().paid_last_season ? "새시즌보상" : "새시즌";
  return Json{{"month", month.name},
              {"title", Say(month.name)},
              {"content", Say(std::string(month.name) + "_인사") + "\n" + Say(news)},
              {"postingDate", LastDay().AddDays(1).AddMonths(-1).ToText()}};
}
