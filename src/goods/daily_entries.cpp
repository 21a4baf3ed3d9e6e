#include "goods/daily_entries.h"

#include "battle/stage/stage.h"
#include "events/event_missions.h"
#include "goods/exchanges.h"
#include "goods/goods_widgets.h"
#include "goods/paid_action.h"
#include "growth/abilities/ability_state.h"
#include "growth/weapon/weapon.h"
#include "player/player_info.h"
#include "player/stats/calculate_manager.h"
#include "progress/hearthmark_quest.h"
#include "shell/game_manager.h"
#include "shell/labels.h"
#include "shell/popup.h"
#include "shell/public_library.h"
#include "shell/red_dot.h"
#include "store/store.h"

using namespace engine;

namespace {

constexpr int kGoldBoxGuide = 0;

// --- What the free boxes hold ---

_Reword_Item GoldBox() {
  const CalculateManager& slots = *Game().calculateManager;
  const Stage& stage = *Game().stage;
  if (stage.current_Stage >= stage.Change_Platinum_Stage) {
    const BigInteger gold = stage.Normal_Unit_MaxInfo().Gold * Truncate<int>(slots.Get_Gold_Cal() * 100) / 1'000'000;
    return {Reword::백금화,
            (gold + gold * slots.smeltery_Stage_Gold / 100) * (1700 + 1700 * slots.일일황금상자증가() / 100)};
  }
  const BigInteger level = *Game().playerInfo->swordsmanship_Level;
  const BigInteger by_damage = slots.Get_Damage(false, false) * 1000 * level * level;
  const BigInteger by_stage = stage.Most_StageGold() * 3000 * Truncate<int>(slots.Get_Gold_Cal()) / 100;
  const BigInteger gold = std::max(by_damage, by_stage);
  return {Reword::골드, gold + gold * slots.일일황금상자증가() / 100};
}

_Reword_Item CoverStoneBox() {
  const CalculateManager& slots = *Game().calculateManager;
  const BigInteger stones =
      25 + 2 * int64_t{*Game().playerInfo->swordsmanship_Level} + slots.laurasia_dailyCoverstone_Add;
  return {Reword::커버스톤, stones + stones * Truncate<int>(slots.offering_dailyCoverstone_Add * 100) / 10000};
}

_Reword_Item SpinelBox() {
  const int most = Game().calculateManager->laurasia_dailySpinel_Add_Limit + 1'000'000;
  return {Reword::스피넬, std::clamp(*Game().playerInfo->swordsmanship_Level + 50000, 0, most)};
}

_Reword_Item EggBox() { return {Reword::신비한알, Store::Get_MysteriousEgg_Reward()}; }

// An entry: the counter of today's claims, how many there may be, and either what its box holds or its exchange's
// popup.
struct Entry {
  std::string_view name;  // in the log, and of its texts
  Reword picture;
  Property<int> DailyItem::* count = nullptr;
  int limit = 1;
  _Reword_Item (*box)() = nullptr;
  const char* popup = "일반아이템팝업";
  int from_stage = 0, from_tier = 0;

  bool IsLeft() const { return !count || Game().store->*count < limit; }
};
constexpr Entry kEntries[]{
    {"황금상자", Reword::골드, &DailyItem::CurrentGold_Count, 1, GoldBox},
    {"커버스톤상자", Reword::커버스톤, &DailyItem::CurrentCoverStone_Count, 1, CoverStoneBox},
    {"스피넬상자", Reword::스피넬, &DailyItem::CurrentSpinel_Count, 1, SpinelBox},
    {"신비한알", Reword::신비한알, &DailyItem::CurrentMysterious_Count, 1, EggBox},
    {"가공품교환", Reword::잔해가공품, &DailyItem::ArtifactsChange_Count, 10, nullptr, "일일가공품교환소"},
    {"커버스톤교환", Reword::커버스톤, &DailyItem::CoverStoneChange_Count, 15, nullptr, "커버스톤교환소"},
    {"어빌리티석교환", Reword::어빌리티석, &DailyItem::AbilityStoneChange_Count, 30, nullptr, "어빌리티석교환소", 0,
     AbilityState::kFromWeaponTier},
    {"가공된크리스탈교환", Reword::가공된크리스탈, &DailyItem::ProceedCrystalChange_Count, 20, nullptr,
     "가공된크리스탈교환소"},
    {"크리스탈교환", Reword::크리스탈, &DailyItem::NormalCrystalChange_Count, 20, nullptr, "크리스탈교환소"},
    {"골드교환", Reword::백금화, nullptr, 0, nullptr, "골드교환소", kGoldExchangeStage},
};

// --- The popup that gives a box ---

struct NomalItem_Info : PopUp_abstract {
  Part<MaterialSetting> Reword_Img;
  Part<Text> Reword_Text, 신비한알_경험치;
  Part<Button> button;
  const Entry* entry = nullptr;
  _Reword_Item item;

