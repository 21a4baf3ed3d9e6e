#include "store/shops/daily_entries.h"

#include "battle/stage/stage.h"
#include "engine/motion/flourish.h"
#include "goods/brief_amount.h"
#include "goods/goods_widgets.h"
#include "goods/paid_action.h"
#include "goods/popup_head.h"
#include "growth/weapon/weapon.h"
#include "player/player_info.h"
#include "player/stats/calculate_manager.h"
#include "shell/deeds.h"
#include "shell/game_manager.h"
#include "shell/labels.h"
#include "shell/parts/lines.h"
#include "shell/popup.h"
#include "shell/public_library.h"
#include "shell/red_dot.h"
#include "shell/texts_of.h"
#include "store/shops/exchanges.h"
#include "store/store.h"

using namespace engine;

namespace {

// --- What the free boxes hold ---

_Reword_Item GoldBox() {
  const CalculateManager& slots = HeroStats();
  const Stage& stage = Game().Of<Stage>();
  if (stage.current_Stage >= stage.Change_Platinum_Stage) {
    const BigInteger gold = stage.Normal_Unit_MaxInfo().Gold * Truncate<int>(slots.Get_Gold_Cal() * 100) / 1'000'000;
    return {Reword::백금화,
            (gold + gold * slots.smeltery_Stage_Gold / 100) * (1700 + 1700 * slots.일일황금상자증가() / 100)};
  }
  const BigInteger level = *Game().Of<PlayerInfo>().swordsmanship_Level;
  const BigInteger by_damage = slots.Get_Damage(false, false) * 1000 * level * level;
  const BigInteger by_stage = stage.Most_StageGold() * 3000 * Truncate<int>(slots.Get_Gold_Cal()) / 100;
  const BigInteger gold = std::max(by_damage, by_stage);
  return {Reword::골드, gold + gold * slots.일일황금상자증가() / 100};
}

_Reword_Item CoverStoneBox() {
  const CalculateManager& slots = HeroStats();
  const BigInteger stones =
      25 + 2 * int64_t{*Game().Of<PlayerInfo>().swordsmanship_Level} + slots.laurasia_dailyCoverstone_Add;
  return {Reword::커버스톤, stones + stones * Truncate<int>(slots.offering_dailyCoverstone_Add * 100) / 10000};
}

_Reword_Item SpinelBox() {
  const int most = HeroStats().laurasia_dailySpinel_Add_Limit + 1'000'000;
  return {Reword::스피넬, std::clamp(*Game().Of<PlayerInfo>().swordsmanship_Level + 50000, 0, most)};
}

_Reword_Item EggBox() { return {Reword::신비한알, Store::Get_MysteriousEgg_Reward()}; }

// A free box, once a day.
struct Gift {
  std::string_view name;  // in the log, and of its texts
  Property<int> DailyItem::* count;
  _Reword_Item (*holds)();

  bool IsLeft() const { return Game().Of<Store>().*count == 0; }
  bool Claim(const _Reword_Item& item) const;
};
constexpr Gift kGifts[]{
    {"황금상자", &DailyItem::CurrentGold_Count, GoldBox},
    {"커버스톤상자", &DailyItem::CurrentCoverStone_Count, CoverStoneBox},
    {"스피넬상자", &DailyItem::CurrentSpinel_Count, SpinelBox},
    {"신비한알", &DailyItem::CurrentMysterious_Count, EggBox},
};

bool Gift::Claim(const _Reword_Item& item) const {
  Store& store = Game().Of<Store>();
  return PaidAction{
      .conditions = {{IsLeft(), InfoType::구매불가능}},
      .log = {"일일상점",
              {{"구매품목", name},
               {"획득개수", item.Count.str()},
               {"이전보유개수", Publiclibrary::재화_현재보유개수(item.reword).str()}}},
      .change =
          [&] {
            if (holds == EggBox) store.Mysterious_LevelPoint += Store::Get_MysteriousEgg_상점경험치();
            ++(store.*count);
            Tell(holds == GoldBox ? Deed::GoldBoxTaken : Deed::DailyGiftTaken);
          },
      .gain = {item},
      .tell = [&] { UI_Material::Show(item.Count, item.reword); },
  }
      .Run();
}

// --- The popup that gives a box ---

constexpr const char* kGiftPopup = "일반아이템팝업";

struct NomalItem_Info : PopUp_abstract {
  Part<MaterialSetting> Reword_Img;
  Part<Text> Reword_Name, Reword_Text, 신비한알_경험치;
  Part<Button> button;
  const Gift* gift = nullptr;
  _Reword_Item item;

