/*
 * Shows a text, or the text looked up for a term, in a style that is handed on late. Setters
 * change style_ and mark it; Letters passes it to the text before that is measured, searched or
 * drawn, so several changes cost one restyling. The measured size is kept until text, style or
 * width changes.
 */
#include "engine/ui/Label.h"

#include "engine/render/DrawList.h"
#include "engine/scene/Scene.h"
#include "engine/ui/UiSources.h"

namespace engine {

Label::Label() {
  style_.font = UiSources::FindFont({});
}

void Label::SetText(std::string_view text) {
  // Comes before the comparison: even an equal text cuts the tie to the term, so RefreshTerms
  // leaves it alone.
  term_.clear();
  if (text == text_.Content()) return;
  text_.SetContent(text);
  wantedWidth_ = -1;
  Changed();
}

void Label::SetTerm(const std::string& term) {
  SetText(UiSources::FindText(term));
  // Must follow SetText, which clears the term.
  term_ = term;
}

void Label::RefreshTerms() {
  for (Label* label : Scene::FindAll<Label>(true)) {
    label->SetFont(label->fontName_);
    // Passes a copy, since SetText empties term_ while SetTerm still needs the name.
    if (!label->term_.empty()) label->SetTerm(std::string(label->term_));
  }
}

void Label::SetStyle(const TextStyle& style) {
  SetColour(style.colour);
  Set(style_, style);
}
void Label::SetFont(std::string name) {
  fontName_ = std::move(name);
  Set(style_.font, UiSources::FindFont(fontName_));
}
void Label::SetDrop(float distance) {
  // A clear shadow colour would leave the drop unseen, so it takes the outline's.
  if (style_.shadowColour.a == 0) style_.shadowColour = style_.outlineColour;
  Set(style_.shadow, Vec2{0, -distance});
}
// Quarters decide: 0.2 across is left, 0.5 centre and 0.8 right.
void Label::SetAlign(Align align) {
  Set(style_.across, align.x < 0.25f   ? TextStyle::Across::Left
                     : align.x > 0.75f ? TextStyle::Across::Right
                                       : TextStyle::Across::Centre);
  Set(style_.up, align.y < 0.25f   ? TextStyle::Up::Bottom
                 : align.y > 0.75f ? TextStyle::Up::Top
                                   : TextStyle::Up::Middle);
}

Text& Label::Letters() {
  if (restyled_) text_.SetStyle(style_);
  restyled_ = false;
  return text_;
}

void Label::SetVisibleCharacters(int count) {
  if (count == text_.VisibleCharacters()) return;
  text_.SetVisibleCharacters(count);
  Changed();
}

std::string_view Label::LinkAt(Vec3 worldPoint) {
  const Rect area = Object().LocalRect();
  Letters().SetBox(area.Size());
  const Vec3 local = Object().ToLocal(worldPoint);
  return text_.LinkAt({local.x - area.x, local.y - area.y});
}

Vec2 Label::Wanted(float width) {
  // A kept width of -1 stands for a size not measured since the last change.
  if (width != wantedWidth_) {
    wantedWidth_ = width;
    wanted_ = Letters().Preferred(style_.wrap ? width : kAnyWidth);
    // Rounding must not break a line that just fits.
    wanted_ = {std::ceil(wanted_.x) + 1, std::ceil(wanted_.y)};
  }
  return wanted_;
}

void Label::OnPaint(Painter& painter) {
  const Rect area = Object().LocalRect();
  // Alpha is left out of the style and given to Draw instead, so fading does not restyle the
  // letters.
  if (const Colour colour = GetColour().WithAlpha(1); colour != style_.colour) {
    style_.colour = colour;
    restyled_ = true;
  }
  Letters();
  text_.SetBox(area.Size());
  text_.Draw(painter.list, area.Min(), {Colour{1, 1, 1, Alpha()}, Grey()});
}

}  // namespace engine
