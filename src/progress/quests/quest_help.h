#pragma once
#include "progress/quests/quest_finger.h"

// Leads the finger to what makes the hero stronger, while he can't do what his quest asks for.
class QuestHelp {
 public:
  // The next button of an errand, or else of the stat shop. Errands that cover the fight are only for one who is stuck.
  engine::Button* Next(bool stuck);
  // An errand in popups is seen through, though the boss could be called again meanwhile.
  bool IsUnderWay() const;
  bool HasErrand() const { return errand_.has_value(); }
  // Ends the errand. Gives the button that closes a popup of any errand, unless that lies on this way too.
  engine::Button* Leave(const QuestWay& for_way = {});

 private:
  engine::Button* NextOfErrand();

  std::optional<size_t> errand_;
  double began_ = 0, shops_until_ = 0;
  std::map<size_t, double> rests_until_;
};

// Through what opens by itself at the start: the claim of an attendance board, the way out of the notices.
engine::Button* NextOfGreeting();
// As `NextOnWay`, but where a screen offers amounts, it first leads to the greatest that he can pay for.
engine::Button* NextInBulk(const QuestWay& way);
