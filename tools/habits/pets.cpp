#include "growth/pets/pets.h"

#include "goods/can_pay.h"
#include "growth/pets/pet_state.h"
#include "stand/feature.h"
#include "stand/habit.h"

namespace {

// Buys and raises both pets with what he can spare, and spends their points.
struct Pets : Habit {
  using Habit::Habit;
  // Others want spinel and offerings too: a step may take only a share of what he has. The armour leaves them theirs.
  static constexpr int kShareOfSpinel = 4, kShareOfOfferings = 2;

  void Raise(const PetRules& rules) const {
    const PetState::Pet& pet = rules.State();
    if (!*pet.Is_Pet_Oepn && !(rules.MayBeBought() && CanPay(rules.price) && rules.Buy_Func())) return;
    if (rules.MaxPetCheck() || rules.HeldBy()) return;
    const _Reword_Item price = rules.Get_Cost(pet.Pet_Count + 1);
    const int share = price.reword == Reword::바친제물 ? kShareOfOfferings : kShareOfSpinel;
    for (const int steps : {30, 5, 1}) {
      const BigInteger cost = price.Count * steps;
      const BigInteger kept = player.Keeps(cost * (share - 1));
      if (CanPay({price.reword, cost + kept})) return void(rules.Upgarde_Pet(steps).Run());
    }
  }

  void Often() override {
    const PetRules &radu = PetRules::Of(펫타입::zu), &mori = PetRules::Of(펫타입::모리);
    Raise(radu);
    Raise(mori);
    if (radu.HasUseForAPoint()) RaiseRaduAbility(AdvisedRaduAbility());
    if (mori.HasUseForAPoint() && BeginDivision() == Division::Begun) {
      while (Division_Func()) continue;
    }
  }

  void Report(Json& line) const override {
    line["radu"] = *game.Of<PetState>().Radu.Pet_Count;
    line["mori"] = *game.Of<PetState>().MoRi.Pet_Count;
  }
};

const HabitEntry kPets(HabitTurn::Spend, MakeHabit<Pets>);

const FeatureEntry kPetFeatures([] {
  Features all;
  for (const 펫타입 kind : {펫타입::zu, 펫타입::모리}) {
    const PetRules& pet = PetRules::Of(kind);
    all.push_back({"pet " + engine::EnumName(kind), [&pet] { return pet.MayBeBought(); },
                   [&pet] { return *pet.State().Pet_Count; }, [&pet] { return Count(pet.State().Pet_Data) - 1; }});
  }
  return all;
});

}  // namespace
