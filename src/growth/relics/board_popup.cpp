#include "growth/relics/board_popup.h"

#include "engine/motion/flourish.h"
#include "shell/sound_manager.h"

using namespace engine;

Material_Box* BenchButton(Ui& ui, std::string_view label, const Box& box) {
  Ui words(ui.Here(), kRelicWords);
  return PriceButton(words, label, box);
}

void Offer(Material_Box& button, const PaidAction& action, bool shown) {
  button.Setting(action);
  button.button->object().Show(shown);
}

// --- Boards ---

void BoardPopup::Created() {
  const auto wait = [this](size_t index) {
    const BonusTile::Face face = FaceOf(index);
    return std::pair(face.done >= face.total, face.closed);
  };
  Choose(std::ranges::min(std::views::iota(size_t{0}, tiles.size()), {}, wait));
}

void BoardPopup::Update() {
  for (size_t i = 0; i < tiles.size(); ++i) tiles[i]->Show(FaceOf(i));
  tiles.at(chosen)->Light(true);
  ShowBench();
}

void BoardPopup::Choose(size_t index) {
  chosen = index;
  Update();
}

BonusTile* BoardPopup::AddTile(Ui& ui, BonusTile::Shape shape) {
  BonusTile* tile = BonusTileOf(ui, shape, color);
  tile->object().name = Format("place_{0}", tiles.size() + 1);
  tile->object().Add<Button>().OnClick([this, index = tiles.size()] { Choose(index); });
  tiles.push_back(tile);
  return tile;
}

// --- Openings ---

void OpeningBoard::Created() {
  open_random->button->OnClick([this] {
    StopLight();
    RandomBuy();
  });
  open_chosen->button->OnClick([this] {
    const size_t index = chosen;
    StopLight();
    if (Places().Open(index).Run()) Opened(index);
  });
  BoardPopup::Created();
}

void OpeningBoard::ShowBench() {
  const Openings places = Places();
  Offer(*open_chosen, places.Open(chosen), !IsOpen(chosen));
  Offer(*open_random, places.Open(chosen, true), !places.Closed().empty());
}

void OpeningBoard::OpenRandom() {
  std::vector<size_t> closed = Places().Closed();
  won_ = Places().OpenRandom();
  if (!won_) return;
  light_ = Start(RunLight(std::move(closed)));
  ShowBench();  // the next one, which ends the light, costs more
}

Routine OpeningBoard::RunLight(std::vector<size_t> closed) {
  constexpr size_t kHops = 14;
  const size_t goal = std::ranges::find(closed, *won_) - closed.begin();
  for (size_t left = closed.size() > 1 ? kHops : 0; left > 0; --left) {
    const size_t lit = closed[(goal + kHops * closed.size() - left) % closed.size()];
    for (size_t i = 0; i < tiles.size(); ++i) tiles[i]->Light(i == lit);
    SoundManager::Effect_Play(System_Type::버튼선택);
    co_await RealSeconds(0.03 + 0.25 / static_cast<double>(left));
  }
  Opened(*std::exchange(won_, std::nullopt));
}

void OpeningBoard::StopLight() {
  light_.Stop();
  if (won_) Opened(*std::exchange(won_, std::nullopt));
}

void OpeningBoard::Opened(size_t index) {
  Choose(index);
  Burst(tiles[index]->object(), color);
  SoundManager::Effect_Play(System_Type::재화획득);
  TellOpened(index);
}
