#include "battle/stage/boss_timer.h"

#include "battle/stage/stage.h"
#include "engine/objects/world.h"
#include "engine/widgets/ui.h"
#include "shell/game_manager.h"
#include "shell/labels.h"
#include "shell/object_pooler.h"

using namespace engine;

Boss_Timer& Boss_Timer::Make(Monster& boss, int seconds) {
  UI_Material::MakeRoomForTimer();
  return boss.object().NewChild<Boss_Timer>("Boss_Timer", [&](Object& canvas, Boss_Timer& timer) {
    canvas.SetSpace(Space::Canvas);
    canvas.SetOrder(Layer::Unit, 1001);  // above the damage numbers
    Ui ui(canvas, {});
    ui.Row({.width = 440, .gap = 12, .anchor = {0.5f, 0}, .offset = {0, 308}}, [&] {  // below the quest
      ui.Image("⏳", {.width = 40, .height = 40});
      timer.slider = ui.Bar(theme::kYellow, {.height = 22, .grow = 1});
      timer.text = ui.Text("{0:0.0}", theme::kOutside, {.width = 60});
      timer.text->Fill(seconds);
    });
    timer.slider->SetLimits(0, static_cast<float>(seconds));
    timer.slider->Set(timer.slider->Max());
  });
}

void Boss_Timer::Frame() {
  slider->Set(slider->Value() - World::Get().DeltaTime());
  text->Fill(slider->Value());
  if (slider->Value() > 0) return;
  Game().Of<Stage>().BossTurn = false;
  ObjectPooler::SpawnFromPool("스테이지보스_실패");
  object().Parent()->Destroy();  // the boss, and this with him
}
