#pragma once
#include "battle/stage/stage.h"
#include "events/minigames/attractions.h"
#include "progress/quest.h"
#include "stand/habit.h"

// What the habits of the fair's games share.
struct Minigame : Habit {
  const Attraction& attraction;
  std::string_view result;  // the popup at the end of a run, if it has one

  Minigame(ScriptedGame& scripted, const Attraction& played, std::string_view result_popup = {})
      : Habit(scripted), attraction(played), result(result_popup) {}

  // By then he has found the events.
  bool IsOpen() const override {
    constexpr int kStage = 30, kQuests = 22;
    return game.Of<Stage>().current_Stage >= kStage && (!player.IsNew() || game.Of<Quest>().Main_Index >= kQuests);
  }
  bool Answer(engine::Object& popup) override {
    if (popup.name != result) return false;
    player.Tap("확인");
    return true;
  }
};

// A ranked game, which he tries once.
struct RankedMinigame : Minigame {
  using Minigame::Minigame;
  bool tried = false;

  virtual bool Play() = 0;
  void EachVisit() override {
    if (!tried && !attraction.IsClosed() && EventCoins() >= attraction.price) tried = Play();
  }
  void Report(Json& line) const override {
    line["minigames_tried"] = line.value("minigames_tried", 0) + (tried ? 1 : 0);
  }
};
