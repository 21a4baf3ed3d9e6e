#include <SDL_image.h>

#include "engine/base/device.h"
#include "engine/base/log.h"
#include "engine/drawing/fonts.h"
#include "engine/drawing/joints.h"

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

// Parts of figures are asked for again and again, and by several threads.
const std::string& ReadFile(std::string_view name) {
  static std::mutex reading;
  static std::map<std::string, std::string, std::less<>> files;
  const std::lock_guard lock(reading);
  const auto known = files.find(name);
  if (known != files.end()) return known->second;
  std::ifstream file(device::Assets() / "art" / (std::string(name) + ".svg"));
  return files.emplace(name, std::string{std::istreambuf_iterator<char>(file), {}}).first->second;
}

// The file's text, with the colours after a "?" in their places.
std::string ReadDrawing(std::string_view name) {
  const size_t colors = std::min(name.find('?'), name.size());
  std::string svg = ReadFile(name.substr(0, colors));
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

std::optional<Rect> ViewBox(const std::string& svg) {
  Rect box;
  const size_t at = svg.find("viewBox=\"");
  if (at == std::string::npos ||
      std::sscanf(svg.c_str() + at + 9, "%f %f %f %f", &box.x, &box.y, &box.width, &box.height) != 4 || box.IsEmpty()) {
    return std::nullopt;
  }
  return box;
}

// Puts the drawings of a name like "a@0,0+b?C8413C@10,-20,15,0.9" onto each other. Without all of them there is none.
std::string ReadLayers(std::string_view name) {
  if (name.find('@') == std::string_view::npos) return ReadDrawing(name);
  std::ostringstream groups;
  Vec2 least{std::numeric_limits<float>::max(), std::numeric_limits<float>::max()}, most = least * -1;
  for (const auto part : std::views::split(name, '+')) {
    const std::string layer(std::string_view{part});
    const size_t at = std::min(layer.find('@'), layer.size());
    Joint joint;
    std::sscanf(layer.c_str() + at, "@%f,%f,%f,%f", &joint.place.x, &joint.place.y, &joint.turn, &joint.scale);
    const std::string svg = ReadDrawing(std::string_view(layer).substr(0, at));
    const std::optional<Rect> box = ViewBox(svg);
    if (!box) return {};
    for (const Vec2 corner : {Vec2{}, {box->width, 0}, {0, box->height}, box->Size()}) {
      const Vec2 reached = joint.Placed() * (Vec2{box->x, box->y} + corner);
      least = {std::min(least.x, reached.x), std::min(least.y, reached.y)};
      most = {std::max(most.x, reached.x), std::max(most.y, reached.y)};
    }
    const size_t begin = svg.find('>') + 1;
    groups << "<g transform=\"translate(" << joint.place.x << ' ' << joint.place.y << ") rotate(" << joint.turn
           << ") scale(" << joint.scale << ' ' << joint.Stretch().y << ")\">"
           << std::string_view(svg).substr(begin, svg.rfind("</svg>") - begin) << "</g>";
  }
  std::ostringstream all;
  all << "<svg xmlns=\"http://www.w3.org/2000/svg\" viewBox=\"" << least.x << ' ' << least.y << ' ' << most.x - least.x
      << ' ' << most.y - least.y << "\">" << groups.str() << "</svg>";
  return all.str();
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
  const bool is_emoji = static_cast<unsigned char>(source.name[0]) >= 0x80;
  source.drawing = is_emoji ? DrawingFor(source.name) : source.name;
  // An update during play may have removed it.
  if (const std::optional<Rect> box = ViewBox(ReadLayers(source.drawing))) {
    source.kind = Source::Kind::Drawing;
    source.box = *box;
  } else if (is_emoji && Fonts::Get().HasEmoji(source.name)) {
    source.kind = Source::Kind::Emoji;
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
  const std::string svg = ReadLayers(source.drawing);
  SDL_RWops* file = SDL_RWFromConstMem(svg.data(), static_cast<int>(svg.size()));
  SDL_Surface* loaded = IMG_LoadSizedSVG_RW(file, width, 0);
  SDL_RWclose(file);
  SDL_Surface* surface = loaded ? SDL_ConvertSurfaceFormat(loaded, SDL_PIXELFORMAT_RGBA32, 0) : nullptr;
  SDL_FreeSurface(loaded);
  if (!surface) {
    LogError("the drawing \"" + source.name + "\" can't be read: " + SDL_GetError());
    return {1, 1};
  }
  // What is half clear takes a little from what is solid below it when it is drawn.
  constexpr uint8_t kAsGoodAsSolid = 250;
  Bitmap image(std::min(surface->w, width), surface->h);  // the loader may add an empty column
  for (int y = 0; y < image.height; ++y) {
    const uint8_t* in = static_cast<const uint8_t*>(surface->pixels) + static_cast<ptrdiff_t>(y) * surface->pitch;
    for (int x = 0; x < image.width; ++x, in += 4) {
      Bitmap::Pixel& out = image.At(x, y);
      out[3] = in[3] >= kAsGoodAsSolid ? 255 : in[3];
      for (int c = 0; c < 3; ++c) out[c] = static_cast<uint8_t>((in[c] * out[3] + 127) / 255);
    }
  }
  SDL_FreeSurface(surface);
  return image;
}

Picture Dyed(const std::string& drawing, uint32_t color) {
  if (drawing.contains('?')) return Picture(drawing);
  std::ostringstream name;
  name << drawing << '?' << std::hex << std::uppercase << std::setfill('0') << std::setw(6) << color;
  return Picture(name.str());
}

std::vector<Joint> JointsOf(const Picture& drawing) {
  const std::string svg = ReadDrawing(drawing.Name());
  constexpr std::string_view kMark = "joints=\"";
  const size_t begin = svg.find(kMark);
  std::vector<Joint> joints;
  if (begin == std::string::npos) return joints;
  const std::string_view list = std::string_view(svg).substr(begin + kMark.size());
  for (const auto part : std::views::split(list.substr(0, list.find('"')), ';')) {
    std::istringstream text{std::string(std::string_view{part})};
    Joint joint;
    text >> joint.name >> joint.place.x >> joint.place.y >> joint.turn >> joint.scale;
    joints.push_back(std::move(joint));
  }
  return joints;
}

std::string LayerName(std::string_view drawing, const Joint& at) {
  std::ostringstream name;
  name << drawing << '@' << at.place.x << ',' << at.place.y << ',' << at.turn << ',' << at.scale;
  return name.str();
}

}  // namespace engine
