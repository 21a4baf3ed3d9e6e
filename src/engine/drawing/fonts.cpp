#include "engine/drawing/fonts.h"

#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_STROKER_H
#include FT_SYNTHESIS_H
#include <hb-ft.h>

#include "engine/base/device.h"

namespace engine {
namespace {

using std::filesystem::path;

// What the game brings along comes before what the machine and its user have.
std::vector<path> FindFonts() {
  const char* home = std::getenv("HOME");
  std::vector<path> files;
  for (const path& folder : {device::Assets() / "fonts", path("/usr/share/fonts"), path("/usr/local/share/fonts"),
                             path(home ? home : "/") / ".local/share/fonts", path("/system/fonts")}) {
    std::error_code error;
    std::filesystem::recursive_directory_iterator file(
        folder, std::filesystem::directory_options::skip_permission_denied, error);
    for (; !error && file != end(file); file.increment(error)) {
      const path kind = file->path().extension();
      if (kind == ".ttf" || kind == ".ttc" || kind == ".otf") files.push_back(file->path());
    }
  }
  return files;
}

template <auto destroy>
struct Destroy {
  void operator()(auto* thing) const { destroy(thing); }
};
using Library = std::unique_ptr<FT_LibraryRec_, Destroy<FT_Done_FreeType>>;
using Face = std::unique_ptr<FT_FaceRec_, Destroy<FT_Done_Face>>;
using Glyph = std::unique_ptr<FT_GlyphRec_, Destroy<FT_Done_Glyph>>;
using Stroker = std::unique_ptr<FT_StrokerRec_, Destroy<FT_Stroker_Done>>;

// The regular and the bold letters; the later ones stand in for what the first lack.
constexpr std::array<std::array<const char*, 2>, 2> kLetterFonts = {
    {{"NanumBarunGothic.ttf", "NanumGothic.ttf"}, {"NanumBarunGothicBold.ttf", "NanumGothicBold.ttf"}}};

constexpr char32_t kBox = U'□';  // for a letter that no font has

// Takes away what lies behind the letter itself, or it would shine through while both fade.
void Hollow(Stamp& outline, const Stamp& letter) {
  for (int y = 0; y < letter.image.height; ++y) {
    for (int x = 0; x < letter.image.width; ++x) {
      if (letter.image.At(x, y)[3] < 255) continue;
      const int across = x + letter.left - outline.left, down = y + letter.top - outline.top;
      const bool within = across >= 0 && down >= 0 && across < outline.image.width && down < outline.image.height;
      if (within) outline.image.At(across, down) = {};
    }
  }
}

}  // namespace

struct Fonts::Impl {
  struct Shape {
    FT_Face face;
    FT_UInt index;
  };

  const std::vector<path> files = FindFonts();
  Library library;
  std::array<std::array<Face, 2>, 2> letters;
  std::mutex emoji_mutex;
  Face emoji;
  std::unique_ptr<hb_font_t, Destroy<hb_font_destroy>> emoji_shaper;
  std::array<std::unordered_map<char32_t, float>, 2> advances;
  std::optional<std::vector<Face>> others;

  Face Open(const path& file) const {
    FT_Face face = nullptr;
    FT_New_Face(library.get(), file.c_str(), 0, &face);
    return Face(face);
  }

  Face Open(const char* name) const {
    const auto file = std::ranges::find(files, path(name), &path::filename);
    Face face = file == files.end() ? nullptr : Open(*file);
    if (!face) throw std::runtime_error(std::string("the font ") + name + " is missing or can't be read");
    return face;
  }

  // The machine's other upright fonts of usual weight, those without serifs first.
  std::vector<Face> OpenOthers() const {
    constexpr const char* kOtherStyles[]{"Bold", "Black", "Medium", "Light", "Thin", "Italic", "Oblique", "Condensed"};
    std::vector<Face> faces;
    for (const bool sans : {true, false}) {
      for (const path& file : files) {
        const std::string name = file.filename();
        if (name.contains("Sans") != sans) continue;
        if (std::ranges::any_of(kOtherStyles, [&](const char* style) { return name.contains(style); })) continue;
        Face face = Open(file);
        if (face && FT_IS_SCALABLE(face.get()) && !FT_HAS_COLOR(face.get())) faces.push_back(std::move(face));
      }
    }
    return faces;
  }

  static Shape Find(std::span<const Face> faces, char32_t letter) {
    for (const Face& face : faces) {
      if (const FT_UInt index = FT_Get_Char_Index(face.get(), letter)) return {face.get(), index};
    }
    return {faces[0].get(), 0};
  }

  // What a player writes may need another font than the game's own texts.
  Shape ShapeOf(char32_t letter, bool bold) {
    if (const Shape own = Find(letters[bold], letter); own.index || letter == kBox) return own;
    if (!others) others = OpenOthers();
    const Shape other = Find(*others, letter);
    return other.index ? other : ShapeOf(kBox, bold);
  }

