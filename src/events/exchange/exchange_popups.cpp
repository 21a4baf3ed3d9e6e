#include "events/draws/coin_draws.h"
#include "events/draws/unboxing.h"
#include "events/event.h"
#include "events/exchange/exchange.h"
#include "events/season/event_screens.h"
#include "events/season/months.h"
#include "goods/confirm_box.h"
#include "goods/exchange_popup.h"
#include "goods/goods_widgets.h"
#include "player/nickname_popup.h"
#include "shell/labels.h"
#include "shell/public_library.h"
#include "shell/texts_of.h"
#include "store/store.h"

using namespace engine;

namespace {

constexpr const char* kTexts = "이벤트교환소";
constexpr TextsOf Say{kTexts};
constexpr Color kMelon = Color::Hex(0x6fe08a), kNewYear = Color::Hex(0xff8a5a);

void OpenCreateNickName(int price) {
  if (!PaidAction{.price = {{Reword::이벤트재화, price}}}.WouldRunOrTell()) return;
  PopupManager::Open<NickName_Create>("닉네임생성").SetEventExchangePurchase(price);
}

// --- How many ---

struct EventExchangeInfo : ExchangePopup {
  const EventItem* item = &EventItem::All().front();

  int Most() const override { return item->Most(); }
  PaidAction Offer(int count) const override { return item->Buy(count); }
};

const Template kHowMany =
    EventPopup<EventExchangeInfo>("이벤트아이템교환소", kTexts, [](Ui& ui, EventExchangeInfo& popup) {
      EventHead(ui, {.title = "수량", .picture = "⚖️", .color = kMelon});
      Deal(ui, popup);
    });

// --- The shop ---

// One thing on the market's counter.
struct Ware : Component {
  Part<MaterialSetting> goods;
  Part<Text> name, CurrentCount_Text;
  Part<Material_Box> price;
  Part<Object> LockObj;
};

void BuildWare(Ui& ui, Ware& ware) {
  ui.Set({.flow = Flow::Column, .gap = 4, .padding = 8, .across = Across::Center});
  ui.Here().Add<Panel>(TintedCard(kMelon));
  ware.name = ui.Text({}, theme::kSmall, {.width = 196, .height = 56});
  ware.goods = GoodsFrame(ui);
  ware.CurrentCount_Text = ui.Text({}, theme::Aligned(theme::kLevel, Align::Center), {.width = 196});
  ui.Free({.width = 190, .height = 56}, [&] {
    ware.price = PriceButton(ui, {}, {.fill = true});
    ware.LockObj = &ui.Panel(theme::kGreyPanel, {.fill = true}, [&] { ui.Text("품절", theme::kButtonText); })->object();
  });
}

struct Event_Exchange_Info : PopUp_abstract {
  struct Offer {
    _Reword_Item goods, price;
    const Property<int>* bought = nullptr;  // none without a cap
    int cap = 0;
    std::function<void()> buy;
  };
  Part<List<Ware>> wares;

