#include "store/shops/exchanges.h"

#include "battle/stage/stage.h"
#include "goods/can_pay.h"
#include "goods/exchange_popup.h"
#include "goods/popup_head.h"
#include "growth/abilities/ability_state.h"
#include "growth/weapon/weapon.h"
#include "player/player_info.h"
#include "shell/deeds.h"
#include "shell/game_manager.h"
#include "shell/popup.h"
#include "shell/public_library.h"
#include "shell/texts_of.h"
#include "store/store.h"

using namespace engine;

namespace {

// --- Counters with fixed prices ---

// Of the day's nth exchange, from 0.
using OfNth = int (*)(int nth);
template <int count>
int Always(int) {
  return count;
}

// What a counter trades. Some trade only so many times a day.
struct Trade {
  const char* popup;
  Reword pays, gets;
  OfNth price, gain;
  std::string_view log;
  std::string_view log_name = {};
  std::optional<InfoType> notice = {};
  Property<int> DailyItem::* count = nullptr;  // of today's exchanges
  int limit = 0;
  int from_tier = 0;  // of the weapon
  std::optional<Deed> for_all_at_once = {};

  PaidAction Make(int exchanges) const;
  int Made() const { return count ? *(Game().Of<Store>().*count) : 0; }
  BigInteger Sum(OfNth amount, int exchanges) const {
    if (!count) return BigInteger(amount(0)) * exchanges;
    BigInteger sum = 0;
    for (int i = 0; i < exchanges; ++i) sum += amount(Made() + i);
    return sum;
  }
};
constexpr int kDebrisPrices[]{2000, 3000, 4000, 5000, 6000, 8000, 10000, 12000, 14000, 16000};
constexpr Trade kTrades[]{
    {"일일가공품교환소",
     Reword::스피넬,
     Reword::잔해가공품,
     [](int nth) { return kDebrisPrices[nth]; },
     [](int nth) { return nth < 5 ? 1 : 2; },
     "일일잔해가공품교환소",
     {},
     InfoType::구매완료,
     &DailyItem::ArtifactsChange_Count,
     std::size(kDebrisPrices)},
    {"커버스톤교환소", Reword::스피넬, Reword::커버스톤, [](int nth) { return 1000 + 500 * nth; }, Always<10000>,
     "일일교환소", "커버스톤교환소", InfoType::구매완료, &DailyItem::CoverStoneChange_Count, 15},
    {"어빌리티석교환소", Reword::스피넬, Reword::어빌리티석, [](int nth) { return 2000 + 600 * nth; }, Always<100>,
     "일일교환소", "어빌리티석교환소", InfoType::구매완료, &DailyItem::AbilityStoneChange_Count, 30,
     AbilityState::kFromWeaponTier, Deed::AbilityStonesSoldOut},
    {"가공된크리스탈교환소", Reword::크리스탈, Reword::가공된크리스탈, Always<10000>, Always<1>, "일일교환소",
     "크리스탈교환소", InfoType::구매완료, &DailyItem::ProceedCrystalChange_Count, 20},
    {"크리스탈교환소", Reword::가공된크리스탈, Reword::크리스탈, Always<1>, Always<10000>, "일일교환소",
     "노말크리스탈교환소", InfoType::구매완료, &DailyItem::NormalCrystalChange_Count, 20},
    {"에테르변환소", Reword::에테르, Reword::정령의기운, Always<550>, Always<500>, "에테르교환"},
    {"유물잔해변환소",
     Reword::유물잔해,
     Reword::잔해가공품,
     Always<kDebrisToProcess>,
     Always<1>,
     "잔해가공품교환",
     {},
     InfoType::교환성공},
    {"용병의징표변환소", Reword::바친제물, Reword::용병의징표, Always<30>, Always<100>, "용병의징표교환"},
};

const Trade& TradeAt(std::string_view counter) {
  const Trade* trade = std::ranges::find(kTrades, counter, &Trade::popup);
  if (trade == std::end(kTrades)) throw std::out_of_range("no such counter");
  return *trade;
}

PaidAction Trade::Make(int exchanges) const {
  const bool allowed = exchanges > 0 && (!count || exchanges <= limit - Made());
  const _Reword_Item paid{pays, allowed ? Sum(price, exchanges) : 0};
  Json content;
  if (!log_name.empty()) content["Name"] = log_name;
  content["Count"] = exchanges;
  if (count) {
    content["CurrentStage"] = Made();
  } else {
    content["Lost"] = ClampTo<int>(paid.Count);
  }
  return {
      .conditions = {{Game().Of<Weapon>().Weapon_Type >= from_tier, InfoType::조건부족},
                     {allowed, InfoType::구매불가능}},
      .price = {paid},
      .change =
          [this, exchanges] {
            if (!count) return;
            Game().Of<Store>().*count += exchanges;
            if (for_all_at_once && exchanges == limit) Tell(*for_all_at_once);
          },
      .gain = {{gets, allowed ? Sum(gain, exchanges) : 0}},
      .log_after = {std::string(log), content},
      .tell =
          [notice = notice] {
            if (notice) Publiclibrary::NoticePoPUP_Global(*notice);
          },
  };
}

struct Trade_Info : ExchangePopup {
  const Trade* trade = nullptr;
  Part<Text> Possible_ChangeCount_Text;  // only of counters that have a limit

