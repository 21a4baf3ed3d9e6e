#include "growth/arcana/arcana.h"
#include "growth/arcana/artifact.h"
#include "server/tables/table.h"

namespace {

const TableOf<Artifact> kArtifact(TableList::Artifact, &Records::artifact, [](auto& table) {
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
          .Column("Counting", part(&Artifact::AllArtifact::Counting));
    });
  }
  table.AfterRead([](Artifact& artifact, const Json&) {
    for (const auto& glyph : artifact.artifactSlot) CheckRange(glyph.Rate, 0, Artifact::MaxRate - 1);
  });
});

const TableOf<Arcana> kArcana(TableList::Arcana, &Records::arcana, [](auto& table) {
  table.Column("SpiritEnergy", &Arcana::SpiritEnergy)
      .Column("DestinyPoint", &Arcana::DestinyPoint)
      .Column("SelectCard", &Arcana::SelectCard)
      .Column("Upgrade", &Arcana::Card_Uprade)
      .Column("TranscendUpgrade", &Arcana::Card_Transcend_Upgrade)
      .Column("Count", &Arcana::Card_Count)
      .Column("TarotStar", &Arcana::TarotStar_Complete);
});

}  // namespace
