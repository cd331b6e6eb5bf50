#pragma once

#include "engine/base/EnumNames.h"
#include "engine/text/Text.h"
#include "engine/ui/Graphic.h"

namespace engine {

// A text on an element. Its colour is the graphic's.
class Label : public Graphic {
 public:
  Label();

  const std::string& GetText() const { return text_.Content(); }
  // From now on this text, whatever the language.
  void SetText(std::string_view text);
  // The text of a term, now and after every change of language.
  void SetTerm(const std::string& term);
  const std::string& Term() const { return term_; }
  // Looks all terms and letters up again, after a change of language.
  static void RefreshTerms();

  const TextStyle& Style() const { return style_; }
  void SetStyle(const TextStyle& style);
  void SetFont(std::string name);
  void SetSize(float size) { Set(style_.size, size); }
  // It shrinks down to this size where it finds no room.
  void SetSmallest(float size) { Set(style_.smallest, size); }
  void SetCut(bool cut) { Set(style_.cut, cut); }
  void SetOutline(float width) { Set(style_.outline, width); }
  void SetOutlineColour(Colour colour) { Set(style_.outlineColour, colour); }
  // A copy below the letters, this far down.
  void SetDrop(float distance);
  void SetDropColour(Colour colour) { Set(style_.shadowColour, colour); }
  void SetSpacing(float spacing) { Set(style_.letterSpacing, spacing); }
  void SetAlign(Align align);
  void SetWrap(bool wrap) { Set(style_.wrap, wrap); }
  void SetMarkup(bool markup) { Set(style_.markup, markup); }

  // Hooks for single letters, visible characters, links: see there. What changes it needs no word to the label.
  Text& Letters();
  void SetVisibleCharacters(int count);
  // The id of the link at a point of the world; empty when there is none.
  std::string_view LinkAt(Vec3 worldPoint);

  Vec2 Wanted(float width) override;
  void OnPaint(Painter& painter) override;

 private:
  template <class T>
  void Set(T& field, const T& value) {
    if (field == value) return;
    field = value;
    wantedWidth_ = -1;
    restyled_ = true;
    Changed();
  }

  Text text_;
  TextStyle style_;
  std::string term_, fontName_;
  bool restyled_ = true;
  float wantedWidth_ = -1;
  Vec2 wanted_;
};

}  // namespace engine
