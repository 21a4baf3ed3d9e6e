#include "growth/arcana/arcana_cards.h"
#include "growth/arcana/glyphs.h"
#include "server/tables/table.h"

namespace {

const RecordOf<Artifact, SpiritForestState> kRecord;

const TableRules kArtifactRules{"Artifact", {.order = 609}};
const TableOf<Artifact> kArtifact("Artifact", [](auto& table) {
  using 아티펙트::Kinds;
  table.Each(Numbered("Slot_", 3), &Artifact::artifactSlot);
  for (const auto& [name, element] : {std::pair{"Fire", Kinds::불},
                                      {"Water", Kinds::물},
                                      {"Wind", Kinds::바람},
                                      {"Earth", Kinds::대지},
                                      {"Light", Kinds::빛},
                                      {"Darkness", Kinds::어둠}}) {
    const auto part = [element](auto member) {
      return [=](Artifact& artifact) -> auto& { return artifact.Of(element).*member; };
    };
    table.Object(name, [&](auto& glyphs) {
      glyphs.template Column<OxList>("Open", part(&Artifact::AllArtifact::Open))
          .Column("Upgrade", part(&Artifact::AllArtifact::Upgrade))
          .Within(0, 아티펙트::Max_Reinforce)
          .Column("Counting", part(&Artifact::AllArtifact::Counting))
          .AtLeast(0);
    });
  }
  table.AfterRead([](Artifact& artifact, const Json&) {
    for (const auto& glyph : artifact.artifactSlot) CheckRange(glyph.Rate, 0, Artifact::MaxRate - 1);
  });
});

const TableRules kArcanaRules{"Arcana", {.order = 610, .open = {"SelectCard", "Upgrade", "Count"}}};
const TableOf<Arcana> kArcana("Arcana", [](auto& table) {
  table.Column("SpiritEnergy", &Arcana::SpiritEnergy)
      .AtLeast(0)
      .Column("DestinyPoint", &Arcana::DestinyPoint)
      .AtLeast(0)
      .Column("SelectCard", &Arcana::SelectCard)
      .Column("Upgrade", &Arcana::Card_Uprade)
      .Column("TranscendUpgrade", &Arcana::Card_Transcend_Upgrade)
      .Within(0, 아르카나::MaxTranscendUpgrade)
      .Column("Count", &Arcana::Card_Count)
      .Column("TarotStar", &Arcana::TarotStar_Complete)
      .Within(0, 타로스타::kSteps);
  table.AfterRead([](Arcana&, const Json&) {
    for (const auto& info : 아르카나::아르카나카드정보::All()) {
      const auto card = 아르카나::HeldCard::Own(info.이름);
      CheckRange(card.copies, 0, card.최대누적보유수량());
      CheckRange(card.upgrades, 0, card.Grade().최대강화횟수());
    }
  });
});

}  // namespace
