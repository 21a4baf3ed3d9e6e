#include "growth/armour/armor_transcendence.h"
#include "growth/armour/armour_state.h"
#include "server/tables/table.h"

namespace {

// The armour pieces' names with an ending.
std::vector<std::string> PieceNames(const char* ending) {
  std::vector<std::string> names;
  for (const char* piece :
       {"Shield", "Helmet", "Ring", "Pendant", "Shield_Lv2", "Helmet_Lv2", "Ring_Lv2", "Pendant_Lv2"}) {
    names.push_back(std::string(piece) + ending);
  }
  return names;
}

const TableOf<ArmourState> kArmour({TableList::Contents, 0}, [](auto& table) {
  table
      .Object("Contents_Armor",
              [](auto& object) {
                object.Each(PieceNames("_Count"), &ArmourState::Armor_Count)
                    .Within(0, 200)
                    .Column("Fail_Count", &ArmourState::Fail_Count)
                    .Each(PieceNames("_Reinforce"), &ArmourState::Armor_Reinforce)
                    .Within(0, 20);
              })
      .Object("ArmorCeiling",
              [](auto& object) { object.Each(PieceNames("_Reinforce"), &ArmourState::Armor_Reinforce_Count); });
});

const TableOf<ArmorTranscendence> kArmorTranscendence(
    TableList::ArmorTranscendence, &Records::armorTranscendence, [](auto& table) {
      table
          .Object("Levels",
                  [](auto& levels) { levels.Column("TranscendenceDatas", &ArmorTranscendence::TranscendenceDatas); })
          .AfterRead([](ArmorTranscendence& armour, const Json&) {
            for (const auto& piece : armour.TranscendenceDatas) {
              CheckRange(piece.Level, 0, ArmorTranscendence::LimitTranscendenceLevel);
            }
          });
    });

}  // namespace