  // The one picture that the sequence makes; 0 where there is none.
  hb_codepoint_t EmojiGlyph(std::string_view sequence) const {
    const std::unique_ptr<hb_buffer_t, Destroy<hb_buffer_destroy>> buffer(hb_buffer_create());
    hb_buffer_add_utf8(buffer.get(), sequence.data(), static_cast<int>(sequence.size()), 0, -1);
    hb_buffer_guess_segment_properties(buffer.get());
    hb_shape(emoji_shaper.get(), buffer.get(), nullptr, 0);
    unsigned count = 0;
    const hb_glyph_info_t* glyphs = hb_buffer_get_glyph_infos(buffer.get(), &count);
    return count > 0 ? glyphs[0].codepoint : 0;
  }
};

Fonts& Fonts::Get() {
  static Fonts fonts;
  return fonts;
}

Fonts::Fonts() : impl_(std::make_unique<Impl>()) {
  FT_Library library = nullptr;
  if (FT_Init_FreeType(&library)) throw std::runtime_error("no memory for fonts");
  impl_->library.reset(library);
  for (size_t bold = 0; bold < 2; ++bold) {
    for (size_t i = 0; i < 2; ++i) impl_->letters[bold][i] = impl_->Open(kLetterFonts[bold][i]);
  }
  impl_->emoji = impl_->Open("NotoColorEmoji.ttf");
  FT_Select_Size(impl_->emoji.get(), 0);
  impl_->emoji_shaper.reset(hb_ft_font_create_referenced(impl_->emoji.get()));
}

Fonts::~Fonts() = default;

bool Fonts::HasLetter(char32_t letter) const { return Impl::Find(impl_->letters[false], letter).index != 0; }

float Fonts::Advance(char32_t letter, bool bold) const {
  const auto [place, is_new] = impl_->advances[bold].try_emplace(letter);
  if (is_new) {
    const auto [face, index] = impl_->ShapeOf(letter, bold);
    FT_Load_Glyph(face, index, FT_LOAD_NO_SCALE);
    place->second = static_cast<float>(face->glyph->metrics.horiAdvance) / face->units_per_EM;
  }
  return place->second;
}

Stamp Fonts::DrawLetter(char32_t letter, bool bold, int size, float outline) const {
  const auto [face, index] = impl_->ShapeOf(letter, bold);
  FT_Set_Pixel_Sizes(face, 0, size);
  FT_Glyph loaded = nullptr;
  if (FT_Load_Glyph(face, index, FT_LOAD_NO_BITMAP | FT_LOAD_TARGET_LIGHT)) return {};
  if (bold && !(face->style_flags & FT_STYLE_FLAG_BOLD)) FT_GlyphSlot_Embolden(face->glyph);
  if (FT_Get_Glyph(face->glyph, &loaded)) return {};
  if (outline > 0) {
    FT_Stroker made = nullptr;
    FT_Stroker_New(impl_->library.get(), &made);
    const Stroker stroker(made);
    FT_Stroker_Set(made, std::lround(outline * 64), FT_STROKER_LINECAP_ROUND, FT_STROKER_LINEJOIN_ROUND, 0);
    FT_Glyph_StrokeBorder(&loaded, made, false, true);
  }
  if (FT_Glyph_To_Bitmap(&loaded, FT_RENDER_MODE_NORMAL, nullptr, true)) {
    FT_Done_Glyph(loaded);
    return {};
  }
  const Glyph glyph(loaded);
  const auto* drawn = reinterpret_cast<FT_BitmapGlyph>(loaded);
  Stamp result{Bitmap(static_cast<int>(drawn->bitmap.width), static_cast<int>(drawn->bitmap.rows)), drawn->left,
               -drawn->top, size};
  for (int y = 0; y < result.image.height; ++y) {
    for (int x = 0; x < result.image.width; ++x) {
      result.image.At(x, y).fill(drawn->bitmap.buffer[y * drawn->bitmap.pitch + x]);
    }
  }
  if (outline > 0) Hollow(result, DrawLetter(letter, bold, size, 0));
  return result;
}

bool Fonts::HasEmoji(std::string_view emoji) const {
  const std::lock_guard lock(impl_->emoji_mutex);
  return impl_->EmojiGlyph(emoji) != 0;
}

Bitmap Fonts::DrawEmoji(std::string_view emoji) const {
  const std::lock_guard lock(impl_->emoji_mutex);
  const FT_Face face = impl_->emoji.get();
  const hb_codepoint_t index = impl_->EmojiGlyph(emoji);
  if (!index || FT_Load_Glyph(face, index, FT_LOAD_COLOR)) return {};
  const FT_Bitmap& bitmap = face->glyph->bitmap;
  if (bitmap.pixel_mode != FT_PIXEL_MODE_BGRA) return {};
  // The pictures are wider than high, with empty space at the sides; a square one is easier to place.
  const int height = static_cast<int>(bitmap.rows), left = (static_cast<int>(bitmap.width) - height) / 2;
  Bitmap image(height, height);
  for (int y = 0; y < height; ++y) {
    for (int x = 0; x < height; ++x) {
      if (x + left < 0 || x + left >= static_cast<int>(bitmap.width)) continue;
      const uint8_t* bgra = bitmap.buffer + y * bitmap.pitch + (x + left) * 4;
      image.At(x, y) = {bgra[2], bgra[1], bgra[0], bgra[3]};
    }
  }
  return image;
}

}  // namespace engine
