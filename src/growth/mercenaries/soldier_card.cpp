#include "growth/mercenaries/soldier_card.h"

#include "battle/hero/hero_moves.h"
#include "engine/objects/world.h"
#include "growth/mercenaries/mercenary_state.h"
#include "shell/game_manager.h"
#include "shell/parts/grades.h"

using namespace engine;

namespace {

constexpr float kLine = 26;  // of a card's texts
constexpr float kLowestWithNote = 110;

// Shows a person from `low` to `high` above his feet, in the units of his drawings.
Soldier_Profile* Framed(Ui& ui, const Box& box, float low, float high, const Ui::Fill& behind = nullptr) {
  return ui.Part<Soldier_Profile>(box, [&](Soldier_Profile& profile) {
    if (behind) behind();
    profile.object().NewChild("stand", [&](Object& stand) {
      const float scale = box.height / (high - low);
      stand.SetSpace(Space::World);
      stand.scale = {scale, scale};
      stand.position.y = scale * (low + high) / 2;
      profile.rig = &Rigmar_SpriteList::Make(stand);
      profile.rig->object().Hide();
    });
  });
}

}  // namespace

void DressAs(Rigmar_SpriteList& rig, SoldierType soldier) {
  const SoldierRow::Look& look = RowOf(soldier).look;
  rig.Get_Costume({.Hair_Num = look.hair,
                   .Eyes_Num = look.eyes,
                   .Top_Num = look.top,
                   .Bottom_Num = look.bottom,
                   .Weapon_Num = look.sword});
  if (*look.weapon) rig.Put_In_Hand(look.weapon, look.drawn);
}

void Soldier_Profile::Show(SoldierType soldier, bool grey) {
  rig->object().Show(soldier != SoldierType::없음);
  if (soldier == SoldierType::없음) return;
  DressAs(*rig, soldier);
  rig->ShowGrey(grey, grey ? Color{0.6f, 0.6f, 0.7f} : Color());
}

void Soldier_Profile::Frame() {
  constexpr double kBreath = 2.4;  // seconds
  if (breathes) rig->Hold(RestingPose(static_cast<float>(std::fmod(World::Get().clock().Seconds() / kBreath, 1))));
}

Soldier_Profile* SoldierFigure(Ui& ui, float height) {
  Soldier_Profile* figure = Framed(ui, {.width = 0.9f * height, .height = height}, -18, 250, [&] {
    ui.Image("effects/glow", {.width = 1.1f * height, .height = 1.1f * height})->look.tint = Color().WithAlpha(0.3f);
  });
  figure->rig->object().position.x = -0.3f;  // leaves room for his weapon
  figure->breathes = true;
  return figure;
}

Soldier_Profile* SoldierPortrait(Ui& ui, float height, float width) {
  return Framed(ui, {.width = width != 0 ? width : height, .height = height, .clip = true}, 102, 244);
}

void SoldierCard::Show(const Face& face) {
  soldier_ = face.soldier;
  const bool nobody = soldier_ == SoldierType::없음;
  PanelLook look = nobody || face.dim ? theme::kLockedCard : TintedCard(RowOf(soldier_).Color());
  if (face.chosen) {
    look.border = theme::kYellow;
    look.border_width = 5;
  }
  용병선택->panel->look = look;
  용병초상화->Show(soldier_, face.dim);
  용병이름->Set(nobody ? "" : GameManager::EnumToString(soldier_));
  note->Set(face.note);
  mark->Set(face.mark);
  empty->object().Show(nobody);
}

SoldierCard* SoldierCardOf(Ui& ui, const Box& box) {
  constexpr float kEdge = 5;
  const bool with_note = box.height >= kLowestWithNote;
  return ui.Part<SoldierCard>(box, [&](SoldierCard& card) {
    card.용병선택 = ui.Button(theme::kBlue, {.flow = Flow::Column, .padding = {2, kEdge}, .fill = true}, [&] {
      card.용병초상화 = SoldierPortrait(ui, box.height - 2 * kEdge - (with_note ? 2 : 1) * kLine, kAuto);
      card.용병이름 = ui.Text({}, theme::kSmall, {.height = kLine});
      card.note = ui.Text({}, theme::Colored(theme::kSmall, theme::kYellow), {.height = kLine});
      card.note->object().Show(with_note);
      card.용병이름->wrap = card.note->wrap = false;
    });
    card.empty = ui.Image("mercenaries/plus", {.width = 44, .height = 44});
    card.mark = ui.Image({}, {.width = 32, .height = 32, .anchor = {1, 0}, .offset = {-6, 6}});
    card.Show({});
  });
}

std::vector<SoldierCard*> SoldierCards(Ui& ui, int columns, float height, size_t count) {
  std::vector<SoldierCard*> cards;
  ui.Grid(columns, {.gap = 6}, [&] {
    for (const SoldierType soldier : std::span(kAllSoldiers).first(count)) {
      cards.push_back(SoldierCardOf(ui, {.height = height}));
      cards.back()->Show({.soldier = soldier});
    }
  });
  return cards;
}

const char* Get_용병의뢰_능력치이미지(용병의뢰::능력치 능력치) {
  return std::array{"", "💪", "📘", "🔮"}.at(std::to_underlying(능력치));
}

std::string AttributeIcons(SoldierType soldier) {
  std::string icons;
  for (const auto attribute : MercenaryState::Get_용병의뢰_능력치(soldier)) {
    icons += Get_용병의뢰_능력치이미지(attribute);
  }
  return icons;
}
