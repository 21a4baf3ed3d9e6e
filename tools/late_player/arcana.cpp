#include "growth/arcana/arcana_cards.h"
#include "growth/arcana/artifact.h"
#include "stand/late_player.h"

namespace {

// The rare cards are fully awakened, one is transcended, and two of the rarest are still missing.
const LateLines kCards(LateTurn::Features, [](GameManager& game) {
  Arcana& arcana = game.Of<Arcana>();
  arcana.Card_Count = {750, 290, 31, 6, 2, 22, 340, 750, 301, 750, 17, 750, 0, 1, 0};
  arcana.Card_Uprade = {120, 60, 40, 72, 10, 0, 200, 250, 35, 0, 12, 250, 0, 0, 0};
  arcana.Card_Transcend_Upgrade[아르카나::아르카나카드정보::Of(아르카나::카드이름::전차).Index()] = 25;
  arcana.TarotStar_Complete = {1, 1, 0, 1, 1, 0, 1, 0, 0, 3};
  arcana.SelectCard = 아르카나::카드이름::황후;
});

const LateLines kGlyphs(LateTurn::Features, [](GameManager& game) {
  using enum 아티펙트::Kinds;
  for (const auto& [kind, best] : {std::pair{불, 7}, {물, 6}, {대지, 5}, {바람, 6}, {빛, 5}, {어둠, 3}}) {
    for (int rate = 0; rate <= best; ++rate) {
      game.Of<Artifact>().Set_문양개수({kind, rate}, 1 + (rate * 7 + best * 5) % 14);
      game.Of<Artifact>().Of(kind).Upgrade[rate] = rate < best ? 10 : best;
    }
  }
  game.Of<Artifact>().artifactSlot = {{{불, 7}, {바람, 6}, {빛, 5}}};
});

}  // namespace
