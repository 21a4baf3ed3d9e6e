#include "store/purchases/product_widgets.h"

#include "engine/motion/flourish.h"
#include "engine/motion/tween.h"
#include "goods/goods_widgets.h"
#include "shell/parts/grades.h"
#include "shell/popup.h"
#include "shell/texts_of.h"
#include "store/purchases/practice_store.h"
#include "store/purchases/purchase.h"
#include "store/purchases/purchased_popup.h"

using namespace engine;

namespace {

constexpr float kGoodsWidth = 470;  // that the frames of a card share

Color ColorOf(Shelf shelf) {
  constexpr std::array kByShelf{theme::kSoft,   theme::kGreen, theme::kCyan,  theme::kViolet, theme::kOrange,
                                theme::kViolet, theme::kCyan,  theme::kGreen, theme::kRed};
  return kByShelf.at(static_cast<size_t>(shelf));
}

// Something that shows the state of a product, and follows it.
struct ProductView : Component {
  const Product* product = nullptr;
  virtual void Update() = 0;

  void Created() override {
    WhileShown(IAPManager::Delivered, [this] { Update(); });
    if (!product->rules.kept) return;
    std::visit([this](auto* kept) { WhileShown(kept->Changed, [this](const auto&) { Update(); }); },
               product->rules.kept());
  }
  void Shown() override { Update(); }
};

struct IAP_Buy_Abstract : ProductView {
  Part<Button> 결제버튼;
  std::string label;

  void Created() override {
    ProductView::Created();
    결제버튼->OnClick([this] { 구매창열기(); });
    if (product->IsFree()) return;
    WhileShown(IAPManager::StoreIsOpen.Changed, [this](bool) { Update(); });
    WhileShown(IAPManager::OwnPurse.Changed, [this](const auto&) { Update(); });
    IAPManager::AskService();
  }
  void Update() override {
    const bool sold = product->IsFree() || IAPManager::StoreIsOpen;
    const bool open = sold && product->IsOpen() && (product->IsFree() || IAPManager::CanPay(*product));
    const std::string price = product->IsFree() ? ProductText("무료")
                              : sold            ? IAPManager::GetProduct(*product)
                                                : ProductText("판매중지");
    결제버튼->SetText(label.empty() ? price : label + " · " + price);
    결제버튼->SetLook(open ? theme::kGold : theme::kGrey);
    Shine(object(), open && product->IsFree());
  }
  void 구매창열기() const {
    if (!product->IsFree()) return IAPManager::Purchase(*product);
    if (ClaimFreePackage(*product)) OpenPurchased(*product);
  }
};

struct ProductCard : ProductView {
  Part<Object> 상품진열, button, Complete_Img;
  Part<Text> terms;
  size_t popups = 0;
  bool stamp_waits = false;

  void Created() override {
    ProductView::Created();
    ShowStamp(product->IsSoldOut());
  }
  void Started() override { popups = PopupManager::Count(); }

  void Update() override {
    const std::string lock = product->Lock();
    terms->Set(lock.empty() ? product->Terms() : "🔒 " + lock);
    terms->SetColor(lock.empty() ? theme::kSoft : theme::kYellow);
    stamp_waits = product->IsSoldOut() && !Complete_Img->IsOn();
    if (!product->IsSoldOut()) ShowStamp(false);
  }
  // The stamp comes down when the popups of the purchase are out of the way.
  void Frame() override {
    if (!stamp_waits || PopupManager::Count() > popups) return;
    stamp_waits = false;
    ShowStamp(true);
    Complete_Img->scale = {3, 3};
    Tween::ScaleTo(*Complete_Img, {1, 1}, 0.22f, Ease::In)
        .RealTime()
        .AtEnd([this] {
          Sparks(*Complete_Img);
          Tween::Shake(object(), 7, 0.25f).RealTime().Play();
        })
        .Play();
  }
  void ShowStamp(bool on) const {
    Complete_Img->Show(on);
    button->Show(!on);
    상품진열->alpha = on ? 0.55f : 1;
  }
};

Object* Stamp(Ui& ui, std::string_view key) {
  PanelLook look = theme::kRedPanel;
  look.border_width = 4;
  look.radius = 8;
  Object& stamp = ui.Panel(look, {.width = 176, .height = 54}, [&] { ui.Text(key, theme::kButtonText); })->object();
  stamp.rotation = -8;
  return &stamp;
}

}  // namespace

