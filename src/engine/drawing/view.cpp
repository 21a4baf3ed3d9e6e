/*
 * Maps the world to the screen and goes through the object trees to draw them or to find what is
 * touched. Walk fixes the order, back to front, and hands objects with their matrix and alpha to a
 * visitor: Drawer paints them, Toucher tests a point against them. As both share one walk, what is
 * drawn on top is also what catches the touch. Layout is brought up to date on the way, before a
 * matrix is taken.
 */
#include "engine/drawing/view.h"

namespace engine {

void Camera::Shake(float strength, float seconds) {
  strength_ = strength;
  // ToScreen divides by length_, so it must not be 0.
  left_ = length_ = std::max(seconds, 0.001f);
  time_ = 0;  // after days a float would count no more frames
}

void Camera::Step(float seconds) {
  left_ = std::max(left_ - seconds, 0.f);
  time_ += seconds;
  if (follow) position = follow->WorldPosition();
}

Matrix Camera::ToScreen() const {
  // Pixels per world unit: with a size of 10 on a height of 1480 it is 74.
  const float scale = kScreen.y / 2 / size;
  // Fades evenly: a strength of 0.5 with half of its time left gives 0.25 world units.
  const float shake = strength_ * left_ / length_;
  Vec2 shaken = position;
  if (shake > 0) shaken += Vec2(shake * std::sin(time_ * 71), shake * std::sin(time_ * 97 + 1));  // it mostly rests
  // Read from right to left: the camera's place goes to the origin, the scale turns y over, since
  // it grows upwards in the world and downwards on the screen, and the origin goes to the middle.
  return Matrix::Move(kScreen * 0.5f) * Matrix::Scale({scale, -scale}) * Matrix::Move(shaken * -1);
}

Matrix Letterbox(Vec2 target) {
  // The smaller ratio fits both ways. A target of 1440 × 1480 gives 1, and 360 pixels stay free on
  // either side.
  const float scale = std::min(target.x / kScreen.x, target.y / kScreen.y);
  return Matrix::Move((target - kScreen * scale) * 0.5f) * Matrix::Scale({scale, scale});
}

namespace {

// Two opposite corners are enough as long as the matrix doesn't turn anything. A flip may swap
// them, hence min and abs.
Rect CoveredBy(const Matrix& matrix, Vec2 size) {
  const Vec2 a = matrix * Vec2{}, b = matrix * size;
  return {std::min(a.x, b.x), std::min(a.y, b.y), std::abs(b.x - a.x), std::abs(b.y - a.y)};
}

// Goes through all visible objects in drawing order. The visitor gets `See(object, matrix, alpha)` for each, and
// `Clip(area)` and `Unclip()` around what is cut off.
template <typename Visitor>
class Walk {
 public:
  Walk(Visitor& visitor, const Matrix& screen, const Camera& camera)
      : visitor_(visitor), screen_(screen), world_(screen * camera.ToScreen()), groups_(camera.groups) {}

  // The topmost objects of the kept and the scene's tree stand side by side.
  void Roots(std::initializer_list<Object*> roots) { Group(roots, world_, 1); }

 private:
  struct Ordered {
    Object* object;
    Matrix matrix;  // of its parent
    float alpha;
    size_t place;  // among those of the same order
    // The place makes each key unique, so objects of equal order keep the order of the tree
    // although the sort isn't stable.
    auto Key() const { return std::tuple(object->OrderLayer(), object->OrderNumber(), place); }
  };

  // Everything below `tops`, whose own matrix and alpha these are. What has no order counts as the ground's 0.
  void Group(std::initializer_list<Object*> tops, const Matrix& matrix, float alpha) {
    std::vector<Ordered> ordered;
    for (const Object* top : tops) Collect(*top, matrix, alpha, ordered);
    std::ranges::sort(ordered, {}, &Ordered::Key);
    size_t i = 0;
    // Below the ground's 0 comes first, then everything without an order, then the rest. An
    // explicit 0 on the ground isn't less than this key, so it is drawn after the unordered ones.
    for (; i < ordered.size() && ordered[i].Key() < std::tuple(Layer::Ground, 0, size_t{0}); ++i) Draw(ordered[i]);
    for (Object* top : tops) Below(*top, matrix, alpha);
    for (; i < ordered.size(); ++i) Draw(ordered[i]);
  }

  Matrix Inner(const Object& object, const Matrix& parent) const {
    // A canvas starts afresh from the screen, whatever its parents and the camera do.
    if (object.GetSpace() == Space::Canvas) return screen_ * object.LocalMatrix();
    return parent * object.LocalMatrix();
  }
  bool Seen(const Object& object) const {
    // One bit for each group. An object that fails here takes everything below it along.
    return object.IsVisible() && object.alpha > 0 && groups_ >> object.group & 1;
  }

