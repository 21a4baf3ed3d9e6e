#pragma once
#include "battle/hero/player_animation.h"
#include "modes/challenges/challenge_stage.h"
#include "modes/challenges/ladders/ladder.h"
#include "modes/fixture.h"
#include "modes/hub/hub_tile.h"
#include "shell/info_button.h"
#include "shell/public_library.h"

// A player on a ladder, whose fights a test decides.
class LadderTest : public ModeTest {
 protected:
  PlayerAnimation& hero() { return *world.Find<PlayerAnimation>(); }
  Monster& boss() { return *run().monster_; }

  void OpenEntry(const Ladder& ladder) {
    Tap("콘텐츠정보창");
    Tap(engine::EnumName(ladder.tile.row.tab));
    Tap(ladder.tile.Name());
    const auto* help = PopupManager::Top()->GetBelow<InfoButton_abstract>();
    if (help->Info->IsVisible()) Tap(*help->InfoBtnClose);
  }
  void MeetTheBoss(const Ladder& ladder) {
    Arrive(ladder.scene);
    WaitUntil([&] { return static_cast<bool>(run().monster_); });
  }
  // The late player needs no help with that.
  void Win(const Ladder& ladder) {
    Arrive(ladder.scene);
    WaitUntil([&] { return run().monster_ || !run().IsRunning(); });
    if (run().IsRunning()) boss().Health = 0;
    WaitForPopup(ladder.success);
    Frames(2);
  }
  // A fight that neither side can end, for a new player.
  void Spar(const Ladder& ladder) {
    game.InStartFadeAnim(ladder.scene);
    MeetTheBoss(ladder);
    boss().Health = boss().MaxHealth = engine::Power(10, 300);
    hero().Health = hero().MaxHealth = engine::Power(10, 300);
  }
  void Leave() {
    Tap("돌아가기");
    Arrive("MainScene");
  }
};
