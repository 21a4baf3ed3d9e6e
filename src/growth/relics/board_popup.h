#pragma once
#include "goods/goods_widgets.h"
#include "growth/relics/bonus_tile.h"
#include "growth/relics/openings.h"
#include "shell/popup.h"

// A board of tiles, and below it the bench on which the chosen one is worked. It opens on the first unfinished one,
// an open one before a closed one.
class BoardPopup : public PopUp_abstract {
 public:
  virtual BonusTile::Face FaceOf(size_t index) const = 0;
  virtual void ShowBench() = 0;

  void Created() override;
  void Update();  // after each change
  void Choose(size_t index);
  // Adds the next tile, whose object is named "place_" and its number.
  BonusTile* AddTile(engine::Ui& ui, BonusTile::Shape shape);

  engine::Color color;
  std::vector<BonusTile*> tiles;
  size_t chosen = 0;
};

// A board whose places have to be opened.
class OpeningBoard : public BoardPopup {
 public:
  virtual Openings Places() const = 0;
  virtual void TellOpened(size_t /*index*/) {}
  virtual void RandomBuy() { OpenRandom(); }

  void Created() override;
  void ShowBench() override;
  bool IsOpen(size_t index) const { return Places().open[index] && won_ != index; }
  // A light runs over the closed places and stops on the one that was won. That is paid and saved before.
  void OpenRandom();

  engine::Part<Material_Box> open_chosen, open_random;

 private:
  engine::Routine RunLight(std::vector<size_t> closed);
  void StopLight();
  void Opened(size_t index);
  std::optional<size_t> won_;  // still shown as closed
  engine::Routine::Handle light_;
};

// A price button with a label from the menu's shared words.
Material_Box* BenchButton(engine::Ui& ui, std::string_view label, const engine::Box& box = {.height = 84, .grow = 1});
// Gives it its price, and shows or hides it.
void Offer(Material_Box& button, const PaidAction& action, bool shown = true);
