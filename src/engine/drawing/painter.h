#pragma once
#include "engine/base/geometry.h"

struct SDL_Renderer;
struct SDL_Window;

namespace engine {

struct Bitmap;

// A picture by its name: an emoji ("🪙") or one of the SVG drawings in assets/art ("hero/body"). A drawing can be
// asked for in other colours: those after a "?" take the place of its #f0f, #0ff and #ff0 ("hero/hair_1?8B5A2B"). A
// picture is cheap to copy and to compare, and is drawn into memory when it is first shown. An empty one shows nothing.
class Picture {
 public:
  Picture() = default;
  explicit(false) Picture(std::string_view name);
  explicit(false) Picture(const char* name) : Picture(std::string_view(name)) {}
  const std::string& Name() const;
  bool Exists() const;  // whether there is an emoji or a drawing of that name
  explicit operator bool() const { return id_ != 0; }
  int Id() const { return id_; }
  static Picture FromId(int id);
  // The drawing's area around its own origin, which is its joint or its middle: parts of a figure are put together and
  // turned by it. An emoji's is one unit wide, around its middle.
  Rect Box() const;
  // Width to height.
  float Aspect() const;
  Bitmap Draw(int width) const;  // as high as it is then
  bool operator==(const Picture&) const = default;

 private:
  int id_ = 0;
};

// A drawing that takes one colour, in 0xRRGGBB, unless it has its own: "effects/star?FFD75A".
Picture Dyed(const std::string& drawing, uint32_t color);

struct PictureLook {
  Color tint;
  float flash = 0;  // 0 as it is, 1 all in the tint's colour
  bool mirror = false;
  Vec2 scroll;        // offset of a repeating picture, in picture widths and heights
  Vec2 repeat{1, 1};  // how many times it stands side by side
  float glow = 0;     // 0 covers what lies behind, 1 only adds its light to it
  bool grey = false;  // without its own colours, as what is locked or not owned
};

// A rounded panel: a gradient from top to bottom, a border, and a shadow below.
struct PanelLook {
  Color top, bottom;
  Color border{0, 0, 0, 0};
  float border_width = 0;
  float radius = 0;
  Color shadow{0, 0, 0, 0};
  float shadow_offset = 0;
  bool operator==(const PanelLook&) const = default;
};

enum class Align { Start, Center, End };

struct TextLook {
  float size = 24;
  Color color;
  Color outline{0.08f, 0.08f, 0.16f, 1};
  float outline_width = 0;
  bool bold = false;
  Align align = Align::Start;
  float line_gap = 1.2f;  // line height to text size
  bool operator==(const TextLook&) const = default;
};

// A text broken into lines and placed. Tags colour parts of it: <color=cyan>, <color=#80FF3B>, <color=#80FF3BFF>,
// </color>. Emoji stand among the letters. It is measured without a window. `size` is that of the text itself, and
// lines are aligned to the widest one; a widget places the whole in its own area.
class TextLayout {
 public:
  struct Glyph {
    int character;  // below 0 for a picture: its id, negated
    Vec2 place;     // of its left end on the base line
    Color color;    // of its tag; alpha below 0 means the look's colour
  };
  Vec2 size;
  TextLook look;
  std::vector<Glyph> glyphs;
  int characters = 0;  // without tags, for texts that are typed out
};

// Lays out `text`, breaking lines at spaces (or anywhere where a word is too long) to keep `max_width`; 0 has no limit.
// Results are kept for a while, so asking again each frame is cheap.
std::shared_ptr<const TextLayout> LayOutText(std::string_view text, const TextLook& look, float max_width = 0);

// What a player wrote, made safe to stand in a text with tags: its own show as they are.
std::string Verbatim(std::string_view text);

// Draws onto the window, or off screen with SDL's "offscreen" driver. Everything goes through one texture of letters
// and pictures where it can, so that a busy screen takes few calls.
class Painter {
 public:
  explicit Painter(SDL_Window* window);
  ~Painter();
  Painter(const Painter&) = delete;

  Vec2 TargetSize() const;  // in pixels
  void Begin(Color clear);
  void End();                                             // shows the frame
  Bitmap Read() const;                                    // the frame that was drawn last
  void SavePng(const std::filesystem::path& file) const;  // the same as a file; throws when it can't be written

  // Pictures and panels cover the rectangle from the origin to `size`, texts start at the origin; the matrix puts them
  // onto the target. In a world, where y points up, the matrix mirrors, and pictures stand upright all the same because
  // the caller hands over a matrix that turns them back.
  void Draw(const Picture& picture, const Matrix& matrix, Vec2 size, const PictureLook& look = {});
  void Draw(const PanelLook& panel, const Matrix& matrix, Vec2 size, Color tint = {});
  void Draw(const TextLayout& text, const Matrix& matrix, Color tint = {}, int characters = -1);

  // Only what lies in `area` of the target is drawn until the matching PopClip; nested areas cut each other.
  void PushClip(const Rect& area);
  void PopClip();

  int DrawCalls() const;  // of the last frame

 private:
  struct Impl;
  std::unique_ptr<Impl> impl_;
};

}  // namespace engine
