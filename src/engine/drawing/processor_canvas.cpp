// Drawing without a graphics chip. A driver that plays one must be ready for any shader and takes 9 ns for a pixel of a
// picture; knowing that there are only tinted quads makes it several times as fast.
#include <sys/mman.h>

#include <condition_variable>
#include <future>

#include "engine/drawing/canvas.h"

namespace engine {
namespace {

// Threads that share a number of tasks with their caller.
class Crew {
 public:
  Crew() {
    constexpr unsigned kMostThreads = 8;
    for (unsigned i = 1; i < std::min(std::thread::hardware_concurrency(), kMostThreads); ++i) {
      threads_.emplace_back([this](std::stop_token stop) {
        std::unique_lock lock(mutex_);
        while (begun_.wait(lock, stop, [this] { return untaken_ > 0; })) Work(lock);
      });
    }
  }

  // Waking a thread costs more than a small task, so only `helpers` of them are called.
  void Share(int count, int helpers, std::function<void(int)> task) {
    std::unique_lock lock(mutex_);
    task_ = std::move(task);
    untaken_ = unfinished_ = count;
    for (int i = 0; i < std::min(helpers, count - 1); ++i) begun_.notify_one();
    Work(lock);
    finished_.wait(lock, [this] { return unfinished_ == 0; });
  }

 private:
  void Work(std::unique_lock<std::mutex>& lock) {
    while (untaken_ > 0) {
      const int number = --untaken_;
      lock.unlock();
      task_(number);
      lock.lock();
      if (--unfinished_ == 0) finished_.notify_one();
    }
  }

  std::mutex mutex_;
  std::condition_variable_any begun_, finished_;
  std::function<void(int)> task_;
  int untaken_ = 0, unfinished_ = 0;
  std::vector<std::jthread> threads_;  // last, so that they end first
};

// Eight pixels are worked on at once. What does so is inlined, to be compiled for each kind of processor below.
constexpr int kLanes = 8;
using Lanes = uint32_t __attribute__((vector_size(4 * kLanes)));
using Signed = int32_t __attribute__((vector_size(4 * kLanes)));
using Halves = uint16_t __attribute__((vector_size(4 * kLanes)));
using Bytes = uint8_t __attribute__((vector_size(4 * kLanes)));
using Pairs = uint64_t __attribute__((vector_size(4 * kLanes)));
constexpr Lanes kLane{0, 1, 2, 3, 4, 5, 6, 7};

// A page's rows are a little longer than it is wide, else those above each other would fight for one place in the
// cache.
constexpr int kPageRow = Canvas::kPageSize + 16, kPagePixels = kPageRow * Canvas::kPageSize;
constexpr int kRowsAhead = 3;         // which are fetched from memory before they are needed
constexpr float kFixedOne = 1 << 16;  // places on a page are counted in these parts of a pixel

uint32_t Packed(SDL_Color color) { return uint32_t{color.a} << 24 | color.r << 16 | color.g << 8 | color.b; }

// Pixels with sixteen bits a channel, which is room for a product.
struct Colors {
  Halves blue_red, green_alpha;
};

[[gnu::always_inline]] inline Colors Spread(Lanes pixels) { return {Halves(pixels) & 255, Halves(pixels) >> 8}; }
[[gnu::always_inline]] inline Lanes Joined(Colors colors) { return Lanes(colors.blue_red | colors.green_alpha << 8); }
[[gnu::always_inline]] inline Halves Twice(Lanes values) { return Halves(values | values << 16); }

// `share` counts to 256.
[[gnu::always_inline]] inline Colors Mixed(Colors a, Colors b, Halves share) {
  return {((a.blue_red << 8) + (b.blue_red - a.blue_red) * share + 128) >> 8,
          ((a.green_alpha << 8) + (b.green_alpha - a.green_alpha) * share + 128) >> 8};
}

// 255 counts as 1.
[[gnu::always_inline]] inline Colors Times(Colors a, Colors b) {
  const Halves first = a.blue_red * b.blue_red + 128, second = a.green_alpha * b.green_alpha + 128;
  return {(first + (first >> 8)) >> 8, (second + (second >> 8)) >> 8};
}

[[gnu::always_inline]] inline Lanes Over(Lanes pixels, Lanes behind) {
  const Halves clear = Twice(~pixels >> 24);
  return Lanes(__builtin_elementwise_add_sat(Bytes(pixels), Bytes(Joined(Times(Spread(behind), {clear, clear})))));
}

// The pixels at these places mixed with their right neighbours, which are read along with them.
[[gnu::always_inline]] inline Colors Between(const uint32_t* page, Lanes at, Halves share) {
  uint64_t pair[kLanes];
  for (int i = 0; i < kLanes; ++i) std::memcpy(&pair[i], page + at[i], sizeof pair[i]);
  const Lanes a = Lanes(Pairs{pair[0], pair[1], pair[4], pair[5]}),
              b = Lanes(Pairs{pair[2], pair[3], pair[6], pair[7]});
  return Mixed(Spread(__builtin_shufflevector(a, b, 0, 2, 8, 10, 4, 6, 12, 14)),
               Spread(__builtin_shufflevector(a, b, 1, 3, 9, 11, 5, 7, 13, 15)), share);
}

// Whatever the place, it is read within the page, which has spare rows for that.
[[gnu::always_inline]] inline Colors Sample(const uint32_t* page, Lanes x, Lanes y) {
  const Lanes at = __builtin_elementwise_min((y >> 16) * kPageRow + Lanes(Signed(x) >> 16), Lanes{} + kPagePixels);
  __builtin_prefetch(page + at[0] + kRowsAhead * kPageRow);
  const Halves across = Twice(x >> 8 & 255);
  return Mixed(Between(page, at, across), Between(page + kPageRow, at, across), Twice(y >> 8 & 255));
}

// A number that changes evenly over the window, by pixel.
struct Slope {
  double start, across, down;
  double At(int x, int y) const { return start + across * x + down * y; }
  Slope Scaled(double by, double plus) const { return {start * by + plus, across * by, down * by}; }

