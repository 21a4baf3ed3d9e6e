#include "progress/goal_row.h"

#include "engine/motion/flourish.h"
#include "goods/brief_amount.h"
#include "goods/goods_widgets.h"
#include "shell/game_manager.h"
#include "shell/parts/grades.h"
#include "shell/public_library.h"
#include "shell/texts_of.h"

using namespace engine;

namespace {

constexpr int kStarsOfJewels = 3;
constexpr double kPace = 0.2;  // seconds between two claims of a held button

constexpr TextsOf Say{"목표"};

void Emblem(Ui& ui, GoalRow& row) {
  row.frame = ui.Panel(theme::kFrame, {.width = 88, .height = 88}, [&] {
    row.picture = ui.Image({}, {.width = 58, .height = 58});
    row.jewels = ui.Image("ui/frame?FFD75A,FF6FA8", {.width = 100, .height = 100});
    ui.Row({.anchor = {0.5f, 1}, .offset = {0, 10}}, [&] {
      for (Part<Image>& star : row.stars) star = ui.Image("⭐", {.width = 17, .height = 17});
    });
    row.tick = &ui.Image("✅", {.width = 32, .height = 32, .anchor = {1, 0}, .offset = {8, -8}})->object();
  });
}

void BuildRow(Ui& ui, GoalRow& row) {
  ui.Set({.flow = Flow::Row, .gap = 14, .padding = {14, 8, 12, 8}});
  row.card = &ui.Here().Add<Panel>(theme::kCard);
  Emblem(ui, row);
  ui.Column({.grow = 1, .gap = 4}, [&] {
    row.title = ui.Text({}, theme::kBody);
    row.about = ui.Text({}, theme::kNote);
    ui.Free({.height = 28}, [&] {
      row.bar = ui.Bar(Color::Hex(0x1c56a8), {.height = 28, .fill = true});
      row.count = ui.Text({}, theme::Aligned(theme::kOutside, Align::Center), {.fill = true});
    });
  });
  ui.Column({.width = 168, .gap = 6}, [&] {
    ui.Panel(theme::kWell, {.height = 42, .flow = Flow::Row, .gap = 4, .along = Align::Center}, [&] {
      row.goods = ui.Image({}, {.width = 32, .height = 32});
      row.amount = ui.Text({}, theme::kLevel);
    });
    row.button = ui.Button("", theme::kGold, {.height = 52, .padding = {6, 4}});
    row.button->ClickWhileHeld(kPace);
  });
}

// The pill has room for "x " only before a short amount.
std::string Times(const BigInteger& count) {
  constexpr size_t kLongest = 9;  // bytes
  const std::string amount = BriefAmount(count);
  return amount.size() < kLongest ? Publiclibrary::Times(amount, "x ") : amount;
}

}  // namespace

void GoalRow::Show(Face face) {
  const bool waits = waits_ = !face.claimed && face.done >= face.target;
  card->look = face.claimed ? theme::kLockedCard : waits ? TintedCard(theme::kYellow) : theme::kCard;
  frame->look = face.frame;
  picture->Set(face.picture);
  jewels->object().Show(face.stars >= kStarsOfJewels);
  for (int i = 0; i < std::ssize(stars); ++i) stars[i]->object().Show(i < face.stars);
  tick->Show(face.claimed);
  title->Set(face.title);
  about->Set(face.about);
  about->object().Show(!face.about.empty());

  const int done = face.claimed ? face.target : std::clamp(face.done, 0, face.target);
  bar->Set(static_cast<float>(done) / static_cast<float>(std::max(face.target, 1)));
  count->Set(face.count.empty() ? Format("{0:N0} / {1:N0}", done, face.target) : face.count);
  count->SetColor(done == face.target ? theme::kGreen : theme::kWhite);

  kind_ = face.reward.reword;
  goods->Set(GameManager::Reword_EnumToImg(kind_));
  amount->Set(Times(face.reward.Count));

  button->object().Show(face.claim != nullptr);
  const auto tap = [this, claim = std::move(face.claim)] { Claim(claim); };
  if (face.claimed) {
    Offer(Say("완료"), {theme::kGreyPanel, theme::Colored(theme::kButtonText, theme::kGreen)}, tap);
  } else {
    Offer(Say(waits ? "보상받기" : "미달성"), waits ? theme::kGold : theme::kGrey, tap);
  }
  Shine(button->object(), waits);
}

void GoalRow::Offer(const std::string& label, const ButtonLook& look, std::function<void()> tap) {
  button->SetLook(look);
  button->SetText(label);
  button->OnClick(std::move(tap));
}

void GoalRow::FlyReward() { FlyGoods(goods->object(), kind_); }

void GoalRow::Claim(const std::function<bool()>& claim) {
  const Reword kind = kind_;  // the claim may fill the row anew
  waits_ = false;
  if (!claim()) return;
  FlyGoods(goods->object(), kind);
  Sparkle(frame->object());
  object().GetAbove<ListBase>()->Refill();
  if (waits_) return;
  Button::Refuse();  // a held button claims what comes under it, and does nothing else
}

List<GoalRow>* GoalList(Ui& ui, float row_height, const Box& box) {
  return ui.List<GoalRow>(row_height, box, BuildRow);
}
