#include "modes/challenges/ladders/training_school.h"

#include "growth/mercenaries/mercenary_state.h"
#include "growth/mercenaries/soldier_card.h"
#include "modes/challenges/challenge_stage.h"
#include "modes/challenges/ladders/ladder_screens.h"
#include "modes/hub/mode_visits.h"
#include "shell/public_library.h"
#include "shell/texts_of.h"

using namespace engine;

static bool IsInTeam(int soldier) { return std::ranges::count(Mercenaries().Soldier_SlotList, soldier) > 0; }

bool JoinSchoolTeam(SoldierType soldier) {
  const int number = std::to_underlying(soldier);
  return PaidAction{.conditions = {{Mercenaries().Solider_Use_Possible(soldier), InfoType::미개방},
                                   {!IsInTeam(number), InfoType::같은종류존재},
                                   {IsInTeam(0), InfoType::장착불가}},
                    .change = [&] { *std::ranges::find(Mercenaries().Soldier_SlotList, 0) = number; }}
      .Run();
}

void LeaveSchoolTeam(size_t slot) {
  PaidAction{.change = [&] { Mercenaries().Soldier_SlotList.at(slot) = 0; }}.Run();
}

bool EnterTrainingSchool() {
  const int companion = Mercenaries().Soldier_Current_Index;
  return kTrainingSchool.Enter(kTrainingSchool.floor(),
                               {.conditions = {{companion == 0 || !IsInTeam(companion), InfoType::같은종류존재}}});
}

SchoolPattern SchoolPatternOf(int floor) { return SchoolPattern(Challenges().SoldierSchoolMonsters.at(floor).Type); }

float 용병훈련소몬스터_Type_Info(SchoolPattern pattern, int floor) {
  if (pattern == SchoolPattern::보호막) return static_cast<float>(floor / 5 + 200);
  return pattern == SchoolPattern::무적 ? 8.5f - static_cast<float>(floor) / 300 : 10 + static_cast<float>(floor) / 100;
}

namespace {

struct SoldierSchool_Info : LadderEntry {
  static constexpr TextsOf Say{"용병훈련소입장"};
  Part<Text> Boss_Patten;
  Part<SoldierCard> Main_Slot;
  std::array<SoldierCard*, 4> SlotList{};
  std::vector<SoldierCard*> soldierlist;
  std::array<Text*, 3> counts{}, effects{};
  Part<Object> picker;

  void Started() override {
    LadderEntry::Started();
    for (size_t slot = 0; slot < SlotList.size(); ++slot) {
      SlotList[slot]->용병선택->OnClick([this, slot] {
        Mercenaries().Soldier_SlotList[slot] == 0 ? Popup_On(*picker) : LeaveSchoolTeam(slot);
        InfoUpdate();
      });
    }
    for (const SoldierType soldier : kAllSoldiers) {
      soldierlist[IndexOf(soldier)]->용병선택->OnClick([this, soldier] {
        if (JoinSchoolTeam(soldier) && !IsInTeam(0)) Popup_Off(*picker);
        InfoUpdate();
      });
    }
    InfoUpdate();
  }
  void Enter() override { EnterTrainingSchool(); }

  void ShowFloor(int floor) override {
    LadderEntry::ShowFloor(floor);
    const SchoolPattern pattern = SchoolPatternOf(floor);
    Boss_Patten->Set(Say(EnumName(pattern), 용병훈련소몬스터_Type_Info(pattern, floor)));
  }

  void InfoUpdate() {
    const auto& team = Mercenaries().Soldier_SlotList;
    const auto companion = SoldierType(*Mercenaries().Soldier_Current_Index);
    Main_Slot->Show({.soldier = companion, .note = Say("동행중"), .chosen = true});
    for (size_t slot = 0; slot < team.size(); ++slot) {
      const auto soldier = SoldierType(team[slot]);
      SlotList[slot]->Show({.soldier = soldier,
                            .note = team[slot] ? AttributeIcons(soldier) : "",
                            .mark = team[slot] ? "❌" : Picture()});
    }
    for (const SoldierType soldier : kAllSoldiers) {
      const bool owned = Mercenaries().Solider_Use_Possible(soldier), chosen = IsInTeam(std::to_underlying(soldier));
      const Picture mark = !owned ? "🔒" : soldier == companion ? "🤝" : chosen ? "✅" : Picture();
      soldierlist[IndexOf(soldier)]->Show({soldier, AttributeIcons(soldier), chosen, !owned, mark});
    }
    const std::array<int, 3> marks = MercenaryState::모든용병총효과(team);
    for (size_t i = 0; i < marks.size(); ++i) {
      counts[i]->Set(Publiclibrary::Times(marks[i], "x"));
      effects[i]->Set(MercenaryState::용병훈련소_능력치효과(용병의뢰::능력치(i + 1), marks[i]).내용);
    }
  }
};

const Template kSchoolEntry = Popup<SoldierSchool_Info>("용병훈련소입장", [](Ui& ui, SoldierSchool_Info& popup) {
  LadderHead(ui, popup, kTrainingSchool, &Game().Of<ModeVisits>().SoldierSchool_UI);
  Facts(ui, [&] { popup.Boss_Patten = ui.Text({}, theme::kCentered); });
  ui.Row({.gap = 8}, [&] {
    constexpr Box kSlot{.width = 115, .height = 150};
    popup.Main_Slot = SoldierCardOf(ui, kSlot);
    for (int number = 0; SoldierCard * &slot : popup.SlotList) {
      slot = SoldierCardOf(ui, kSlot);
      slot->용병선택->object().name = "Slot_" + std::to_string(++number);
    }
  });
  Facts(ui, [&] {
    for (size_t i = 0; i < popup.counts.size(); ++i) {
      ui.Row({.gap = 10}, [&] {
        ui.Image(Get_용병의뢰_능력치이미지(용병의뢰::능력치(i + 1)), {.width = 30, .height = 30});
        popup.counts[i] = ui.Text({}, theme::kLevel, {.width = 52});
        popup.effects[i] = ui.Text({}, theme::kNote, {.grow = 1});
      });
    }
  });
  FloorReward(ui, popup);
  LadderFoot(ui, popup);
  popup.picker = SidePanel(ui, "용병선택", [&] { popup.soldierlist = SoldierCards(ui, 4, 160); });
});

}  // namespace
