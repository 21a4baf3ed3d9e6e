#include "engine/drawing/atlas.h"

namespace engine {

struct Atlas::Shelf {
  Page* page;
  int y, height;
  int used = 0;  // from the left
  uint64_t last_used = 0;
  std::vector<Key> keys;
};

// Its shelves cover a page from top to bottom; free space is a shelf without keys.
struct Atlas::Page {
  SDL_Texture* texture;
  std::vector<std::unique_ptr<Shelf>> shelves;
};

Atlas::Atlas(SDL_Renderer* renderer, int max_pages, std::function<void()> before_drop)
    : renderer_(renderer), max_pages_(max_pages), before_drop_(std::move(before_drop)) {}

Atlas::~Atlas() {
  for (const auto& page : pages_) SDL_DestroyTexture(page->texture);
}

const Atlas::Spot* Atlas::Find(Key key) {
  const auto found = spots_.find(key);
  if (found == spots_.end()) return nullptr;
  found->second.shelf->last_used = frame_;
  return &found->second;
}

const Atlas::Spot& Atlas::Add(Key key, const Bitmap& image, Wrap wrap, int left, int top) {
  // One pixel all around keeps neighbours out when the texture is read between pixels.
  Bitmap framed(image.width + 2, image.height + 2);
  for (int y = wrap.y ? -1 : 0; y < image.height + (wrap.y ? 1 : 0); ++y) {
    for (int x = wrap.x ? -1 : 0; x < image.width + (wrap.x ? 1 : 0); ++x) {
      framed.At(x + 1, y + 1) = image.At((x + image.width) % image.width, (y + image.height) % image.height);
    }
  }
  Shelf& shelf = FindRoom(framed.width, framed.height);
  const SDL_Rect area{shelf.used, shelf.y, framed.width, framed.height};
  SDL_UpdateTexture(shelf.page->texture, &area, framed.pixels.data(), framed.width * 4);
  shelf.used += framed.width;
  shelf.last_used = frame_;
  shelf.keys.push_back(key);
  return spots_[key] = Spot{shelf.page->texture, area.x + 1, area.y + 1, image.width, image.height, left, top, &shelf};
}

Atlas::Shelf& Atlas::FindRoom(int width, int height) {
  Shelf* best = nullptr;
  for (const auto& page : pages_) {
    for (const auto& shelf : page->shelves) {
      if (shelf->keys.empty() || shelf->height < height || shelf->height > height * 5 / 4 + 4) continue;
      if (shelf->used + width <= kPageSize && (!best || shelf->height < best->height)) best = shelf.get();
    }
  }
  if (best) return *best;
  const int rounded = height <= 64 ? (height + 3) / 4 * 4 : (height + 15) / 16 * 16;
  if (Shelf* shelf = AddShelf(rounded)) return *shelf;
  if (pages_.size() < max_pages_) {
    SDL_Texture* texture =
        SDL_CreateTexture(renderer_, SDL_PIXELFORMAT_RGBA32, SDL_TEXTUREACCESS_STATIC, kPageSize, kPageSize);
    if (!texture) throw std::runtime_error(std::string("no texture: ") + SDL_GetError());
    SDL_SetTextureScaleMode(texture, SDL_ScaleModeLinear);
    SDL_SetTextureBlendMode(
        texture,
        SDL_ComposeCustomBlendMode(SDL_BLENDFACTOR_ONE, SDL_BLENDFACTOR_ONE_MINUS_SRC_ALPHA, SDL_BLENDOPERATION_ADD,
                                   SDL_BLENDFACTOR_ONE, SDL_BLENDFACTOR_ONE_MINUS_SRC_ALPHA, SDL_BLENDOPERATION_ADD));
    Page& page = *pages_.emplace_back(std::make_unique<Page>(texture));
    page.shelves.push_back(std::make_unique<Shelf>(&page, 0, kPageSize));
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
