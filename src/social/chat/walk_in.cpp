#include "social/chat/walk_in.h"

#include "battle/hero/hero_moves.h"
#include "battle/hero/player_figure.h"
#include "engine/base/random.h"
#include "engine/objects/template.h"
#include "engine/objects/world.h"
#include "shell/walker.h"

using namespace engine;

namespace {

constexpr float kSize = 0.62f;                           // he passes behind the fight
constexpr std::array kStrideSeconds{0.45f, 0.6f, 0.8f};  // a run, a trot and a stroll

// A player who comes by. He waits out of sight until it is known how he looks, and for his turn.
struct AnotherAnimation : Walker {
  Part<PlayerFigure> figure;
  Part<Text> 이름;
  Ref<AnotherAnimation> ahead;  // who joined before him
  bool Is_Finish = false;

  void Setting(const std::string& NickName, const std::string& player) {
    object().position = kRightEdge;
    EndPos = kLeftEdge;
    이름->Set(NickName);
    Speed = Chance("looks").Range(0.03f, 0.06f);
    figure->move = RunPose;
    figure->move_seconds = Chance("looks").Pick(kStrideSeconds);
    PlayerRows::Read(player, {"Weapon", "Costume", "Contents", "PlayerInfo"},
                     [self = Ref(this)](const PlayerRows& rows) {
                       if (!self) return;
                       self->figure->Show(rows.Look(RandomCostume()));
                       self->Is_Finish = true;
                     });
  }
  void LateFrame() override {
    // Nobody is more than twice as fast as another, so who is halfway isn't caught up with and their names stay apart.
    const bool walks = Is_Finish && (!ahead || ahead->object().position.x < 0);
    object().alpha = walks ? 1 : 0;
    if (walks) Walk();
  }
};

const Template kWalkIn(Template::Kind::Thing, "AnotherPlayer", [](Object& object) {
  object.SetOrder(Layer::Unit, -1);
  AnotherAnimation& walker = object.Add<AnotherAnimation>();
  walker.figure = &PlayerFigure::Make(object);
  walker.figure->object().scale = {-kSize, kSize};
  walker.이름 = &SpeechBubble(object, {0, 2.6f});
  walker.이름->plain = true;
});

}  // namespace

void WalkIn(const std::string& nickname, const std::string& player) {
  const std::vector<AnotherAnimation*> earlier = World::Get().FindAll<AnotherAnimation>();
  AnotherAnimation& walker = *kWalkIn.Make(World::Get().Scene()).Get<AnotherAnimation>();
  if (!earlier.empty()) walker.ahead = earlier.back();
  walker.Setting(nickname, player);
}
