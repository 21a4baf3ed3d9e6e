#pragma once
#include "engine/motion/tween.h"
#include "engine/objects/template.h"

// A ring of things that appear often and briefly: made once, then handed out in turn, whether or not they are still
// shown. Registered under its tag, in the thing's own file.
class Pool : public engine::Template {
 public:
  Pool(std::string tag, int size, Build build) : Template(Kind::Thing, std::move(tag), std::move(build)), size_(size) {}
  int Size() const { return size_; }

 private:
  int size_;
};

class ObjectPooler {
 public:
  // The next of the pool's ring, hidden and shown again, so that what it does when it is shown begins anew. An unknown
  // tag throws.
  static engine::Object& SpawnFromPool(const std::string& tag);
  static engine::Object& SpawnFromPool(const std::string& tag, engine::Vec2 position);
};

// Something that shows itself for a while each time it is taken from its pool.
class UI_Abstract : public engine::Component {
 public:
  explicit UI_Abstract(float seconds) : Delay(seconds) {}
  float Delay;
  void Shown() override {
    After(Delay, [this] { object().Hide(); });
  }
  void Hidden() override {
    CancelCalls();
    if (flight) flight->Stop();
  }

 protected:
  std::optional<engine::Tween> flight;  // how it comes and goes
};
