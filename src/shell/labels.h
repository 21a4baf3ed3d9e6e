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
  float pop = 1.6f;    // how much larger it begins
  engine::Part<engine::Text> text;
  void Shown() override;
  void Frame() override;

 protected:
  float age_ = 0;
  engine::Vec2 on_screen_;  // its middle
};

// No two of them cover each other: each takes a free line, or that of one which has been read.
class UI_Damage : public FloatingText {
 public:
  void Setup(std::string shown, engine::Vec2 on_screen, float seconds_to_read);
  engine::Rect Area() const;  // on the screen
  bool IsRead() const { return age_ >= seconds_to_read_; }
  void MakeWay();        // for a newer one: it fades if it has been read
  bool repeats = false;  // what another hit of the same attack has said

 private:
  engine::Vec2 size_;
  float seconds_to_read_ = 0;
};

// What no number may cover, such as a face or the bar over it: they begin above it. Its middle is its object's place.
class KeptClear : public engine::Component {
 public:
  explicit KeptClear(engine::Vec2 its_size);
  ~KeptClear() override;
  engine::Rect Area() const;
  engine::Vec2 size;  // on the screen
};

// Tells of an execution. Numbers make room for it: those that stand there, and the next ones.
class ExecutionText : public FloatingText {
 public:
  void Shown() override;
};

// Counts instant executions in a row.
class UI_Executor : public ExecutionText {
 public:
  void Setup(int count) { text->Fill(count); }
  static void Show(engine::Vec2 place, int count);  // in the world
};

// Tells which goods came in, or what else he has gained. Several stand above each other.
class UI_Material {
 public:
  static void Tell(const engine::Picture& picture, const std::string& gain);
  static void Show(const BigInteger& amount, Reword kind);
  // For a gain of the main scene: not over a popup, where it would cover what he is reading.
  static void ShowUnlessReading(const BigInteger& amount, Reword kind);
  static void MakeRoomForTimer();  // of a boss who comes while some are shown
};
