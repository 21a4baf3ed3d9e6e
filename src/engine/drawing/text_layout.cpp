/*
 * Turns marked-up UTF-8 text into glyphs with places, colours and line breaks, and remembers the
 * results. LayOutText asks a cache of two halves and calls LayOut only for what neither holds.
 * LayOut walks the text once, taking a colour tag, an emoji or one character from its front at
 * each step, and closes a line when the pen gets past the width. The widest line is known only
 * after that, so alignment is a last pass over the glyphs.
 */
#include "engine/drawing/fonts.h"
#include "engine/drawing/painter.h"

namespace engine {
namespace {

// Stands for "no colour given": it lies at the bottom of LayOut's colour stack and answers for a
// colour that can't be read. Alphas read from a tag lie between 0 and 1, so -1 can't be mistaken
// for one.
constexpr Color kLookColor{0, 0, 0, -1};

// The dark ones are lighter than their names say, so that they can be read on the theme's panels.
const std::map<std::string_view, uint32_t> kColorNames = {
    {"aqua", 0x00ffff},   {"black", 0x000000}, {"blue", 0x8fb8ff},   {"brown", 0xd9a877},   {"cyan", 0x00ffff},
    {"green", 0x62d97e},  {"grey", 0xb4b4b4},  {"lime", 0x00ff00},   {"magenta", 0xff8cff}, {"orange", 0xffa500},
    {"purple", 0xcda0ff}, {"red", 0xff928a},   {"silver", 0xc0c0c0}, {"white", 0xffffff},   {"yellow", 0xffff00}};

// The lengths 7 and 9 include the '#': "#ff000080" is split into 0xff0000 and an alpha of 128 /
// 255, about 0.5. All characters must be hex digits, and names must match in lower case.
Color ReadColor(std::string_view text) {
  if (text.starts_with('#')) {
    uint32_t value = 0;
    const auto [end, error] = std::from_chars(text.data() + 1, text.data() + text.size(), value, 16);
    if (error != std::errc() || end != text.data() + text.size()) return kLookColor;
    if (text.size() == 7) return Color::Hex(value);
    if (text.size() == 9) return Color::Hex(value >> 8, static_cast<float>(value & 255) / 255);
    return kLookColor;
  }
  const auto found = kColorNames.find(text);
  return found == kColorNames.end() ? kLookColor : Color::Hex(found->second);
}

// Takes one character from the front; bytes that aren't UTF-8 give a question mark.
char32_t TakeCharacter(std::string_view& text) {
  const auto lead = static_cast<unsigned char>(text[0]);
  // The number of leading one bits in the first byte is the length of the sequence. For e2 86 92
  // it is 3, the mask leaves 2 of the lead, and six bits from each further byte make 0x2192, the
  // arrow. The text must not be empty.
  const size_t length = lead < 0x80 ? 1 : std::countl_one(lead);
  if (length == 1 || length > 4 || length > text.size() || lead < 0xc0) {
    text.remove_prefix(1);
    return lead < 0x80 ? lead : U'?';
  }
  char32_t character = lead & (0x7f >> length);
  for (size_t i = 1; i < length; ++i) {
    if ((text[i] & 0xc0) != 0x80) {
      // Only the lead byte is dropped, so a good character right after a broken sequence is still
      // read.
      text.remove_prefix(1);
      return U'?';
    }
    character = character << 6 | (text[i] & 0x3f);
  }
  text.remove_prefix(length);
  return character;
}

// The font's '>' is a tall bracket, which makes no arrow with a dash; so one that stands alone is drawn as one letter.
bool TakeArrow(std::string_view& text) {
  const bool found = text.starts_with("-> ") || text.starts_with("=> ");
  if (found) text.remove_prefix(2);
  return found;
}

constexpr char32_t kJoiner = 0x200d, kAsPicture = 0xfe0f;
// Characters without a shape, which only steer how others are joined, broken or written. Alone they show nothing.
bool IsInvisible(char32_t c) {
  constexpr std::pair<char32_t, char32_t> kRanges[]{
      {0xad, 0xad},     {0x34f, 0x34f},   {0x61c, 0x61c},   {0x115f, 0x1160}, {0x17b4, 0x17b5},
      {0x180b, 0x180f}, {0x200b, 0x200f}, {0x202a, 0x202e}, {0x2060, 0x206f}, {0x3164, 0x3164},
      {0xfe00, 0xfe0f}, {0xfeff, 0xfeff}, {0xffa0, 0xffa0}, {0xfff0, 0xfffb}, {0xe0000, 0xe0fff}};
  return std::ranges::any_of(kRanges, [c](auto range) { return c >= range.first && c <= range.second; });
}
bool IsFlagLetter(char32_t c) { return c >= 0x1f1e6 && c <= 0x1f1ff; }
bool IsSkinTone(char32_t c) { return c >= 0x1f3fb && c <= 0x1f3ff; }

// The bytes of the emoji that `text` begins with; 0 where a letter stands.
size_t EmojiLength(std::string_view text) {
  std::string_view left = text;
  const char32_t first = TakeCharacter(left);
  if (first < 0x80 || IsInvisible(first)) return 0;
  auto next = [&] {
    std::string_view rest = left;
    return rest.empty() ? char32_t{0} : TakeCharacter(rest);
  };
  // A character that the font has stays a letter unless the text asks for its picture with
  // kAsPicture.
  if (next() != kAsPicture && Fonts::Get().HasLetter(first)) return 0;
  if (IsFlagLetter(first) && IsFlagLetter(next())) TakeCharacter(left);
  // A joiner takes the character after it along, while a picture mark or a skin tone is taken by
  // itself. A thumb of four bytes with a skin tone of four gives 8.
  while (true) {
    const char32_t following = next();
    if (following == kJoiner) TakeCharacter(left);
    if (left.empty() || (following != kJoiner && following != kAsPicture && !IsSkinTone(following))) break;
    TakeCharacter(left);
  }
  const size_t length = text.size() - left.size();
  // A sequence without a picture counts as no emoji, and LayOut then takes its characters one by
  // one.
  return Picture(text.substr(0, length)).Exists() ? length : 0;
}

bool IsDigit(int c) { return c >= '0' && c <= '9'; }
bool IsLetter(int c) {
  return (c >= 'A' && c <= 'Z') || (c >= 'a' && c <= 'z') || (c >= int{U'가'} && c <= int{U'힣'});
}

// A text that is given just the width that it took must not break anew because sums are rounded.
constexpr float kRounding = 0.01f;

std::shared_ptr<const TextLayout> LayOut(std::string_view text, const TextLook& look, float max_width) {
  auto layout = std::make_shared<TextLayout>();
  layout->look = look;
  auto& glyphs = layout->glyphs;
  const Fonts& fonts = Fonts::Get();
  const float line_height = look.size * look.line_gap;
  float pen = 0, base = line_height / 2 + look.size * Fonts::kMiddle;
  size_t line_start = 0, word_start = 0, space_end = 0;
  std::vector<std::pair<size_t, float>> lines;  // where each ends, and its width without the spaces there

  // Closes the line before glyph `end` and moves the glyphs from there on to the start of the
  // next. With advances of 10 and a width of 40, "ab cd" overflows at 'd': the line ends at glyph
  // 3 with a width of 20, 'c' moves from 30 to 0, and the pen goes from 50 to 20. The width has to
  // be read before the glyphs move.
  auto end_line = [&](size_t end) {
    size_t visible = end;
    while (visible > line_start && glyphs[visible - 1].character == ' ') --visible;
    // What follows the last visible letter tells where that ends.
    const float width = visible < glyphs.size() ? glyphs[visible].place.x : pen;
    lines.emplace_back(end, width);
    const float begin = end < glyphs.size() ? glyphs[end].place.x : pen;
    for (size_t i = end; i < glyphs.size(); ++i) glyphs[i].place += {-begin, line_height};
    pen -= begin;
    base += line_height;
    line_start = end;
  };

  std::vector<Color> colors{kLookColor};
  while (!text.empty()) {
    if (text[0] == '<') {
      const size_t end = text.find('>');
      // A tag that is never closed falls through, and its '<' is drawn like any other character.
      if (text.starts_with("<color=") && end != std::string_view::npos) {
        colors.push_back(ReadColor(text.substr(7, end - 7)));
        text.remove_prefix(end + 1);
        continue;
      }
      if (text.starts_with("</color>")) {
        // The bottom colour stays, so a surplus closing tag does no harm and colors.back() has
        // something to return.
        if (colors.size() > 1) colors.pop_back();
        text.remove_prefix(8);
        continue;
      }
    }
    TextLayout::Glyph glyph{0, {}, colors.back()};
    float advance;
    if (const size_t emoji = EmojiLength(text)) {
      glyph.character = -Picture(text.substr(0, emoji)).Id();
      advance = look.size * Fonts::kEmojiSize;
      text.remove_prefix(emoji);
    } else {
      const bool after_space = !glyphs.empty() && glyphs.back().character == ' ';
      const char32_t character = after_space && TakeArrow(text) ? U'→' : TakeCharacter(text);
      if (character == '\n') {
        end_line(glyphs.size());
        continue;
      }
      // This also swallows the byte that Verbatim puts in.
      if (character < ' ' || IsInvisible(character)) continue;
      glyph.character = static_cast<int>(character);
      advance = look.size * fonts.Advance(character, look.bold);
    }
    glyph.place = {pen, base};
    glyphs.push_back(glyph);
    pen += advance;
    const size_t last = glyphs.size() - 1;
    // A space never breaks a line, even past the width; end_line leaves it out of the line's width
    // if it ends up last.
    if (glyph.character == ' ') {
      space_end = last + 1;
      continue;
    }
    // In "go to stage 100" the '1' follows a space that follows a letter, so word_start stays at
    // the 's' and both words move down together.
    if (last == space_end && !(IsDigit(glyph.character) && last > 1 && IsLetter(glyphs[last - 2].character))) {
      word_start = last;  // a number stays with its word: "stage 100"
    }
    if (max_width <= 0 || pen <= max_width + kRounding) continue;
    // Breaks where it hurts least: before the word, else after the last space, else before this
    // very letter. Each must lie beyond the line's start, so no empty line arises, and a single
    // glyph wider than the line just stays.
    for (const size_t end : {word_start, space_end, last}) {
      if (end > line_start) {
        end_line(end);
        break;
      }
    }
  }
  // The last line has no break of its own. Empty text thus still gets one line and its height.
  end_line(glyphs.size());

  for (const auto& [end, width] : lines) layout->size.x = std::max(layout->size.x, width);
  layout->size.y = line_height * static_cast<float>(lines.size());
  layout->characters = static_cast<int>(glyphs.size());
  // The part of the free room that goes to the left of a line. Lines are aligned within the widest
  // one, not within max_width: beside a line of 200, a centred one of 140 moves by 30.
  const float share = look.align == Align::Start ? 0 : look.align == Align::Center ? 0.5f : 1;
  size_t i = 0;
  for (const auto& [end, width] : lines) {
    for (; i < end; ++i) glyphs[i].place.x += (layout->size.x - width) * share;
  }
  return layout;
}

struct Key {
  std::string text;
  TextLook look;
  float max_width;
};
// Lets the cache be searched without copying the text. Stored keys turn into it implicitly, so
// Hash and Equal need only one form. It only refers to text and look, which must outlive it.
struct KeyView {
  std::string_view text;
  const TextLook& look;
  float max_width;
  explicit(false) KeyView(const Key& key) : text(key.text), look(key.look), max_width(key.max_width) {}
  KeyView(std::string_view text_, const TextLook& look_, float width) : text(text_), look(look_), max_width(width) {}
};
struct Hash {
  using is_transparent = void;
  // Looks that differ in other fields may share a hash, and Equal tells them apart. A field may be
  // left out here, but not there.
  size_t operator()(const KeyView& key) const {
    return std::hash<std::string_view>()(key.text) ^ std::hash<float>()(key.max_width * 31 + key.look.size);
  }
};
struct Equal {
  using is_transparent = void;
  bool operator()(const KeyView& a, const KeyView& b) const {
    return a.text == b.text && a.max_width == b.max_width && a.look == b.look;
  }
};

}  // namespace

// "<color=red>" no longer starts with a tag that LayOut knows, so it is shown as written.
std::string Verbatim(std::string_view text) {
  std::string safe;
  for (const char c : text) {
    safe += c;
    if (c == '<') safe += '\x1f';  // breaks the tag, and isn't drawn
  }
  return safe;
}

std::shared_ptr<const TextLayout> LayOutText(std::string_view text, const TextLook& look, float max_width) {
  // When the newer half is full it becomes the older one, so what isn't asked for any more is forgotten.
  static std::unordered_map<Key, std::shared_ptr<const TextLayout>, Hash, Equal> newer, older;
  constexpr size_t kHalf = 1000;
  const KeyView key(text, look, max_width);
  if (const auto found = newer.find(key); found != newer.end()) return found->second;
  // At most two halves of 1000 are held. Whoever still has a layout keeps it alive through the
  // shared pointer after the cache has dropped it.
  if (newer.size() >= kHalf) {
    older = std::move(newer);
    newer.clear();
  }
  const auto known = older.find(key);
  auto layout = known != older.end() ? known->second : LayOut(text, look, max_width);
  // What was found in the older half is entered here too, sharing the same layout, and so survives
  // the next change of halves.
  newer.emplace(Key{std::string(text), look, max_width}, layout);
  return layout;
}

}  // namespace engine
