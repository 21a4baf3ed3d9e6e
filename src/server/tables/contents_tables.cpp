/*
 * Declares the columns of three tables that all fill the same Contents record: general progress,
 * abilities and interface state. Plain members are bound directly, while presets and limit breaks
 * go through AddPreset and AddLimitBreaks, whose readers accept JSON kept as text. Order matters
 * in the ability table, since reading a preset also rebalances it; ReadFirst therefore names the
 * columns that go ahead of the rest.
 */
#include "player/contents.h"
#include "server/data_manager.h"
#include "server/tables/table.h"

namespace {

// The armour pieces' names with an ending.
std::vector<std::string> PieceNames(const char* ending) {
  std::vector<std::string> names;
  // The order is that of the armour arrays' elements: Shield is index 0 and Shield_Lv2 index 4.
  // PieceNames("_Count") thus begins with "Shield_Count".
  for (const char* piece :
       {"Shield", "Helmet", "Ring", "Pendant", "Shield_Lv2", "Helmet_Lv2", "Ring_Lv2", "Pendant_Lv2"}) {
    names.push_back(std::string(piece) + ending);
  }
  return names;
}

// The time columns are given functions, not values, so the clock is asked when the function is
// called and not when this constant is built.
const TableOf<Contents> kContents(TableList::Contents, &Records::contents, [](TableOf<Contents>& table) {
  table
      .Object("Contents_Armor",
              [](auto& object) {
                // The "_Reinforce" names occur in two objects: here they belong to
                // Armor_Reinforce, under ArmorCeiling to Armor_Reinforce_Count. Only the enclosing
                // object tells them apart.
                object.template Each<Within<0, 200>>(PieceNames("_Count"), &Contents::Armor_Count)
                    .Column("Fail_Count", &Contents::Fail_Count)
                    .template Each<Within<0, 20>>(PieceNames("_Reinforce"), &Contents::Armor_Reinforce);
              })
      .Object("ArmorCeiling",
              [](auto& object) { object.Each(PieceNames("_Reinforce"), &Contents::Armor_Reinforce_Count); })
      .Object("Contents_JobSkill",
              [](auto& object) {
                // The physical and magic groups are not the same size: the third one has two
                // physical skills but one magic skill.
                object.Each(Numbered("Physical_Skill_", 15), &Contents::Job_Physical_Skill)
                    .Each(Numbered("Physical_Skill_Two_", 13), &Contents::Job_Physical_Skill_Two)
                    .Each(Numbered("Physical_Skill_Three_", 2), &Contents::Job_Physical_Skill_Three)
                    .Each(Numbered("Magic_Skill_", 15), &Contents::Job_Magic_Skill)
                    .Each(Numbered("Magic_Skill_Two_", 13), &Contents::Job_Magic_Skill_Two)
                    .Each(Numbered("Magic_Skill_Three_", 1), &Contents::Job_Magic_Skill_Three);
              })
      .Object("Statue", [](auto& object) { object.Each(Numbered("Statue_", 6), &Contents::Statue); })
      .Column("Guild_ET_InitTime", &Contents::GuildRade_Enter_InitTime, &DataManager::Now)
      .Column("Guild_Rejoin_Time", &Contents::Guild_Rejoin_Time, [] { return DataManager::Now().AddDays(-1); })
      .Column("Guild_Rade_Check", &Contents::Guild_Rade_Check);
});

// Presets count from 1 and ability_List from 0, so "ability_2" is written from ability_List[1].
void AddPreset(TableOf<Contents>& table, int number) {
  table.Custom(
      "ability_" + std::to_string(number),
      [number](Contents& contents) {
        return Json{{"Number", number}, {"ablities", ToJson(contents.ability_List[number - 1])}}.dump();
      },
      // The text says itself which preset it is.
      [](Contents& contents, const Json& json) {
        // The column's own number plays no part in reading: a text with "Number" 3 fills
        // ability_List[2] even if it stands in "ability_1".
        const Json stored = ParseText(json);
        int named;
        FromJson(stored.at("Number"), named);
        // Has to come before the indexing below. A number outside 1 to 3 leaves the presets as
        // they were.
        if (named < 1 || named > 3) return;
        // The list must be filled before the rebalancing call, which is given only the preset's
        // number. The key's spelling has to match the writer's.
        FromJson(stored.at("ablities"), contents.ability_List[named - 1]);
        contents.Ability_Re_Balance_Func(named);
      },
      [number](Contents& contents) { contents.ability_List[number - 1] = {}; });
}

// A column with a number for each stat whose limit can be broken; older rows held a record in a text.
template <typename Property>
void AddLimitBreaks(TableOf<Contents>& table, std::string name, std::array<Property, 22> AbilityState::* numbers) {
  // Both forms end in the same 22 slots: the writer makes a list by position, while the reader
  // also takes an object with a key for each stat.
  table.Custom(
      std::move(name),
      [numbers](Contents& contents) {
        Json list = Json::array();
        for (const Property& number : contents.*numbers) list.push_back(double(number.Get()));
        return list;
      },
      [numbers](Contents& contents, const Json& json) {
        const Json stored = ParseText(json);
        // A slot that the stored value lacks becomes 0. From a list of 20 numbers, slots 20 and 21
        // are set to 0 and do not keep their former values.
        for (size_t i = 0; i < (contents.*numbers).size(); ++i) {
          // The key is built from the enumerator's name, so renaming an enumerator in kLimitBreaks
          // would lose its number in older rows. Changing the order there would shift the numbers
          // of rows stored as lists.
          const std::string key = "한계돌파_" + engine::EnumName(AbilityState::kLimitBreaks[i].type);
          double number = 0;
          if (stored.is_object() && stored.contains(key)) {
            FromJson(stored[key], number);
          } else if (stored.is_array() && i < stored.size()) {
            FromJson(stored[i], number);
          }
          // The number is read as a double for both property types; only the int ones are cut to a
          // whole number before the assignment.
          if constexpr (std::is_same_v<Property, engine::Property<int>>) number = engine::Truncate<int>(number);
          (contents.*numbers)[i] = number;
        }
      },
      [numbers](Contents& contents) {
        for (Property& number : contents.*numbers) number = 0;
      });
}

const TableOf<Contents> kAbility(TableList::Ability, &Records::contents, [](TableOf<Contents>& table) {
  table.Column("BlackMarket_Ticket", &Contents::BlackMarket_Ticket)
      .Column("Ability_Rate", &Contents::Ability_Rate, Ablity_Rate::E)
      .Column<Within<1, 3>>("Preset_Count", &Contents::Ability_Preset_Count, 1)
      .Column<Within<1, 3>>("Apply_Number", &Contents::Ability_Apply_Number, 1);
  // The count of three also stands in the two Within ranges above, in the check of AddPreset's
  // reader and in the names given to ReadFirst. A further preset has to be added in all of these.
  for (int preset = 1; preset <= 3; ++preset) AddPreset(table, preset);
  table.Column("Merit_Ticket", &Contents::Ability_Merit_Ticket)
      .Column("DeMerit_Ticket", &Contents::Ability_DeMerit_Ticket)
      .Column("Roll_Ticket", &Contents::Ability_Roll_Ticket)
      .Column("Lock_Count", &Contents::Ability_Lock_Count);
  // Declared ahead of "BlackMarket_All" but read after it, because ReadFirst lists that column and
  // not this one.
  AddLimitBreaks(table, "LimitBreak_real", &Contents::Ability_한계돌파);
  // The writer stores true whatever the member holds, while the last function sets the member to
  // false. The flag therefore tells a record that came from a written row from one that was reset.
  table.Custom(
      "Re_Balance_0712", [](Contents&) { return true; },
      [](Contents& contents, const Json& json) { FromJson(json, contents.Ability_Re_Balance); },
      [](Contents& contents) { contents.Ability_Re_Balance = false; });
  AddLimitBreaks(table, "BlackMarket_All", &Contents::암시장_Add);
  table.Column<JsonText>("BlackMarket_DailiyItem", &Contents::BlackMarket_아이탬목록)
      .Column("BlackMarket_ItemChange", &Contents::BlackMarket_갱신횟수)
      .Column("BlackMarket_DailiyBuy", &Contents::BlackMarket_구매여부)
      .Column("BlackMarket_InitTime", &Contents::BlackMarket_IntTime, &DataManager::Now)
      .Column("Ability_transcendence", &Contents::Ability_transcendence)
      // The presets' values depend on the grade, the limit breaks on the black market's additions.
      .ReadFirst({"Ability_Rate", "Re_Balance_0712", "ability_1", "ability_2", "ability_3", "BlackMarket_All"});
});

const TableOf<Contents> kInfo(TableList::Info, &Records::contents, [](TableOf<Contents>& table) {
  table
      .Object("전투컨텐츠UI",
              [](auto& object) {
                // The keys are the stored spelling and need not resemble the members. Renaming a
                // member is harmless to stored rows; changing a key, even a misspelt one such as
                // "Fisrt_login" below, is not.
                object.Column("황금동굴", &Contents::GoldDungeon_UI)
                    .Column("수련장", &Contents::TrainingCenter_UI)
                    .Column("알수없는자", &Contents::UnknownMen_UI)
                    .Column("스승의가르침", &Contents::Teacher_UI)
                    .Column("정령의숲", &Contents::SpriritForest_UI)
                    .Column("도전동굴", &Contents::ChallengeMonster_UI)
                    .Column("지혜의동굴", &Contents::WisdomWave_UI)
                    .Column("어둠의제단", &Contents::Darkness_UI)
                    .Column("용병훈련소", &Contents::SoldierSchool_UI)
                    .Column("광산입구", &Contents::Mine_UI)
                    .Column("하늘섬", &Contents::SkyLand_UI)
                    .Column("검사의길", &Contents::Swordsman_UI)
                    .Column("시험의탑", &Contents::TestTower_UI)
                    .Column("PVE", &Contents::Pve_UI)
                    .Column("길드레이드", &Contents::GuildRade_UI)
                    .Column("길드점령전", &Contents::GuildWar_UI);
              })
      .Column("Fisrt_login", &Contents::Fisrt_login)
      .Column("Fisrt_SetEffect", &Contents::Fisrt_SetEffect);
});

}  // namespace