  // Narrows a row's pixels to those where it lies between 0 and 1.
  void Narrow(int y, int& left, int& right) const {
    const double first = At(0, y);
    if (across == 0) {
      if (first < 0 || first >= 1) right = left;
      return;
    }
    const auto [from, to] = std::minmax({-first / across, (1 - first) / across});
    left = static_cast<int>(std::ceil(std::clamp<double>(from, left, right)));
    right = static_cast<int>(std::ceil(std::clamp<double>(to, left, right)));
  }
};

// It may wrap around beside a quad, where no pixel is kept.
uint32_t Fixed(double value) { return static_cast<uint32_t>(static_cast<int64_t>(std::clamp(value, -1e15, 1e15))); }

[[gnu::always_inline]] inline Lanes Along(const Slope& slope, int x, int y) {
  return Fixed(slope.At(x, y)) + kLane * Fixed(slope.across);
}

// A quad as the pixels see it. A pixel belongs to what lies over its middle.
struct Shape {
  const Quad* quad;
  const uint32_t* page;
  int left, top, right, bottom;
  Slope across, down;  // from 0 to 1 within the quad

  // The places on the page, and between the top's and the bottom's colour.
  Slope PageX() const { return across.Scaled(quad->from.width * kFixedOne, (quad->from.x - 0.5) * kFixedOne + 128); }
  Slope PageY() const { return down.Scaled(quad->from.height * kFixedOne, (quad->from.y - 0.5) * kFixedOne + 128); }
  Slope Shade() const { return down.Scaled(kFixedOne, 128); }
};

Shape ShapeOf(const Quad& quad, const uint32_t* page, const SDL_Surface& target) {
  const auto pixel = [](float edge, int most) { return std::clamp(static_cast<int>(std::ceil(edge - 0.5f)), 0, most); };
  const Matrix& m = quad.matrix;
  const double det = m.Determinant(), x = 0.5 - m.tx, y = 0.5 - m.ty;
  const Slope own_x{(m.d * x - m.c * y) / det, m.d / det, -m.c / det};
  const Slope own_y{(m.a * y - m.b * x) / det, -m.b / det, m.a / det};
  const double width = quad.area.width, height = quad.area.height;
  return {.quad = &quad,
          .page = page,
          .left = pixel(quad.part.x, target.w),
          .top = pixel(quad.part.y, target.h),
          .right = pixel(quad.part.x + quad.part.width, target.w),
          .bottom = pixel(quad.part.y + quad.part.height, target.h),
          .across = own_x.Scaled(1 / width, -quad.area.x / width),
          .down = own_y.Scaled(1 / height, -quad.area.y / height)};
}

// A picture's colours are multiplied by these, which may change from its top to its bottom.
struct Tint {
  Colors top, bottom;
  bool shaded;

