#pragma once
#include "growth/manuals/awakening_sword.h"

// The secret arts of a hero in the arena: four, each at its maximum and with the arena's values, and a passive only
// where it is one of them. It stands on the hero's object, whose maker fills it before it starts.
class AwakeningSword_PVE : public AwakeningSword_Class {
 public:
  void Started() override {
    for (const Awakening_Sword& art : arts) Sword_Option_Func(art);
  }

  std::array<Awakening_Sword, 4> arts;  // of his side; what is no art does nothing
  engine::Part<HealthBar> 격_Slider;
  std::function<void()> show_healing;
  std::function<void(int armor, int magic_armor)> lower_armor;  // of the shared target, against his side alone
  std::function<bool()> Is_Finish;

 private:
  ArtValues Get_Data(Awakening_Sword art) const override {
    return {.art = art, .count = Awakening_SwordInfo::Get_MaxLevel(art.Level), .PVE = true};
  }
  HealthBar& Gauge() const override { return *격_Slider; }
  void ShowHealing() override { show_healing(); }
  void LowerEnemyArmor(float armor, float magic_armor) override {
    lower_armor(static_cast<int>(armor), static_cast<int>(magic_armor));
  }
  bool MayHeal() const override { return !Is_Finish() && AwakeningSword_Class::MayHeal(); }
};
