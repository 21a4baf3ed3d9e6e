#pragma once
#include "engine/drawing/graphics.h"

namespace engine {

// A movement: its pose at each moment, and what it calls on the way.
struct Clip {
  struct Call {
    float at;  // seconds from its start at normal speed
    std::function<void()> call;
  };
  float length = 1;
  bool loop = false;
  std::function<void(float share)> pose;  // from 0 to 1
  std::vector<Call> calls;                // in order
};

// Plays one clip with its calls, each exactly once a round, however long the frame or high the speed.
class ClipPlayer {
 public:
  void Play(const Clip& clip);
  // True when the clip is over, or a round of one that loops. A call may play another clip, which goes on from there.
  bool Step(double seconds);

 private:
  const Clip* clip_ = nullptr;
  double time_ = 0;
  size_t next_call_ = 0;
  uint64_t played_ = 0;
};

// A machine of states with clips, driven by parameters. A name that nothing uses is ignored.
class Animator : public Component {
 public:
  struct State {
    std::string name;
    std::vector<Clip> clips;   // variants
    std::string variant = {};  // the parameter that picks one
    std::string speed = {};    // the parameter that multiplies the speed
    std::function<void()> entered = nullptr, updated = nullptr, left = nullptr;
  };
  struct Condition {
    std::string parameter;  // a trigger or a flag
    enum class Is { On, Off } is = Is::On;
  };
  struct Way {
    std::string from;  // empty: from any other state
    std::string to;
    std::vector<Condition> conditions = {};
    bool at_end = false;  // only when the clip is over (a looping one: at the end of a round)
  };

  // The first state is the one it begins with.
  void AddState(State state);
  void AddWay(Way way);

  void SetFloat(std::string_view name, float value);
  void SetWhole(std::string_view name, int value) { SetFloat(name, static_cast<float>(value)); }
  void SetFlag(std::string_view name, bool on) { SetFloat(name, on ? 1 : 0); }
  void SetTrigger(std::string_view name);  // on until a way takes it
  float Get(std::string_view name) const;

  const std::string& Current() const;
  bool Is(std::string_view state) const { return Current() == state; }
  float Length() const;  // of the running clip at normal speed
  void Play(std::string_view state);

  void Created() override;
  void Animate() override;

 private:
  float& Parameter(std::string_view name);
  void Enter(size_t state);
  bool TakeWay(bool ended);
  const Clip* CurrentClip() const;

  std::deque<State> states_;
  std::vector<Way> ways_;
  std::map<std::string, float, std::less<>> parameters_;
  std::set<std::string, std::less<>> triggers_;
  size_t current_ = 0;
  bool settled_ = false;  // no way was open in the middle of the clip, and nothing has changed since
  ClipPlayer player_;
};

}  // namespace engine
