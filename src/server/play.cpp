#include "server/play.h"

#include "shell/game_manager.h"

namespace {
struct Play {
  bool is_on = false;
};
const RecordOf<Play> kPlay;
}  // namespace

bool IsInPlay() { return GameManager::instance && Game().Of<Play>().is_on; }  // not while the records are made
void BeginPlay() { Game().Of<Play>().is_on = true; }
void EndPlay() { Game().Of<Play>().is_on = false; }
