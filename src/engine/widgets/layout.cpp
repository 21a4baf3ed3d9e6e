#include "engine/widgets/layout.h"

#include "engine/drawing/graphics.h"

namespace engine {
namespace {

bool TakesPart(const Object& child) { return child.IsOn() && !child.IsWorld(); }

// Calls `each` for the children that stand in the flow.
template <typename F>
void EachInFlow(const Object& object, F&& each) {
  for (const auto& child : object.Children()) {
    if (TakesPart(*child) && !child->GetLayout().box.apart) each(*child);
  }
}

// The size that an object takes when it may be `room` wide; without a limit where that is 0.
Vec2 Measure(Object& object, float room) {
  Layout& layout = object.GetLayout();
  for (const Layout::Measured& known : layout.measured) {
    if (known.room == room) return known.size;
  }
  const float asked = room;
  const Box& box = layout.box;
  const float sides = box.padding.left + box.padding.right, ends = box.padding.top + box.padding.bottom;
  if (box.width >= 0) room = box.width;
  const float inner = room > 0 ? std::max(room - sides, 1.f) : 0;
  Vec2 size;
  if (box.width < 0 || box.height < 0) {
    object.EachOn<Graphic>([&](Graphic& graphic) {
      const Vec2 natural = graphic.NaturalSize(inner);
      size = {std::max(size.x, natural.x), std::max(size.y, natural.y)};
    });
    int count = 0;
    Vec2 sum, largest;
    float growing = 0;
    EachInFlow(object, [&](Object& child) {
      ++count;
      growing += child.GetLayout().box.grow;
    });
    const float gaps = box.gap * static_cast<float>(std::max(count - 1, 0));
    const auto add = [&](Object& child, float width) {
      const Vec2 taken = Measure(child, width);
      sum += taken;
      largest = {std::max(largest.x, taken.x), std::max(largest.y, taken.y)};
    };
    switch (box.flow) {
      case Flow::Row: {
        EachInFlow(object, [&](Object& child) {
          if (child.GetLayout().box.grow == 0 || inner == 0) add(child, 0);
        });
        const float left = std::max(inner - sum.x - gaps, 0.f);
        EachInFlow(object, [&](Object& child) {
          const float grow = child.GetLayout().box.grow;
          if (grow > 0 && inner > 0) add(child, std::max(left * grow / growing, 1.f));
        });
        size = {std::max(size.x, sum.x + gaps), std::max(size.y, largest.y)};
        break;
      }
      case Flow::Column:
        EachInFlow(object, [&](Object& child) { add(child, inner); });
        size = {std::max(size.x, largest.x), std::max(size.y, sum.y + gaps)};
        break;
      case Flow::Grid: {
        const int columns = std::max(box.columns, 1);
        const float cell =
            inner > 0 ? (inner - box.gap * static_cast<float>(columns - 1)) / static_cast<float>(columns) : 0;
        EachInFlow(object, [&](Object& child) { add(child, cell); });
        const auto columns_used = static_cast<float>(std::min(count, columns));
        const auto rows = static_cast<float>((count + columns - 1) / columns);
        size = {std::max(size.x, largest.x * columns_used + box.gap * std::max(columns_used - 1, 0.f)),
                std::max(size.y, largest.y * rows + box.gap * std::max(rows - 1, 0.f))};
        break;
      }
      case Flow::Free:
        EachInFlow(object, [&](Object& child) {
          if (!child.GetLayout().box.fill) add(child, inner);
        });
        size = {std::max(size.x, largest.x), std::max(size.y, largest.y)};
        break;
    }
    size += {sides, ends};
  }
  if (box.width >= 0) size.x = box.width;
  if (box.height >= 0) size.y = box.height;
  layout.measured[1] = layout.measured[0];
  layout.measured[0] = {asked, size};
  return size;
}

void Place(Object& object, Rect rect);

void PlaceFree(Object& child, const Rect& inner) {
  const Box& box = child.GetLayout().box;
  if (box.fill) return Place(child, inner);
  Vec2 size = Measure(child, inner.width);
  if (box.share >= 0) size.x = std::max(inner.width * box.share, std::min(inner.width, size.y));
  Place(child, {inner.x + (inner.width - size.x) * box.anchor.x + box.offset.x,
                inner.y + (inner.height - size.y) * box.anchor.y + box.offset.y, size.x, size.y});
}

void PlaceLine(Object& object, const Box& box, const Rect& inner) {
  const bool row = box.flow == Flow::Row;
  float taken = 0, growing = 0, widest_size = 0;
  const Object* widest = nullptr;
  int count = 0;
  EachInFlow(object, [&](Object& child) {
    const float grow = child.GetLayout().box.grow;
    ++count;
    growing += grow;
    if (grow != 0) return;
    const float size = row ? Measure(child, 0).x : Measure(child, inner.width).y;
    taken += size;
    if (size > widest_size) {
      widest_size = size;
      widest = &child;
    }
  });
  taken += box.gap * static_cast<float>(std::max(count - 1, 0));
  const float length = row ? inner.width : inner.height;
  const float left = std::max(length - taken, 0.f);
  // A row that is too narrow takes the room from its widest member; a text there is drawn smaller.
  const float missing = row ? std::clamp(taken - length, 0.f, widest_size) : 0;
  taken -= missing;
  float at = row ? inner.x : inner.y;
  if (growing == 0)
    at += box.along == Align::Center ? (length - taken) / 2 : box.along == Align::End ? length - taken : 0;
  EachInFlow(object, [&](Object& child) {
    const float grow = child.GetLayout().box.grow;
    const float share = grow > 0 ? left * grow / growing : 0;
    Vec2 size = Measure(child, row ? share : inner.width);
    if (grow > 0) (row ? size.x : size.y) = share;
    if (&child == widest) size.x -= missing;
    Across across = box.across;
    if (across == Across::Auto) across = row ? Across::Center : Across::Stretch;
    const float depth = row ? inner.height : inner.width;
    float& own = row ? size.y : size.x;
    const Box& child_box = child.GetLayout().box;
    if (across == Across::Stretch && (row ? child_box.height : child_box.width) < 0) own = depth;
    const float aside = across == Across::Start ? 0 : across == Across::End ? depth - own : (depth - own) / 2;
    Place(child, row ? Rect{at, inner.y + aside, size.x, size.y} : Rect{inner.x + aside, at, size.x, size.y});
    at += (row ? size.x : size.y) + box.gap;
  });
}

void PlaceGrid(Object& object, const Box& box, const Rect& inner) {
  const int columns = std::max(box.columns, 1);
  const float width = (inner.width - box.gap * static_cast<float>(columns - 1)) / static_cast<float>(columns);
  float height = 0;
  EachInFlow(object, [&](Object& child) { height = std::max(height, Measure(child, width).y); });
  int index = 0;
  EachInFlow(object, [&](Object& child) {
    const auto column = static_cast<float>(index % columns), row = static_cast<float>(index / columns);
    Place(child, {inner.x + column * (width + box.gap), inner.y + row * (height + box.gap), width, height});
    ++index;
  });
}

void Place(Object& object, Rect rect) {
  Layout& layout = object.GetLayout();
  if (!layout.changed && layout.rect == rect) return;
  const bool resized = layout.rect.width != rect.width || layout.rect.height != rect.height;
  layout.rect = rect;
  if (!layout.changed && !resized) return;
  layout.changed = false;
  const Box& box = layout.box;
  const Insets& padding = box.padding;
  const Rect inner{padding.left, padding.top, rect.width - padding.left - padding.right,
                   rect.height - padding.top - padding.bottom};
  if (box.flow == Flow::Row || box.flow == Flow::Column) PlaceLine(object, box, inner);
  if (box.flow == Flow::Grid) PlaceGrid(object, box, inner);
  for (const auto& child : object.Children()) {
    if (TakesPart(*child) && (box.flow == Flow::Free || child->GetLayout().box.apart)) {
      PlaceFree(*child, box.flow == Flow::Free ? inner : Rect{0, 0, rect.width, rect.height});
    }
  }
}

}  // namespace

void LayOut(Object& top) {
  Layout& layout = top.GetLayout();
  if (!layout.changed) return;
  if (top.GetSpace() == Space::Canvas) {
    Place(top, {0, 0, kScreen.x, kScreen.y});
  } else {
    const Vec2 size = Measure(top, 0);
    Place(top, {0, 0, size.x, size.y});
  }
}

}  // namespace engine
