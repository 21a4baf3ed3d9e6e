#include "growth/techniques/technique_actions.h"
#include "player/player_info.h"
#include "stand/late_player.h"

namespace {

// One technique waits to be learned, and about half of the synergies hold.
const LateLines kTechniques(LateTurn::Features, [](GameManager& game) {
  PlayerInfo& player = game.Of<PlayerInfo>();
  int learned = 0;
  while (learned + 2 <= kLastTechnique && TechniqueInfo(learned + 2).Level <= player.swordsmanship_Level) ++learned;
  player.Current_Swordsmanship = static_cast<Swordsmanship>(learned);
  player.SelectSword = Swordsmanship::플레임크로스;
  player.FireExp = 811'000'000;
  player.WaterExp = 640'500'000;
  player.EarthExp = 702'000'000;
  player.WindExp = 598'400'000;
});

}  // namespace
