#include "growth/techniques/technique_actions.h"

#include "engine/objects/world.h"
#include "goods/paid_action.h"
#include "modes/hub/mode_visits.h"
#include "player/player_info.h"
#include "server/save.h"
#include "shell/deeds.h"
#include "shell/game_manager.h"
#include "shell/public_library.h"
#include "shell/records.h"
#include "shell/sound_manager.h"

namespace {

// Since the start of the game. Who goes on with an older technique isn't asked again.
struct NewTechnique {
  bool waits = false;
};
const RecordOf<NewTechnique> kRecord;

bool CanEquip(int technique) { return technique >= 1 && technique <= std::min(LearnedTechniques(), kBaseTechniques); }

}  // namespace

const Sword_Struct& TechniqueInfo(int technique, int step) {
  static const Sword_Struct kMissing{.Context_ko = "-", .Context_en = "-", .Level = kNeverLearned};
  const std::vector<Sword_Struct>& rows = Game().Of<PlayerInfo>().sword_Structs;
  const size_t row = static_cast<size_t>(technique) * PlayerTechniques::kSteps + step;
  return row < rows.size() ? rows[row] : kMissing;
}

int LearnedTechniques() { return std::to_underlying(*Game().Of<PlayerInfo>().Current_Swordsmanship); }

bool CanLearnTechnique(int technique) {
  const PlayerInfo& player = Game().Of<PlayerInfo>();
  return technique == LearnedTechniques() + 1 && technique <= kLastTechnique &&
         player.swordsmanship_Level >= TechniqueInfo(technique).Level;
}

bool LearnTechnique(int technique) {
  const bool in_main_scene = engine::World::Get().SceneName() == "MainScene";
  return PaidAction{
      .conditions = {{in_main_scene && CanLearnTechnique(technique), InfoType::조건부족}},
      .change =
          [&] {
            Game().Of<PlayerInfo>().Current_Swordsmanship = static_cast<Swordsmanship>(technique);
            Game().Of<NewTechnique>().waits = true;
            Tell(Deed::TechniqueLearned);
          },
      .tell = [] { Publiclibrary::NoticePoPUP_Global(InfoType::검술연마); },
  }
      .Run();
}

bool ChooseTechnique(int technique) {
  if (!CanEquip(technique)) return Publiclibrary::NoticePoPUP_Global(InfoType::조건부족), false;
  Game().Of<PlayerInfo>().SelectSword = static_cast<Swordsmanship>(technique);
  Game().Of<NewTechnique>().waits = false;
  SoundManager::Effect_Play(System_Type::포인트및능력치누르기);
  return true;
}

bool EquipTechnique(int technique) {
  PlayerInfo& player = Game().Of<PlayerInfo>();
  if (player.Is_Swordsmanship_selected || !ChooseTechnique(technique)) return false;
  player.Is_Swordsmanship_selected = true;
  Game().InStartFadeAnim("MainScene");
  if (auto& first = Game().Of<ModeVisits>().Fisrt_SetEffect; !first) {
    first = true;
    Save();
  }
  return true;
}

bool NewTechniqueWaits() {
  const PlayerInfo& player = Game().Of<PlayerInfo>();
  const bool asks = Game().Of<NewTechnique>().waits || player.SelectSword == Swordsmanship::기본공격;
  return asks && CanEquip(LearnedTechniques()) && player.Current_Swordsmanship != player.SelectSword;
}
