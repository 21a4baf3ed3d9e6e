#pragma once
#include "engine/widgets/widgets.h"
#include "shell/damage_text.h"

enum class Reword;

// Short-lived things from pools. The floating numbers are shown by GameManager::CreateDmgText.

// A text in the world that pops up, rises and fades, then waits in its pool. "검술레벨업" and "길드점령전처형" need no
// more than to be taken from their pool at a place.
class FloatingText : public engine::Component {
 public:
  float Delay = 0.8f;  // seconds that it is shown
  float rise = 0.8f;   // how far, in world units
  float pop = 1.6f;    // how much larger it begins
  engine::Part<engine::Text> text;
  void Shown() override;
  void Frame() override;

 private:
  engine::Vec2 start_;
  float age_ = 0;
};

class UI_Damage : public FloatingText {
 public:
  void Setup(const BigInteger& damage);
  void Setup(std::string message) { text->Set(std::move(message)); }
};

// Counts instant executions in a row.
class UI_Executor : public FloatingText {
 public:
  void Setup(int count) { text->Fill(count); }
  static void Show(engine::Vec2 place, int count);  // in the world
};

// Tells which goods came in. Several stand above each other.
class UI_Material {
 public:
  static void Show(const BigInteger& amount, Reword kind);
};
