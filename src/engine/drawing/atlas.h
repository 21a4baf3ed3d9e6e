#pragma once
#include "engine/drawing/canvas.h"
#include "engine/drawing/fonts.h"

namespace engine {

// A few big textures that hold every letter and picture on show, in shelves. When they are full, neighbours on a shelf
// that were not used for the longest time make room, or whole shelves where too much of these is on show.
class Atlas {
 public:
  using Key = uint64_t;
  struct Spot {
    int page = 0;
    int x = 0, y = 0, width = 0, height = 0;
    int left = 0, top = 0, size = 0;  // of a letter, see Stamp
    uint64_t last_used = 0;
    // In its pixels: the parts that show anything, and one through which nothing shines.
    std::vector<Rect> ink;
    Rect solid;
  };
  // What surrounds the picture in the texture: nothing, or its own other end, so that it repeats without a seam.
  struct Wrap {
    bool x, y;
  };

  // A stamp that only has to be copied in. Any thread may do the work before that.
  struct Entry {
    explicit(false) Entry(const Stamp& stamp, Wrap wrap = {false, false});
    Bitmap framed;  // one pixel all around keeps neighbours out when the texture is read between pixels
    Spot spot;      // without its place
  };

  static constexpr int kPageSize = Canvas::kPageSize;
  static constexpr int kMaxPicture = 1536;

  // `before_drop` is called before something goes that may still be waiting to be drawn.
  Atlas(Canvas& canvas, int max_pages, std::function<void()> before_drop);
  ~Atlas();

  const Spot* Find(Key key);
  const Spot& Add(Key key, Entry entry);
  void AllowPages(int pages) { max_pages_ = std::max(max_pages_, pages); }
  void NextFrame() {
    if (++frame_ == missed_until_) missed_.clear();
  }
  bool Misses(Key key) const { return missed_.contains(key); }  // it has just dropped this, though it was on show

 private:
  struct Shelf;
  struct Room;
  using Loss = std::pair<int, uint64_t>;  // what it costs to make again what is on show; when the newest was used last
  Room MakeRoom(int width, int height);
  Room FindRoom(int width, int height, int most_height) const;
  Room CutShelf(int height);
  bool FreeShelves(int height, Loss most);
  bool IsOnShow(const Spot& spot) const { return spot.last_used + 1 >= frame_; }
  Loss LossOf(const Shelf& shelf, size_t first, size_t last) const;
  void Drop(Shelf& shelf, size_t first, size_t last);

  Canvas& canvas_;
  int max_pages_;
  std::function<void()> before_drop_;
  int pages_ = 0;
  std::vector<Shelf> shelves_;  // which cover the pages from top to bottom; free space is one without spots
  std::unordered_map<Key, Spot> spots_;
  std::unordered_set<Key> missed_;
  uint64_t frame_ = 1, missed_until_ = 0;
};

}  // namespace engine
