#include "battle/damage.h"
#include "battle/stage/stage.h"
#include "engine/objects/repeat.h"
#include "engine/objects/world.h"
#include "shell/game_manager.h"
#include "shell/hooks.h"
#include "shell/red_dot.h"

using namespace engine;

namespace {

// Tells from what the hero deals to common monsters when the stage's boss would fall, and likely a few after him.
struct BossCall : Component {
  static constexpr int kSeconds = 30;
  std::array<BigInteger, kSeconds> dealt;  // in each of the last seconds
  int second = 0;
  bool would_fall = false, fights = false;
  int lost_at = 0;  // the stage

  void Created() override {
    WhileShown(피해량측정기::딜미터기이벤트,
               [this](auto, const BigInteger& damage) { dealt[second % kSeconds] += damage; });
    WhileShown(Game().Of<Stage>().BossTurn, [this](bool called) {
      if (std::exchange(fights, called) && !called) lost_at = Game().Of<Stage>().current_Stage;
      would_fall = false;
      dealt = {};
      second = 0;
    });
  }
  void Shown() override {
    Start(NowAndEvery(1, [this] {
      would_fall = second >= kSeconds && !fights && WouldFall();
      dealt[++second % kSeconds] = 0;
    }));
  }

  // With half of his health in his time he would just fall, as he takes about twice as many blows: the next common
  // monster has to come first. The promise is for a few bosses, and after a defeat for more.
  bool WouldFall() const {
    constexpr double kBossSeconds = 10, kJust = 0.5, kSeveral = 0.62, kAfterDefeat = 0.75;
    const Stage& stage = Game().Of<Stage>();
    if (!stage.Get_Boss_MonsterObj()) return false;
    const BigInteger sum = std::accumulate(dealt.begin(), dealt.end(), BigInteger());
    const double share = would_fall ? kJust : lost_at == stage.current_Stage ? kAfterDefeat : kSeveral;
    return Scaled(sum, kBossSeconds / kSeconds) >= Scaled(stage.Boss_Unit_Info().Health, share);
  }
};

const OnMainScene kWatches([](Component& scene) { scene.object().NewChild("BossCall").Add<BossCall>(); });

const DotRule kDot("보스도전", [] {
  const BossCall* call = World::Get().Find<BossCall>();
  return call && call->would_fall;
});

}  // namespace
