#include "growth/relics/relics.h"
#include "growth/weapon/weapon.h"
#include "server/game_clock.h"
#include "shell/game_manager.h"
#include "shell/parts/grades.h"
#include "shell/popup.h"
#include "store/store.h"

using namespace engine;

namespace {

struct OfferNote : PopUp_abstract {};

// What the "i" of an offer tells. Its texts are keys of one table that begin with its name.
Template Note(const std::string& name, Picture picture, void (*more)(Ui&) = nullptr) {
  return Popup<OfferNote>(name, [=](Ui& window, OfferNote&) {
    Ui ui(window.Here(), "상품안내");
    Title(ui, name);
    ui.Row({.gap = 16}, [&] {
      ui.Panel(theme::kFrame, {.width = 110, .height = 110}, [&] { ui.Image(picture, {.width = 80, .height = 80}); });
      ui.Text(name + "_내용", theme::kBody, {.grow = 1});
    });
    if (more) more(ui);
  });
}

// Lines of which an arrow points at the player's own.
void Steps(Ui& ui, const std::vector<std::string>& lines, int own) {
  ui.Column({.gap = 8}, [&] {
    for (int step = 0; const std::string& line : lines) {
      const bool here = step++ == own;
      ui.Panel(here ? TintedCard(theme::kYellow) : theme::kLockedCard, {.flow = Flow::Row, .gap = 12, .padding = 14},
               [&] {
                 ui.Image(here ? "👉" : Picture());
                 ui.Text({}, theme::kBody, {.grow = 1})->Set(line);
               });
    }
  });
}
void NumberedSteps(Ui& ui, std::string_view key, int count, int own) {
  std::vector<std::string> lines;
  for (int step = 0; step < count; ++step) lines.push_back(ui.Find(Format("{0}_{1}", key, step)));
  Steps(ui, lines, own);
}

void CoverStones(Ui& ui) {
  constexpr int kLastFixedTier = 17;
  const Weapon& weapon = Game().Of<Weapon>();
  const std::string name = weapon.Get_weaponInfo_Name(kLastFixedTier);
  Steps(ui, {Format(ui.Find("무기_이하"), name), Format(ui.Find("무기_초과"), name)},
        weapon.Weapon_Type > kLastFixedTier);
  ui.Text("현재수량", theme::Colored(theme::kTitle, theme::kYellow))->Fill(weapon.GetCoverStoneCount());
}

void BoostLeft(Ui& ui) {
  const Store& store = Game().Of<Store>();
  const auto minutes = static_cast<int64_t>(std::max(0.0, store.ExpBoost_EndTime() - Now()) / 60);
  ui.Text(store.ExpBoost_Package ? "남은시간" : "부스트없음", theme::Colored(theme::kTitle, theme::kYellow))
      ->Fill(minutes / (24 * 60), minutes / 60 % 24, minutes % 60);
}

const Template kNotes[]{
    Note("MonthOffering_Info", "🍖"),
    Note("MonthSwordPaper_Info", "goods/torn_manual",
         [](Ui& ui) { NumberedSteps(ui, "비급서", 4, Game().Of<Relics>().Month_SwordPaper_Process_Check()); }),
    Note("WeekendSpecialSpinel_Info", "💎",
         [](Ui& ui) { NumberedSteps(ui, "스피넬", 5, Game().Of<Relics>().Relics_Process_Check()); }),
    Note("WeekendCoverstone_Info", "💠", CoverStones),
    Note("ExpBoost_Info", "🚀", BoostLeft),
};

}  // namespace
