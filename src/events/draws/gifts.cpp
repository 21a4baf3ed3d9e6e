#include "events/draws/gifts.h"

#include "engine/base/enum_name.h"
#include "engine/base/numbers.h"
#include "engine/base/random.h"
#include "events/event2.h"
#include "goods/goods_kinds.h"
#include "goods/goods_lists.h"
#include "goods/paid_action.h"
#include "server/game_clock.h"
#include "shell/game_manager.h"
#include "shell/public_library.h"
#include "shell/red_dot.h"
#include "store/store.h"

using namespace engine;

namespace {

using enum Reword;
constexpr int kPriceStep = 20;
constexpr size_t kRowsAGrade = 15;

// By grade: the count, and its chance in percent within that grade.
// clang-format off
constexpr struct {
  Reword goods;
  struct { int count; double percent; } grades[GiftDraw::kGrades];
} kSantasGifts[]{
    {스피넬, {{300000, 10}, {200000, 10}, {100000, 12}, {50000, 12}, {25000, 12}, {12500, 13}, {6000, 13}, {4000, 13}}},
    {커버스톤, {{330000, 10}, {230000, 10}, {115000, 12}, {60000, 12}, {40000, 12}, {20000, 13}, {7500, 13}, {5000, 13}}},
    {영혼석, {{400000, 10}, {260000, 10}, {130000, 12}, {65000, 12}, {32500, 12}, {17500, 13}, {8500, 13}, {6000, 13}}},
    {바친제물, {{225, 10}, {150, 10}, {75, 12}, {40, 12}, {20, 12}, {10, 13}, {5, 13}, {3, 13}}},
    {유물잔해, {{15000, 10}, {10000, 10}, {5000, 12}, {2500, 12}, {1250, 12}, {650, 12}, {300, 12}, {200, 12}}},
    {잔해가공품, {{75, 10}, {50, 10}, {25, 12}, {13, 12}, {6, 12}, {3, 12}, {2, 12}, {1, 12}}},
    {용병의징표, {{4500, 10}, {3000, 10}, {1500, 12}, {750, 12}, {375, 12}, {190, 12}, {90, 12}, {60, 12}}},
    {찢어진비급서, {{24000, 10}, {16000, 10}, {8000, 12}, {4000, 12}, {2200, 12}, {1000, 12}, {550, 12}, {360, 12}}},
    {각성촉진제, {{400, 5}, {150, 2}}},
    {빛나는제련석, {{1, 1}}},
    {펫초기화권, {{}, {1, 7}}},
    {용병초월티켓, {{1, 8}}},
    {디메리트권, {{10, 2}, {7, 3}, {5, 2}, {3, 2}, {1, 2}}},
    {메리트권, {{10, 2}, {7, 3}, {5, 2}, {3, 2}, {1, 2}}},
    {무기강화권, {{3, 2}, {1, 5}}},
};
// clang-format on

std::vector<EventPrize> SantasGrade(size_t grade) {
  std::vector<EventPrize> prizes;
  for (const auto& gift : kSantasGifts) {
    const auto [count, percent] = gift.grades[grade];
    if (percent > 0) prizes.push_back({{gift.goods, count}, percent});
  }
  return prizes;
}

std::vector<EventPrize> JunesGrade(size_t grade) {
  std::vector<EventPrize> prizes;
  const auto& rows = Game().Of<Event>()._6월의선물보상리스트;
  for (size_t i = grade * kRowsAGrade; i < std::min((grade + 1) * kRowsAGrade, rows.size()); ++i) {
    const _Reword_Item goods{Publiclibrary::PostNameToReword(rows[i].rewardname), std::max(rows[i].count, 0)};
    if (rows[i].rate > 0) prizes.push_back({goods, rows[i].rate});
  }
  return prizes;
}

}  // namespace

constexpr GiftDraw kSantasGift{.popup = "SantasGift_Info",
                               .season = Dated::Season,
                               .currency = 이벤트코인,
                               .BasePrice = 400,
                               .state = &Event::SantasGift,
                               .prizes_of = SantasGrade,
                               .log_mark = "선물뽑기"};
constexpr GiftDraw kJuneGift{.popup = "GiftofJune_Info",
                             .season = Dated::SecondSeason,
                             .currency = 이벤트재화2,
                             .BasePrice = 300,
                             .state = &Event::JuneGift,
                             .prizes_of = JunesGrade,
                             .log_mark = "뽑기",
                             .pays_for_matches = true};

