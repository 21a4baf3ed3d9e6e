#include "modes/challenges/ladders/ladder_run.h"

#include "modes/challenges/ladders/ladder_screens.h"
#include "shell/sound_manager.h"

using namespace engine;

void LadderManager::Created() {
  ContentsManager::Created();
  screen->Current_Floor->Set(Format(LadderText("현재층"), ladder_.tile.Name(), ladder_.floor() + 1));
}

void LadderManager::Success_Event() {
  OpenSuccessPopup(ladder_, ladder_.Win(TimeLeft()));
  SoundManager::Effect_Play(System_Type::도전동굴승리);
}

LadderBoss::LadderBoss(const Ladder& ladder, const HitRules& hits, const StrikeRules& strikes)
    : ModeBoss(hits, strikes),
      floor(std::min(*ladder.floor(), ladder.floors() - 1)),
      row(ladder.boss(floor)),
      look(ladder.LookOf(row)) {}

void LadderBoss::JoinTheFloor() {
  Join({row.Hp, row.Damage, row.Armor, row.MagicArmor, row.Evasion});
  Start(Attacks());
}

void LadderBoss::Every(float seconds, std::function<void()> action) {
  Start([this, seconds, action = std::move(action)]() -> Routine {
    while (true) {
      co_await Seconds(seconds);
      if (!playerAnimation) co_return;
      action();
    }
  });
}

SceneryLook SceneryOf(const Ladder& ladder) { return SceneryOf(ladder.tile.row.look.place); }
