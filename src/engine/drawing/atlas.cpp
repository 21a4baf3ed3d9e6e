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
  int page, y, height;
  std::vector<std::pair<const Key, Spot>*> spots;  // from left to right

  // Of the spots from `first` on and before `last`, with what is free beside them.
  int Left(size_t first) const {
    return first == 0 ? 0 : spots[first - 1]->second.x + spots[first - 1]->second.width + 1;
  }
  int Right(size_t last) const { return last == spots.size() ? kPageSize : spots[last]->second.x - 1; }
};

// A place on a shelf, for which its spots from `first` on and before `last` have to go.
struct Atlas::Room {
  size_t shelf = 0, first = 0, last = 0;
  Loss loss = {std::numeric_limits<int>::max(), 0};  // there is none
};

Atlas::Atlas(Canvas& canvas, int max_pages, std::function<void()> before_drop)
    : canvas_(canvas), max_pages_(max_pages), before_drop_(std::move(before_drop)) {}

Atlas::~Atlas() = default;

const Atlas::Spot* Atlas::Find(Key key) {
  const auto found = spots_.find(key);
  if (found == spots_.end()) return nullptr;
  found->second.last_used = frame_;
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
  if (const Spot* known = Find(key)) return *known;
  auto& [framed, spot] = entry;
  const Room room = MakeRoom(framed.width, framed.height);
  Shelf& shelf = shelves_[room.shelf];
  Drop(shelf, room.first, room.last);
  spot.page = shelf.page;
  spot.x = shelf.Left(room.first) + 1;
  spot.y = shelf.y + 1;
  spot.last_used = frame_;
  canvas_.Put(framed, spot.page, spot.x - 1, shelf.y);
  const auto added = spots_.emplace(key, std::move(spot)).first;
  shelf.spots.insert(shelf.spots.begin() + static_cast<ptrdiff_t>(room.first), &*added);
  return added->second;
}

Atlas::Room Atlas::MakeRoom(int width, int height) {
  if (const Room room = FindRoom(width, height, height * 5 / 4 + 4); room.loss == Loss()) return room;
  const int rounded = height <= 64 ? (height + 3) / 4 * 4 : (height + 15) / 16 * 16;
  if (const Room room = CutShelf(rounded); room.loss == Loss()) return room;
  const Room room = FindRoom(width, height, 2 * height);
  if (room.loss == Loss()) return room;  // wasteful, but nothing has to go
  if (pages_ < max_pages_) {
    canvas_.AddPage();
    shelves_.push_back({pages_++, 0, kPageSize});
    if (pages_ < max_pages_) canvas_.ExpectPage();
  } else if (room.loss.first == 0 || !FreeShelves(rounded, room.loss)) {
    return room;
  }
  return CutShelf(rounded);
}

// On the shelf in use where the least is lost; of several the lowest.
Atlas::Room Atlas::FindRoom(int width, int height, int most_height) const {
  Room best;
  int best_height = 0;
  for (size_t i = 0; i < shelves_.size(); ++i) {
    const Shelf& shelf = shelves_[i];
    if (shelf.spots.empty() || shelf.height < height || shelf.height > most_height) continue;
    for (size_t first = 0, last = 0; first <= shelf.spots.size(); ++first) {
      while (last < shelf.spots.size() && shelf.Right(last) - shelf.Left(first) < width) ++last;
      if (shelf.Right(last) - shelf.Left(first) < width) break;
      const Loss loss = LossOf(shelf, first, last);
      if (std::pair(loss, shelf.height) >= std::pair(best.loss, best_height)) continue;
      best = {i, first, last, loss};
      best_height = shelf.height;
    }
  }
  return best;
}

// Cuts one from free space.
Atlas::Room Atlas::CutShelf(int height) {
  for (size_t i = 0; i < shelves_.size(); ++i) {
    Shelf& free = shelves_[i];
    if (!free.spots.empty() || free.height < height) continue;
    const Shelf rest{free.page, free.y + height, free.height - height};
    free.height = height;
    if (rest.height > 0) shelves_.insert(shelves_.begin() + static_cast<ptrdiff_t>(i) + 1, rest);
    return {i, 0, 0, {}};
  }
  return {};
}

// Makes free space of neighbouring shelves, if less than `most` is lost with them.
bool Atlas::FreeShelves(int height, Loss most) {
  size_t first = 0, last = 0;
  for (size_t i = 0; i < shelves_.size(); ++i) {
    int sum = 0;
    Loss loss;
    size_t end = i;
    for (; end < shelves_.size() && shelves_[end].page == shelves_[i].page && sum < height; ++end) {
      sum += shelves_[end].height;
      const auto [cost, last_used] = LossOf(shelves_[end], 0, shelves_[end].spots.size());
      loss = {loss.first + cost, std::max(loss.second, last_used)};
    }
    if (sum < height || loss >= most) continue;
    most = loss;
    first = i;
    last = end;
  }
  if (first == last) return false;
  for (size_t i = first; i < last; ++i) {
    Drop(shelves_[i], 0, shelves_[i].spots.size());
    if (i > first) shelves_[first].height += shelves_[i].height;
  }
  shelves_.erase(shelves_.begin() + static_cast<ptrdiff_t>(first) + 1, shelves_.begin() + static_cast<ptrdiff_t>(last));
  return true;
}

Atlas::Loss Atlas::LossOf(const Shelf& shelf, size_t first, size_t last) const {
  constexpr int kEach = 1000;  // as many pixels as are made while a letter is begun
  Loss loss;
  for (const auto* entry : std::span(shelf.spots).subspan(first, last - first)) {
    const Spot& spot = entry->second;
    if (IsOnShow(spot)) loss.first += kEach + spot.width * spot.height;
    loss.second = std::max(loss.second, spot.last_used);
  }
  return loss;
}

void Atlas::Drop(Shelf& shelf, size_t first, size_t last) {
  if (LossOf(shelf, first, last).second == frame_) before_drop_();
  const auto begin = shelf.spots.begin() + static_cast<ptrdiff_t>(first),
             end = shelf.spots.begin() + static_cast<ptrdiff_t>(last);
  for (auto at = begin; at != end; ++at) {
    const Key key = (*at)->first;
    if (IsOnShow((*at)->second)) {
      missed_.insert(key);
      missed_until_ = frame_ + 2;
    }
    spots_.erase(key);
  }
  shelf.spots.erase(begin, end);
}

}  // namespace engine
