#include "modes/hub/way_back.h"

#include "engine/objects/world.h"
#include "progress/quest.h"
#include "progress/quests/quest_help.h"
#include "shell/hooks.h"

using namespace engine;

namespace {

struct WayBack : Component {
  std::function<void()> back, further;
  bool opens = false;
};

WayBack& TheWay() {
  Object& kept = World::Get().Kept();
  WayBack* way = kept.GetBelow<WayBack>(true);
  return way ? *way : kept.NewChild("way back").Add<WayBack>();
}

// A new player is led by the quests' finger, which goes on from the main scene. Whoever has called it later isn't.
bool IsLedByQuests() { return World::Get().Find<QuestFinger>() && Game().Of<Quest>().Main_Index < kQuestsWithFinger; }

const OnMainScene kLeads([](Component&) {
  WayBack& way = TheWay();
  const auto back = std::exchange(way.back, nullptr), further = std::exchange(way.further, nullptr);
  way.opens = true;
  if (back && !IsLedByQuests()) Guard(back);
  if (further) Guard(further);
  way.opens = false;
});

}  // namespace

void LeadBack(std::function<void()> open) { TheWay().back = std::move(open); }
void LeadFurther(std::function<void()> open) { TheWay().further = std::move(open); }

bool IsLeadingBack() { return TheWay().opens; }