void PictureOf(Ui& ui, const Product& product, float size) {
  // The places of a heap from its back to its front, in shares of the frame. A smaller one takes the last of them.
  static constexpr Vec2 kHeap[]{{0, -0.24f},    {-0.13f, -0.03f}, {0.13f, -0.03f},
                                {-0.25f, 0.2f}, {0.25f, 0.2f},    {0, 0.22f}};
  static constexpr Vec2 kFew[]{{0, -0.15f}, {-0.18f, 0.14f}, {0.18f, 0.14f}};
  const auto pieces = static_cast<size_t>(product.pile.pieces);
  const bool few = pieces <= std::size(kFew);
  const std::span<const Vec2> places = few ? std::span<const Vec2>(kFew) : std::span<const Vec2>(kHeap);
  const float piece = size * (pieces == 1 ? 0.68f : few ? 0.52f : 0.42f);
  ui.Panel(TintedFrame(ColorOf(product.shelf)), {.width = size, .height = size}, [&] {
    ui.Image("modes/rays", {.width = size - 8, .height = size - 8})->look.tint.a = 0.4f;
    for (const Vec2 place : places.last(std::min(pieces, places.size()))) {
      ui.Image(product.pile.picture, {.width = piece, .height = piece, .offset = pieces == 1 ? Vec2{} : place * size});
    }
  });
}

Button* BuyButton(Ui& ui, std::string_view id, const Box& box, std::string label) {
  const Product& product = Product::Of(id);
  return ui.Button(theme::kGold, box, [&] {
    ui.Here().name = id;
    ui.Text({}, theme::kGoldText)->wrap = false;
    IAP_Buy_Abstract& buy = ui.Here().Add<IAP_Buy_Abstract>();
    buy.product = &product;
    buy.결제버튼 = ui.Here().Get<Button>();
    buy.label = std::move(label);
  });
}

Object* ProductPanel(Ui& outer, std::string_view id) {
  const Product& product = Product::Of(id);
  if (!product.IsOffered()) return nullptr;
  Ui ui(outer.Here(), ProductText.table);
  const auto fill = [&](ProductCard& card) {
    card.product = &product;
    card.object().Add<Panel>(TintedCard(ColorOf(product.shelf)));
    ui.Row({.gap = 12, .across = Across::Start}, [&] {
      PictureOf(ui, product, 124);
      ui.Column({.grow = 1, .gap = 8}, [&] {
        ui.Text({}, theme::kHeading)->Set(product.Title());
        card.상품진열 = ui.Row({.gap = 4}, [&] {
          const std::vector<_Reword_Item> items = product.인앱상품아이템();
          const float size = std::min(104.f, kGoodsWidth / static_cast<float>(items.size()));
          for (const _Reword_Item& item : items) GoodsFrame(ui, item, size);
        });
      });
    });
    if (product.rules.about) ui.Text(product.rules.about);
    ui.Row({.gap = 10}, [&] {
      card.terms = ui.Text({}, theme::kNote, {.grow = 1});
      if (const char* note = product.rules.note) {
        ui.Button("안내", theme::kBlue, {.width = 64, .height = 64})->OnClick([note] {
          PopupManager::Open_PopUP(note);
        });
      }
      ui.Free({.width = 190, .height = 64}, [&] {
        card.button = &BuyButton(ui, id)->object();
        card.Complete_Img = Stamp(ui, product.IsFree() ? "수령완료" : "구매완료");
      });
    });
  };
  return &ui.Part<ProductCard>({.flow = Flow::Column, .gap = 8, .padding = 12}, fill)->object();
}

void ProductPanels(Ui& ui, Shelf shelf) {
  std::vector<const Product*> products;
  for (const Product& product : Product::All()) {
    if (product.shelf == shelf) products.push_back(&product);
  }
  std::ranges::sort(products, {}, [](const Product* product) {
    return std::tuple(product->IsSoldOut(), !product->Lock().empty(), product);
  });
  if (shelf != Shelf::Free) PracticePurseCard::Make(ui);
  for (const Product* product : products) ProductPanel(ui, product->id);
}
