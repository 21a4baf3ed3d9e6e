#pragma once

// What the player's hero is in a scene, and what of his growth acts there. A mode gives it beside its RunRules and
// says only where it differs from these.
struct HeroRules {
  enum class Health { None, Unseen, Shown };
  Health health = Health::Shown;
  int more_health = 0;        // percent
  bool strengthened = false;  // 30 % more health and 120 % more damage
  bool fever = false;         // his bar counts up to the fever time

  bool mercenary = true;  // comes along
  bool arts = true;       // the strong sword, the secret arts and the glyphs
  bool teaching = true;   // the attack that the teacher's floors bring
  bool arcana = true;     // the equipped card's passive
  bool gathers = true;    // he is seen to gather strength for the strong sword
  enum class Traits { None, Own, All };
  Traits traits = Traits::All;  // of the manuals; `Own` leaves out those that go by the enemy's health

  // In place of his technique: six hits of so many percent each.
  static constexpr int kHits = 6;
  int (*technique)() = nullptr;
  int (*factor)() = nullptr;  // multiplies his damage and his mercenary's

  // Those of the running scene, or these defaults where no hero fights.
  static const HeroRules& Here();

  // Whoever runs a scene holds its rules for as long as it lasts.
  class InForce {
   public:
    explicit InForce(const HeroRules& rules);
    ~InForce();
    InForce(const InForce&) = delete;

   private:
    const HeroRules* rules_;
  };
};