  void Created() override {
    ExchangePopup::Created();
    if (!trade->count) return;
    // The day may change while it is open.
    WhileShown(Game().Of<Store>().*trade->count, [this](int made) {
      Possible_ChangeCount_Text->Fill(trade->limit - made, trade->limit);
      최대교환횟수();
    });
  }
  int Most() const override {
    if (!trade->count) return std::max(1, PayableTimes({trade->pays, trade->price(0)}));
    const int left = trade->limit - trade->Made();
    int most = std::min(1, left);
    while (most < left && CanPay({trade->pays, trade->Sum(trade->price, most + 1)})) ++most;
    return most;
  }
  PaidAction Offer(int count) const override { return trade->Make(count); }
};

Template TradePopup(const Trade& trade) {
  return Popup<Trade_Info>(trade.popup, [&trade](Ui& own, Trade_Info& popup) {
    Ui ui(own.Here(), "교환소");
    popup.trade = &trade;
    Head(ui, {.title = trade.popup,
              .about = trade.price(0) == trade.price(1) ? "고정가격" : "오르는가격",
              .picture = "⚖️",
              .color = theme::kOrange});
    if (trade.count) popup.Possible_ChangeCount_Text = ui.Text("남은횟수", theme::kCentered);
    Deal(ui, popup);
  });
}
const auto kTradePopups = []<size_t... i>(std::index_sequence<i...>) {
  return std::array<Template, sizeof...(i)>{TradePopup(kTrades[i])...};
}(std::make_index_sequence<std::size(kTrades)>());

// --- Gold and platinum ---

_Reword_Item Worth(bool in_gold, int platinum) {
  return in_gold ? _Reword_Item{Reword::골드, GoldOfAPlatinum() * platinum} : _Reword_Item{Reword::백금화, platinum};
}

struct GoldChange_Info : ExchangePopup {
  Part<Tabs> Current_Type;  // what is paid: gold, or platinum

  void Created() override {
    ExchangePopup::Created();
    WhileAlive(Current_Type->Changed, [this](int) { 최대교환횟수(); });
  }
  bool PaysGold() const { return Current_Type->Selected() == 0; }
  PaidAction Offer(int count) const override { return ExchangeGold(PaysGold() ? Reword::골드 : Reword::백금화, count); }
  int Most() const override { return std::clamp(PayableTimes(Worth(PaysGold(), 1)), 1, 2'000'000'000); }
};

const Template kGoldExchange = Popup<GoldChange_Info>("골드교환소", [](Ui& own, GoldChange_Info& popup) {
  Ui ui(own.Here(), "교환소");
  Head(ui, {.title = "골드교환소", .about = "고정가격", .picture = "🏦", .color = theme::kYellow});
  ui.Row({.gap = 12}, [&] {
    popup.Current_Type = ui.Tabs();
    for (const char* type : {"골드선택", "백금화선택"}) {
      popup.Current_Type->Add(*ui.Button(type, theme::kBlue, {.height = 60, .grow = 1}));
    }
  });
  Deal(ui, popup);
});

}  // namespace

BigInteger GoldOfAPlatinum() { return 3 * Power(10, 177); }

PaidAction ExchangeGold(Reword pays, int platinum) {
  const bool pays_gold = pays == Reword::골드;
  const _Reword_Item gain = Worth(!pays_gold, platinum);
  const bool fits = pays_gold || *Game().Of<PlayerInfo>().gold + gain.Count <= Game().Of<PlayerInfo>().MaxGold;
  return {
      .conditions = {{Game().Of<Stage>().current_Stage >= kGoldExchangeStage,
                      TextsOf{LocalTableType::골드교환소}("알림_구매제한", kGoldExchangeStage)},
                     {platinum > 0 && fits, InfoType::구매불가능}},
      .price = {Worth(pays_gold, platinum)},
      .gain = {gain},
      .tell = [] { Publiclibrary::NoticePoPUP_Global(InfoType::구매완료); },
  };
}

PaidAction Exchange(std::string_view counter, int count) { return TradeAt(counter).Make(count); }

CounterTerms TermsOf(std::string_view counter) {
  const Trade& trade = TradeAt(counter);
  return {trade.gets, trade.count, trade.limit, trade.from_tier};
}