static const DotRule kDots[]{{kSantasGift.popup, [] { return kSantasGift.Waits(); }},
                             {kJuneGift.popup, [] { return kJuneGift.Waits(); }}};

_Reword_Item GoodsOf(const GiftDrawState::Gift& gift) { return {static_cast<Reword>(gift.RewordType), gift.Count}; }

int 추가보상확인(std::span<const GiftDrawState::Gift> gifts) {
  constexpr std::array kByMatches{0, 0, 500, 1500, 4000};
  if (gifts.empty()) return 0;
  ptrdiff_t matches = 0;
  double grades = 0;
  for (const GiftDrawState::Gift& gift : gifts) {
    matches = std::max(matches, std::ranges::count(gifts, gift.RewordType, &GiftDrawState::Gift::RewordType));
    grades += gift.Grade;
  }
  const int base = kByMatches[std::min<size_t>(matches, kByMatches.size() - 1)];
  return base + Truncate<int>((100 - 10 * (grades / static_cast<double>(gifts.size()))) * base) / 100;
}

GiftDrawState& GiftDraw::Day() const { return Game().Of<Event>().*state; }
int GiftDraw::Price() const { return BasePrice + kPriceStep * Day().Event_GiftDrawCount; }

const std::string& GiftDraw::LogName() const {
  return season == Dated::Season ? Game().Of<Store>().EventLogName : Game().Of<Event2>().EventLogName;
}

bool GiftDraw::Waits() const {
  const GiftDrawState& day = Day();
  return !day.Event_GetGift_Check && !day.Event_GiftItems.empty() && Now() <= day.Event_GetGift_InitTime;
}

void GiftDraw::GiftDrawReset() const {
  if (Now() <= Day().Event_GetGift_InitTime) return;
  Day() = {.Event_GetGift_InitTime = NextMidnight()};
}

bool GiftDraw::Draw() const {
  GiftDrawReset();  // or a gift drawn just after midnight would go with yesterday's
  std::vector<GiftDrawState::Gift> gifts;
  for (size_t i = 0; i < kGifts; ++i) {
    const size_t grade = Chance("gifts").PickWeighted(kGradeRates);
    const std::vector<EventPrize> prizes = prizes_of(grade);
    if (prizes.empty()) break;
    const _Reword_Item& won = prizes[RollPrize(prizes)].goods;
    gifts.push_back({static_cast<int>(won.reword), ClampTo<int>(won.Count), static_cast<int>(grade) + 1});
  }
  GiftDrawState& day = Day();
  const int held = HeldCount(currency);
  return PaidAction{
      .conditions = {{!Game().Of<Dates>().Of(season).IsOver(), InfoType::이벤트기간종료},
                     {!day.Event_GetGift_Check, InfoType::이미보상획득},
                     {gifts.size() == kGifts, InfoType::사용불가}},
      .price = {{currency, Price()}},
      .log = {LogName(), {{log_mark, "O"}, {EnumName(currency), held}}},
      .change =
          [&] {
            ++day.Event_GiftDrawCount;
            day.Event_GiftItems = gifts;
          },
  }
      .Run();
}

bool GiftDraw::GetGift() const {
  GiftDrawState& day = Day();
  PaidAction claim{
      .conditions = {{!day.Event_GetGift_Check, InfoType::이미보상획득},
                     {!day.Event_GiftItems.empty(), Publiclibrary::Global_To_Direct_Context(
                                                        "받을 보상이 없습니다.", "There is no reward to receive.")}},
      .log = {LogName(), {{"선물획득", "O"}}},
      .change = [&] { day.Event_GetGift_Check = true; },
      .tell = [&] { TellReward(claim.gain); },
  };
  for (const GiftDrawState::Gift& gift : day.Event_GiftItems) {
    claim.log.content[Format("아이템{0}", claim.gain.size())] = EnumName(GoodsOf(gift).reword);
    claim.log.content[Format("수량{0}", claim.gain.size())] = std::to_string(gift.Count);
    claim.gain.push_back(GoodsOf(gift));
  }
  if (pays_for_matches) {
    const int extra = 추가보상확인(day.Event_GiftItems);
    claim.log.content["추가보상"] = extra;
    claim.gain.push_back({이벤트재화, extra});
  }
  return claim.Run();
}