  void Created() override {
    Event& event = Game().Of<Event>();
    std::vector<Offer> offers;
    const auto add = [&](const _Reword_Item& goods, const _Reword_Item& price, Property<int>* bought, int cap,
                         std::function<void()> buy) {
      offers.push_back({goods, price, bought, cap, std::move(buy)});
      if (bought) WhileShown(bought->Changed, [this](const int&) { wares->Refill(); });
    };
    for (const EventItem& item : EventItem::All()) {
      add(item.Units(1), item.Cost(1), item.counter ? &(event.*item.counter) : nullptr, item.MaxCount(), [&item] {
        if (item.Buy(1).WouldRunOrTell()) PopupManager::Open<EventExchangeInfo>("이벤트아이템교환소").item = &item;
      });
    }
    add({Reword::닉네임변경권, 1}, {Reword::이벤트재화, SalePrice(kNicknamePrice)}, &event.Event_ExChange_NickName,
        kNicknamesASeason, [] { OpenCreateNickName(SalePrice(kNicknamePrice)); });
    add({Reword::이벤트랜덤뽑기, 1}, {Reword::이벤트코인, kRandomCoinPrice}, nullptr, 0, [] {
      if (BuyRandomCoin().Run()) UI_Material::Show(1, Reword::이벤트랜덤뽑기);
    });
    wares->Show(offers.size(), [offers](Ware& ware, size_t index) { Fill(ware, offers.at(index)); });
  }
  static void Fill(Ware& ware, const Offer& offer) {
    const bool sold_out = offer.bought && *offer.bought >= offer.cap;
    ware.object().name = EnumName(offer.goods.reword);
    ware.goods->Set(offer.goods);
    ware.goods->재화->look.grey = sold_out;
    ware.name->Set(GameManager::EnumToString(offer.goods.reword));
    ware.CurrentCount_Text->Set(offer.bought ? Say(sold_out ? "구입완료" : "구입가능", **offer.bought, offer.cap)
                                             : Say("무제한"));
    ware.price->Setting(offer.price.reword, offer.price.Count);
    ware.price->button->OnClick(offer.buy);
    ware.price->button->object().Show(!sold_out);
    ware.LockObj->Show(sold_out);
  }
};

void 랜덤뽑기팝업_Open() {
  if (DrawableItems().empty()) return void(랜덤뽑기());  // tells why not
  const auto draw = [] {
    Unboxing show{.title = Say("랜덤뽑기"), .box = "🎁"};
    for (const EventItem* item : DrawableItems()) show.possible.push_back(item->goods);
    const EventItem* won = 랜덤뽑기();
    if (!won) return;
    show.won = won->Units(1);
    show.rarity = won->MaxCount() == 1 ? Rarity::Mythic : won->MaxCount() <= 3 ? Rarity::Legend : Rarity::Epic;
    show.Open();
  };
  ConfirmBox{.title = Say("랜덤뽑기"),
             .text = Say("랜덤뽑기설명"),
             .picture = "🎁",
             .price = {{Reword::이벤트랜덤뽑기, 1}},
             .yes = draw}
      .Open();
}

const Template kShop =
    EventPopup<Event_Exchange_Info>("Event_Exchange_Info", kTexts, [](Ui& ui, Event_Exchange_Info& popup) {
      constexpr int kDropPercent = 5;
      EventHead(ui, {.title = "제목",
                     .about = "드랍확률",
                     .picture = "🍉",
                     .color = kMelon,
                     .goods = {Reword::이벤트재화, Reword::이벤트코인, Reword::이벤트랜덤뽑기, Reword::이벤트주사위}})
          ->about->Fill(Store::Get_EventGoodsName(), kDropPercent);
      ui.Row({.gap = 12}, [&] {
        ui.Image("🏷️", {.width = 44, .height = 44});
        ui.Text("품목할인", theme::Colored(theme::kBody, theme::kYellow), {.grow = 1})
            ->Fill(Game().Of<Event>().SalePercent());
        ui.Button("🎁", "랜덤뽑기", theme::kBright, {.width = 240, .height = 64})->OnClick(랜덤뽑기팝업_Open);
      });
      ui.Column({.gap = 4}, [&] {
        ui.Image(FairMonth::Now().Dress("events/awning"), {.width = 660, .height = 48});
        popup.wares = ui.List<Ware>(256, {.height = 860}, BuildWare);
        popup.wares->columns = 3;
      });
    });

// --- The New Year's exchange ---

constexpr struct Bag {
  const char *popup, *picture;
} kBags[]{{"복주머니뽑기", "events/pouch?E8504A,FFD75A"}, {"복주머니특뽑기", "events/pouch?FFC93A,E8504A"}};

void NewYearOffer(Ui& ui, const NewYearItem& item) {
  const Bag* bag = item.box ? &kBags[item.newYearType == NewYearType::복주머니_특] : nullptr;
  const Picture picture = bag ? bag->picture : GameManager::Reword_EnumToImg(item.goods.reword);
  const std::string name = bag ? ui.Find(EnumName(item.newYearType))
                               : GameManager::EnumToString(item.goods.reword) +
                                     (item.goods.Count > 1 ? " " + Publiclibrary::Times(item.goods.Count) : "");
  const auto buy = [=, &item] {
    if (item.newYearType == NewYearType::닉네임변경권) return OpenCreateNickName(item.Price);
    const std::optional<_Reword_Item> won = item.Buy();
    if (!won) return;
    if (!bag) return UI_Material::Show(won->Count, won->reword);
    Unboxing show{.popup = bag->popup, .title = name, .box = picture};
    show.From(SpringBoxes()[*item.box].Items, *won);
    show.Open();
  };
  const Box row{.height = 150, .flow = Flow::Row, .gap = 18, .padding = {18, 10}};
  ui.Panel(TintedCard(bag ? theme::kYellow : kNewYear), row, [&] {
    Spotlit(ui, picture, 100, kNewYear);
    ui.Column({.grow = 1, .gap = 8, .across = Across::Start}, [&] {
      ui.Text({}, theme::kHeading)->Set(name);
      if (!bag) return;
      ui.Button("확률", theme::kBlue, {.width = 150, .height = 48})->OnClick([&item] {
        OpenOdds(OddsOfPrizes(SpringBoxes()[*item.box].Items));
      });
    });
    Material_Box* price = PriceButton(ui, {}, {.width = 190, .height = 72});
    price->Setting(Reword::이벤트재화, item.Price);
    price->button->OnClick([=] {
      ConfirmBox{
          .title = name, .text = TextsOf{"설날이벤트"}("질문"), .picture = picture, .price = price->Price(), .yes = buy}
          .Open();
    });
  });
}

const Template kNewYearExchange =
    EventPopup<PopUp_abstract>("NewYearExchange", "설날이벤트", [](Ui& ui, PopUp_abstract&) {
      EventHead(ui,
                {.title = "제목", .about = "설명", .picture = "🧧", .color = kNewYear, .goods = {Reword::이벤트재화}});
      ui.Row({.gap = 34, .along = Align::Center}, [&] {
        for (int i = 0; i < 7; ++i) ui.Image(i % 2 ? "🪁" : "🏮", {.width = 56, .height = 56});
      });
      for (const NewYearItem& item : NewYearItem::All()) NewYearOffer(ui, item);
    });

}  // namespace
