#include "growth/pets/pet_state.h"
#include "stand/late_player.h"

namespace {

// Radu is full-grown, since only then Mori can be met. Both have a few of their points left.
const LateLines kPets(LateTurn::Features, [](GameManager& game) {
  PetState& pets = game.Of<PetState>();
  pets.Radu.Is_Pet_Oepn = pets.MoRi.Is_Pet_Oepn = true;
  pets.Radu.Pet_Count = 1300;
  pets.Radu.Pet_Skill_Point = 4;
  std::ranges::copy(std::array{7, 5, 5, 7, 5, 7, 5, 4, 7, 7, 3, 0, 0, 3, 7}, pets.Radu_SKill.begin());
  pets.MoRi.Pet_Count = 190;
  pets.MoRi.Pet_Skill_Point = 2;
  std::ranges::copy(std::array{2, 0, 4, 1, 0}, pets.MoRi_SKill.begin());
});

}  // namespace
