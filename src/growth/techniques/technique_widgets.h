#pragma once
#include "engine/widgets/ui.h"
#include "player/techniques.h"
#include "shell/texts_of.h"

// What the technique screens share.

inline constexpr TextsOf SkillText{"스킬"};

std::string TechniqueName(int technique);
std::string TechniqueDescription(int technique);
std::vector<int> TechniquesOf(Property_Type element);  // the base ones

// A technique's picture in its element's colour, on the frame of its tier.
class TechniqueIcon : public engine::Component {
 public:
  void Set(int technique);
  engine::Part<engine::Panel> frame;
  engine::Part<engine::Image> 검술이미지;
};
TechniqueIcon* TechniqueFrame(engine::Ui& ui, float size);

// An element's level and exp, which it follows; for `모두` those of all four together. `title` is the key of a text
// with places for the element's name and its level.
void ElementSection(engine::Ui& ui, Property_Type element, const char* title);

// The 80 synergies with the levels that they need; those that hold stand at the end.
void SynergyList(engine::Ui& ui, const engine::Box& box);
// What they give together, a line for each kind that gives anything.
void SynergySums(engine::Ui& ui);
