#include "feature_list.h"

#include "backend/guild_rules.h"
#include "battle/stage/stage.h"
#include "growth/abilities/ability_state.h"
#include "growth/arcana/arcana.h"
#include "growth/arcana/arcana_actions.h"
#include "growth/arcana/artifact.h"
#include "growth/arcana/glyphs.h"
#include "growth/armour/armour_piece.h"
#include "growth/armour/armour_state.h"
#include "growth/jobs/job_change.h"
#include "growth/jobs/job_skills.h"
#include "growth/manuals/art_loadout.h"
#include "growth/manuals/manual_actions.h"
#include "growth/mercenaries/equipment_actions.h"
#include "growth/mercenaries/mercenary_actions.h"
#include "growth/mercenaries/mercenary_requests.h"
#include "growth/mercenaries/mercenary_state.h"
#include "growth/mercenaries/roster.h"
#include "growth/mercenaries/soldier_promotion.h"
#include "growth/passives/passive_nodes.h"
#include "growth/pets/pets.h"
#include "growth/potential/potential.h"
#include "growth/potential/potential_actions.h"
#include "growth/relics/offerings.h"
#include "growth/relics/relic_chain.h"
#include "growth/relics/relic_sets.h"
#include "growth/relics/relics.h"
#include "growth/relics/statues/statues.h"
#include "growth/techniques/technique_actions.h"
#include "growth/weapon/awakening.h"
#include "growth/weapon/enhancement.h"
#include "growth/weapon/traits.h"
#include "growth/weapon/weapon_texts.h"
#include "guild/membership/own_guild.h"
#include "modes/challenges/adventurer_grade.h"
#include "modes/challenges/challenge_stage.h"
#include "modes/challenges/ladders/ladder.h"
#include "modes/challenges/raid/raid.h"
#include "modes/challenges/raid/raid_state.h"
#include "modes/challenges/teacher/teacher_wisdom.h"
#include "modes/challenges/teacher/teacher_wisdom_state.h"
#include "modes/dungeons/forest/spirit_forest.h"
#include "modes/dungeons/unknown_men/unknown_men.h"
#include "modes/hub/hub_tile.h"
#include "modes/mine/mine_run.h"
#include "modes/mine/mine_state.h"
#include "modes/mine/mining.h"
#include "modes/mine/polishing.h"
#include "player/costume/costume.h"
#include "player/player_info.h"
#include "player/stats/stat_shop.h"
#include "progress/guides/guides.h"
#include "progress/missions/missions.h"
#include "progress/quest.h"
#include "store/egg_shop.h"
#include "store/store.h"

using namespace engine;

