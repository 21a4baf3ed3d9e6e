#include <SDL_image.h>

#include "engine/base/device.h"
#include "engine/base/log.h"
#include "engine/drawing/fonts.h"
#include "engine/drawing/painter.h"

namespace engine {
namespace {

struct Source {
  std::string name;
  enum class Kind { Unknown, Missing, Emoji, Drawing } kind = Kind::Unknown;
  std::string drawing;  // its file and colours
  Rect box{-0.5f, -0.5f, 1, 1};
};

struct Sources {
  std::deque<Source> all{{"", Source::Kind::Missing}};  // by id
  std::unordered_map<std::string_view, int> ids;
  std::mutex growing;  // other threads draw pictures that have been found
};

Sources& AllSources() {
  static Sources sources;
  return sources;
}

std::string ReadDrawing(std::string_view name) {
  const size_t colors = std::min(name.find('?'), name.size());
  std::ifstream file(device::Assets() / "art" / (std::string(name.substr(0, colors)) + ".svg"));
  std::string svg{std::istreambuf_iterator<char>(file), {}};
  std::string_view left = name.substr(colors);
  for (const std::string_view place : {"#f0f", "#0ff", "#ff0"}) {
    if (left.empty()) break;
    left.remove_prefix(1);
    const size_t end = std::min(left.find(','), left.size());
    const std::string color = "#" + std::string(left.substr(0, end));
    for (size_t at = 0; (at = svg.find(place, at)) != std::string::npos; at += color.size()) {
      svg.replace(at, place.size(), color);
    }
    left.remove_prefix(end);
  }
  return svg;
}

// The game's own drawing for an emoji; empty where the font's serves.
std::string DrawingFor(const std::string& emoji) {
  static const auto drawings = Json::parse(std::ifstream(device::Assets() / "art" / "emoji.json"));
  return drawings.value(emoji, "");
}

const Source& Find(int id) {
  Source& source = AllSources().all[id];
  if (source.kind != Source::Kind::Unknown) return source;
  source.kind = Source::Kind::Missing;
  if (static_cast<unsigned char>(source.name[0]) >= 0x80) {
    source.drawing = DrawingFor(source.name);
    if (!source.drawing.empty()) {
      source.kind = Source::Kind::Drawing;
    } else if (Fonts::Get().HasEmoji(source.name)) {
      source.kind = Source::Kind::Emoji;
    }
    return source;
  }
  source.drawing = source.name;
  const std::string svg = ReadDrawing(source.drawing);
  Rect read;
  const size_t box = svg.find("viewBox=\"");
  if (box != std::string::npos &&
      std::sscanf(svg.c_str() + box + 9, "%f %f %f %f", &read.x, &read.y, &read.width, &read.height) == 4 &&
      read.width > 0 && read.height > 0) {
    source.kind = Source::Kind::Drawing;
    source.box = read;
  }
  return source;
}

}  // namespace

Picture::Picture(std::string_view name) {
  if (name.empty()) return;
  Sources& sources = AllSources();
  const auto found = sources.ids.find(name);
  if (found != sources.ids.end()) {
    id_ = found->second;
    return;
  }
  const std::lock_guard lock(sources.growing);
  id_ = static_cast<int>(sources.all.size());
  sources.ids.emplace(sources.all.emplace_back(std::string(name)).name, id_);
}

Picture Picture::FromId(int id) {
  Picture picture;
  picture.id_ = id;
  return picture;
}

const std::string& Picture::Name() const { return AllSources().all[id_].name; }
bool Picture::Exists() const { return Find(id_).kind != Source::Kind::Missing; }
Rect Picture::Box() const { return Find(id_).box; }
float Picture::Aspect() const { return Box().width / Box().height; }

Bitmap Picture::Draw(int width) const {
  std::unique_lock lock(AllSources().growing);
  const Source& source = Find(id_);
  lock.unlock();
  if (source.kind == Source::Kind::Emoji) return Fonts::Get().DrawEmoji(source.name).Resized(width, width);
  if (source.kind == Source::Kind::Missing) {
    LogError("there is no picture \"" + source.name + "\"");
    return {1, 1};
  }
  const std::string svg = ReadDrawing(source.drawing);
  SDL_RWops* file = SDL_RWFromConstMem(svg.data(), static_cast<int>(svg.size()));
  SDL_Surface* loaded = IMG_LoadSizedSVG_RW(file, width, 0);
  SDL_RWclose(file);
  SDL_Surface* surface = loaded ? SDL_ConvertSurfaceFormat(loaded, SDL_PIXELFORMAT_RGBA32, 0) : nullptr;
  SDL_FreeSurface(loaded);
  if (!surface) {
    LogError("the drawing \"" + source.name + "\" can't be read: " + SDL_GetError());
    return {1, 1};
  }
  Bitmap image(surface->w, surface->h);
  for (int y = 0; y < image.height; ++y) {
    const uint8_t* in = static_cast<const uint8_t*>(surface->pixels) + static_cast<ptrdiff_t>(y) * surface->pitch;
    for (int x = 0; x < image.width; ++x, in += 4) {
      Bitmap::Pixel& out = image.At(x, y);
      for (int c = 0; c < 3; ++c) out[c] = static_cast<uint8_t>((in[c] * in[3] + 127) / 255);
      out[3] = in[3];
    }
  }
  SDL_FreeSurface(surface);
  return image;
}

}  // namespace engine
