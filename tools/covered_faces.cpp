#include "covered_faces.h"

#include "battle/hero/rig.h"
#include "battle/monsters/creature.h"
#include "battle/monsters/monster_body.h"
#include "engine/drawing/bitmap.h"
#include "engine/objects/world.h"

using namespace engine;

namespace {

constexpr double kFree = 0.55;  // of a face, and it is recognised

struct Face {
  std::string whose;
  Object* figure;
  Rect area;  // in the world
};

bool IsWhole(const Object& object) {
  constexpr float kWhole = 0.95f;
  float alpha = 1;
  for (const Object* above = &object; above; above = above->Parent()) alpha *= above->alpha;
  return alpha > kWhole;
}

std::vector<Face> FacesIn(World& world) {
  std::vector<Face> faces;
  for (const Rigmar_SpriteList* rig : world.FindAll<Rigmar_SpriteList>()) {
    Object& object = rig->object();
    if (!object.IsWorld() || !IsWhole(object)) continue;
    for (const Image* part : object.GetAllBelow<Image>()) {
      if (part->Get().Name().starts_with("hero/eyes"))
        faces.push_back({object.Parent()->Parent()->name + "/" + object.Parent()->name, &object, part->Bounds()});
    }
  }
  for (const MonsterBody* body : world.FindAll<MonsterBody>()) {
    const MonsterLook& look = body->Look();
    if (body->Eyes().IsEmpty() || !IsWhole(body->object())) continue;
    faces.push_back(
        {look.creature ? std::string(look.creature->name) : look.picture.Name(), &body->object(), body->Eyes()});
  }
  return faces;
}

Bitmap PaintedIn(App& app, const Object& figure, const Color& color) {
  const std::vector<Image*> parts = figure.GetAllBelow<Image>();
  std::vector<PictureLook> looks;
  for (Image* part : parts) looks.push_back(std::exchange(part->look, {.tint = color, .flash = 1}));
  app.Paint();
  for (size_t i = 0; i < looks.size(); ++i) parts[i]->look = looks[i];
  return app.painter().Read();
}

// How much of the figure is seen within its face: the sum over a grid of points.
double SeenOf(App& app, const Face& face) {
  constexpr int kSteps = 12;
  const Bitmap white = PaintedIn(app, *face.figure, {}), black = PaintedIn(app, *face.figure, {0, 0, 0, 1});
  double seen = 0;
  for (int i = 0; i < kSteps * kSteps; ++i) {
    const Vec2 share = Vec2{static_cast<float>(i % kSteps), static_cast<float>(i / kSteps)} * (1.f / (kSteps - 1));
    const Vec2 at = World::Get().camera.ToScreen() * (Vec2{face.area.x, face.area.y} + face.area.Size() * share);
    const int x = static_cast<int>(at.x), y = static_cast<int>(at.y);
    if (x < 0 || y < 0 || x >= white.width || y >= white.height) continue;
    seen += std::abs(white.At(x, y)[1] - black.At(x, y)[1]) / 255.0;
  }
  return seen;
}

}  // namespace

void CoveredFaces::Look(App& app, double time) {
  for (const Face& face : FacesIn(World::Get())) {
    const double seen = SeenOf(app, face);
    // The same with the figure before all others. One that has no place of its own among them is in its group's.
    Object* placed = face.figure;
    for (Object* above = placed; above; above = above->Parent()) {
      if (above->HasOrder()) placed = above;
    }
    const std::pair order{placed->OrderLayer(), placed->OrderNumber()};
    placed->SetOrder(Layer::PoPUp, 10'000);
    const double free = SeenOf(app, face);
    placed->SetOrder(order.first, order.second);
    if (free > 0) faces_[face.whose].push_back({time, seen / free});
  }
}

std::string CoveredFaces::Report() const {
  std::string report;
  for (const auto& [whose, seen] : faces_) {
    const auto covered = [&](size_t at) { return at < seen.size() && seen[at].share < kFree; };
    if (std::ranges::none_of(seen, [](const Seen& one) { return one.share > 0; })) continue;  // a popup lies over all
    std::string times;
    for (size_t i = 0; i < seen.size(); ++i) {
      if (!covered(i) || !(covered(i + 1) || (i > 0 && covered(i - 1)))) continue;
      times += Format(" {0:0.0} s ({1:0} %)", seen[i].time, 100 * seen[i].share);
    }
    if (!times.empty()) report += "  covered: " + whose + times + "\n";
  }
  return report;
}
