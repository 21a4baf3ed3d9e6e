#include "growth/pets/pet_tabs.h"

#include "growth/pets/pet_state.h"
#include "growth/pets/pets.h"
#include "shell/game_manager.h"
#include "shell/public_library.h"
#include "shell/texts_of.h"

void InfoTab_펫::Created() {
  InfoTab_Condition::Created();
  WhileShown(Game().Of<PetState>().Radu.Pet_Count, [this](int) { Lock_Check(); });
}
bool InfoTab_펫::단계별조건가져오기(int tab) {
  return tab != 1 || Game().Of<PetState>().Radu.Pet_Count >= kMoriFromRadu;
}
void InfoTab_펫::잠금개방알림(int) {
  Publiclibrary::NoticePoPUP(TextsOf{LocalTableType::펫팝업}("알림_모리개방조건", kMoriFromRadu));
}
