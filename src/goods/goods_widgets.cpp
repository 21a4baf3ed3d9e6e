#include "goods/goods_widgets.h"

#include "engine/base/numbers.h"
#include "engine/motion/flourish.h"
#include "engine/motion/tween.h"
#include "engine/objects/world.h"
#include "engine/widgets/second_tap.h"
#include "goods/brief_amount.h"
#include "goods/can_pay.h"
#include "goods/goods_kinds.h"
#include "goods/paid_action.h"
#include "shell/game_manager.h"
#include "shell/parts/grades.h"
#include "shell/parts/lines.h"
#include "shell/public_library.h"

using namespace engine;

namespace {

const GoodsKind& Kind(Reword kind) { return GoodsKind::All()[static_cast<size_t>(kind)]; }

constexpr TextLook kAmount{.size = 25, .outline = theme::kInk, .outline_width = 2};

const PanelLook kGrades[]{theme::kFrame, GradeFrame(Rarity::Epic), GradeFrame(Rarity::Legend)};

}  // namespace

std::string BriefAmount(const BigInteger& amount) {
  const size_t digits = amount.str().size(), head = (digits - 1) % 4 + 1;
  if (head >= 3) {
    return Publiclibrary::Change_Unit(BigInteger(amount - amount % Power(10, static_cast<unsigned>(digits - head))));
  }
  std::string text = Publiclibrary::Change_Unit(amount);
  if (const size_t point = text.find('.'); point != std::string::npos) {  // "22.5000A" is wider than a frame
    const size_t unit = text.find_first_not_of("0123456789", point + 1),
                 zeros = text.find_last_not_of('0', unit - 1) + 1;
    text.erase(zeros, unit - zeros);
  }
  return text;
}

// --- What the player has ---

void GoodsCounter::Created() {
  constexpr float kRoomForAnyAmount = 192;
  const float width = object().GetLayout().box.width;
  const bool narrow = width > 0 && width < kRoomForAnyAmount;
  Kind(kind).WithAmount([this, narrow](auto& amount) {
    WhileShown(amount, [this, narrow](const auto& held) {
      재화표시->Set(narrow ? BriefAmount(held) : Publiclibrary::Change_Unit(held));
    });
  });
  if (!picture) return;
  WhileShown(GoodsArrived, [this](Reword arrived) {
    if (arrived == kind) Tween::Swell(picture->object()).Play();
  });
}

GoodsCounter* ShowGoods(Ui& ui, Reword kind, const Box& box) {
  Box pill = box;
  pill.flow = Flow::Row;
  pill.gap = 4;
  pill.padding = {4, 3, 8, 3};
  return ui.Part<GoodsCounter>(pill, [&](GoodsCounter& counter) {
    counter.kind = kind;
    counter.object().Add<Panel>(theme::kWell);
    counter.picture = ui.Image(GameManager::Reword_EnumToImg(kind), {.width = 34, .height = 34});
    counter.재화표시 = OneLine(ui, kAmount, {.grow = 1});
  });
}

void FlyGoods(Object& widget, Reword kind) {
  constexpr int kPieces = 6;
  World& world = World::Get();
  Vec2 goal{kScreen.x / 2, 40};
  // The last one is that of the popup on top.
  for (const GoodsCounter* counter : world.FindAll<GoodsCounter>()) {
    if (counter->kind == kind && counter->picture) goal = ScreenPlace(counter->picture->object(), world.camera);
  }
  for (int i = 0; i < kPieces; ++i) {
    const auto nth = static_cast<float>(i);
    Fly({.picture = GameManager::Reword_EnumToImg(kind),
         .from = ScreenPlace(widget, world.camera),
         .to = goal,
         .swerve = Matrix::Turn(nth * 360 / kPieces) * Vec2{220, 0},
         .size = 44,
         .delay = nth * 0.04f,
         .arrived = [kind] { GoodsArrived(kind); }});
  }
}

// --- Prices ---

void Material_Box::Setting(const PaidAction& action, size_t part) { ShowNow(action.Price().at(part)); }

void Material_Box::Setting(Reword kind, const BigInteger& listed) { ShowNow(PriceNow({kind, listed})); }

// Rising step by step it is still the same purchase.
static bool IsSamePurchase(const _Reword_Item& before, const _Reword_Item& now) {
  constexpr int kSharePerStep = 10;
  return before.reword == now.reword && now.Count <= before.Count + before.Count / kSharePerStep;
}

void Material_Box::ShowNow(const _Reword_Item& price) {
  SecondTap* guard = button ? button->object().Get<SecondTap>() : nullptr;
  if (guard && !IsSamePurchase(price_, price)) guard->OfferChanged();
  price_ = price;
  재화이미지->Set(GameManager::Reword_EnumToImg(price.reword));
  재화표시->Set(Publiclibrary::Change_Unit(price.Count));
  held_ = {};
  Kind(price.reword).WithAmount([this](auto& amount) {
    held_ = amount.Changed.Follow([this](const auto&) { 현재개수_색표시(); });
  });
  현재개수_색표시();
}

bool Material_Box::재화구매가능여부확인() const { return Has(price_); }

void Material_Box::현재개수_색표시() {
  const bool enough = 재화구매가능여부확인();
  if (button) button->SetLook(enough ? theme::kGold : theme::kGrey);
  재화표시->SetLook(!enough ? theme::kTooDear.text : button ? theme::kGoldText : kAmount);
}

Material_Box* PriceBox(Ui& ui, const Box& box) {
  Box row = box;
  row.flow = Flow::Row;
  row.gap = 8;
  return ui.Part<Material_Box>(row, [&](Material_Box& price) {
    price.재화이미지 = ui.Image({}, {.width = 36, .height = 36});
    price.재화표시 = ui.Text({}, kAmount);
  });
}

Material_Box* PriceButton(Ui& ui, std::string_view label, const Box& box) {
  Box column = box;
  column.flow = Flow::Column;
  column.across = Across::Center;
  column.along = Align::Center;
  column.padding = {8, 6};
  Material_Box* price = nullptr;
  Button* button = ui.Button(theme::kGold, column, [&] {
    if (!label.empty()) ui.Text(label, theme::kGoldText);
    price = PriceBox(ui, {});
  });
  price->button = button;
  button->object().Add<SecondTap>();
  return price;
}

// --- Goods in frames ---

const PanelLook& Get_RewardBox(Reword kind) { return kGrades[Kind(kind).grade]; }

void MaterialSetting::Set(const _Reword_Item& item) {
  재화테두리->look = Get_RewardBox(item.reword);
  재화->Set(GameManager::Reword_EnumToImg(item.reword));
  count->Set(item.Count == 0 ? "" : BriefAmount(item.Count));
}

MaterialSetting* GoodsFrame(Ui& ui, const _Reword_Item& item, float size) {
  return ui.Part<MaterialSetting>({.width = size, .height = size}, [&](MaterialSetting& frame) {
    frame.재화테두리 = &frame.object().Add<Panel>(theme::kFrame);
    frame.재화테두리->touchable = false;
    frame.재화 = ui.Image({}, {.width = size * 0.62f, .height = size * 0.62f, .anchor = {0.5f, 0.4f}});
    frame.count =
        OneLine(ui, theme::Aligned(theme::kOutside, Align::Center), {.width = size + 8, .anchor = {0.5f, 0.96f}});
    frame.Set(item);
  });
}
