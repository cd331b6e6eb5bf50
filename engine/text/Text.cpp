/*
 * Turns a string with tags into placed glyphs and draws them. The work runs in stages whose
 * results are kept for later calls: Shape parses the tags and gets the glyphs, Layout finds the
 * size, breaks the lines and places the glyphs, MakePieces paints them for one scale, and Draw
 * sends the pieces off. Bytes of plain_ link the tables, and glyphs and lines measure in parts of
 * the size until they are placed. Methods that ask or draw run the stages they need themselves,
 * which is why const methods fill members; y goes upwards.
 */
#include "engine/text/Text.h"

#include <unicode/ubidi.h>
#include <unicode/ubrk.h>
#include <unicode/utext.h>

#include <charconv>

#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/render/PaintBox.h"

namespace engine {

namespace {

// Stands for a sprite in the plain text.
constexpr std::string_view kObject = "\xEF\xBF\xBC";

int layouts = 0;
std::function<Sprite(std::string_view)> sprites;

struct Decoded {
  char32_t letter;
  std::size_t length;
};

Decoded Decode(std::string_view text, std::size_t at) {
  std::string_view rest = text.substr(at);
  const char32_t letter = TakeCharacter(rest);
  return {letter, text.size() - at - rest.size()};
}

// Marks that belong to the letter before them, wherever that was found.
bool Joins(char32_t c) {
  return (c >= 0x300 && c < 0x370) || (c >= 0x200b && c <= 0x200d) || (c >= 0xfe00 && c <= 0xfe0f);
}

// Letters of scripts that are read from right to left, and marks that turn the direction.
bool TurnsDirection(char32_t c) {
  return (c >= 0x590 && c < 0x900) || c == 0x200f || c == 0x202b || c == 0x202e || c == 0x2067 ||
         (c >= 0xfb1d && c < 0xfe00) || (c >= 0xfe70 && c < 0xff00) || (c >= 0x10800 && c < 0x11000) ||
         (c >= 0x1e800 && c < 0x1f000);
}

bool Blank(char32_t c) {
  return c == ' ' || c == '\t' || c == 0x3000 || c == 0x200b;
}

// The value of a tag such as <name=value> or <name="value">, or nothing when it is another tag.
std::optional<std::string_view> Value(std::string_view tag, std::string_view name) {
  if (!tag.starts_with(name) || tag.size() <= name.size() || tag[name.size()] != '=') return std::nullopt;
  tag.remove_prefix(name.size() + 1);
  if (tag.size() >= 2 && tag.front() == '"' && tag.back() == '"') tag = tag.substr(1, tag.size() - 2);
  return tag;
}

// Also 、 。 ！ ， ： ； ？
bool EndsPhrase(char32_t c) {
  return c == '.' || c == '!' || c == '?' || c == ':' || c == ';' || c == ',' || c == 0x3001 || c == 0x3002 ||
         c == 0xff01 || c == 0xff0c || c == 0xff1a || c == 0xff1b || c == 0xff1f;
}

UBreakIterator* Breaks(UBreakIteratorType type, const char* language) {
  UErrorCode status = U_ZERO_ERROR;
  auto* made = ubrk_open(type, language, nullptr, 0, &status);
  if (U_FAILURE(status)) Log::Error(std::string("no line breaking: ") + u_errorName(status), "Text");
  return made;
}

// Looks in the font, its fallbacks and their fallbacks, nearer ones first, and no deeper, so fonts
// that name each other cannot loop. When none has the letter, the first font shows its sign for
// missing letters.
Font* FontFor(Font* first, char32_t letter) {
  if (first->Has(letter)) return first;
  for (const auto& font : first->Fallbacks()) {
    if (font->Has(letter)) return font.get();
  }
  for (const auto& font : first->Fallbacks()) {
    for (const auto& further : font->Fallbacks()) {
      if (further->Has(letter)) return further.get();
    }
  }
  return first;
}

// Calls `found` with each place at which `breaks` parts the text.
template <class Found>
void ForEachBreak(UBreakIterator* breaks, std::string_view text, const Found& found) {
  if (!breaks) return;
  UErrorCode status = U_ZERO_ERROR;
  // ICU counts in the units of the source, here bytes of UTF-8, so places index the text directly.
  // The end is reported too, which is why the tables of marks have one entry more than the text.
  UText* source = utext_openUTF8(nullptr, text.data(), std::int64_t(text.size()), &status);
  ubrk_setUText(breaks, source, &status);
  for (int at = ubrk_first(breaks); at != UBRK_DONE; at = ubrk_next(breaks)) found(std::size_t(at));
  utext_close(source);
}

bool HasChinese(std::string_view text) {
  while (!text.empty()) {
    const char32_t letter = TakeCharacter(text);
    if (letter >= 0x4e00 && letter < 0xa000) return true;
  }
  return false;
}

// Marks each byte before which a line may end.
void FindBreaks(std::string_view text, bool wrap, std::vector<char>& breaks) {
  static UBreakIterator *const lines = Breaks(UBRK_LINE, "en"), *const words = Breaks(UBRK_WORD, "zh");
  breaks.assign(text.size() + 1, 0);
  ForEachBreak(lines, text, [&](std::size_t at) { breaks[at] = 1; });
  if (!wrap || !HasChinese(text)) return;
  // After any Chinese letter, say the rules; it reads better where a word ends.
  std::size_t from = 0;
  // Only takes marks away: a word of two Chinese letters from byte 0 to 6 loses the mark at 3, and
  // the one at 6 stays if the line rules set it.
  ForEachBreak(words, text, [&](std::size_t at) {
    for (std::size_t i = from + 1; i < at; ++i) breaks[i] = 0;
    from = at;
  });
}

}  // namespace

void Text::SetSprites(std::function<Sprite(std::string_view)> lookup) {
  // Shaping asks for a sprite's proportions once, so texts shaped before keep their widths until
  // they are shaped again.
  sprites = std::move(lookup);
}

int Text::LayoutCount() {
  return layouts;
}

void Text::Set(std::string_view content, const TextStyle& style, Vec2 box) {
  // Another content, font or markup needs new shaping. Another size or box needs only new lines,
  // as glyphs are measured in parts of the size.
  const bool sameFont = style.font == style_.font && style.markup == style_.markup;
  if (content != content_ || !sameFont) {
    content_ = content;
    shaped_ = laidOut_ = false;
  }
  // Colours need no new layout.
  TextStyle coloured = style_;
  coloured.colour = style.colour;
  coloured.outlineColour = style.outlineColour;
  coloured.shadowColour = style.shadowColour;
  if (coloured != style || box.x != box_.x || box.y != box_.y) laidOut_ = false;
  // The shadow's pieces exist only while it can be seen; when that changes, a scale of 0 makes
  // MakePieces run again.
  if ((style.shadowColour.a > 0) != (style_.shadowColour.a > 0)) paintedScale_ = 0;
  style_ = style;
  box_ = box;
}

// Set compares only the font's pointer and cannot see that the font has gained a fallback; this
// makes the next use shape anew.
void Text::Rebuild() {
  shaped_ = laidOut_ = false;
}

// Splits the content into plain_, without the known tags, and tables with one entry for each of
// its bytes: the character, the span and the sprite it belongs to. Spans hold what tags set; span
// 0 is the plain one and stays open to the end.
void Text::Parse() const {
  plain_.clear();
  characterOf_.clear();
  spanOf_.clear();
  spriteOf_.clear();
  links_.clear();
  spriteNames_.clear();
  spans_.assign(1, {});
  characters_ = 0;
  std::vector<int> open{0};
  const auto add = [&](std::string_view letter, int sprite) {
    plain_ += letter;
    characterOf_.resize(plain_.size(), characters_);
    spanOf_.resize(plain_.size(), open.back());
    spriteOf_.resize(plain_.size(), sprite);
    ++characters_;
  };
  const auto enter = [&](auto change) {
    // Starts from the enclosing span, so a colour inside a link keeps the link. A copy, as
    // push_back may move the spans.
    Span span = spans_[std::size_t(open.back())];
    change(span);
    spans_.push_back(span);
    open.push_back(int(spans_.size()) - 1);
  };
  const std::string_view text = content_;
  for (std::size_t i = 0; i < text.size();) {
    // Without a closing bracket, or with a tag that is not known, the bracket is shown like any
    // letter.
    const std::size_t end = style_.markup && text[i] == '<' ? text.find('>', i) : std::string_view::npos;
    if (end != std::string_view::npos) {
      const std::string_view tag = text.substr(i + 1, end - i - 1);
      bool known = true;
      if (const auto colour = Value(tag, "color")) {
        const auto parsed = Colour::Parse(*colour);
        known = parsed.has_value();
        if (known) enter([&](Span& span) { span.colour = *parsed, span.coloured = true; });
      } else if (const auto link = Value(tag, "link")) {
        links_.emplace_back(*link);
        enter([&](Span& span) { span.link = int(links_.size()) - 1; });
      } else if (const auto sprite = Value(tag, "sprite name")) {
        spriteNames_.emplace_back(*sprite);
        add(kObject, int(spriteNames_.size()) - 1);
      } else if (tag == "/color" || tag == "/link") {
        if (open.size() > 1) open.pop_back();
      } else {
        known = false;
      }
      if (known) {
        i = end + 1;
        continue;
      }
    }
    const auto [letter, length] = Decode(text, i);
    // A real U+FFFD takes three bytes, so length 1 means a broken byte, and the full sign is put
    // in its place. Carriage returns are dropped, which leaves one line end of the pair that
    // Windows writes.
    if (letter == 0xfffd && length == 1) {
      add("\xEF\xBF\xBD", -1);
    } else if (letter != '\r') {
      add(text.substr(i, length), -1);
    }
    i += length;
  }
}

// Gives each letter's first byte its level by the bidirectional algorithm, odd for leftward. Where
// no letter turns the direction levels_ stays empty, and everything reads as level 0.
void Text::FindDirections() const {
  levels_.clear();
  bool turns = false;
  for (std::size_t i = 0; i < plain_.size() && !turns;) {
    const auto [letter, length] = Decode(plain_, i);
    turns = TurnsDirection(letter);
    i += length;
  }
  if (!turns) return;
  std::u16string wide;
  std::vector<std::size_t> byteOf;
  for (std::size_t i = 0; i < plain_.size();) {
    const auto [letter, length] = Decode(plain_, i);
    // ICU wants UTF-16: U+1F600 becomes 0xD83D and 0xDE00. byteOf leads both halves back to the
    // same byte.
    if (letter >= 0x10000) wide += char16_t(0xd7c0 + (letter >> 10));
    wide += char16_t(letter >= 0x10000 ? 0xdc00 | (letter & 0x3ff) : letter);
    byteOf.resize(wide.size(), i);
    i += length;
  }
  UErrorCode status = U_ZERO_ERROR;
  UBiDi* directions = ubidi_open();
  ubidi_setPara(directions, wide.data(), std::int32_t(wide.size()), UBIDI_DEFAULT_LTR, nullptr, &status);
  if (const UBiDiLevel* levels = ubidi_getLevels(directions, &status); U_SUCCESS(status)) {
    levels_.resize(plain_.size());
    for (std::size_t i = 0; i < byteOf.size(); ++i) levels_[byteOf[i]] = levels[i];
  }
  ubidi_close(directions);
}

// Cuts plain_ into runs of one font and one level and has each shaped. Newlines and sprites become
// glyphs without a font: a newline has sprite -1, a sprite its number.
void Text::Shape() const {
  if (shaped_) return;
  shaped_ = true;
  laidOut_ = false;
  ++layouts;
  Parse();
  glyphs_.clear();
  if (!style_.font) return;

  FindBreaks(plain_, style_.wrap, breaks_);
  FindDirections();
  const auto levelAt = [&](std::size_t byte) { return levels_.empty() ? std::uint8_t(0) : levels_[byte]; };

  std::vector<Font::Glyph> shaped;
  std::size_t from = 0;
  Font* font = nullptr;
  const auto flush = [&](std::size_t to) {
    if (font && to > from) {
      shaped.clear();
      font->Shape(plain_, from, to, levelAt(from) & 1, shaped);
      for (const auto& g : shaped) {
        const char32_t letter = Decode(plain_, g.cluster).letter;
        glyphs_.push_back({font, g.id, g.cluster, g.advance, g.x, g.y, characterOf_[g.cluster], spanOf_[g.cluster], -1,
                           Blank(letter), levelAt(from)});
      }
    }
    from = to;
  };
  for (std::size_t i = 0; i < plain_.size();) {
    const auto [letter, length] = Decode(plain_, i);
    if (letter == '\n' || spriteOf_[i] >= 0) {
      flush(i);
      float advance = 0;
      if (spriteOf_[i] >= 0 && sprites) {
        const Sprite sprite = sprites(spriteNames_[std::size_t(spriteOf_[i])]);
        // Sprites stand 1.1 sizes high: one of 64 by 32 is 2.2 wide. An unknown one takes no room.
        if (sprite && sprite.height > 0) advance = sprite.width / sprite.height * 1.1f;
      }
      glyphs_.push_back(
          {nullptr, 0, std::uint32_t(i), advance, 0, 0, characterOf_[i], spanOf_[i], spriteOf_[i], false, levelAt(i)});
      from = i + length;
      font = nullptr;
    } else if (!font || !Joins(letter)) {
      // Joining marks do not get here while a run is open: they stay in the font of their letter,
      // without which the shaper could not set them on it.
      Font* wanted = FontFor(style_.font.get(), letter);
      if (wanted != font || levelAt(i) != levelAt(from)) {
        flush(i);
        font = wanted;
      }
    }
    i += length;
  }
  flush(plain_.size());
  // Cut may add a glyph for the dots later; own_ is where the text's own glyphs end.
  own_ = glyphs_.size();
}

// Lines for a width in parts of the size. A word that is too long is broken anywhere.
void Text::Break(float width, float size, std::vector<Line>& lines) const {
  lines.clear();
  const float spacing = style_.letterSpacing / size;
  // x is where the next glyph starts, solid the width up to the last glyph that is not blank, and
  // chance the last place where the line may end. With width 5 and letters 1 wide, "abc defg"
  // overflows at e; the line ends at chance 4 with width 3, and measuring starts again at d.
  std::size_t from = 0, chance = 0;
  float x = 0, solid = 0, solidAtChance = 0;
  for (std::size_t i = 0; i < own_;) {
    const Glyph& glyph = glyphs_[i];
    if (!glyph.font && glyph.sprite < 0) {
      lines.push_back({from, i, solid});
      from = chance = ++i;
      x = solid = 0;
      continue;
    }
    // Glyphs of one cluster share a byte and must not be parted.
    if (i > from && breaks_[glyph.byte] && glyph.byte != glyphs_[i - 1].byte) {
      chance = i;
      solidAtChance = solid;
    }
    const float end = x + glyph.advance;
    // Blanks may hang over the edge. An overfull line keeps at least one glyph through i > from,
    // else a narrow box would never end the loop; the small tolerance takes up rounding.
    if (!glyph.blank && end > width * 1.0001f && i > from) {
      if (chance > from) {
        lines.push_back({from, chance, solidAtChance});
        from = i = chance;
      } else {
        lines.push_back({from, i, solid});
        from = chance = i;
      }
      x = solid = 0;
      continue;
    }
    if (!glyph.blank) solid = end;
    x = end + spacing;
    ++i;
  }
  lines.push_back({from, own_, solid});
}

Vec2 Text::Preferred(float width) const {
  Shape();
  if (glyphs_.empty() || style_.size <= 0) return {};
  std::vector<Line> lines;
  Break(style_.wrap ? width / style_.size : std::numeric_limits<float>::infinity(), style_.size, lines);
  float widest = 0;
  for (const Line& line : lines) widest = std::max(widest, line.width);
  return {widest * style_.size, float(lines.size()) * style_.lineHeight * style_.size};
}

// Lines end with their phrases where they can. Else one lonely word or letter on the last line looks lost: the lines
// become about equally long instead.
void Text::Balance() const {
  constexpr std::size_t kFew = 4;
  constexpr float kLonely = 0.25f;
  const std::size_t count = lines_.size();
  if (count < 2 || count > kFew) return;
  float widest = 0;
  for (const Line& line : lines_) widest = std::max(widest, line.width);
  std::vector<Line> tried;
  // As many lines, and no word broken in two.
  const auto holds = [&](float width) {
    Break(width, shownSize_, tried);
    return tried.size() == count && std::all_of(tried.begin(), tried.end() - 1, [&](const Line& line) {
             return line.to >= glyphs_.size() || !glyphs_[line.to].font || breaks_[glyphs_[line.to].byte];
           });
  };
  // The first search lets lines end only behind phrases, by clearing the other marks in breaks_
  // for a while; Break and holds read them there.
  const std::vector<char> words = breaks_;
  std::uint32_t last = 0;
  for (const Glyph& glyph : glyphs_) {
    // last is the latest glyph that is no blank, so the mark after "Well, " is kept for its comma.
    if (glyph.byte != last && !EndsPhrase(Decode(plain_, last).letter)) breaks_[glyph.byte] = 0;
    if (!glyph.blank) last = glyph.byte;
  }
  constexpr int kSteps = 12;
  // Tries 13 widths from narrow to wide and takes the first that holds: with widest 10, two lines
  // and room for 11 it goes 5, 5.5 and so on up to 11.
  const float least = widest / float(count), step = (box_.x / shownSize_ - least) / kSteps;
  bool found = false;
  for (int i = 0; i <= kSteps && !found; ++i) {
    found = holds(least + step * float(i)) && std::none_of(tried.begin(), tried.end(), [&](const Line& line) {
              const bool isBetween = &line != &tried.front() && &line != &tried.back();
              return line.width < (isBetween ? 2 * kLonely : kLonely) * widest;
            });
  }
  // Back to all marks before the second search and for later layouts.
  breaks_ = words;
  if (found) return lines_.swap(tried);
  if (lines_.back().width > kLonely * widest) return;
  // Halves the range six times towards the narrowest width that still gives as many lines without
  // a broken word.
  float low = widest / float(count), high = widest;
  for (int step = 0; step < 6; ++step) {
    const float middle = (low + high) / 2;
    (holds(middle) ? high : low) = middle;
  }
  // tried has the lines of the last attempt, which may have failed, so the best width is broken
  // once more.
  if (holds(high)) lines_ = std::move(tried);
}

// Stands the letters beside each other in the order in which they are seen, and keeps them in that in which they are
// read.
void Text::PlaceLine(const Line& line, float x, float base) const {
  const std::size_t first = placed_.size(), count = line.to - line.from;
  const auto place = [&](std::size_t g) {
    const Glyph& glyph = glyphs_[g];
    // The slot follows reading order while x advances in the order seen; CaretAt relies on the
    // former.
    placed_[first + g - line.from] = {g, {x + glyph.x * shownSize_, base + glyph.y * shownSize_}};
    x += glyph.advance * shownSize_ + style_.letterSpacing;
  };
  placed_.resize(first + count);
  if (levels_.empty()) {
    for (std::size_t g = line.from; g < line.to; ++g) place(g);
    return;
  }
  // Blanks at the end hang over, as everywhere.
  std::size_t solid = line.to;
  while (solid > line.from && glyphs_[solid - 1].blank) --solid;
  std::vector<UBiDiLevel> levels;
  for (std::size_t g = line.from; g < solid; ++g) levels.push_back(glyphs_[g].level);
  std::vector<std::int32_t> order(levels.size());
  // order[i] is the letter seen at place i: levels 0 0 1 1 give 0 1 3 2.
  ubidi_reorderVisual(levels.data(), std::int32_t(levels.size()), order.data());
  for (const std::int32_t seen : order) place(line.from + std::size_t(seen));
  for (std::size_t g = solid; g < line.to; ++g) place(g);
}

// Leaves as many whole characters of the line as have room before "…".
void Text::Cut() const {
  static UBreakIterator* const characters = Breaks(UBRK_CHARACTER, "en");
  constexpr std::string_view kDots = "…";
  // Marks the bytes where a character as readers see it begins, so that a letter is not cut off
  // from its accents.
  std::vector<char> begins(plain_.size() + 1);
  ForEachBreak(characters, plain_, [&](std::size_t at) { begins[at] = 1; });
  Font* font = FontFor(style_.font.get(), U'…');
  std::vector<Font::Glyph> dots;
  font->Shape(kDots, 0, kDots.size(), false, dots);
  const float spacing = style_.letterSpacing / shownSize_, room = box_.x / shownSize_ - dots[0].advance - spacing;

  Line& line = lines_[0];
  const std::size_t end = std::exchange(line.to, line.from);
  line.width = 0;
  float width = 0;
  for (std::size_t i = line.from; i < end; ++i) {
    width += glyphs_[i].advance;
    if (width > room) break;
    // An end counts only where the next glyph opens a new character, and not on a blank, so "Hello
    // world" cut behind the space gives "Hello…".
    const bool ends = i + 1 == own_ || (glyphs_[i + 1].byte != glyphs_[i].byte && begins[glyphs_[i + 1].byte]);
    if (ends && !glyphs_[i].blank) line = {line.from, i + 1, width};
    width += spacing;
  }
  line.width += spacing + dots[0].advance;
  lines_.resize(1);
  // It stands where the text goes on.
  const bool leftwards = std::ranges::all_of(glyphs_, [](const Glyph& glyph) { return glyph.level > 0; });
  // The dots take character and span of the glyph at which the line was cut, or of the last one,
  // and so its colour and its turn to be shown. Standing behind own_, they are dropped again by
  // the next Layout.
  const Glyph& next = glyphs_[std::min(line.to, own_ - 1)];
  glyphs_.push_back(
      {font, dots[0].id, next.byte, dots[0].advance, 0, 0, next.character, next.span, -1, false, leftwards});
}

void Text::Layout() const {
  // Shape clears laidOut_ when it has work to do, so it has to come before the test.
  Shape();
  if (laidOut_) return;
  laidOut_ = true;
  ++layouts;
  paintedScale_ = 0;
  placed_.clear();
  lines_.clear();
  shownSize_ = style_.size;
  fits_ = true;
  if (glyphs_.empty() || style_.size <= 0) return;
  glyphs_.resize(own_);

  const bool wrap = style_.wrap && box_.x > 0;
  // Each try leaves its lines in lines_, so the last call must be for the size that is shown.
  // Without a smallest size anything fits, and nothing is shrunk or cut.
  const auto fits = [&](float size) {
    Break(wrap ? box_.x / size : std::numeric_limits<float>::infinity(), size, lines_);
    if (style_.smallest <= 0) return true;
    for (std::size_t i = 0; i < lines_.size(); ++i) {
      if (box_.x > 0 && lines_[i].width * size > box_.x * 1.001f) return false;
      // A word broken in two is no fit.
      const std::size_t next = lines_[i].to;
      if (i + 1 < lines_.size() && next < glyphs_.size() && glyphs_[next].font && !breaks_[glyphs_[next].byte])
        return false;
    }
    // The spacing of one line beyond its size may stick out: two lines of size 20 at line height
    // 1.2 are 48 tall and still fit a box of 44.
    return box_.y <= 0 ||
           float(lines_.size()) * style_.lineHeight * size <= box_.y * 1.001f + size * (style_.lineHeight - 1);
  };
  if (!fits(shownSize_)) {
    // Halves the range down to half a pixel: between 20 and 40 that takes six tries. low is the
    // smallest size or one that fitted.
    float low = std::min(style_.smallest, style_.size), high = style_.size;
    while (high - low > 0.5f) {
      const float middle = (low + high) / 2;
      (fits(middle) ? low : high) = middle;
    }
    shownSize_ = low;
    fits_ = fits(low);
  }
  if (wrap) Balance();
  if (!fits_ && !wrap && style_.cut) Cut();

  const float size = shownSize_, step = style_.lineHeight * size, height = step * float(lines_.size());
  // The upper edge of the block, as y goes up: a box of 100 with 40 of text gives 100 for top, 40
  // for bottom and 70 for the middle.
  const float top = style_.up == TextStyle::Up::Top      ? box_.y
                    : style_.up == TextStyle::Up::Bottom ? height
                                                         : (box_.y + height) / 2;
  for (std::size_t i = 0; i < lines_.size(); ++i) {
    const Line& line = lines_[i];
    const float room = box_.x - line.width * size;
    const float x = style_.across == TextStyle::Across::Left    ? 0
                    : style_.across == TextStyle::Across::Right ? room
                                                                : room / 2;
    // Capitals stand in the middle of their line.
    const float base = top - step * (float(i) + 0.5f) - style_.font->CapHeight() * size / 2;
    const bool isCut = glyphs_.size() > own_;
    const float dots = isCut ? glyphs_[own_].advance * size : 0;
    const bool leftwards = isCut && glyphs_[own_].Leftwards();
    // The line's width already includes the dots. In a leftward text they stand at the left, and
    // the letters move over by their width.
    PlaceLine(line, leftwards ? x + dots + style_.letterSpacing : x, base);
    if (isCut) placed_.push_back({own_, {leftwards ? x : x + line.width * size - dots, base}});
  }
}

// Where a caret stands before a letter, or behind it.
float Text::EdgeOf(const Placed& placed, bool end) const {
  const Glyph& glyph = glyphs_[placed.glyph];
  // The front of a leftward letter is its right edge: the two flags differ exactly when the right
  // edge is wanted.
  return placed.at.x + (end != glyph.Leftwards() ? glyph.advance * shownSize_ : 0);
}

float Text::ShownSize() const {
  Layout();
  return shownSize_;
}

bool Text::Fits() const {
  Layout();
  return fits_;
}

int Text::LineCount() const {
  Layout();
  return int(lines_.size());
}

int Text::CharacterCount() const {
  Shape();
  return characters_;
}

std::string_view Text::LinkAt(Vec2 point) const {
  Layout();
  const float size = shownSize_;
  for (const Placed& placed : placed_) {
    const Glyph& glyph = glyphs_[placed.glyph];
    const int link = spans_[std::size_t(glyph.span)].link;
    if (link < 0) continue;
    const float below = placed.at.y - size * 0.25f;
    if (point.x >= placed.at.x && point.x < placed.at.x + glyph.advance * size && point.y >= below &&
        point.y < below + size * style_.lineHeight) {
      return links_[std::size_t(link)];
    }
  }
  return {};
}

Vec2 Text::CaretAt(int character) const {
  Layout();
  const float drop = shownSize_ * 0.2f;
  const Placed* last = nullptr;
  for (const Placed& placed : placed_) {
    // The first glyph at or behind the character, since the later characters of a ligature have no
    // glyph of their own.
    if (glyphs_[placed.glyph].character >= character) return {EdgeOf(placed, false), placed.at.y - drop};
    last = &placed;
  }
  if (last) return {EdgeOf(*last, true), last->at.y - drop};
  const float middle = style_.across == TextStyle::Across::Left    ? 0
                       : style_.across == TextStyle::Across::Right ? 1
                                                                   : 0.5f;
  const float up = style_.up == TextStyle::Up::Top ? 1 : style_.up == TextStyle::Up::Bottom ? 0 : 0.5f;
  return {box_.x * middle, (box_.y - shownSize_) * up};
}

int Text::CharacterAt(Vec2 point) const {
  Layout();
  // Both edges of each glyph are offered, the back one for the character after it. Within a line
  // the row term is 0: with a step of 40, a point 15 from the line's middle adds nothing and one
  // 25 away adds 10000.
  const float step = style_.lineHeight * shownSize_;
  int nearest = 0;
  float best = std::numeric_limits<float>::infinity();
  const auto offer = [&](Vec2 at, int character) {
    // A line's height counts for more than any distance along it.
    const float away =
        std::abs(at.x - point.x) + std::floor(std::abs(at.y + step * 0.3f - point.y) / (step / 2)) * 1e4f;
    if (away < best) {
      best = away;
      nearest = character;
    }
  };
  for (const Placed& placed : placed_) {
    const Glyph& glyph = glyphs_[placed.glyph];
    offer({EdgeOf(placed, false), placed.at.y}, glyph.character);
    offer({EdgeOf(placed, true), placed.at.y}, glyph.character + 1);
  }
  return nearest;
}

void Text::MakePieces(float scale) const {
  const auto generation = PaintBox::Shared().Generation();
  if (paintedScale_ == scale && paintedGeneration_ == generation) return;
  paintedScale_ = scale;
  paintedGeneration_ = generation;
  pieces_.clear();
  // A text that was made smaller to fit has a thinner rim.
  const float size = shownSize_ * scale, shrunk = style_.size > 0 ? size / style_.size : scale;
  // A text of size 40 shown at 20 with scale 2 is painted at 40, and a rim of 4 stays 4 instead of
  // 8.
  const float outline = style_.outline * shrunk;
  const auto layer = [&](int number, float grown, Vec2 shift) {
    for (std::size_t i = 0; i < placed_.size(); ++i) {
      const Glyph& glyph = glyphs_[placed_[i].glyph];
      if (!glyph.font || glyph.blank) continue;
      const Vec2 pen = placed_[i].at * scale + shift;
      // Large letters may stand a little off; small ones are painted for each quarter of a pixel.
      const float quarters = size < 48 ? std::floor(pen.x * 4 + 0.5f) : std::floor(pen.x + 0.5f) * 4;
      // For a small letter at 10.3, quarters is 41, so x is 10 and the quarter 1. Rounding down
      // keeps the quarter from 0 to 3 for negative places too, as the key in Picture needs.
      const float x = std::floor(quarters / 4), y = std::floor(pen.y + 0.5f);
      const auto& image = glyph.font->Picture(glyph.id, size, grown, int(quarters - x * 4));
      if (!image.sprite) continue;
      pieces_.push_back({i,
                         image.sprite,
                         {x + image.left, y + image.top - image.sprite.height, image.sprite.width, image.sprite.height},
                         number});
    }
  };
  // Whole layers in turn, so that no letter's rim or shadow covers the face of its neighbour.
  if (style_.shadowColour.a > 0) layer(0, outline, style_.shadow * shrunk);
  if (outline > 0) layer(1, outline, {});
  layer(2, 0, {});
}

void Text::Draw(DrawList& list, Vec2 at, const Paint& paint) const {
  Layout();
  if (placed_.empty()) return;
  const Transform2& transform = list.CurrentTransform();
  float scale = list.SteadyScale();
  if (!list.Steady()) {
    // Letters are painted for a few sizes only, so that a growing text does not fill the page.
    const float now = std::sqrt(std::abs(transform.x.x * transform.y.y - transform.x.y * transform.y.x));
    if (now <= 0) return;
    // Rounds to half powers of two: 1.3 times the steady scale is painted at 1.414 times and drawn
    // smaller.
    scale *= std::exp2(std::round(std::log2(now / scale) * 2) / 2);
  }
  MakePieces(scale);
  if (!hook_ && transform.Straight() && transform.x.x > 0 && transform.y.y > 0) {
    DrawUpright(list, at, paint, scale);
  } else {
    DrawFreely(list, at, paint, scale);
  }
  DrawSprites(list, at, paint);
}

bool Text::Shown(std::size_t placed) const {
  // Negative shows everything. Counting characters makes all glyphs of one appear together.
  return visible_ < 0 || glyphs_[placed_[placed].glyph].character < visible_;
}

Colour Text::ColourOf(std::size_t placed) const {
  const Span& span = spans_[std::size_t(glyphs_[placed_[placed].glyph].span)];
  // A colour from a tag replaces the text's but is multiplied by its alpha, so marked parts fade
  // with the rest.
  return span.coloured ? span.colour * Colour{1, 1, 1, style_.colour.a} : style_.colour;
}

std::uint32_t Text::Packed(const DrawList& list, const Paint& paint, const Piece& piece, Colour own) const {
  const Colour colour = piece.layer == 0 ? style_.shadowColour : piece.layer == 1 ? style_.outlineColour : own;
  return list.Tinted({colour * paint.colour, paint.grey, paint.additive}, true);
}

// Makes something of all pieces that are shown, and sends it off in runs: the pages change seldom.
template <class Run, class Send, class Make>
void Text::InRuns(Run& run, Send send, Make make) const {
  const std::shared_ptr<Texture>* texture = nullptr;
  run.clear();
  for (const Piece& piece : pieces_) {
    if (!Shown(piece.placed)) continue;
    // Sends before adding when the texture changes, which keeps the pieces, and with them the
    // layers, in order.
    if (texture && *texture != piece.sprite.texture) {
      send(*texture);
      run.clear();
    }
    texture = &piece.sprite.texture;
    run.push_back(make(piece));
  }
  if (texture) send(*texture);
}

void Text::DrawUpright(DrawList& list, Vec2 at, const Paint& paint, float scale) const {
  static std::vector<DrawList::Quad> quads;
  const Transform2& transform = list.CurrentTransform();
  Vec2 corner = transform.Point(at), grow = {transform.x.x / scale, transform.y.y / scale};
  // Pieces are in painted pixels, and grow brings them to the size wanted now. In a steady list
  // they are drawn one to one from a whole pixel, which keeps them sharp.
  if (list.Steady()) {
    corner = {std::round(corner.x), std::round(corner.y)};
    grow = {1, 1};
  }
  InRuns(
      quads, [&](const auto& texture) { list.Quads(texture, quads); },
      [&](const Piece& piece) {
        const Sprite& s = piece.sprite;
        const Vec2 low = corner + piece.at.Min() * grow, size = piece.at.Size() * grow;
        return DrawList::Quad{{low.x, low.y, size.x, size.y},
                              {s.x, s.y + s.height},
                              {s.width, 0},
                              {0, -s.height},
                              Packed(list, paint, piece, ColourOf(piece.placed))};
      });
}

// Turned, or with letters that the hook has moved.
void Text::DrawFreely(DrawList& list, Vec2 at, const Paint& paint, float scale) const {
  const auto cornersOf = [scale](const Piece& piece) -> std::array<Vec2, 4> {
    const Vec2 a = piece.at.Min() / scale, b = piece.at.Max() / scale;
    return {a, {b.x, a.y}, b, {a.x, b.y}};
  };
  std::vector<Letter> letters;
  std::vector<int> letterOf(placed_.size(), -1);
  std::vector<std::array<Vec2, 4>> before;
  if (hook_) {
    for (const Piece& piece : pieces_) {
      if (piece.layer != 2 || !Shown(piece.placed)) continue;
      const auto c = before.emplace_back(cornersOf(piece));
      letterOf[piece.placed] = int(letters.size());
      letters.push_back(
          {glyphs_[placed_[piece.placed].glyph].character, {c[0], c[1], c[2], c[3]}, ColourOf(piece.placed)});
    }
    // The hook may move corners and change colours, but must leave number and order, as letterOf
    // counts on them.
    hook_(letters);
  }
  static std::vector<DrawList::Patch> patches;
  InRuns(
      patches, [&](const auto& texture) { list.Patches(texture, patches); },
      [&](const Piece& piece) {
        std::array<Vec2, 4> corners = cornersOf(piece);
        Colour own = ColourOf(piece.placed);
        if (const int letter = letterOf[piece.placed]; letter >= 0) {
          // Outline and shadow follow the letter that they belong to.
          const Letter& l = letters[std::size_t(letter)];
          const Vec2 from = before[std::size_t(letter)][0], size = before[std::size_t(letter)][2] - from;
          own = l.colour;
          for (Vec2& corner : corners) {
            // Places the corner relative to the untouched face: with a face that starts at 10 and
            // is 20 wide, a rim corner at 8 has u -0.1. The letter's moved corners then give its
            // new place.
            const float u = (corner.x - from.x) / size.x, v = (corner.y - from.y) / size.y;
            corner = Lerp(Lerp(l.corners[0], l.corners[1], u), Lerp(l.corners[3], l.corners[2], u), v);
          }
        }
        const Sprite& s = piece.sprite;
        DrawList::Patch patch{{}, {s.x, s.y + s.height}, {s.x + s.width, s.y}, Packed(list, paint, piece, own)};
        // The position is added after the hook, which thus works in the text's own coordinates.
        for (std::size_t i = 0; i < 4; ++i) patch.at[i] = list.CurrentTransform().Point(at + corners[i]);
        return patch;
      });
}

void Text::DrawSprites(DrawList& list, Vec2 at, const Paint& paint) const {
  if (spriteNames_.empty() || !sprites) return;
  for (std::size_t i = 0; i < placed_.size(); ++i) {
    const Glyph& glyph = glyphs_[placed_[i].glyph];
    if (glyph.sprite < 0 || !Shown(i)) continue;
    const Sprite sprite = sprites(spriteNames_[std::size_t(glyph.sprite)]);
    if (!sprite) continue;
    // Centred on the capitals: at size 20 with capitals of 0.7 it reaches from 4 below the base
    // line to 18 above.
    const float height = shownSize_ * 1.1f, middle = placed_[i].at.y + style_.font->CapHeight() * shownSize_ / 2;
    Paint own = paint;
    own.colour.a *= style_.colour.a;
    list.Draw(sprite, {at.x + placed_[i].at.x, at.y + middle - height / 2, glyph.advance * shownSize_, height}, own);
  }
}

}  // namespace engine