  explicit Tint(const Quad& quad)
      : top(Spread(Lanes{} + Packed(quad.top))),
        bottom(Spread(Lanes{} + Packed(quad.bottom))),
        shaded(Packed(quad.top) != Packed(quad.bottom)) {}
  Colors At(Lanes down) const { return shaded ? Mixed(top, bottom, Twice(down >> 8)) : top; }
};

// The pixels of a row from `x` on, of which `count` are put onto what lies behind them.
[[gnu::always_inline]] inline void Put(Colors colors, int count, const SDL_Surface& target, int x, int y) {
  const Lanes pixels = Joined(colors) & Lanes(Signed(kLane) < count);
  uint32_t* const place = static_cast<uint32_t*>(target.pixels) + static_cast<ptrdiff_t>(y) * (target.pitch / 4) + x;
  const auto blend = [&](size_t room) __attribute__((always_inline)) {
    Lanes behind{};
    std::memcpy(&behind, place, room * sizeof *place);
    behind = Over(pixels, behind);
    std::memcpy(place, &behind, room * sizeof *place);
  };
  x + kLanes <= target.w ? blend(kLanes) : blend(target.w - x);  // the next row may be another thread's
}

// Each row of a straight quad without a picture has one colour.
[[gnu::always_inline]] inline void FillPlain(const Shape& shape, const SDL_Surface& target, const SDL_Rect& part) {
  const int right = part.x + part.w;
  for (int y = part.y; y < part.y + part.h; ++y) {
    const uint32_t color = Packed(shape.quad->ColorAt(static_cast<float>(shape.down.At(part.x, y))));
    if (color >> 24 == 255) {
      uint32_t* const row = static_cast<uint32_t*>(target.pixels) + static_cast<ptrdiff_t>(y) * (target.pitch / 4);
      std::fill(row + part.x, row + right, color);
    } else {
      for (int x = part.x; x < right; x += kLanes) Put(Spread(Lanes{} + color), right - x, target, x, y);
    }
  }
}

// A straight picture is read at the same columns in each row, and of the two rows of the page between which one lies,
// the lower one is mostly the next one's upper.
[[gnu::always_inline]] inline void FillStraight(const Shape& shape, const SDL_Surface& target, const SDL_Rect& part) {
  const Tint tint(*shape.quad);
  const Slope page_x = shape.PageX(), page_y = shape.PageY(), shade = shape.Shade();
  const uint32_t step = Fixed(page_x.across * kLanes), down = Fixed(page_y.down), darker = Fixed(shade.down);
  Lanes at_x = Along(page_x, part.x, part.y);
  for (int x = part.x; x < part.x + part.w; x += kLanes, at_x += step) {
    const Lanes columns = __builtin_elementwise_min(Lanes(Signed(at_x) >> 16), Lanes{} + Canvas::kPageSize);
    const Halves across = Twice(at_x >> 8 & 255);
    uint32_t at_y = Fixed(page_y.At(x, part.y)), at_shade = Fixed(shade.At(x, part.y));
    int read = -1;
    Colors lower;
    for (int y = part.y; y < part.y + part.h; ++y, at_y += down, at_shade += darker) {
      const int row = std::clamp(static_cast<int>(at_y) >> 16, 0, Canvas::kPageSize - 1);
      const Colors upper = row == read ? lower : Between(shape.page + row * kPageRow, columns, across);
      read = row + 1;
      lower = Between(shape.page + read * kPageRow, columns, across);
      const Colors sample = Mixed(upper, lower, Twice(Lanes{} + (at_y >> 8 & 255)));
      Put(Times(sample, tint.At(Lanes{} + at_shade)), part.x + part.w - x, target, x, y);
    }
  }
}

[[gnu::always_inline]] inline void FillTurned(const Shape& shape, const SDL_Surface& target, const SDL_Rect& part) {
  const Tint tint(*shape.quad);
  const Slope page_x = shape.PageX(), page_y = shape.PageY(), shade = shape.Shade();
  const uint32_t step_x = Fixed(page_x.across * kLanes), step_y = Fixed(page_y.across * kLanes);
  const uint32_t step_shade = Fixed(shade.across * kLanes);
  for (int y = part.y; y < part.y + part.h; ++y) {
    int left = part.x, right = part.x + part.w;
    shape.across.Narrow(y, left, right), shape.down.Narrow(y, left, right);
    if (left >= right) continue;
    Lanes at_x = Along(page_x, left, y), at_y = Along(page_y, left, y), at_shade = Along(shade, left, y);
    for (int x = left; x < right; x += kLanes, at_x += step_x, at_y += step_y, at_shade += step_shade) {
      const Colors colors = tint.At(at_shade);
      Put(shape.page ? Times(Sample(shape.page, at_x, at_y), colors) : colors, right - x, target, x, y);
    }
  }
}

[[gnu::always_inline]] inline void Fill(const Shape& shape, const SDL_Surface& target, const SDL_Rect& within) {
  const SDL_Rect all{shape.left, shape.top, shape.right - shape.left, shape.bottom - shape.top};
  SDL_Rect part;
  if (!SDL_IntersectRect(&all, &within, &part)) return;
  if (!IsStraight(shape.quad->matrix)) return FillTurned(shape, target, part);
  shape.page ? FillStraight(shape, target, part) : FillPlain(shape, target, part);
}

[[gnu::always_inline]] inline void FillAreaInline(std::span<const Shape* const> shapes, const SDL_Surface& target,
                                                  const SDL_Rect& within) {
  for (const Shape* shape : shapes) Fill(*shape, target, within);
}

#ifdef __x86_64__
[[gnu::target("avx2")]] void FillAreaWide(std::span<const Shape* const> shapes, const SDL_Surface& target,
                                          const SDL_Rect& within) {
  FillAreaInline(shapes, target, within);
}
#endif

void FillArea(std::span<const Shape* const> shapes, const SDL_Surface& target, const SDL_Rect& within) {
#ifdef __x86_64__
  if (SDL_HasAVX2()) return FillAreaWide(shapes, target, within);
#endif
  FillAreaInline(shapes, target, within);
}

uint64_t Mixed(uint64_t sum, uint64_t value) {
  sum = (sum ^ value) * 0x9E3779B97F4A7C15;
  return sum ^ sum >> 32;
}

// All that says what a quad's pixels are, but for its part, in one number.
uint64_t PrintOf(const Quad& quad) {
  const auto pair = [](auto a, auto b) {
    return uint64_t{std::bit_cast<uint32_t>(a)} << 32 | std::bit_cast<uint32_t>(b);
  };
  const Matrix& m = quad.matrix;
  uint64_t sum = 0;
  for (const uint64_t value :
       {uint64_t(quad.page), pair(quad.top, quad.bottom), pair(m.a, m.b), pair(m.c, m.d), pair(m.tx, m.ty),
        pair(quad.area.x, quad.area.y), pair(quad.area.width, quad.area.height), pair(quad.from.x, quad.from.y),
        pair(quad.from.width, quad.from.height)}) {
    sum = Mixed(sum, value);
  }
  return sum;
}

// The window in tiles, each with a number for all that was put onto it, in its order. Where that is the same as in the
// frame before, so are the pixels.
class Tiles {
 public:
  static constexpr int kWidth = 64, kHeight = 16;  // a band of so many rows stays in its core's cache

