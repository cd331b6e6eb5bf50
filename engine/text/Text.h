#pragma once

#include <functional>
#include <limits>
#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Colour.h"
#include "engine/render/DrawList.h"
#include "engine/text/Font.h"

namespace engine {

// How a text looks. Lengths are in units.
struct TextStyle {
  enum class Across { Left, Centre, Right };
  enum class Up { Top, Middle, Bottom };

  std::shared_ptr<Font> font;
  float size = 36;
  // Above 0: a text that does not fit its box shrinks, down to this size.
  float smallest = 0;
  // A single line that does not fit even then ends with "…".
  bool cut = false;
  Colour colour;
  float outline = 0;
  Colour outlineColour{0, 0, 0, 1};
  // A copy below everything, moved by this; none while it is clear.
  Vec2 shadow;
  Colour shadowColour{0, 0, 0, 0};
  float letterSpacing = 0;
  // In parts of the size.
  float lineHeight = 1.15f;
  Across across = Across::Centre;
  Up up = Up::Middle;
  bool wrap = true;
  bool markup = true;

  bool operator==(const TextStyle&) const = default;
};

// A text in a box: laid out when it, its style or its box changes, and then only drawn.
//
// Markup: <color=#RRGGBB> or <color=#RRGGBBAA> up to </color>, <sprite name="…">, <link="id"> up to </link>. Whatever
// is none of these stays as it is written. Characters are counted without markup; a sprite is one character.
class Text {
 public:
  Text() = default;
  explicit Text(std::string content, const TextStyle& style = {}, Vec2 box = {}) {
    Set(std::move(content), style, box);
  }

  // Costs nothing when all is as before.
  void Set(std::string_view content, const TextStyle& style, Vec2 box);
  void SetContent(std::string_view content) { Set(content, style_, box_); }
  void SetStyle(const TextStyle& style) { Set(content_, style, box_); }
  void SetBox(Vec2 box) { Set(content_, style_, box); }
  // For changes that the text cannot see, such as a new fallback font.
  void Rebuild();

  const std::string& Content() const { return content_; }
  const TextStyle& Style() const { return style_; }
  Vec2 Box() const { return box_; }

  // What the text would take at its full size if lines could be this wide.
  Vec2 Preferred(float width = std::numeric_limits<float>::infinity()) const;
  // The size it is shown at, after shrinking.
  float ShownSize() const;
  // False when it finds no room even at its smallest size, if it has one.
  bool Fits() const;
  int LineCount() const;
  int CharacterCount() const;
  // Shows only the first characters; all when negative.
  void SetVisibleCharacters(int count) { visible_ = count; }
  int VisibleCharacters() const { return visible_; }

  // The id of the link at a point of the box (from its lower left corner); empty when there is none.
  std::string_view LinkAt(Vec2 point) const;
  // Where a caret stands before this character: its lower end, in the box.
  Vec2 CaretAt(int character) const;
  // The character whose left half, or whose predecessor's right half, is nearest to the point.
  int CharacterAt(Vec2 point) const;

  // One visible character, before it is drawn: its corners in the box (lower left, lower right, upper right, upper
  // left).
  struct Letter {
    int character;
    Vec2 corners[4];
    Colour colour;
  };
  // Called at every drawing with all visible characters; what it changes is drawn.
  void SetLetterHook(std::function<void(std::span<Letter>)> hook) { hook_ = std::move(hook); }

  // The box's lower left corner lies at `at`, in the list's units.
  void Draw(DrawList& list, Vec2 at, const Paint& paint = {}) const;

  // Where <sprite name="…"> finds its pictures, for all texts. Unknown names show nothing.
  static void SetSprites(std::function<Sprite(std::string_view name)> lookup);

  // How many layouts were made so far, to see that unchanged texts make none.
  static int LayoutCount();

 private:
  struct Span {
    Colour colour;
    bool coloured = false;
    int link = -1;
  };
  // A shaped letter, measured in parts of the size.
  struct Glyph {
    Font* font;
    std::uint32_t id, byte;
    float advance, x, y;
    int character, span, sprite;
    bool blank;
    // Odd where it is read from right to left; higher ones stand within lower ones.
    std::uint8_t level = 0;
    bool Leftwards() const { return level & 1; }
  };
  struct Line {
    std::size_t from, to;
    float width;
  };
  struct Placed {
    std::size_t glyph;
    Vec2 at;
  };
  // A letter's picture, in pixels from the box's corner at one scale.
  struct Piece {
    std::size_t placed;
    Sprite sprite;
    Rect at;
    int layer;
  };

  void Parse() const;
  void Shape() const;
  void Break(float width, float size, std::vector<Line>& lines) const;
  void Balance() const;
  void FindDirections() const;
  void PlaceLine(const Line& line, float x, float base) const;
  float EdgeOf(const Placed& placed, bool end) const;
  void Cut() const;
  void Layout() const;
  void MakePieces(float scale) const;
  bool Shown(std::size_t placed) const;
  Colour ColourOf(std::size_t placed) const;
  std::uint32_t Packed(const DrawList& list, const Paint& paint, const Piece& piece, Colour own) const;
  template <class Run, class Send, class Make>
  void InRuns(Run& run, Send send, Make make) const;
  void DrawUpright(DrawList& list, Vec2 at, const Paint& paint, float scale) const;
  void DrawFreely(DrawList& list, Vec2 at, const Paint& paint, float scale) const;
  void DrawSprites(DrawList& list, Vec2 at, const Paint& paint) const;

  std::string content_;
  TextStyle style_;
  Vec2 box_;
  int visible_ = -1;
  std::function<void(std::span<Letter>)> hook_;

  // Everything below follows from the fields above and is made when it is first asked for.
  mutable bool shaped_ = false, laidOut_ = false;
  mutable std::string plain_;
  mutable std::vector<int> characterOf_, spanOf_, spriteOf_;
  mutable std::vector<Span> spans_;
  mutable std::vector<std::string> links_, spriteNames_;
  mutable std::vector<char> breaks_;
  // Of each byte; empty when all is read from left to right.
  mutable std::vector<std::uint8_t> levels_;
  // Behind the text's own glyphs stands the "…" of one that is cut.
  mutable std::vector<Glyph> glyphs_;
  mutable std::size_t own_ = 0;
  mutable int characters_ = 0;
  mutable float shownSize_ = 0;
  mutable bool fits_ = true;
  mutable std::vector<Line> lines_;
  mutable std::vector<Placed> placed_;
  mutable std::vector<Piece> pieces_;
  mutable float paintedScale_ = 0;
  mutable std::uint32_t paintedGeneration_ = 0;
};

}  // namespace engine