  void Get_Info(const Gift& opened) {
    gift = &opened;
    item = opened.holds();
    Reword_Img->Set({item.reword, 0});
    Reword_Name->Set(GameManager::EnumToString(item.reword));
    Reword_Text->Fill(Publiclibrary::Change_Unit(item.Count));
    신비한알_경험치->Fill(Store::Get_MysteriousEgg_상점경험치());
    신비한알_경험치->object().Show(opened.holds == EggBox);
  }

  void Started() override {
    PopUp_abstract::Started();
    Shine(Reword_Img->object());
    button->OnClick([this] { Buy_Event(); });
  }
  void Buy_Event() {
    const bool done = gift->Claim(item);
    if (done) FlyGoods(Reword_Img->object(), item.reword);
    // It stays open only over a box that was claimed before.
    if (done || gift->IsLeft()) Close();
  }
};

const Template kDailyGift = Popup<NomalItem_Info>(
    kGiftPopup,
    [](Ui& ui, NomalItem_Info& popup) {
      Head(ui, {.title = "제목", .picture = "🎁", .color = theme::kOrange});
      ui.Column({.gap = 10, .padding = {0, 16}, .across = Across::Center}, [&] {
        popup.Reword_Img = GoodsFrame(ui, {}, 160);
        popup.Reword_Name = ui.Text({}, theme::kHeading);
        popup.Reword_Text = ui.Text("개수", theme::kTitle);
        popup.신비한알_경험치 = ui.Text("상점경험치", theme::kLevel);
      });
      popup.button = ui.Button("받기");
    },
    [](NomalItem_Info& popup) { popup.Get_Info(kGifts[3]); });

// --- The entries ---

// What an entry shows now.
struct Face {
  Reword picture;
  std::string line;  // below its name
  bool waits = false, locked = false;
  std::string closed;  // why a tap doesn't open it
};

struct Item_Normal : Component {
  Property<int> DailyItem::* count = nullptr;  // that it follows
  std::function<Face()> face;
  std::function<void()> open;
  Part<Button> Buy_button;
  Part<Image> picture;
  Part<Object> NoticeImg, 잠금;
  Part<Text> 교환횟수;

  void Created() override {
    const auto update = [this](int) { Context_Event(); };
    if (count) WhileShown((Game().Of<Store>().*count).Changed, update);
    // What the boxes hold grows with the hero, who fights on.
    WhileShown(Game().Of<PlayerInfo>().swordsmanship_Level.Changed, update);
    WhileShown(Game().Of<Stage>().current_Stage.Changed, update);
  }
  void Shown() override { Context_Event(); }

