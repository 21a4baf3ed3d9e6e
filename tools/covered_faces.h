#pragma once
#include "engine/objects/app.h"

// Which faces of a fight are covered. Each figure is painted once white and once black: where the two pictures are
// alike, something else lies before it.
class CoveredFaces {
 public:
  void Look(engine::App& app, double time);
  std::string Report() const;  // a line for each that is covered in two pictures in a row

 private:
  struct Seen {
    double time;
    double share;  // of the face
  };
  std::map<std::string, std::vector<Seen>> faces_;
};