  void Resize(int width, int height) {
    width_ = width, height_ = height;
    columns_ = (width + kWidth - 1) / kWidth;
    before_.assign(columns_ * ((height + kHeight - 1) / kHeight), kUnknown);
  }

  void Begin() {
    now_.assign(before_.size(), 0);
    first_.assign(before_.size(), 0);
  }

  // Nothing is seen in this area of the first `above` shapes.
  void Hide(const Rect& area, size_t above) {
    const auto ends_at = [](float edge, int tile, int most) {
      return edge >= static_cast<float>(most) ? (most + tile - 1) / tile : static_cast<int>(edge) / tile;
    };
    const int right = ends_at(area.x + area.width, kWidth, width_),
              bottom = ends_at(area.y + area.height, kHeight, height_);
    for (int row = (static_cast<int>(area.y) + kHeight - 1) / kHeight; row < bottom; ++row) {
      for (int column = (static_cast<int>(area.x) + kWidth - 1) / kWidth; column < right; ++column) {
        now_[row * columns_ + column] = 0;
        first_[row * columns_ + column] = above;
      }
    }
  }
  size_t FirstSeen(const SDL_Rect& area) const { return first_[area.y / kHeight * columns_ + area.x / kWidth]; }

  // What is put there is new, even if it looks the same from here.
  void Renew(const Shape& shape) {
    Each(shape, [this](size_t tile, const SDL_Rect&) { before_[tile] = kUnknown; });
  }

  void Add(const Shape& shape) {
    const uint64_t print = PrintOf(*shape.quad);
    Each(shape, [&](size_t tile, const SDL_Rect& part) {
      now_[tile] = Mixed(now_[tile], print + (((part.x * kWidth + part.w) * kWidth + part.y) * kHeight + part.h));
    });
  }