  // Finds the ordered objects below, passing through unordered ones. It stops at each that it
  // finds, because Draw opens a group of its own for what lies below that.
  void Collect(const Object& object, const Matrix& matrix, float alpha, std::vector<Ordered>& ordered) {
    for (const auto& child : object.Children()) {
      if (!Seen(*child)) continue;
      if (child->HasOrder()) {
        ordered.push_back({child.get(), matrix, alpha, ordered.size()});
      } else if (!child->Children().empty()) {
        Collect(*child, Inner(*child, matrix), alpha * child->alpha, ordered);
      }
    }
  }

  void Draw(const Ordered& item) {
    // Must come before Inner, which reads the local matrix.
    Prepare(*item.object);
    const Matrix matrix = Inner(*item.object, item.matrix);
    const float alpha = item.alpha * item.object->alpha;
    visitor_.See(*item.object, matrix, alpha);
    Group({item.object}, matrix, alpha);
  }

  static void Prepare(Object& object) {
    const Space space = object.GetSpace();
    if (space == Space::Canvas || (space == Space::Screen && object.Parent() && object.Parent()->IsWorld())) {
      LayOut(object);
    }
  }

  // Everything below that has no order of its own.
  void Below(Object& object, const Matrix& matrix, float alpha) {
    const Layout* layout = object.FindLayout();
    const bool clip = layout && layout->box.clip;
    if (clip) visitor_.Clip(CoveredBy(matrix, layout->rect.Size()));
    for (const auto& child : object.Children()) {
      // Ordered ones are left to Group, which draws them outside this clip.
      if (!Seen(*child) || child->HasOrder()) continue;
      Prepare(*child);
      const Matrix inner = Inner(*child, matrix);
      const float inner_alpha = alpha * child->alpha;
      visitor_.See(*child, inner, inner_alpha);
      Below(*child, inner, inner_alpha);
    }
    if (clip) visitor_.Unclip();
  }

  Visitor& visitor_;
  Matrix screen_, world_;
  uint32_t groups_;
};

struct Drawer {
  Painter& painter;
  void See(Object& object, const Matrix& matrix, float alpha) {
    object.EachOn<Graphic>([&](Graphic& graphic) {
      if (graphic.IsShown()) graphic.Draw(painter, matrix, alpha);
    });
  }
  void Clip(const Rect& area) { painter.PushClip(area); }
  void Unclip() { painter.PopClip(); }
};

struct Toucher {
  Vec2 point;
  // The last hit wins, since the walk goes from back to front.
  Graphic* touched = nullptr;
  // One entry for each open clip, and a first one so that back() is valid without any. Each
  // includes the outer ones, so Unclip only has to drop the last.
  std::vector<bool> inside{true};
  void See(Object& object, const Matrix& matrix, float) {
    if (!inside.back()) return;
    object.EachOn<Graphic>([&](Graphic& graphic) {
      if (!graphic.touchable || !graphic.IsShown()) return;
      const Vec2 size = graphic.Size();
      // The point is taken into the graphic's own coordinates, so turned and scaled ones are
      // tested by their true shape.
      if (Rect{0, 0, size.x, size.y}.Contains(matrix.Back(point))) touched = &graphic;
    });
  }
  void Clip(const Rect& area) { inside.push_back(inside.back() && area.Contains(point)); }
  void Unclip() { inside.pop_back(); }
};

}  // namespace

void DrawWorld(Painter& painter, Object& kept, Object& scene, const Camera& camera) {
  const Matrix screen = Letterbox(painter.TargetSize());
  Drawer drawer{painter};
  // Keeps the world off the bars beside the letterboxed screen.
  painter.PushClip(CoveredBy(screen, kScreen));
  Walk(drawer, screen, camera).Roots({&scene, &kept});
  painter.PopClip();
}

Graphic* FindTouched(Vec2 point, Object& kept, Object& scene, const Camera& camera) {
  Toucher toucher{point};
  // No letterbox here: the point is expected in the coordinates of kScreen, not of the target.
  Walk(toucher, Matrix{}, camera).Roots({&scene, &kept});
  return toucher.touched;
}

Vec2 ScreenPlace(Object& object, const Camera& camera) {
  Vec2 middle;
  bool on_canvas = false;
  for (const Object* above = &object; above; above = above->Parent()) {
    // One canvas anywhere above is enough for the camera to be left out.
    if (above->GetSpace() == Space::Canvas) on_canvas = true;
  }
  if (!object.IsWorld()) middle = object.GetRect().Size() * 0.5f;
  const Vec2 place = object.WorldMatrix() * middle;
  return on_canvas ? place : camera.ToScreen() * place;
}

}  // namespace engine