  void Get_Info(const Entry& opened) {
    entry = &opened;
    item = opened.box();
    Reword_Img->Set({item.reword, 0});
    Reword_Text->Fill(Publiclibrary::Change_Unit(item.Count));
    신비한알_경험치->Fill(Store::Get_MysteriousEgg_상점경험치());
    신비한알_경험치->object().Show(IsEgg());
  }
  bool IsEgg() const { return item.reword == Reword::신비한알; }

  void Started() override {
    PopUp_abstract::Started();
    button->OnClick([this] { Buy_Event(); });
  }
  void Buy_Event() {
    Store& store = *Game().store;
    const bool done = PaidAction{
        .conditions = {{entry->IsLeft(), InfoType::구매불가능}},
        .log = {"일일상점",
                {{"구매품목", entry->name},
                 {"획득개수", item.Count.str()},
                 {"이전보유개수", Publiclibrary::재화_현재보유개수(item.reword).str()}}},
        .change =
            [&] {
              if (IsEgg()) store.Mysterious_LevelPoint += Store::Get_MysteriousEgg_상점경험치();
              ++(store.*entry->count);
              CountForEventMissions(EventDeed::일일상점아이템구매);
            },
        .gain = {item},
        .tables = {TableList::PlayerInfo, TableList::Store},
        .tell =
            [&] {
              UI_Material::Show(item.Count, item.reword);
              if (entry->box == GoldBox) Game().hearthmarkQuest->AdventureGuide_ActiveTypeQuest_Set(kGoldBoxGuide, 1);
            },
    }
                          .Run();
    // It stays open only over a box that was claimed before.
    if (done || entry->IsLeft()) Close();
  }
};

const Template kBox = Popup<NomalItem_Info>(
    "일반아이템팝업",
    [](Ui& ui, NomalItem_Info& popup) {
      Title(ui, "제목");
      ui.Column({.gap = 12, .across = Across::Center}, [&] {
        popup.Reword_Img = GoodsFrame(ui, {}, 140);
        popup.Reword_Text = ui.Text("개수", theme::kTitle);
        popup.신비한알_경험치 = ui.Text("상점경험치", theme::kLevel);
      });
      popup.button = ui.Button("받기");
    },
    [](NomalItem_Info& popup) { popup.Get_Info(kEntries[3]); });

// --- The entries ---

struct Item_Normal : Component {
  const Entry* entry = nullptr;
  Part<Button> Buy_button;
  Part<Object> NoticeImg, 잠금;
  Part<Text> 교환횟수;

  void Created() override {
    Buy_button->OnClick([this] { Buy_Event(); });
    if (entry->count) WhileShown(Game().store->*entry->count, [this](int) { Context_Event(); });
  }
  void Shown() override { Context_Event(); }

  bool IsLocked() const {
    return Game().stage->current_Stage < entry->from_stage || Game().weapon->Weapon_Type < entry->from_tier;
  }
  void Context_Event() {
    Buy_button->SetInteractable(entry->IsLeft() && !IsLocked());
    NoticeImg->Show(entry->box && entry->IsLeft());
    잠금->Show(IsLocked());
    if (entry->box == SpinelBox) {
      교환횟수->Set("Max : " + Publiclibrary::Change_Unit(SpinelBox().Count));
    } else if (entry->count && !entry->box) {
      교환횟수->Set(Format("[{0}/{1}]", *(Game().store->*entry->count), entry->limit));
    }
  }
  void Buy_Event() {
    if (!entry->IsLeft()) return Publiclibrary::NoticePoPUP_Global(InfoType::구매불가능);
    if (entry->box) {
      PopupManager::Open<NomalItem_Info>(entry->popup).Get_Info(*entry);
    } else {
      PopupManager::Open_PopUP(entry->popup);
    }
  }
};

void Item(Ui& ui, const Entry& entry) {
  const Box cell{.flow = Flow::Column, .gap = 4, .padding = {6, 10}, .across = Across::Center};
  ui.Button(theme::kBlue, cell, [&] {
    Item_Normal& item = ui.Here().Add<Item_Normal>();
    item.entry = &entry;
    item.Buy_button = ui.Here().Get<Button>();
    ui.Image(GameManager::Reword_EnumToImg(entry.picture), {.width = 64, .height = 64});
    ui.Text(entry.name, theme::kSmall);
    item.교환횟수 = ui.Text({}, theme::kLevel);
    item.교환횟수->wrap = false;
    item.NoticeImg = Dot(ui);
    item.잠금 =
        &ui.Image("🔒", {.width = 34, .height = 34, .anchor = {1, 0}, .offset = {-6, 6}, .apart = true})->object();
  });
}

}  // namespace

void DailyEntries(Ui& ui, const Box& box) {
  ui.Grid(4, box, [&] {
    Ui entries(ui.Here(), "일반아이템팝업");
    for (const Entry& entry : kEntries) Item(entries, entry);
  });
}