  // Adds the areas that differ from the frame before, none higher than a band; with `all` every one, which also counts
  // as different the next time.
  void TakeChanges(bool all, std::vector<SDL_Rect>& areas) {
    for (size_t tile = 0; tile < now_.size(); ++tile) {
      if (!all && now_[tile] == before_[tile]) continue;
      before_[tile] = all ? kUnknown : now_[tile];
      const int x = static_cast<int>(tile) % columns_ * kWidth, y = static_cast<int>(tile) / columns_ * kHeight;
      SDL_Rect* last = areas.empty() ? nullptr : &areas.back();
      if (last && last->y == y && last->x + last->w == x && FirstSeen(*last) == first_[tile]) {
        last->w += kWidth;
      } else {
        areas.push_back({x, y, kWidth, kHeight});
      }
    }
  }

 private:
  static constexpr uint64_t kUnknown = ~uint64_t{0};

  // Calls `see` for each tile that the shape reaches, with its part there.
  void Each(const Shape& shape, auto see) const {
    for (int top = shape.top; top < shape.bottom; top = (top / kHeight + 1) * kHeight) {
      const int height = std::min(shape.bottom, (top / kHeight + 1) * kHeight) - top;
      for (int left = shape.left; left < shape.right; left = (left / kWidth + 1) * kWidth) {
        const int width = std::min(shape.right, (left / kWidth + 1) * kWidth) - left;
        see(top / kHeight * columns_ + left / kWidth, SDL_Rect{left % kWidth, top % kHeight, width, height});
      }
    }
  }

  int width_ = 0, height_ = 0, columns_ = 0;
  std::vector<uint64_t> before_, now_;
  std::vector<size_t> first_;  // that is seen there
};

constexpr size_t kPageBytes = (kPagePixels + kRowsAhead * kPageRow) * sizeof(uint32_t);
using Page = std::unique_ptr<uint32_t, void (*)(uint32_t*)>;

// The system hands out memory only when it is first written to, which can take longer than a frame. In large pieces
// that is faster, and so is reading down a picture, whose rows lie far apart.
Page NewPage() {
  void* memory = mmap(nullptr, kPageBytes, PROT_READ | PROT_WRITE, MAP_PRIVATE | MAP_ANONYMOUS, -1, 0);
  if (memory == MAP_FAILED) throw std::bad_alloc();
#ifdef MADV_HUGEPAGE
  madvise(memory, kPageBytes, MADV_HUGEPAGE);
#endif
  std::memset(memory, 0, kPageBytes);
  return {static_cast<uint32_t*>(memory), [](uint32_t* page) { munmap(page, kPageBytes); }};
}

// Fills only what differs from the frame before.
class ProcessorCanvas : public Canvas {
 public:
  explicit ProcessorCanvas(SDL_Window* window) : window_(window) {
    Target().userdata = nullptr;
    SDL_AddEventWatch(WatchWindow, this);
  }
  ~ProcessorCanvas() override { SDL_DelEventWatch(WatchWindow, this); }

  Vec2 Size() const override { return {static_cast<float>(Target().w), static_cast<float>(Target().h)}; }

  void ExpectPage() override { next_page_ = std::async(std::launch::async, NewPage); }
  void AddPage() override { pages_.push_back(next_page_.valid() ? next_page_.get() : NewPage()); }

  void Put(const Bitmap& image, int page, int x, int y) override {
    for (int row = 0; row < image.height; ++row) {
      std::ranges::transform(std::span(&image.At(0, row), image.width), pages_[page].get() + (y + row) * kPageRow + x,
                             [](Bitmap::Pixel pixel) { return Packed(std::bit_cast<SDL_Color>(pixel)); });
    }
    new_images_.push_back({page, Rect{static_cast<float>(x), static_cast<float>(y), static_cast<float>(image.width),
                                      static_cast<float>(image.height)}});
  }

  void Draw(std::span<const Quad> quads, std::span<const Cover> covers) override {
    SDL_Surface& target = Target();
    if (std::exchange(target.userdata, this) != this) tiles_.Resize(target.w, target.h);  // nothing of ours is on it
    shapes_.clear();
    tiles_.Begin();
    for (const Quad& quad : quads) {
      for (; !covers.empty() && covers.front().above == shapes_.size(); covers = covers.subspan(1)) {
        tiles_.Hide(covers.front().area, shapes_.size());
      }
      shapes_.push_back(ShapeOf(quad, quad.page == Quad::kPlain ? nullptr : pages_[quad.page].get(), target));
      if (ShowsNewImage(quad)) tiles_.Renew(shapes_.back());
      tiles_.Add(shapes_.back());
    }
    new_images_.clear();
    const size_t known = changed_.size();
    tiles_.TakeChanges(calls++ > 0, changed_);  // a frame has a second part only when the textures are full
    FillAreas(std::span(changed_).subspan(known), target);
  }

