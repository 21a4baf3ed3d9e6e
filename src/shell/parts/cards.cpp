#include "shell/parts/cards.h"

#include "engine/motion/flourish.h"
#include "engine/motion/tween.h"
#include "shell/parts/grades.h"
#include "shell/parts/lines.h"
#include "shell/popup.h"
#include "shell/public_library.h"
#include "shell/red_dot.h"

using namespace engine;

namespace {

constexpr float kRowHeight = 132, kTileHeight = 264;

float Share(int done, int total) { return total > 0 ? static_cast<float>(done) / static_cast<float>(total) : 0; }

// Keeps the cards of a menu up to date: at once when a popup over it has closed, else now and then.
struct MenuWatch : Component {
  static constexpr int kFramesBetween = 30;
  std::vector<std::pair<MenuCard*, std::function<MenuCard::Face()>>> cards;
  size_t popups = 0;
  int frames = 0;

  void Shown() override { Refresh(); }
  // The dot that led here may be on a card below the edge.
  void Started() override {
    const auto waiting = std::ranges::find_if(cards, [](const auto& entry) { return entry.first->dot->IsOn(); });
    if (waiting != cards.end()) object().GetAbove<Scroll>()->ScrollTo(waiting->first->object());
  }
  void Frame() override {
    if (++frames >= kFramesBetween || popups != PopupManager::Count()) Refresh();
  }
  void Refresh() {
    frames = 0;
    popups = PopupManager::Count();
    for (const auto& [card, face] : cards) card->Show(face());
  }
};

}  // namespace

// --- Locks ---

void LockCover::Set(const std::string& condition) {
  text->Set(condition);
  object().Show(!condition.empty());
}

LockCover* CoverWithLock(Ui& ui) {
  const Box over{.flow = Flow::Row, .gap = 12, .padding = {20, 6}, .along = Align::Center, .fill = true, .apart = true};
  return ui.Part<LockCover>(over, [&](LockCover& cover) {
    cover.object().Add<Panel>(theme::kLockedCard);
    ui.Image("🔒", {.width = 44, .height = 44});
    cover.text = ui.Text({}, theme::kBody);
    cover.text->SetColor(theme::kYellow);
    cover.object().Hide();
  });
}

// --- Levels ---

std::string NowAndNext(const std::string& now, const std::string& next) {
  return next.empty() ? now : now + " → " + InColor(next, theme::kGreen);
}

void LevelCell::Show(const Face& face) {
  const bool capped = face.max_level > 0, at_cap = capped && face.level >= face.max_level;
  frame->look = face.color ? TintedFrame(*face.color) : theme::kFrame;
  picture->Set(face.picture);
  name->Set(face.name);
  level->Set(Format(capped ? "Lv.{0} / {1}" : "Lv.{0}", face.level, face.max_level));
  values->Set(NowAndNext(face.now, at_cap ? "" : face.next));
  bar->object().Show(capped);
  bar->Set(Share(face.level, face.max_level));
  action->Show(!at_cap);
  full->object().Show(at_cap);
  cover->Set(face.lock);
}

void LevelCell::Celebrate() {
  for (Object* changed : {&picture->object(), &values->object()}) Tween::Swell(*changed).RealTime().Play();
  Sparkle(frame->object());
}

LevelCell* LevelRow(Ui& ui, const Ui::Fill& action, const Box& box) {
  Box row = box;
  row.flow = Flow::Row;
  row.gap = 14;
  row.padding = {14, 8};
  return ui.Part<LevelCell>(row, [&](LevelCell& cell) {
    cell.object().Add<Panel>(theme::kCard);
    cell.frame = ui.Panel(theme::kFrame, {.width = 88, .height = 88},
                          [&] { cell.picture = ui.Image({}, {.width = 62, .height = 62}); });
    ui.Column({.grow = 1, .gap = 2}, [&] {
      cell.name = OneLine(ui, theme::kHeading);
      ui.Row({.gap = 10}, [&] {
        cell.level = OneLine(ui, theme::kLevel);
        cell.bar = ui.Bar(theme::kYellow, {.height = 14, .grow = 1});
      });
      cell.values = OneLine(ui, theme::kBody);
    });
    cell.action = ui.Row({.gap = 8}, action);
    cell.full = MaxMark(ui, {.width = 172});
    cell.full->object().Hide();
    cell.cover = CoverWithLock(ui);
  });
}

