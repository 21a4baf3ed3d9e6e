#include "growth/weapon/awakening.h"
#include "growth/weapon/enhancement.h"
#include "growth/weapon/specificity.h"
#include "growth/weapon/traits.h"
#include "growth/weapon/weapon.h"
#include "server/tables/table.h"

namespace {

// The lines of an awakening track. Their options' key differs by track.
template <typename Option>
struct TrackLines {
  static constexpr const char* kKey = std::is_same_v<Option, 무기옵션>   ? "weapon_Option"
                                      : std::is_same_v<Option, 영혼옵션> ? "soul_Option"
                                                                         : "transcend_Option";
  // All that is written of them.
  static auto Values(const AwakeningTrack::Lines& lines) {
    std::vector<int> values;
    for (const AwakeningTrack::Line& line : lines) {
      values.push_back(static_cast<int>(line.pattern_Option));
      values.push_back(line.option);
    }
    return values;
  }
  static Json Write(const AwakeningTrack::Lines& lines) {
    Json list = Json::array();
    for (const AwakeningTrack::Line& line : lines) {
      list.push_back({{"pattern_Option", ToJson(line.pattern_Option)}, {kKey, line.option}});
    }
    return list;
  }
  static void Read(const Json& json, AwakeningTrack::Lines& lines) {
    if (!json.is_array()) throw BadValue("not a list");
    for (size_t i = 0; i < std::min(json.size(), lines.size()); ++i) {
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
  table.Object(std::move(name), [=](TableOf<Weapon>& object) {
    object.Column(keys[0], In(track, &AwakeningTrack::Num))
        .Within(0, [track] { return std::ranges::find(AwakeningKinds(), track, &AwakeningKind::track)->max_level; })
        .Column(keys[1], In(track, &AwakeningTrack::Option_Count), 1)
        .Within(0, AwakeningKind::kLines)
        .Column(keys[2], In(track, &AwakeningTrack::Fail_Count))
        .AtLeast(0)
        .template Column<TrackLines<Option>>(keys[3], In(track, &AwakeningTrack::Abilty_Info_List));
  });
}

const TableRules kWeaponRules{"Weapon",
                              {.order = 201,
                               .after = {"ChallengeStage"},
                               .percent = 15,
                               .open = {"weapon_Type", "Awakening", "SoulAwakening", "TranscendAwakening"}}};
const TableOf<Weapon> kWeapon("Weapon", [](auto& table) {
  table.Column("weapon_Type", &Weapon::Weapon_Type)
      .Within(0, [] { return Game().Of<Weapon>().LastTier(); })
      .Column("reinforce_Level", &Weapon::reinforce_Level)
      .Within(0, Weapon::kTopLevel + 1)
      .Column("failCount", &Weapon::Fail_Count)
      .AtLeast(0)
      .Column("Awakening_System_Lock_Count", &Weapon::Awakening_System_Lock_Count)
      .AtLeast(0)
      .Column("Success_Pass", &Weapon::Success_Pass)
      .AtLeast(0);
  AddTrack<무기옵션>(
      table, "Awakening", &Weapon::Awakening_weapon,
      {"Awakening_weapon_Num", "Awakening_Option_Count", "Awakening_Fail_Count", "WeaponAbilty_Info_List"});
  AddTrack<영혼옵션>(table, "SoulAwakening", &Weapon::Awakening_soul,
                     {"Awakening_soul_Num", "Awakening_Option_Count", "Awakening_Fail_Count", "SoulAbilty_Info_List"});
  AddTrack<초월옵션>(table, "TranscendAwakening", &Weapon::Awakening_transcend,
                     {"Transcend_Num", "Option_Count", "Fail_Count", "Transcend_Info_List"});
  AddTrack<불멸옵션>(table, "ImmortalityAwakening", &Weapon::Awakening_immortality,
                     {"Transcend_Num", "Option_Count", "Fail_Count", "Transcend_Info_List"});
});

// A step is stored as five lists of index, step, value and progress; older rows held objects.
std::vector<std::array<int, 4>> WriteStep(const Specificity& traits, int step) {
  std::vector<std::array<int, 4>> list;
  for (const auto& item : traits.Advanced_Step[step]) {
    list.push_back({static_cast<int>(list.size()), step, *item.Select_Index, item.Current_progress});
  }
  return list;
}
void ReadStep(Specificity& traits, int step, const Json& json) {
  if (!json.is_structured()) throw BadValue("not a list");
  auto item = traits.Advanced_Step[step].begin();
  for (const Json& stored : json) {
    if (item == traits.Advanced_Step[step].end()) break;
    FromJson(stored.is_array() ? stored.at(2) : stored.at("Select_Index"), item->Select_Index);
    FromJson(stored.is_array() ? stored.at(3) : stored.at("Current_progress"), item->Current_progress);
    CheckRange(*item->Select_Index, 0, EnhancementItem::kTop);
    CheckRange(item->Current_progress, 0, EnhancementItem::kTop);
    ++item;
  }
}

const TableRules kSpecificityRules{"Specificity", {.order = 300, .after = {"PlayerInfo"}, .percent = 30}};
const TableOf<Specificity> kSpecificity("Specificity", [](auto& table) {
  table.Object("Specificity_Json", [](TableOf<Specificity>& object) {
    object.Column("Specificity_Current_point", &Specificity::Specificity_Current_point).AtLeast(0);
    for (const TraitNode& node : TraitNodes()) {
      object.Column(node.name, [&node](Specificity&) -> auto& { return node.Level(); }).Within(0, node.maxCount);
    }
  });
  for (int step = 0; step < std::ssize(EnhancementSteps()); ++step) {
    table.Custom(
        "Step_" + std::to_string(step + 1), [step](Specificity& traits) { return WriteStep(traits, step); },
        [step](Specificity& traits, const Json& json) { ReadStep(traits, step, json); },
        [step](Specificity& traits) {
          for (auto& item : traits.Advanced_Step[step]) item.Select_Index = item.Current_progress = 0;
        });
  }
  // Older rows had a column for each of the few traits there were.
  table.AfterRead([](Specificity& traits, const Json& row) {
    if (row.contains("Specificity_Json")) return;
    ReadMember(row, "Current_point", traits.Specificity_Current_point);
    const auto read_line = [&](const std::string& name, auto& levels) {
      ReadMember(row, name, levels[0]);
      ReadMember(row, name + "_Lv2", levels[1]);
    };
    read_line("Executor", traits.Executor);
    read_line("BonusAttack", traits.BonusAttack);
    read_line("Status", traits.Status);
    read_line("Conversion", traits.Conversion);
    for (const TraitNode& node : TraitNodes()) CheckRange(*node.Level(), 0, node.maxCount);
  });
});

}  // namespace
