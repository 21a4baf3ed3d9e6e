#include "growth/abilities/ability_ends.h"
#include "growth/abilities/ability_state.h"
#include "growth/abilities/limit_break.h"
#include "server/game_clock.h"
#include "server/tables/daily.h"
#include "server/tables/table.h"

namespace {

void CheckValue(double value, double highest) {
  if (value < 0 || value > highest) throw BadValue("out of range: " + TextOf(value));
}

// Lines in a JSON text, each within the end of its type.
template <double (*highest)(Ablity_type)>
struct LinesUpTo : JsonText {
  template <typename Lines>
  static void Read(const Json& json, Lines& lines) {
    JsonText::Read(json, lines);
    for (const Ablity_Struct& line : lines) CheckValue(line.Value__, highest(line.Ablity_Type));
  }
};

struct StoredPreset {
  int Number;
  AbilityState::Lines ablities;
  STORED_MEMBERS(StoredPreset, Number, ablities)
};

void AddPreset(TableOf<AbilityState>& table, int number) {
  table.Custom<JsonText>(
      "ability_" + std::to_string(number),
      [number](AbilityState& abilities) { return StoredPreset{number, abilities.ability_List[number - 1]}; },
      // The text says itself which preset it is.
      [](AbilityState& abilities, const Json& json) {
        const Json stored = ParseText(json);
        int named;
        FromJson(stored.at("Number"), named);
        if (named < 1 || named > 3) return;
        AbilityState::Lines& lines = abilities.ability_List[named - 1];
        FromJson(stored.at("ablities"), lines);
        abilities.Ability_Re_Balance_Func(named);
        for (const Ablity_Struct& line : lines) {
          CheckValue(&line == &lines.back() ? -line.Value__ : line.Value__, HighestLine(line.Ablity_Type));
        }
      },
      [number](AbilityState& abilities) { abilities.ability_List[number - 1] = {}; });
}

// A column with a number for each stat whose limit can be broken; older rows held a record in a text.
template <typename Property>
void AddLimitBreaks(TableOf<AbilityState>& table, std::string name, std::array<Property, 22> AbilityState::* numbers) {
  table.Custom(
      std::move(name),
      [numbers](AbilityState& abilities) {
        std::vector<double> list;
        for (const Property& number : abilities.*numbers) list.push_back(number.Get());
        return list;
      },
      [numbers](AbilityState& abilities, const Json& json) {
        const Json stored = ParseText(json);
        for (size_t i = 0; i < (abilities.*numbers).size(); ++i) {
          const std::string key = "한계돌파_" + engine::EnumName(AbilityState::kLimitBreaks[i].type);
          double number = 0;
          if (stored.is_object() && stored.contains(key)) {
            FromJson(stored[key], number);
          } else if (stored.is_array() && i < stored.size()) {
            FromJson(stored[i], number);
          }
          if constexpr (std::is_same_v<Property, engine::Property<int>>) number = engine::Truncate<int>(number);
          (abilities.*numbers)[i] = number;
        }
      },
      [numbers](AbilityState& abilities) {
        for (Property& number : abilities.*numbers) number = 0;
      });
}

const TableRules kAbilityRules{"Ability", {.order = 605, .percent = 55}};
const TableOf<AbilityState> kAbility("Ability", [](TableOf<AbilityState>& table) {
  table.Column("BlackMarket_Ticket", &AbilityState::BlackMarket_Ticket)
      .AtLeast(0)
      .Column("Ability_Rate", &AbilityState::Ability_Rate, Ablity_Rate::E)
      .Within(Ablity_Rate::E, Ablity_Rate::SS)
      .Column("Preset_Count", &AbilityState::Ability_Preset_Count, 1)
      .Within(1, 3)
      .Column("Apply_Number", &AbilityState::Ability_Apply_Number, 1)
      .Within(1, 3);
  for (int preset = 1; preset <= 3; ++preset) AddPreset(table, preset);
  table.Column("Merit_Ticket", &AbilityState::Ability_Merit_Ticket)
      .AtLeast(0)
      .Column("DeMerit_Ticket", &AbilityState::Ability_DeMerit_Ticket)
      .AtLeast(0)
      .Column("Roll_Ticket", &AbilityState::Ability_Roll_Ticket)
      .AtLeast(0)
      .Column("Lock_Count", &AbilityState::Ability_Lock_Count)
      .AtLeast(0);
  AddLimitBreaks(table, "LimitBreak_real", &AbilityState::Ability_한계돌파);
  table.Custom(
      "Re_Balance_0712", [](AbilityState&) { return true; },
      [](AbilityState& abilities, const Json& json) { FromJson(json, abilities.Ability_Re_Balance); },
      [](AbilityState& abilities) { abilities.Ability_Re_Balance = false; });
  AddLimitBreaks(table, "BlackMarket_All", &AbilityState::암시장_Add);
  table.AtLeast(0);
  table.Column<LinesUpTo<HighestOffer>>("BlackMarket_DailiyItem", &AbilityState::BlackMarket_아이탬목록)
      .Column("BlackMarket_ItemChange", &AbilityState::BlackMarket_갱신횟수)
      .Within(0, BlackMarket::kRefreshesADay)
      .Column("BlackMarket_DailiyBuy", &AbilityState::BlackMarket_구매여부)
      .Column<DayEnd>("BlackMarket_InitTime", &AbilityState::BlackMarket_IntTime, Now)
      .Column("Ability_transcendence", &AbilityState::Ability_transcendence)
      .AtLeast(0)
      .Column("Support_Claimed", &AbilityState::Support_Claimed)
      .Column<LinesUpTo<HighestOption>>("LimitBreak_Options", &AbilityState::ChoiceAbility)
      // The presets' values depend on the grade, the limit breaks on the black market's additions.
      .ReadFirst({"Ability_Rate", "Re_Balance_0712", "ability_1", "ability_2", "ability_3", "BlackMarket_All"});
});

}  // namespace
