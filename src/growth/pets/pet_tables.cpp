#include "growth/pets/pet_state.h"
#include "server/tables/chart_bounds.h"
#include "server/tables/table.h"

namespace {

template <typename Skills>
void AddPet(TableOf<PetState>& table, std::string name, PetState::Pet PetState::* pet, Skills skills) {
  table.Object(std::move(name), [&](auto& object) {
    object.Column("Is_Pet_Oepn", In(pet, &PetState::Pet::Is_Pet_Oepn))
        .Column("Pet_Count", In(pet, &PetState::Pet::Pet_Count))
        .Within(0, [pet] { return AllOf((Game().Of<PetState>().*pet).Pet_Data); })
        .Column("Pet_Fail_Count", In(pet, &PetState::Pet::Pet_Fail_Count))
        .AtLeast(0)
        .List("SkillList", In(pet, &PetState::Pet::Pet_Skill_Point), skills)
        .AtLeast(0);
  });
}

const TableRules kPetRules{"Pet", {.open = {"RaDu", "MoRi"}}};
const TableOf<PetState> kPet("Pet", [](auto& table) {
  table.Column("Init_Ticket", &PetState::Pet_Init_Ticket).AtLeast(0);
  AddPet(table, "RaDu", &PetState::Radu, &PetState::Radu_SKill);
  AddPet(table, "MoRi", &PetState::MoRi, &PetState::MoRi_SKill);
  table.AfterRead([](PetState& pets, const Json&) {
    for (int ability = 1; const int level : pets.Radu_SKill) CheckRange(level, 0, pets.Pet_SKill_MaxLevel(ability++));
    for (const int level : pets.MoRi_SKill) CheckRange(level, 0, pets.Pet_Mori_SKill_MaxLevel());
  });
});

}  // namespace
