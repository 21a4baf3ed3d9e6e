#include "stand/finger_player.h"

#include "progress/quest.h"
#include "progress/quests/quest_finger.h"

using namespace engine;

std::string FingerPlayer::Quest() const {
  return Format("{0}-{1}", stand_.game.Of<::Quest>().Main_Index + 1, stand_.game.Of<::Quest>().Sub_Index);
}

void FingerPlayer::Step() {
  constexpr double kLook = 0.4;        // seconds, so two taps in one
  constexpr int kTap = 3, kHold = 60;  // frames
  stand_.Wait(kLook);
  Button* target = nullptr;
  if (const QuestFinger* finger = stand_.world.Find<QuestFinger>()) {
    target = finger->Target();
  } else if (Object* panel = stand_.world.FindName("퀘스트")) {
    target = panel->Get<Button>();
  }
  if (target && target->object().IsVisible() && (CanBeTapped(*target) || ListToMove(target->object()))) {
    const Ref<Button> seen = target;
    if (taps && CanBeTapped(*target)) taps(*target);
    if (seen) stand_.Tap(*seen, seen->object().Get<HoldHere>() ? kHold : kTap);
  }

  if (const double waited = Played() - quest_since_; waited > longest_.seconds) longest_ = {quest_, waited};
  if (std::exchange(quest_, Quest()) != Quest()) quest_since_ = Played();
}

void FingerPlayer::PlayUntil(double seconds) {
  while (Played() < seconds) Step();
}
