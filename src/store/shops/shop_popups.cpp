#include "goods/goods_lists.h"
#include "goods/goods_widgets.h"
#include "goods/paid_action.h"
#include "goods/popup_head.h"
#include "modes/dungeons/sanctuary/sanctuary.h"
#include "server/game_clock.h"
#include "shell/game_manager.h"
#include "shell/parts/cards.h"
#include "shell/parts/finger_marks.h"
#include "shell/parts/time_left.h"
#include "shell/popup.h"
#include "shell/red_dot.h"
#include "shell/tabs.h"
#include "store/lazy_page.h"
#include "store/purchases/product_widgets.h"
#include "store/purchases/products.h"
#include "store/shops/daily_entries.h"
#include "store/shops/mileage.h"
#include "store/store.h"

using namespace engine;

namespace {

constexpr const char *kShop = "상점", *kEventShop = "이벤트상점";
constexpr const char *kDailyPage = "일일상점", *kFreePackages = "무료패키지";  // pages of the shop with a dot
constexpr Box kWindow{.width = 692, .flow = Flow::Column, .gap = 12, .padding = 20};

// --- The hub ---

struct GeneralStore_Info : PopUp_abstract {};

void BuildHub(Ui& window, GeneralStore_Info& hub) {
  Ui ui(window.Here(), kShop);
  Head(ui, {.title = "상점가", .about = "상점가_설명", .picture = "🛍️", .color = theme::kOrange});
  const auto way = [&](std::string popup, const char* picture, Color color) {
    MenuCard::Face face{.picture = picture, .name = ui.Find(popup), .about = ui.Find(popup + "_설명"), .color = color};
    return MenuEntry{.face =
                         [face, popup]() mutable {
                           face.dot = DotRule::Waits(popup);
                           return face;
                         },
                     .open =
                         [&hub, popup] {
                           hub.Close();
                           PopupManager::Open_PopUP(popup);
                         }};
  };
  auto* cards = MenuCards(
      ui, {way(kShop, "🛒", theme::kOrange), way("홀리몰리뽑기상점", "store/chest?8A4AB0,FFD75A", theme::kViolet),
           way("코스튬", "👗", theme::kCyan)});
  NameCards(cards->object(), {kShop});
}

const Template kHub = [] {
  for (const char* page : {kDailyPage, kFreePackages}) DotRule::LeadsTo(kShop, page);
  for (const char* popup : {kShop, "코스튬"}) DotRule::LeadsTo("GeneralStore_Info", popup);
  return Popup<GeneralStore_Info>("GeneralStore_Info", BuildHub);
}();

// --- Pages ---

struct Page {
  const char *name, *picture;
  std::function<void(Ui&)> fill;
  const char* dot = nullptr;  // the screen whose dot its tab has
};

std::function<void(Ui&)> Products(Shelf shelf) {
  return [shelf](Ui& ui) { ProductPanels(ui, shelf); };
}

// A page whose counters begin anew, with the time until then.
std::function<void(Ui&)> Renewed(const char* key, ServerTime (*next)(), std::function<void(Ui&)> fill) {
  return [=](Ui& ui) {
    ui.Row({.gap = 10}, [&] {
      ui.Text(key, theme::kNote, {.grow = 1});
      TimeLeftPill(ui)->UntilEach(next);
    });
    fill(ui);
  };
}

void DailyPage(Ui& ui) {
  DailyEntries(ui, {.gap = 8, .padding = {6, 0}});  // room for the dots
  ui.Grid(2, {.gap = 8}, [&] {
    for (const Reword kind : {Reword::커버스톤, Reword::유물잔해, Reword::용병의징표, Reword::크리스탈})
      ShowGoods(ui, kind);
  });
}

void ExploitPage(Ui& ui) {
  ui.Row({.gap = 10}, [&] {
    ui.Text("공적치_설명", theme::kNote, {.grow = 1});
    ShowGoods(ui, Reword::공적치, {.width = 200, .height = 44});
  });
  ExploitExchangeRows(ui);
}

Tabs* AddPages(Ui& ui, const char* table, const std::vector<Page>& pages, float height) {
  Tabs* tabs = ui.Tabs<Info_Tab>();
  Ui bar(*ui.Grid(std::min<int>(4, std::ssize(pages)), {.gap = 6}, nullptr), table);
  ui.Free({.height = height}, [&] {
    for (const Page& page : pages) {
      const Box box{.height = 80, .flow = Flow::Column, .across = Across::Center, .along = Align::Center};
      Button* tab = bar.Button(theme::kBlue, box, [&] {
        bar.Image(page.picture, {.width = 36, .height = 36});
        bar.Text(page.name, theme::kSmall)->wrap = false;
        if (page.dot) DotOf(bar, page.dot);
      });
      tab->object().name = page.name;
      tabs->Add(*tab, LazyPage(ui, table, page.fill));
    }
  });
  return tabs;
}

// --- The shop ---

const DotRule kFreeDot(kFreePackages, [] {
  return std::ranges::any_of(Product::All(),
                             [](const Product& product) { return product.IsFree() && product.IsOpen(); });
});

struct Store_Info : PopUp_abstract {
  Part<Tabs> tabs;