// --- Menus ---

void MenuCard::Created() {
  button->OnClick([this] {
    if (!condition_.empty()) return Publiclibrary::NoticePoPUP(condition_);
    if (open) open();
  });
}

void MenuCard::Show(const Face& face) {
  condition_ = face.lock;
  const bool locked = !face.lock.empty();
  button->panel->look = locked ? theme::kLockedCard : TintedCard(face.color);
  frame->look = locked ? theme::kLockedCard : TintedFrame(face.color);
  picture->Set(face.picture);
  picture->look.grey = locked;
  name->Set(face.name);
  about->Set(locked ? face.lock : face.about);
  about->SetColor(locked ? theme::kYellow : Lerp(face.color, theme::kWhite, 0.7f));
  about->object().Show(!about->Get().empty());
  bar->object().Show(!locked && face.total > 0);
  bar->Set(Share(face.done, face.total));
  progress->Set(Format("{0:N0} / {1:N0}", face.done, face.total));
  lock->Show(locked);
  dot->Show(face.dot && !locked);
}

MenuCard* MenuCardOf(Ui& ui, MenuCard::Shape shape) {
  const bool tile = shape == MenuCard::Shape::Tile;
  TextLook name = theme::kHeading, about = theme::kNote;
  name.align = about.align = tile ? Align::Center : Align::Start;
  const Box box = tile ? Box{.flow = Flow::Column, .gap = 8, .padding = 12, .along = Align::Center, .fill = true}
                       : Box{.flow = Flow::Row, .gap = 18, .padding = {16, 8}, .fill = true};
  return ui.Part<MenuCard>({.height = tile ? kTileHeight : kRowHeight}, [&](MenuCard& card) {
    card.button = ui.Button({theme::kCard, theme::kBody}, box, [&] {
      ui.Free({}, [&] {
        card.frame = ui.Panel(theme::kFrame, {.width = 98, .height = 98}, [&] {
          card.picture = ui.Image({}, {.width = 72, .height = 72});
          card.lock = &ui.Image("🔒", {.width = 42, .height = 42, .anchor = {1, 1}, .offset = {8, 6}})->object();
        });
      });
      ui.Column({.grow = tile ? 0.f : 1.f, .gap = 4}, [&] {
        card.name = tile ? ui.Text({}, name) : OneLine(ui, name);
        card.about = ui.Text({}, about);
        card.bar = ui.Bar(Color::Hex(0x2f9e5b), {.height = 28});
        card.progress = Ui(card.bar->object(), {}).Text({}, theme::kSmall, {.fill = true});
      });
      if (!tile) ui.Text("▶", theme::kLevel);
      card.dot = Dot(ui);
    });
  });
}

Scroll* MenuCards(Ui& ui, std::vector<MenuEntry> entries, int columns, float most_height) {
  constexpr float kGap = 12, kEdge = 6;  // the edge is room for dots and shadows
  const bool tiles = columns > 1;
  const float rows = std::ceil(static_cast<float>(entries.size()) / static_cast<float>(std::max(columns, 1)));
  const float height = rows * ((tiles ? kTileHeight : kRowHeight) + kGap) - kGap + 2 * kEdge;
  return ui.Scroll({.height = std::min(height, most_height), .padding = kEdge}, [&] {
    ui.Part<MenuWatch>({.flow = Flow::Grid, .gap = kGap, .columns = columns}, [&](MenuWatch& watch) {
      for (MenuEntry& entry : entries) {
        MenuCard* card = MenuCardOf(ui, tiles ? MenuCard::Shape::Tile : MenuCard::Shape::Row);
        card->open = std::move(entry.open);
        watch.cards.emplace_back(card, std::move(entry.face));
      }
    });
  });
}