namespace {

bool Always() { return true; }
auto FromLevel(int level) {
  return [level] { return Game().Of<PlayerInfo>().swordsmanship_Level >= level; };
}
auto FromTier(int tier) {
  return [tier] { return Game().Of<Weapon>().Weapon_Type >= tier; };
}

template <typename Value = std::identity>
int Sum(const auto& items, Value value = {}) {
  int sum = 0;
  for (const auto& item : items) sum += static_cast<int>(std::invoke(value, item));
  return sum;
}
int Count(const auto& items) { return static_cast<int>(std::size(items)); }

const ChallengeStage& Modes() { return Game().Of<ChallengeStage>(); }
const AbilityState& Abilities() { return Game().Of<AbilityState>(); }
const MercenaryState& Mercenaries() { return Game().Of<MercenaryState>(); }
const MineState& Mine() { return Game().Of<MineState>(); }
bool HasAllManuals() { return Game().Of<PlayerInfo>().Awakening_Condtion(); }
bool HasBestAbilities() { return *Abilities().Ability_Rate == Ablity_Rate::SS; }

int EnhancementValues() {
  return Sum(EnhancementSteps(), [](const auto& step) { return Sum(step.items, &EnhancementItem::Current_progress); });
}
auto AllStatueSteps() {
  return std::views::iota(size_t{0}, EnumCount<조각상>()) |
         std::views::transform([](size_t statue) { return StatueStep(static_cast<조각상>(statue)).reached; });
}
int StatueSteps() { return Sum(AllStatueSteps()); }
int RolledWisdomLines() {
  return Sum(Game().Of<TeacherWisdomState>().TeacherWidom_List,
             [](const WisdomLine& line) { return line.Rate != TeacherWisdomState::스승의지혜_Rate::Zero; });
}
int JobSkillLevels() {
  return Sum(JobSkillNodes(JobBranch::Physical), &JobSkillNode::MaxLevel) +
         Sum(JobSkillNodes(JobBranch::Magic), &JobSkillNode::MaxLevel);
}
int WornPieces() {
  return Sum(kAllSoldiers, [](SoldierType soldier) { return WornOfGrade(soldier, PieceGrade::D); });
}
int BoughtHair() {
  return Sum(Game().Of<Costume>().Of(Costume_Parts_Type::머리).items, &Costume::Costume_Item::Is_Buy);
}

std::vector<Feature> Singles() {
  // Name, what opens it, its progress, and the top of a ladder.
  return {
      {"quest line", Always, [] { return *Game().Of<Quest>().Main_Index; },
       [] { return Count(Game().Of<Quest>().Quest_List); }},
      {"adventure road", IsRoadOpen},
      {"fast growth", FromLevel(kFastGrowthLevel),
       [] -> int { return Game().Of<HearthmarkQuest>().FastGrowth_QuestProgressRound; }},
      {"support board", FromLevel(kSupportBoardLevel), [] { return support_board::IsClaimed(0); }},
      {"guild", FromLevel(kGuildFromLevel), [] { return OwnGuild() != nullptr; }},
      {"egg shop", FromLevel(kEggShopLevel), [] -> int { return Game().Of<Store>().Mysterious_Is_Buy; }},
      {"costumes", Always, BoughtHair},
      {"techniques", Always, LearnedTechniques, [] { return Count(EnumNames<Swordsmanship>()) - 1; }},
      {"elements", Always, [] { return *Game().Of<PlayerInfo>().WindExp > 0; }},
      {"jobs", Always, CurrentJob, [] { return Count(Game().Of<PlayerInfo>().jobInfos) - 1; }},
      {"job skills", Always, SpentJobPoints, JobSkillLevels},
      {"passives", Always, [] { return Sum(PassiveNode::All(), &PassiveNode::Level); },
       [] { return Sum(PassiveNode::All(), &PassiveNode::maxCount); }},
      {"weapon", Always, [] { return *Game().Of<Weapon>().Weapon_Type; },
       [] { return Game().Of<Weapon>().LastTier(); }},
      {"weapon traits", Always, SpentWeaponTraitPoints},
      {"weapon enhancement", FromTier(kEnhancementTier), EnhancementValues,
       [] {
         return Sum(EnhancementSteps(),
                    [](const auto& step) { return std::ssize(step.items) * EnhancementItem::kTop; });
       }},
      {"manuals", Always, [] { return Sum(Manuals(), &Manual::Level); },
       [] { return Count(Manuals()) * Manual::kMostLevel; }},
      {"secret arts", HasAllManuals, [] { return kOwnArts.장착된점수총합(); }},
      {"manual traits", HasAllManuals, [] { return Game().Of<Specific_SwordInfo>().InitSkillLevelToReward(); }},
      {"armour stars", FromLevel(kReinforceFromLevel), [] { return Game().Of<ArmourState>().Armor_Reinforce_Sum(); },
       [] { return Count(ArmorPiece::All()) * ArmourState::kMostReinforce; }},
      {"armour transcendence", FromLevel(kTranscendFromLevel),
       [] { return Sum(ArmorPiece::All(), &ArmorPiece::Transcendence); },
       [] { return Count(ArmorPiece::All()) * ArmorTranscendence::LimitTranscendenceLevel; }},
      {"abilities", FromTier(AbilityState::kFromWeaponTier),
       [] { return std::to_underlying(*Abilities().Ability_Rate); }},
      {"limit break", HasBestAbilities, [] { return Sum(Abilities().Ability_한계돌파); }},
      {"black market", HasBestAbilities, [] { return Sum(Abilities().암시장_Add); }},
      {"offerings", Always, [] { return Sum(OfferingRow::All(), &OfferingRow::Points); },
       [] { return Sum(OfferingRow::All(), &OfferingRow::max); }},
      {"statues", FromLevel(StatueStep::kFromLevel), StatueSteps,
       [] { return static_cast<int>(EnumCount<조각상>()) * StatueStep::kMax_Step; }},
      {"teacher's wisdom", [] { return OpenWisdomLines() > 0; }, RolledWisdomLines},
      {"arcana", FromLevel(아르카나::kFromLevel), [] { return Sum(Game().Of<Arcana>().Card_Uprade); }},
      {"tarot stars", FromLevel(아르카나::kFromLevel), [] { return Sum(Game().Of<Arcana>().TarotStar_Complete); },
       [] { return Arcana::kTarotStars * 타로스타::kSteps; }},
      {"glyphs", FromLevel(아티펙트::kFromLevel), [] { return 아티펙트::GlyphSet::Equipped() != nullptr; }},
      {"mercenary stats", FromLevel(kSoldiersFromLevel), [] { return *Mercenaries().Soldier_AttackSpeed_Level; }},
      {"mercenary requests", FromLevel(kRequestsFromLevel), [] { return Count(*Mercenaries().ProceedingList); }},
      {"mercenary equipment", FromLevel(kEquipmentFromLevel), WornPieces},
      {"mercenary transcendence", [] { return !Soldier_Evolution_Condition(); },
       [] { return Mercenaries().Soldier_Evolution_Sum(); },
       [] { return Count(Mercenaries().초월_용병정보) * kTopTranscendence; }},
      {"mercenary promotion", [] { return IsAtTop(kAllSoldiers.back()); },
       [] -> int { return Game().Of<SoldierPromotion>().현재진행도; },
       [] { return SoldierPromotion::용병승급최대인덱스; }},
      {"gems", FromLevel(kMineFromLevel), [] { return Sum(Mine().Mine_Crystal_Complete_List); }},
      {"mining", FromLevel(kMineFromLevel),
       [] { return Sum(Mine().Mine_Mineral_List, &MineState::Mine_Mineral::Is_Proceed); }},
      {"crystal polishing", [] { return Mine().Mine_Crystal_Complete_List.back(); }, GetAllStoneLevel},
  };
}

// Those of which one opens after the other.
void AddChains(std::vector<Feature>& all) {
  for (const StatShopRow& row : StatShop()) {
    all.push_back({std::string(row.name), [&row] { return row.IsOpen(); }, [&row] { return row.Level(); },
                   [&row] { return row.most; }});
  }
  for (const AwakeningKind& kind : AwakeningKinds()) {
    all.push_back({kind.name, [&kind] { return FromTier(kAwakeningTier)() && kind.lock().empty(); },
                   [&kind] { return *kind.Track().Num; }, [&kind] { return kind.max_level; }});
  }
  for (const ArmorPiece& piece : ArmorPiece::All()) {
    all.push_back(
        {"armour " + EnumName(piece.kind), [&piece] { return piece.IsOpen(); }, [&piece] { return *piece.Level(); }});
  }
  for (const SoldierType soldier : kAllSoldiers) {
    all.push_back({"mercenary " + EnumName(soldier),
                   [=] { return FromLevel(kSoldiersFromLevel)() && IsUnlocked(soldier); },
                   [=] { return Get_용병강화레벨(soldier); }});
  }
  for (const 펫타입 kind : {펫타입::zu, 펫타입::모리}) {
    const PetRules& pet = PetRules::Of(kind);
    all.push_back({"pet " + EnumName(kind), [&pet] { return pet.MayBeBought(); },
                   [&pet] { return *pet.State().Pet_Count; }, [&pet] { return Count(pet.State().Pet_Data) - 1; }});
  }
  const auto add_steps = [&](std::string_view name, int first, int last, auto reached) {
    for (int step = first; step <= last; ++step) {
      all.push_back({Format("{0} {1}", name, step), [=] { return reached() >= step; }});
    }
  };
  add_steps("adventurer grade", 1, std::to_underlying(모험가_등급::선지자),
            [] { return std::to_underlying(Get_SwordsmanRank(Game().Of<PlayerInfo>().swordsmanship_Level)); });
  add_steps("guild level", 2, std::size(backend::guild::kLevelEnds) + 1,
            [] { return OwnGuild() ? OwnGuild()->Level : 0; });
  add_steps("limit break", 1, AbilityState::kLastStage, [] { return Abilities().현재내각성가져오기(); });
  add_steps("potential awakening", 1, Count(Game().Of<Potential>().잠재능력각성정보들) - 1,
            [] { return *Game().Of<Potential>().잠재능력각성단계; });
  add_steps("promoted mercenary", 1, SoldierPromotion::용병승급최대인덱스,
            [] { return *Game().Of<SoldierPromotion>().현재진행도; });
  add_steps("relic tier", 2, RelicSet::kTiers, CurrentRelicTier);
  const auto passives = PassiveNode::All();
  for (int tier = 2;; ++tier) {
    const auto first = std::ranges::find(passives, tier, &PassiveNode::tier);
    if (first == passives.end()) break;
    all.push_back({Format("passive tier {0}", tier), [first] { return first->IsOpen(); }});
  }
  for (const int cycle : {1, 2}) {
    all.push_back({Format("statues after cycle {0}", cycle),
                   [=] { return std::ranges::min(AllStatueSteps()) >= cycle * StatueStep::kCycle; }});
  }
  all.push_back({"ruins 로라시아", [] { return Game().Of<Relics>().Finds_Astana_Complete(); }});
  all.push_back({"ruins 판데아", [] { return Game().Of<Relics>().Finds_Laurasia_Complete(); }});
  for (const RelicEntry& entry : RelicEntry::All()) {
    all.push_back({entry.popup, [&entry] { return entry.Lock().empty(); }, [&entry] { return entry.progress().done; }});
  }
}

void AddModeLadders(std::vector<Feature>& all) {
  const auto add = [&](const HubTile& tile, std::function<int()> floor, std::function<int()> top) {
    all.push_back({tile.Name(), [&tile] { return tile.IsOpen(); }, std::move(floor), std::move(top)});
  };
  for (const Ladder* ladder : {&kChallengeCave, &kTeacher, &kAltar, &kTrainingSchool, &kMineRun, &kSkyIsland}) {
    add(ladder->tile, [ladder] { return *ladder->floor(); }, ladder->floors);
  }
  add(kSwordsmanPath.tile, [] { return Change_To_Floor(Modes().Swordsman_BestFloor); }, kSwordsmanPath.floors);
  add(kTower.tile, [] { return Change_To_Floor(Modes().TestTower_BestFloor); }, kTower.floors);
  add(kRaid.tile, [] { return *Game().Of<RaidState>().allRadeMonster_ClearFloor; }, kRaid.floors);
  add(kUnknownMen, [] { return *Modes().Unknown_MaxClearFloor; }, [] { return Count(Modes().Unknown_Men_Data) - 1; });
  add(
      kSpiritForest, [] { return *Game().Of<Artifact>().Spririt_Forest_Floor; },
      [] { return Count(Game().Of<Artifact>().Spirit_Forest_Infos); });
}

}  // namespace

std::vector<Feature> AllFeatures() {
  std::vector<Feature> all = Singles();
  std::ranges::copy(FeatureEntry::All(), std::back_inserter(all));
  AddChains(all);
  AddModeLadders(all);
  return all;
}
