#include "modes/hub/demerit_warning.h"

#include "goods/confirm_box.h"
#include "growth/abilities/ability_state.h"
#include "shell/game_manager.h"
#include "shell/texts_of.h"

void EnterDespite(Ablity_type demerit, std::string_view popup, std::function<void()> enter) {
  const AbilityState& abilities = Game().Of<AbilityState>();
  if (abilities.Get_Ablity(abilities.Ability_Apply_Number).back().Ablity_Type != demerit) return enter();
  const TextsOf Say{popup};
  ConfirmBox{.title = Say("디메리트제목"), .text = Say("디메리트경고"), .picture = "⚠️", .yes = std::move(enter)}.Open();
}
