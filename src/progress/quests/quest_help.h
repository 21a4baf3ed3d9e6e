#pragma once
#include "progress/quests/quest_finger.h"

inline constexpr int kQuestsWithFinger = 25;  // the first hour

inline double Uptime() { return engine::World::Get().clock().Seconds(); }

// Leads the finger to what makes the hero stronger, while he can't do what his quest asks for.
class QuestHelp {
 public:
  // Whatever the quest is: the claim of an open gift or board, the way out of the notices and the question about
  // pushes.
  engine::Button* NextOfGreeting();
  // The next button of an errand, or else of the stat shop. Errands that cover the fight are only for one who is stuck.
  engine::Button* Next(bool stuck);
  // What is worth more than to go on with the quest, or for who makes his round, all that waits for him.
  engine::Button* NextAtOnce(bool all = false);
  // What waits in a popup that he has opened by himself, however new he is, unless that lies on this way.
  engine::Button* NextInOpenPopup(const QuestWay& for_way);
  // Ends the errand of who has gone on with this way instead.
  void GiveWayTo(const QuestWay& way);
  // An errand is seen through, though the quest could go on meanwhile.
  bool IsUnderWay() const { return errand_.has_value(); }
  bool ComesFirst() const;  // it is one of `NextAtOnce`, so the claim waits too
  // Ends the errand. Gives the button that closes a popup of any errand, unless that lies on this way too.
  engine::Button* Leave(const QuestWay& for_way = {});
  // He has asked for the quest: what else comes before it rests for a while, but for what it lacks.
  void PutOff();

 private:
  bool IsDue(size_t errand) const;
  engine::Button* Begin(size_t errand);
  engine::Button* NextOfErrand();
  engine::Button* TakeStep(engine::Button* next);
  bool HasYetToPay(engine::Object& board);

  std::optional<size_t> errand_;
  engine::Ref<engine::Button> step_;  // to which the errand has led last
  size_t steps_ = 0;
  double began_ = 0, shops_until_ = 0;
  std::map<size_t, double> rests_until_;
  engine::Ref<engine::Object> cleared_;  // the open board that has paid all
};

// The goods that he lacks for the next step of his quest. Never gold, which comes by itself.
std::optional<Reword> LackedForQuest();
// In words: where such goods wait for him, or else where they come from.
std::string WhereToGet(Reword lacked);
// As `NextOnWay`, but where a screen offers amounts, it first leads to the greatest that he can pay for.
engine::Button* NextInBulk(const QuestWay& way);
