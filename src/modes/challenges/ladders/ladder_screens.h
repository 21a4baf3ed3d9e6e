#pragma once
#include "modes/challenges/ladders/ladder.h"
#include "modes/hub/mode_screens.h"

class AmountPicker;

// A ladder's entry popup. Its template begins with LadderHead and ends with LadderFoot; what is its own stands between.
struct LadderEntry : PopUp_abstract {
  void Started() override;            // shows the floor that is next, or at the top the last one
  virtual void ShowFloor(int floor);  // subclasses call it first
  virtual void Enter() { ladder->Enter(); }

  const Ladder* ladder = nullptr;
  int shown_floor = 0;
  OpponentCard card;
  engine::Part<engine::Text> condition, prize;
  engine::Part<RewardRow> rewards;
  engine::Part<engine::Button> 도전하기;
};
void LadderHead(engine::Ui& ui, LadderEntry& popup, const Ladder& ladder, engine::Property<int>* seen,
                std::vector<Reword> goods = {});
void JobCondition(engine::Ui& ui, LadderEntry& popup);  // a line among Facts
void FloorReward(engine::Ui& ui, LadderEntry& popup);
void LadderFoot(engine::Ui& ui, LadderEntry& popup);

// The entry of a ranked ladder on which any floor may be chosen.
struct FloorChoiceEntry : LadderEntry {
  void Started() override;
  void Enter() override { ladder->Enter(Chosen()); }
  void Choose(int floor);  // or the nearest that there is
  int Chosen() const;

  engine::Part<AmountPicker> picker;
};
void FloorChoice(engine::Ui& ui, FloorChoiceEntry& popup);

// The hidden panel with what a ranking pays, and for a row the buttons that lead to it and to the rankings.
engine::Object* WeeklyRewards(engine::Ui& ui, const std::string& ranking);
void RewardsButton(engine::Ui& ui, engine::Object& rewards);
void RankingButtons(engine::Ui& ui, engine::Object& rewards);

// The popup after a win, under the name that the ladder gives it.
engine::Template SuccessPopup(const Ladder& ladder);
void OpenSuccessPopup(const Ladder& ladder, const LadderClear& clear);
