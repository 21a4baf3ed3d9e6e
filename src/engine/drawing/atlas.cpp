#include "engine/drawing/atlas.h"

namespace engine {
namespace {

// A pixel is mixed with its neighbours when it is read, so ink reaches a little further, and what is solid less far.

// The cells of a grid that have ink, joined along its rows. `framed` has a pixel more all around.
std::vector<Rect> InkOf(const Bitmap& framed) {
  constexpr int kCell = 24, kLeastCells = 5;
  const auto cell = [](int x, int y, int right, int bottom) {
    return Rect{static_cast<float>(x - 1), static_cast<float>(y - 1), static_cast<float>(right - x),
                static_cast<float>(bottom - y)};
  };
  if (std::max(framed.width, framed.height) < kLeastCells * kCell) return {cell(0, 0, framed.width, framed.height)};
  const auto has_ink = [&](int left, int top) {
    for (int y = std::max(top - 1, 0); y <= std::min(top + kCell, framed.height - 1); ++y) {
      for (int x = std::max(left - 1, 0); x <= std::min(left + kCell, framed.width - 1); ++x) {
        if (framed.At(x, y)[3] > 0) return true;
      }
    }
    return false;
  };
  std::vector<Rect> ink;
  for (int y = 0; y < framed.height; y += kCell) {
    for (int x = 0; x < framed.width; x += kCell) {
      const int left = x;
      while (x < framed.width && has_ink(x, y)) x += kCell;
      if (x == left) continue;
      const Rect run = cell(left, y, std::min(x, framed.width), std::min(y + kCell, framed.height));
      Rect* last = ink.empty() ? nullptr : &ink.back();
      if (last && last->x == run.x && last->width == run.width && last->y + last->height == run.y) {
        last->height += run.height;
      } else {
        ink.push_back(run);
      }
    }
  }
  return ink;
}

// The longest run of rows without a hole.
Rect SolidOf(const Bitmap& image, Atlas::Wrap wrap) {
  int end = 0, rows = 0;
  for (int y = 0, run = 0; y < image.height; ++y) {
    const auto row = std::span(image.pixels).subspan(y * image.width, image.width);
    run = std::ranges::all_of(row, [](const Bitmap::Pixel& pixel) { return pixel[3] == 255; }) ? run + 1 : 0;
    if (run > rows) rows = run, end = y + 1;
  }
  const float side = wrap.x ? 0 : 1;
  return {side, static_cast<float>(end - rows + 1), static_cast<float>(image.width) - 2 * side,
          static_cast<float>(rows - 2)};
}

}  // namespace

struct Atlas::Shelf {
  Page* page;
  int y, height;
  int used = 0;  // from the left
  uint64_t last_used = 0;
  std::vector<Key> keys;
};

// Its shelves cover a page from top to bottom; free space is a shelf without keys.
struct Atlas::Page {
  int number;
  std::vector<std::unique_ptr<Shelf>> shelves;
};

Atlas::Atlas(Canvas& canvas, int max_pages, std::function<void()> before_drop)
    : canvas_(canvas), max_pages_(max_pages), before_drop_(std::move(before_drop)) {}

Atlas::~Atlas() = default;

const Atlas::Spot* Atlas::Find(Key key) {
  const auto found = spots_.find(key);
  if (found == spots_.end()) return nullptr;
  found->second.shelf->last_used = frame_;
  return &found->second;
}

Atlas::Entry::Entry(const Stamp& stamp, Wrap wrap) : framed(stamp.image.width + 2, stamp.image.height + 2) {
  const Bitmap& image = stamp.image;
  for (int y = wrap.y ? -1 : 0; y < image.height + (wrap.y ? 1 : 0); ++y) {
    const auto row = std::span(image.pixels).subspan((y + image.height) % image.height * image.width, image.width);
    std::ranges::copy(row, &framed.At(1, y + 1));
    if (wrap.x) framed.At(0, y + 1) = row.back(), framed.At(image.width + 1, y + 1) = row.front();
  }
  spot = {.width = image.width,
          .height = image.height,
          .left = stamp.left,
          .top = stamp.top,
          .size = stamp.size,
          .ink = InkOf(framed),
          .solid = SolidOf(image, wrap)};
}

const Atlas::Spot& Atlas::Add(Key key, Entry entry) {
  auto& [framed, spot] = entry;
  Shelf& shelf = FindRoom(framed.width, framed.height);
  canvas_.Put(framed, shelf.page->number, shelf.used, shelf.y);
  spot.page = shelf.page->number;
  spot.x = shelf.used + 1;
  spot.y = shelf.y + 1;
  spot.shelf = &shelf;
  shelf.used += framed.width;
  shelf.last_used = frame_;
  shelf.keys.push_back(key);
  return spots_[key] = std::move(spot);
}

// The lowest one in use that has room.
Atlas::Shelf* Atlas::FindShelf(int width, int height, int most_height) {
  Shelf* best = nullptr;
  for (const auto& page : pages_) {
    for (const auto& shelf : page->shelves) {
      if (shelf->keys.empty() || shelf->height < height || shelf->height > most_height) continue;
      if (shelf->used + width <= kPageSize && (!best || shelf->height < best->height)) best = shelf.get();
    }
  }
  return best;
}

Atlas::Shelf& Atlas::FindRoom(int width, int height) {
  if (Shelf* shelf = FindShelf(width, height, height * 5 / 4 + 4)) return *shelf;
  const int rounded = height <= 64 ? (height + 3) / 4 * 4 : (height + 15) / 16 * 16;
  if (Shelf* shelf = AddShelf(rounded)) return *shelf;
  if (Shelf* shelf = FindShelf(width, height, 2 * height)) return *shelf;  // wasteful, but nothing has to go
  if (pages_.size() < max_pages_) {
    canvas_.AddPage();
    Page& page = *pages_.emplace_back(std::make_unique<Page>(static_cast<int>(pages_.size())));
    page.shelves.push_back(std::make_unique<Shelf>(&page, 0, kPageSize));
    if (pages_.size() < max_pages_) canvas_.ExpectPage();
  } else {
    DropOldest(rounded);
  }
  return *AddShelf(rounded);
}

// Cuts a shelf from free space.
Atlas::Shelf* Atlas::AddShelf(int height) {
  for (const auto& page : pages_) {
    for (size_t i = 0; i < page->shelves.size(); ++i) {
      Shelf& free = *page->shelves[i];
      if (!free.keys.empty() || free.height < height) continue;
      if (free.height > height) {
        page->shelves.insert(page->shelves.begin() + static_cast<ptrdiff_t>(i) + 1,
                             std::make_unique<Shelf>(page.get(), free.y + height, free.height - height));
        free.height = height;
      }
      return &free;
    }
  }
  return nullptr;
}

// Frees neighbouring shelves that together are at least `height` high: those whose last use is the longest ago.
void Atlas::DropOldest(int height) {
  Page* oldest_page = nullptr;
  size_t first = 0, last = 0;
  uint64_t oldest = std::numeric_limits<uint64_t>::max();
  for (const auto& page : pages_) {
    const auto& shelves = page->shelves;
    for (size_t i = 0; i < shelves.size(); ++i) {
      int sum = 0;
      uint64_t used = 0;
      size_t end = i;
      for (; end < shelves.size() && sum < height; ++end) {
        sum += shelves[end]->height;
        used = std::max(used, shelves[end]->last_used);
      }
      if (sum >= height && used < oldest) {
        oldest = used;
        oldest_page = page.get();
        first = i;
        last = end;
      }
    }
  }
  if (oldest + 1 >= frame_) crowded_until_ = frame_ + 2;
  if (oldest == frame_) before_drop_();
  auto& shelves = oldest_page->shelves;
  Shelf& kept = *shelves[first];
  for (size_t i = first; i < last; ++i) {
    for (const Key key : shelves[i]->keys) spots_.erase(key);
    if (i > first) kept.height += shelves[i]->height;
  }
  kept.keys.clear();
  kept.used = 0;
  kept.last_used = 0;
  shelves.erase(shelves.begin() + static_cast<ptrdiff_t>(first) + 1, shelves.begin() + static_cast<ptrdiff_t>(last));
}

}  // namespace engine
