/*
 * Declares how the artifact, arcana, pet and costume records map to stored columns. Each constant
 * names its table, the member of Records it fills and a lambda that lists the columns. A column
 * reaches its value through a member pointer or an accessor that returns a reference into the
 * record. Pets have no record of their own here: they live in Contents. Costume ownership needs
 * its own writer and reader, because two stored forms have to end up in the same Is_Buy flags.
 */
#include "growth/arcana/arcana.h"
#include "growth/arcana/artifact.h"
#include "player/contents.h"
#include "server/tables/table.h"
#include "store/costume.h"

namespace {

const TableOf<Artifact> kArtifact(TableList::Artifact, &Records::artifact, [](auto& table) {
  using 아티펙트::Kinds;
  table.Each(Numbered("Slot_", 3), &Artifact::artifactSlot);
  // Only the first entry spells out std::pair: the list's element type is deduced from it and the
  // other entries are converted to it.
  for (const auto& [name, element] : {std::pair{"Fire", Kinds::불},
                                      {"Water", Kinds::물},
                                      {"Wind", Kinds::바람},
                                      {"Earth", Kinds::대지},
                                      {"Light", Kinds::빛},
                                      {"Darkness", Kinds::어둠}}) {
    // Turns a glyph member into an accessor for one element. It captures by value because the
    // accessor may outlive this loop pass, and returns auto& so that the caller reaches the record
    // itself and not a copy.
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

// The inner lambda captures by reference, so Object has to run it before AddPet returns.
template <typename Skills>
void AddPet(TableOf<Contents>& table, std::string name, PetState::Pet PetState::* pet, Skills skills) {
  table.Object(std::move(name), [&](auto& object) {
    object.Column("Is_Pet_Oepn", In(pet, &PetState::Pet::Is_Pet_Oepn))
        .Column("Pet_Count", In(pet, &PetState::Pet::Pet_Count))
        .Column("Pet_Fail_Count", In(pet, &PetState::Pet::Pet_Fail_Count))
        .List("SkillList", In(pet, &PetState::Pet::Pet_Skill_Point), skills);
  });
}

const TableOf<Contents> kPet(TableList::Pet, &Records::contents, [](auto& table) {
  table.Column("Init_Ticket", &Contents::Pet_Init_Ticket);
  AddPet(table, "RaDu", &Contents::Radu, &Contents::Radu_SKill);
  AddPet(table, "MoRi", &Contents::MoRi, &Contents::MoRi_SKill);
});

// By Costume_Parts_Type.
struct PartColumns {
  const char *worn, *owned;
};
// The index is the part type: entry 4 goes with costume.parts[4], so a new entry must keep the
// enum's order.
constexpr std::array<PartColumns, 6> kParts{{{"Hair_Num", "Hair"},
                                             {"Eyes_Num", "Eyes"},
                                             {"Top_Num", "Top"},
                                             {"Bottom_Num", "Bottom"},
                                             {"Weapon_Num", "Weapon"},
                                             {"Chat_Window_Num", "ChatWindow"}}};

// Owned parts were flags once.
bool HasFlags(const Json& parts) { return parts.is_array() && std::ranges::any_of(parts, &Json::is_boolean); }

// Overwrites each item's flag. With four items and {true, false, true}, items 0 and 2 are owned;
// item 3 lies past the list and is not. Surplus flags are ignored.
void SetOwned(Costume::Items& items, const std::vector<bool>& owned) {
  for (size_t i = 0; i < items.size(); ++i) items[i].Is_Buy = i < owned.size() && owned[i];
}

const TableOf<Costume> kCostume(TableList::Costume, &Records::costume, [](auto& table) {
  table.Object("Current_Coustume", [](auto& worn) {
    for (size_t type = 0; type < kParts.size(); ++type) {
      worn.Column(kParts[type].worn, [type](Costume& costume) -> auto& { return costume.parts[type].Num; });
    }
  });
  for (size_t type = 0; type < kParts.size(); ++type) {
    table.Custom(
        kParts[type].owned,
        [type](Costume& costume) {
          std::vector<bool> owned;
          for (const Costume::Costume_Item& item : costume.parts[type].items) owned.push_back(item.Is_Buy);
          return OxList::Write(owned);
        },
        [type](Costume& costume, const Json& parts) {
          std::vector<bool> owned;
          // One boolean anywhere in the list selects the old form; otherwise OxList reads what the
          // writer above produced.
          if (HasFlags(parts)) {
            for (const Json& part : parts) {
              if (part.is_boolean()) owned.push_back(part.get<bool>());
            }
          } else {
            OxList::Read(parts, owned);
          }
          // Nobody is without a chat window.
          if (owned.empty() && type == static_cast<size_t>(Costume_Parts_Type::채팅창)) owned = {true};
          SetOwned(costume.parts[type].items, owned);
        },
        [type](Costume& costume) { SetOwned(costume.parts[type].items, {true}); });
  }
  // The upper bound differs by type, and std::ssize keeps it signed: an empty item list gives -1
  // instead of wrapping round. The result tells whether the row still held flags in at least one
  // ownership column.
  table.AfterRead([](Costume& costume, const Json& row) {
    for (const Costume::Parts& type : costume.parts) CheckRange(type.Num, 0, std::ssize(type.items) - 1);
    return std::ranges::any_of(kParts, [&](const PartColumns& columns) {
      return row.contains(columns.owned) && HasFlags(row.at(columns.owned));
    });
  });
});

}  // namespace
