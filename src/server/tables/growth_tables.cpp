/*
 * Declares the tables for weapons, traits, sword arts and armour transcendence. The four awakening
 * tracks of a weapon share AddTrack and TrackLines, which differ only by option type and key
 * names. Traits are stored as one object plus twelve step columns, and their readers also take the
 * older layouts. The sword arts are generated by a loop that keeps a set order of members, and the
 * armour levels are checked once they have been read.
 */
#include "growth/armour/armor_transcendence.h"
#include "growth/manuals/awakening_sword_info.h"
#include "growth/manuals/specific_sword_info.h"
#include "growth/weapon/specificity.h"
#include "growth/weapon/weapon.h"
#include "server/tables/table.h"

namespace {

// The lines of an awakening track. Their options' key differs by track.
template <typename Option>
struct TrackLines {
  // 초월옵션 and 불멸옵션 both fall through to the last key. A new option type would do so too unless it
  // gets a case here.
  static constexpr const char* kKey = std::is_same_v<Option, 무기옵션>   ? "weapon_Option"
                                      : std::is_same_v<Option, 영혼옵션> ? "soul_Option"
                                                                         : "transcend_Option";
  // The keys must be those that Read looks up: a weapon line becomes an object with
  // "pattern_Option" and "weapon_Option".
  static Json Write(const AwakeningTrack::Lines& lines) {
    Json list = Json::array();
    for (const AwakeningTrack::Line& line : lines) {
      list.push_back({{"pattern_Option", ToJson(line.pattern_Option)}, {kKey, line.option}});
    }
    return list;
  }
  static void Read(const Json& json, AwakeningTrack::Lines& lines) {
    if (!json.is_array()) throw BadValue("not a list");
    // Stops at the shorter of the two. With two stored entries, the lines from index 2 on keep
    // what they held; entries beyond the last line are ignored.
    for (size_t i = 0; i < std::min(json.size(), lines.size()); ++i) {
      // A line keeps its option as a plain int whatever the track, so the value is read as the
      // track's own enum first and then converted.
      Option option;
      FromJson(json[i].at("pattern_Option"), lines[i].pattern_Option);
      FromJson(json[i].at(kKey), option);
      lines[i].option = static_cast<int>(option);
    }
  }
};

// The column of an awakening track; `keys` name level, open lines, failures and the lines.
template <typename Option>
void AddTrack(TableOf<Weapon>& table, std::string name, AwakeningTrack Weapon::* track,
              std::array<const char*, 4> keys) {
  // Captures by value, so the keys and the track pointer stay valid whenever the lambda runs.
  table.Object(std::move(name), [=](TableOf<Weapon>& object) {
    object.Column(keys[0], In(track, &AwakeningTrack::Num))
        .template Column<Within<0, 6>>(keys[1], In(track, &AwakeningTrack::Option_Count), 1)
        .Column(keys[2], In(track, &AwakeningTrack::Fail_Count))
        .template Column<TrackLines<Option>>(keys[3], In(track, &AwakeningTrack::Abilty_Info_List));
  });
}

const TableOf<Weapon> kWeapon(TableList::Weapon, &Records::weapon, [](auto& table) {
  table.template Column<Index>("weapon_Type", &Weapon::Weapon_Type)
      .Column("reinforce_Level", &Weapon::reinforce_Level)
      .Column("failCount", &Weapon::Fail_Count)
      .Column("Awakening_System_Lock_Count", &Weapon::Awakening_System_Lock_Count)
      .Column("Success_Pass", &Weapon::Success_Pass);
  // The option type is given explicitly because no argument carries it; it decides the key and the
  // enum used for the lines.
  AddTrack<무기옵션>(
      table, "Awakening", &Weapon::Awakening_weapon,
      {"Awakening_weapon_Num", "Awakening_Option_Count", "Awakening_Fail_Count", "WeaponAbilty_Info_List"});
  AddTrack<영혼옵션>(table, "SoulAwakening", &Weapon::Awakening_soul,
                     {"Awakening_soul_Num", "Awakening_Option_Count", "Awakening_Fail_Count", "SoulAbilty_Info_List"});
  AddTrack<초월옵션>(table, "TranscendAwakening", &Weapon::Awakening_transcend,
                     {"Transcend_Num", "Option_Count", "Fail_Count", "Transcend_Info_List"});
  // The keys are the same as for the transcend track. The two do not clash because each track has
  // an object of its own.
  AddTrack<불멸옵션>(table, "ImmortalityAwakening", &Weapon::Awakening_immortality,
                     {"Transcend_Num", "Option_Count", "Fail_Count", "Transcend_Info_List"});
});

// "Executor", "Executor_Lv2", "Executor_Lv3", …
std::vector<std::string> TraitNames(const std::string& line, int nodes) {
  // Numbered begins at 1, so the first name, "Status_Lv1", is replaced by "Status" and the next
  // stays "Status_Lv2". At least one node is needed, since front() on an empty vector is
  // undefined.
  std::vector<std::string> names = Numbered(line + "_Lv", nodes);
  names.front() = line;
  return names;
}

// A step is stored as five lists of index, step, value and progress; older rows held objects.
Json WriteStep(const Specificity& traits, int step) {
  Json list = Json::array();
  for (const auto& item : traits.Advanced_Step[step]) {
    // The list's size before the push serves as the index: the third item of step 0 with selection
    // 1 and progress 5 is stored as [2, 0, 1, 5].
    list.push_back({list.size(), step, item.Select_Index.Get(), item.Current_progress});
  }
  return list;
}
void ReadStep(Specificity& traits, int step, const Json& json) {
  // Lets through arrays and objects; iterating over an object yields its values.
  if (!json.is_structured()) throw BadValue("not a list");
  // Items are filled in the order of the stored entries; the index and step inside an entry are
  // not looked at. Surplus entries are dropped, and items without an entry keep their values.
  auto item = traits.Advanced_Step[step].begin();
  for (const Json& stored : json) {
    if (item == traits.Advanced_Step[step].end()) break;
    // Positions 2 and 3 are where WriteStep puts the selection and the progress.
    FromJson(stored.is_array() ? stored.at(2) : stored.at("Select_Index"), item->Select_Index);
    FromJson(stored.is_array() ? stored.at(3) : stored.at("Current_progress"), item->Current_progress);
    ++item;
  }
}

const TableOf<Specificity> kSpecificity(TableList::Specificity, &Records::specificity, [](auto& table) {
  table.Object("Specificity_Json", [](TableOf<Specificity>& object) {
    // SoulHunter uses Numbered directly, so its first name is "SoulHunter_Lv1" while the other
    // lines start without an ending.
    object.Column("Specificity_Current_point", &Specificity::Specificity_Current_point)
        .Each(TraitNames("Executor", 5), &Specificity::Executor)
        .Each(TraitNames("BonusAttack", 4), &Specificity::BonusAttack)
        .Each(TraitNames("Status", 4), &Specificity::Status)
        .Each(TraitNames("Conversion", 5), &Specificity::Conversion)
        .Each(Numbered("SoulHunter_Lv", 3), &Specificity::SoulHunter);
  });
  for (int step = 0; step < 12; ++step) {
    // Columns count from 1 and steps from 0: "Step_12" holds Advanced_Step[11].
    table.Custom(
        "Step_" + std::to_string(step + 1), [step](Specificity& traits) { return WriteStep(traits, step); },
        [step](Specificity& traits, const Json& json) { ReadStep(traits, step, json); },
        [step](Specificity& traits) {
          for (auto& item : traits.Advanced_Step[step]) item.Select_Index = item.Current_progress = 0;
        });
  }
  // Older rows had a column for each of the few traits there were.
  table.AfterRead([](Specificity& traits, const Json& row) {
    // The object's presence marks the newer layout. Without this return, old columns left in a row
    // could overwrite the values just read.
    if (row.contains("Specificity_Json")) return;
    ReadMember(row, "Current_point", traits.Specificity_Current_point);
    // The old columns covered the first two nodes of four lines: node 1 of Executor comes from
    // "Executor_Lv2". SoulHunter had none among them.
    for (int node = 0; node < 2; ++node) {
      ReadMember(row, TraitNames("Executor", 2)[node], traits.Executor[node]);
      ReadMember(row, TraitNames("BonusAttack", 2)[node], traits.BonusAttack[node]);
      ReadMember(row, TraitNames("Status", 2)[node], traits.Status[node]);
      ReadMember(row, TraitNames("Conversion", 2)[node], traits.Conversion[node]);
    }
  });
});

const TableOf<Specific_SwordInfo> kSpecificSword(TableList::SpecificSword, &Records::specific_SwordInfo,
                                                 [](auto& table) {
                                                   table.template Column<JsonText>("SkillLevels",
                                                                                   &Specific_SwordInfo::SkillLevels);
                                                 });

// The members stand in the order in which the arts came into the game.
void AddArts(TableOf<Awakening_SwordInfo>& object) {
  using enum Awakening_Kind;
  // The accessor copies kind and level because both change as the loops go on.
  const auto add = [&](std::string name, Awakening_Kind kind, int level) {
    object.Column(std::move(name), [=](Awakening_SwordInfo& arts) -> auto& {
      return arts.강화개수(kind, static_cast<Awakening_Level>(level));
    });
  };
  const auto add_level = [&](int level, std::initializer_list<Awakening_Kind> kinds) {
    for (const Awakening_Kind kind : kinds)
      add("Lv" + std::to_string(level) + "_" + engine::EnumName(kind), kind, level);
  };
  // Level 1 has four arts, later odd levels six and even levels five. From level 10 on, 섬격 joins
  // the even levels directly; its entries for levels 4, 6 and 8 come only after those of level 8.
  // Sorting the calls by level would change the order of the members.
  for (int level = 1; level <= 14; ++level) {
    if (level == 1) {
      add_level(level, {진보, 쾌속, 근본, 견고});
    } else if (level % 2 == 1) {
      add_level(level, {진보, 쾌속, 근본, 심검, 혈맹, 견고});
    } else {
      add_level(level, {연격, 광기, 혈검, 강속, 추격});
      if (level > 8) add_level(level, {섬격});
    }
    if (level == 7) {
      // The level is not in the name: "Passive_폭검" stands for level 4, and "Passive_폭검_Lv3" below
      // for level 6.
      add("Passive_폭검", 폭검, 4);
      add("Passive_환검", 환검, 4);
    } else if (level == 8) {
      for (const int earlier : {4, 6, 8}) add_level(earlier, {섬격});
      add("Passive_폭검_Lv3", 폭검, 6);
      add("Passive_환검_Lv3", 환검, 6);
    }
  }
}

const TableOf<Awakening_SwordInfo> kAwakeningSword(
    TableList::AwakeningSword, &Records::awakening_SwordInfo, [](auto& table) {
      table.Each({"First_Option", "Second_Option", "Third_Option"}, &Awakening_SwordInfo::Option)
          .Object("Awakening_List", AddArts)
          .Column("Init_Ticket", &Awakening_SwordInfo::Awakening_Init_Ticket, 3)
          .Column("Add_Score", &Awakening_SwordInfo::Awakening_AddScore);
    });

const TableOf<ArmorTranscendence> kArmorTranscendence(
    TableList::ArmorTranscendence, &Records::armorTranscendence, [](auto& table) {
      table
          .Object("Levels",
                  [](auto& levels) { levels.Column("TranscendenceDatas", &ArmorTranscendence::TranscendenceDatas); })
          .AfterRead([](ArmorTranscendence& armour, const Json&) {
            // The limit itself is an allowed level, so the bound is taken without subtracting 1.
            for (const auto& piece : armour.TranscendenceDatas) {
              CheckRange(piece.Level, 0, ArmorTranscendence::LimitTranscendenceLevel);
            }
          });
    });

}  // namespace
