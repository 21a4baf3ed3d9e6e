#include "engine/motion/flourish.h"
#include "engine/motion/tween.h"
#include "events/minigames/cookie/cookie_house.h"
#include "events/minigames/cookie/cookie_rules.h"
#include "events/minigames/game_screens.h"
#include "goods/confirm_box.h"
#include "goods/goods_widgets.h"
#include "player/elements.h"
#include "server/dates.h"
#include "server/game_clock.h"
#include "shell/parts/odds_list.h"
#include "shell/public_library.h"

using namespace engine;

namespace {

const Attraction& kGame = kCookieHouse;

const std::string& NameOf(CookieBuff kind) { return GameManager::EnumToString(kind); }
Rarity RarityOf(CookieGrade grade) { return static_cast<Rarity>(std::to_underlying(grade) - 1); }

std::string ElementText(Property_Type element) {
  const std::string name = element == Property_Type::모두 ? kGame.Say("없음") : GameManager::EnumToString(element);
  return InColor(name, ElementColor(element));
}

std::string SynergyText() {
  for (const CookieBuffRow& row : CookieBuffs()) {
    const float bonus = Event_CookieHouseBreaking_SynergyBuff_Calc(row.kind);
    if (bonus > 0) return kGame.Say("시너지제목", NameOf(row.kind), bonus);
  }
  return kGame.Say("시너지없음");
}

struct CookieHouseBreaking_Info : PopUp_abstract {
  struct Slot {
    Part<Panel> card;
    Part<Text> grade, Buff_Text;
    Part<Toggle> Lock_Toggle;
  };
  std::array<Slot, kCookieSlots> 버프_아이템들;
  Part<Text> Synergy_Main_Panal, Synergy_Reset_Panal;
  Part<Image> target;
  Part<Object> elements;

  void Created() override {
    WhileShown(Game().Of<GameClock>().time, [this](const ServerTime&) { ShowElements(); });
  }
  void Started() override {
    PopUp_abstract::Started();
    for (int slot = 0; slot < kCookieSlots; ++slot) ShowSlot(slot);
    ShowSynergy();
    if (Game().Of<Dates>().Of(Dated::Season).IsOpen()) return;
    Publiclibrary::NoticePoPUP_Global(InfoType::이벤트기간종료);
    Close();
  }

  void ShowElements() const {
    const Property_Type today = CookieElementOfTheDay();
    target->Set(today == Property_Type::모두 ? "👺" : kGame.look.picture);
    elements->DestroyChildren();
    Ui ui(*elements, kGame.texts);
    Fact(ui, ElementPicture(today), "오늘의검술속성")->Set(ElementText(today));
    Fact(ui, ElementPicture(HerosElement()), "적용검술속성")
        ->Set(ElementText(HerosElement()) + (속성검술증감값_Calc() > 100 ? kGame.Say("유리") : ""));
  }
  void ShowSynergy() {
    for (const Part<Text>& text : {Synergy_Main_Panal, Synergy_Reset_Panal}) text->Set(SynergyText());
  }

  CookieGrade ShowSlot(int index) {
    const CookieHouse& house = Game().Of<CookieHouse>();
    const CookieBuff kind = house.Event_CookieHouseBreaking_Buff_Types[index];
    const float value = house.Event_CookieHouseBreaking_Buffs[index];
    const CookieGrade grade = Event_CookieHouseBreaking_BuffValue_To_BuffRate(kind, value);
    Slot& slot = 버프_아이템들[index];
    slot.card->look = GradeCard(RarityOf(grade));
    slot.grade->Set(InColor(EnumName(grade), GradeColor(RarityOf(grade))));
    slot.Buff_Text->Fill(NameOf(kind), value);
    return grade;
  }