  void Context_Event() {
    const Face now = face();
    Buy_button->panel->look = !now.closed.empty() ? theme::kGreyPanel : theme::kBlue.panel;
    picture->Set(GameManager::Reword_EnumToImg(now.picture));
    NoticeImg->Show(now.waits);
    잠금->Show(now.locked);
    교환횟수->Set(now.line);
  }
  void Tapped() {
    const std::string closed = face().closed;
    closed.empty() ? open() : Publiclibrary::NoticePoPUP(closed);
  }
};

void Item(Ui& ui, std::string_view name, Property<int> DailyItem::* count, std::function<Face()> face,
          std::function<void()> open) {
  const Box cell{.flow = Flow::Column, .gap = 4, .padding = {0, 10}, .across = Across::Center};
  ui.Button(theme::kBlue, cell, [&] {
    Item_Normal& item = ui.Here().Add<Item_Normal>();
    ui.Here().name = name;
    item.count = count;
    item.face = std::move(face);
    item.open = std::move(open);
    item.Buy_button = ui.Here().Get<Button>();
    item.Buy_button->OnClick([&item] { item.Tapped(); });
    item.picture = ui.Image({}, {.width = 64, .height = 64});
    ui.Text(name, theme::kSmall, {.width = 140, .height = 52});  // two lines, so that the lines below stand level
    item.교환횟수 = OneLine(ui, theme::kLevel);
    item.NoticeImg = Dot(ui);
    item.잠금 =
        &ui.Image("🔒", {.width = 34, .height = 34, .anchor = {1, 0}, .offset = {-6, 6}, .apart = true})->object();
  });
}

constexpr TextsOf Say{kGiftPopup};

void GiftEntry(Ui& ui, const Gift& gift) {
  const auto face = [&gift]() -> Face {
    const _Reword_Item item = gift.holds();
    if (!gift.IsLeft())
      return {
          .picture = item.reword, .line = Say("받음"), .closed = GameManager::Get_InfoPopUp(InfoType::이미보상획득)};
    const char* line = gift.holds == SpinelBox ? "최대" : "개수";
    return {.picture = item.reword, .line = Say(line, BriefAmount(item.Count)), .waits = true};
  };
  Item(ui, gift.name, gift.count, face, [&gift] { PopupManager::Open<NomalItem_Info>(kGiftPopup).Get_Info(gift); });
}

void CounterEntry(Ui& ui, std::string_view name, const char* popup) {
  const CounterTerms terms = TermsOf(popup);
  const auto face = [terms]() -> Face {
    if (Game().Of<Weapon>().Weapon_Type < terms.from_tier) {
      return {.picture = terms.gets,
              .line = Say("무기조건", terms.from_tier),
              .locked = true,
              .closed = GameManager::Get_InfoPopUp(InfoType::조건부족)};
    }
    const int made = Game().Of<Store>().*terms.count;
    Face now{.picture = terms.gets, .line = Format("[{0}/{1}]", made, terms.limit)};
    if (made >= terms.limit) now.closed = Say("오늘끝");
    return now;
  };
  Item(ui, name, terms.count, face, [popup] { PopupManager::Open_PopUP(popup); });
}

void GoldExchangeEntry(Ui& ui) {
  const auto face = []() -> Face {
    if (Game().Of<Stage>().current_Stage >= kGoldExchangeStage)
      return {.picture = Reword::백금화, .line = Say("무제한")};
    return {.picture = Reword::백금화,
            .line = Say("스테이지조건", kGoldExchangeStage),
            .locked = true,
            .closed = GameManager::Get_InfoPopUp(InfoType::조건부족)};
  };
  Item(ui, "골드교환", nullptr, face, [] { PopupManager::Open_PopUP("골드교환소"); });
}

}  // namespace

void DailyEntries(Ui& ui, const Box& box) {
  ui.Grid(4, box, [&] {
    Ui entries(ui.Here(), kGiftPopup);
    for (const Gift& gift : kGifts) GiftEntry(entries, gift);
    CounterEntry(entries, "가공품교환", "일일가공품교환소");
    CounterEntry(entries, "커버스톤교환", "커버스톤교환소");
    CounterEntry(entries, "어빌리티석교환", "어빌리티석교환소");
    CounterEntry(entries, "가공된크리스탈교환", "가공된크리스탈교환소");
    CounterEntry(entries, "크리스탈교환", "크리스탈교환소");
    GoldExchangeEntry(entries);
  });
}