  void Created() override {
    WhileAlive(OpenExploitShop, [this] { tabs->Select(static_cast<int>(tabs->Count()) - 1); });
  }
};

const Template kStore = Popup<Store_Info>(
    kShop,
    [](Ui& ui, Store_Info& popup) {
      const auto midnight = NextMidnight, monday = NextMonday, month = NextMonth;
      Head(ui, {.title = kShop,
                .about = "설명",
                .picture = "🛒",
                .color = theme::kOrange,
                .goods = {Reword::스피넬, Reword::마일리지}});
      popup.tabs = AddPages(ui, kShop,
                            {{"탭_일일", "🎁", Renewed("갱신_일일", midnight, DailyPage), kDailyPage},
                             {"탭_무료", "🎀", Products(Shelf::Free), kFreePackages},
                             {"탭_재화", "💎", Products(Shelf::Currency)},
                             {"탭_월간", "🗓️", Renewed("갱신_월간", month, Products(Shelf::Monthly))},
                             {"탭_패키지", "🎒", Products(Shelf::Once)},
                             {"탭_주간", "⚗️", Renewed("갱신_주간", monday, Products(Shelf::Weekly))},
                             {"탭_마일리지", "Ⓜ️", Renewed("갱신_마일리지", monday, MileageEntries)},
                             {"탭_공적치", "goods/honour", ExploitPage}},
                            770);
      ui.Row({.gap = 12}, [&] {
        for (const auto& [picture, name] : {std::pair{"🍉", kEventShop}, {"👒", "코스튬"}}) {
          Button* way = ui.Button(picture, name, theme::kBright, {.height = 68, .grow = 1});
          way->OnClick([name] { PopupManager::Open_PopUP(name); });
          Ui button(way->object(), kShop);
          DotOf(button, name);
        }
      });
    },
    nullptr, kWindow);

// --- The event shop ---

const _Reword_Item kCarriedOver{Reword::이벤트재화, 15000};

struct goods_Delivery_Panel : PopUp_abstract {
  void Confirm_Func() {
    Store& store = Game().Of<Store>();
    PaidAction{
        .conditions = {{!store.EventGoods_CarriedOver, InfoType::이미보상획득}},
        .log = {store.EventLogName, {{"이벤트재화이월", ClampTo<int>(kCarriedOver.Count)}}},
        .change = [&] { store.EventGoods_CarriedOver = true; },
        .gain = {kCarriedOver},
        .tell =
            [this] {
              TellReward(std::array{kCarriedOver});
              Close();
            },
    }
        .Run();
  }
};

const Template kCarryOver =
    Popup<goods_Delivery_Panel>("goods_Delivery_Panel", [](Ui& window, goods_Delivery_Panel& popup) {
      Ui ui(window.Here(), kEventShop);
      Title(ui, "이월");
      ui.Column({.gap = 12, .across = Across::Center}, [&] {
        GoodsFrame(ui, {kCarriedOver.reword, 0}, 140);
        ui.Text("개수", theme::kTitle)->Fill(kCarriedOver.Count.str());
        ui.Text("이월_설명", theme::kCentered);
      });
      ui.Button("받기")->OnClick([&popup] { popup.Confirm_Func(); });
    });

const DotRule kCarryOverDot(kEventShop, [] { return !Game().Of<Store>().EventGoods_CarriedOver; });

struct EventStore_Info : PopUp_abstract {
  Part<Button> carry_over;

  void Created() override {
    carry_over->OnClick([] { PopupManager::Open_PopUP("goods_Delivery_Panel"); });
    WhileShown(Game().Of<Store>().EventGoods_CarriedOver,
               [this](bool claimed) { carry_over->object().Show(!claimed); });
  }
};

const Template kEventStore = Popup<EventStore_Info>(
    kEventShop,
    [](Ui& ui, EventStore_Info& popup) {
      Head(ui, {.title = "제목",
                .about = "이벤트종료일",
                .picture = "🍉",
                .color = theme::kGreen,
                .goods = {Reword::이벤트재화, Reword::마일리지}})
          ->about->Fill(Store::End_Event_Day());
      AddPages(ui, kEventShop,
               {{"탭_시즌", "🏖️", Products(Shelf::Season)},
                {"탭_성장", "🌱", Products(Shelf::Growth)},
                {"탭_한정", "⏳", Products(Shelf::Limited)}},
               880);
      popup.carry_over = ui.Button("📦", "이월", theme::kGold, {.height = 68});
      Ui button(popup.carry_over->object(), kEventShop);
      DotOf(button, kEventShop);
    },
    nullptr, kWindow);

}  // namespace