  void Reroll() {
    std::array<bool, kCookieSlots> locked{};
    std::ranges::transform(버프_아이템들, locked.begin(), [](const Slot& slot) { return slot.Lock_Toggle->IsOn(); });
    if (!RerollCookieBuffs(locked)) return;
    ShowSynergy();
    for (int slot = 0; slot < kCookieSlots; ++slot) {
      if (locked[slot]) continue;
      const auto turned = [this, slot] {
        if (ShowSlot(slot) >= CookieGrade::S) Burst(버프_아이템들[slot].grade->object());
      };
      Tween::Flip(버프_아이템들[slot].card->object(), turned).Delay(0.06f * static_cast<float>(slot)).RealTime().Play();
    }
  }

  void AskReroll() {
    const auto yes = [self = Ref(this)] {
      if (self) self->Reroll();
    };
    ConfirmBox{.title = kGame.Say("버프설정"),
               .text = kGame.Say("재설정확인"),
               .picture = "🎲",
               .price = {{Reword::이벤트주사위, 재설정가격}},
               .yes = yes}
        .Open();
  }
};

void OpenGradeOdds() {
  std::vector<Odds> odds;
  for (const CookieGradeRow& row : kCookieGrades)
    odds.push_back({"🍪", EnumName(row.grade), row.odds, RarityOf(row.grade)});
  OpenOdds(std::move(odds));
}

void Buffs(Ui& ui, CookieHouseBreaking_Info& popup) {
  ShowGoods(ui, Reword::이벤트주사위, {.height = 44});
  DiceSource(ui);
  for (CookieHouseBreaking_Info::Slot& slot : popup.버프_아이템들) {
    slot.card = ui.Panel(theme::kCard, {.height = 76, .flow = Flow::Row, .gap = 10, .padding = {12, 4}}, [&] {
      slot.grade = ui.Text({}, theme::kTitle, {.width = 56});
      slot.Buff_Text = ui.Text("능력치버프", theme::kBody, {.grow = 1});
      slot.Lock_Toggle = ui.Toggle("잠금");
    });
  }
  popup.Synergy_Reset_Panal = ui.Text({}, theme::Aligned(theme::kLevel, Align::Center));
  ui.Row({.gap = 12}, [&] {
    ui.Button("재설정안내", theme::kBlue, {.height = 92, .grow = 1})->OnClick(OpenGradeOdds);
    Material_Box* price = PriceButton(ui, "재설정", {.height = 92, .grow = 1.5f});
    price->Setting(Reword::이벤트주사위, 재설정가격);
    price->button->OnClick([&popup] { popup.AskReroll(); });
  });
}

void Synergies(Ui& ui) {
  for (const CookieGrade grade : {CookieGrade::SS, CookieGrade::S}) {
    for (const CookieBuffRow& row : CookieBuffs()) {
      ui.Panel(GradeCard(RarityOf(grade)), {.flow = Flow::Column, .gap = 2, .padding = {16, 10}}, [&] {
        const float bonus = grade == CookieGrade::SS ? row.Rate_SS : row.Rate_S;
        ui.Text("시너지제목", theme::kLevel)->Fill(NameOf(row.kind), bonus);
        for (int number = 0; const auto& [kind, count] : row.synergy) {
          ui.Text("시너지조건", theme::kNote)->Fill(++number, NameOf(kind), EnumName(grade), count);
        }
      });
    }
  }
}

const Template kEntry =
    GamePopup<CookieHouseBreaking_Info>(kGame, {Reword::이벤트주사위}, [](Ui& ui, CookieHouseBreaking_Info& popup) {
      popup.target = HowToPlay(ui, kGame);
      Facts(ui, [&] {
        popup.elements = ui.Column(nullptr);
        popup.Synergy_Main_Panal = ui.Text({}, theme::Aligned(theme::kLevel, Align::Center));
      });
      Ranks(ui, kCookieRanking, 460);
      Object* buffs = SidePanel(ui, "버프설정", [&] { Buffs(ui, popup); });
      Object* synergies = SidePanel(
          ui, "시너지", [&] { ui.Scroll({.height = 860}, [&] { ui.Column({.gap = 8}, [&] { Synergies(ui); }); }); });
      EnterRow(ui, kGame, EnterCookieHouse, [&] {
        PanelButton(ui, "버프설정", buffs);
        PanelButton(ui, "시너지", synergies);
      });
    });

}  // namespace