  void Show() override {
    if (std::exchange(uncovered_, false)) {
      SDL_UpdateWindowSurface(window_);
    } else if (!changed_.empty()) {
      SDL_UpdateWindowSurfaceRects(window_, changed_.data(), static_cast<int>(changed_.size()));
    }
    changed_.clear();
  }

  bool Read(Bitmap& into) const override {
    const SDL_Surface& target = Target();
    return SDL_ConvertPixels(into.width, into.height, target.format->format, target.pixels, target.pitch,
                             SDL_PIXELFORMAT_RGBA32, into.pixels.data(), into.width * 4) == 0;
  }

 private:
  struct Image {
    int page;
    Rect area;
  };

  // Another one after each change of the window's size.
  SDL_Surface& Target() const {
    SDL_Surface* surface = SDL_GetWindowSurface(window_);
    if (!surface) throw std::runtime_error(std::string("no way to draw: ") + SDL_GetError());
    return *surface;
  }

  // The display may have lost what it showed.
  static int WatchWindow(void* self, SDL_Event* event) {
    ProcessorCanvas& canvas = *static_cast<ProcessorCanvas*>(self);
    if (event->type == SDL_WINDOWEVENT && event->window.event == SDL_WINDOWEVENT_EXPOSED) canvas.uncovered_ = true;
    return 0;
  }

  bool ShowsNewImage(const Quad& quad) const {
    return std::ranges::any_of(new_images_, [&](const Image& image) {
      return image.page == quad.page &&
             image.area.Contains({quad.from.x + quad.from.width / 2, quad.from.y + quad.from.height / 2});
    });
  }

  void FillAreas(std::span<const SDL_Rect> areas, const SDL_Surface& target) {
    bands_.resize((target.h + Tiles::kHeight - 1) / Tiles::kHeight);
    for (auto& band : bands_) band.clear();
    for (const Shape& shape : shapes_) {
      for (int band = shape.top / Tiles::kHeight; band * Tiles::kHeight < shape.bottom; ++band) {
        bands_[band].push_back(&shape);
      }
    }
    constexpr int kWorthAThread = 600'000;  // pixels, more than a fight changes from picture to picture
    int pixels = 0;
    for (const SDL_Rect& area : areas) pixels += area.w * area.h;
    // Eight pixels at once reach into the next area of a band, so one thread fills them all.
    crew_.Share(static_cast<int>(bands_.size()), pixels / kWorthAThread, [&](int band) {
      const std::span<const Shape*> shapes = bands_[band];
      for (const SDL_Rect& area : std::ranges::equal_range(areas, band * Tiles::kHeight, {}, &SDL_Rect::y)) {
        const auto first = std::ranges::lower_bound(shapes, &shapes_[tiles_.FirstSeen(area)]);
        FillArea({first, shapes.end()}, target, area);
      }
    });
  }

  SDL_Window* window_;
  std::vector<Page> pages_;
  std::future<Page> next_page_;
  std::vector<Image> new_images_;  // since the last drawing
  std::vector<Shape> shapes_;
  std::vector<std::vector<const Shape*>> bands_;
  Tiles tiles_;
  std::vector<SDL_Rect> changed_;  // and not shown yet
  bool uncovered_ = true;
  Crew crew_;
};

}  // namespace

std::unique_ptr<Canvas> MakeProcessorCanvas(SDL_Window* window) {
  SDL_SetHint(SDL_HINT_FRAMEBUFFER_ACCELERATION, "0");  // else SDL shows the pixels through that same driver
  const SDL_Surface* surface = SDL_GetWindowSurface(window);
  const uint32_t format = surface ? surface->format->format : uint32_t{SDL_PIXELFORMAT_UNKNOWN};
  if (format == SDL_PIXELFORMAT_XRGB8888 || format == SDL_PIXELFORMAT_ARGB8888)
    return std::make_unique<ProcessorCanvas>(window);
#if SDL_VERSION_ATLEAST(2, 28, 0)
  SDL_DestroyWindowSurface(window);  // else the window would be refused a renderer
#endif
  return nullptr;
}

}  // namespace engine
