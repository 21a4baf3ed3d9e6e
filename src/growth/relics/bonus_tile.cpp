#include "growth/relics/bonus_tile.h"

#include "engine/motion/flourish.h"
#include "engine/motion/tween.h"
#include "growth/relics/relic_chain.h"
#include "shell/parts/cards.h"
#include "shell/parts/grades.h"

using namespace engine;

namespace {

constexpr TextLook kStat{.size = 22, .outline = theme::kInk, .outline_width = 1.5f, .line_gap = 1.08f};
constexpr TextLook kName = theme::Colored(theme::Sized(theme::kHeading, 24), theme::kYellow);
constexpr TextLook kOnBar = theme::Aligned(theme::kOutside, Align::Center);

constexpr TextLook Centered(TextLook look) { return theme::Aligned(look, Align::Center); }

void Stage(Ui& ui, BonusTile& tile, float size) {
  tile.stage = ui.Free({.width = size, .height = size}, [&] { tile.picture = ui.Image({}, {.fill = true}); });
  tile.lock =
      &Ui(*tile.stage, {}).Image("🔒", {.width = 28, .height = 28, .anchor = {1, 1}, .offset = {4, 2}})->object();
}

void Bar(Ui& ui, BonusTile& tile, float grow = 0) {
  tile.bar = ui.Bar(Lerp(tile.color, theme::kInk, 0.45f), {.height = 28, .grow = grow});
  tile.bar->fill->look.top = Lerp(tile.color, theme::kInk, 0.3f);  // dark enough for the number on it
  tile.progress = Ui(tile.bar->object(), {}).Text({}, kOnBar, {.fill = true});
  tile.progress->wrap = false;
}

void AsPlate(Ui& ui, BonusTile& tile) {
  ui.Set({.height = 78, .flow = Flow::Row, .gap = 8, .padding = {8, 5}});
  Stage(ui, tile, 50);
  ui.Column({.grow = 1, .gap = 3}, [&] {
    tile.stat = ui.Text({}, kStat, {.height = 50});
    tile.bar = ui.Bar(tile.color, {.height = 12});
  });
  tile.level = Ui(*tile.stage, {}).Text({}, kOnBar, {.width = 64, .anchor = {0.5f, 1}, .offset = {0, 12}});
  tile.level->wrap = false;
}

void AsPlaque(Ui& ui, BonusTile& tile) {
  ui.Set({.height = 120, .flow = Flow::Column, .gap = 2, .padding = {7, 6}});
  ui.Row({.gap = 8}, [&] {
    Stage(ui, tile, 56);
    Bar(ui, tile, 1);
  });
  tile.stat = ui.Text({}, Centered(kStat), {.height = 50});
}

void AsExhibit(Ui& ui, BonusTile& tile) {
  ui.Set({.flow = Flow::Column, .gap = 4, .padding = 8});
  ui.Free({.height = 156}, [&] {
    ui.Image("effects/glow", {.width = 180, .height = 180, .offset = {0, -12}})->look.tint = tile.color.WithAlpha(0.6f);
    ui.Image("relics/pedestal", {.width = 140, .height = 56, .anchor = {0.5f, 1}});
    ui.Free({.anchor = {0.5f, 0}, .offset = {0, 10}}, [&] { Stage(ui, tile, 100); });
  });
  tile.name = ui.Text({}, Centered(theme::kLevel), {.height = 54});
  tile.stat = ui.Text({}, Centered(kStat), {.height = 50});
  tile.values = ui.Text({}, Centered(kStat), {.height = 50});
  Bar(ui, tile);
}

void AsRow(Ui& ui, BonusTile& tile, const Ui::Fill& action) {
  ui.Set({.flow = Flow::Row, .gap = 14, .padding = {12, 10}});
  ui.Panel(TintedFrame(tile.color), {.width = 104, .height = 104}, [&] { Stage(ui, tile, 80); });
  ui.Column({.grow = 1, .gap = 2}, [&] {
    tile.name = ui.Text({}, kName);
    tile.stat = ui.Text({}, kStat);
    tile.values = ui.Text({}, kStat);
    Bar(ui, tile);
  });
  if (action) ui.Column({.gap = 8}, action);
}

}  // namespace

PopupHead* RelicHead(Ui& ui, const char* popup, std::vector<Reword> goods) {
  const RelicEntry& entry = RelicEntry::Of(popup);
  Ui own(ui.Here(), popup);
  return Head(
      own,
      {.title = "제목", .about = "설명", .picture = entry.picture, .color = entry.color, .goods = std::move(goods)});
}

std::string BonusStep(const RelicBonus& bonus, const RelicBonus::Value& now, std::optional<RelicBonus::Value> next) {
  return NowAndNext(bonus.Show(now), next ? bonus.Show(*next) : "");
}

BonusTile::Face BonusTile::FaceOf(const RelicRow& row, int points, int cap) {
  points = std::min(points, cap);
  return {.picture = row.picture,
          .name = row.Name(),
          .stat = row.bonus.Name(),
          .values = BonusStep(row.bonus, row.Value(points),
                              points < cap ? std::optional(row.Value(points + 1)) : std::nullopt),
          .done = points,
          .total = cap};
}

void BonusTile::Show(const Face& face) {
  const bool full = face.done >= face.total;
  closed_ = face.closed;
  Light(false);
  picture->Set(face.picture);
  picture->look.grey = face.closed;
  lock->Show(face.closed);
  lock->ToFront();
  stat->Set(face.stat);
  stat->SetColor(face.closed ? theme::kSoft : theme::kWhite);
  bar->Set(static_cast<float>(face.done) / static_cast<float>(face.total));
  if (name) name->Set(face.name);
  if (values) values->Set(face.values);
  if (progress) progress->Set(face.progress.empty() ? Format("{0} / {1}", face.done, face.total) : face.progress);
  if (level) level->Set(face.closed ? "" : full ? "MAX" : Format("+{0}", face.done));
  if (progress || level) (progress ? progress : level)->SetColor(full ? theme::kYellow : theme::kWhite);
}

void BonusTile::Light(bool on) {
  panel->look = closed_ ? theme::kLockedCard : TintedCard(color);
  if (!on) return;
  panel->look.border = theme::kYellow;
  panel->look.border_width = 5;
}

void BonusTile::Celebrate() {
  Tween::Swell(*stage).RealTime().Play();
  if (values) Tween::Swell(values->object()).RealTime().Play();
  Sparkle(*stage);
}

BonusTile* BonusTileOf(Ui& ui, BonusTile::Shape shape, Color color, const Ui::Fill& action) {
  return ui.Part<BonusTile>({}, [&](BonusTile& tile) {
    using enum BonusTile::Shape;
    tile.color = color;
    tile.panel = &tile.object().Add<Panel>(TintedCard(color));
    if (shape == Plate) AsPlate(ui, tile);
    if (shape == Plaque) AsPlaque(ui, tile);
    if (shape == Exhibit) AsExhibit(ui, tile);
    if (shape == Row) AsRow(ui, tile, action);
  });
}
