#include "engine/ui/Label.h"

#include "engine/render/DrawList.h"
#include "engine/scene/Scene.h"
#include "engine/ui/UiSources.h"

namespace engine {

Label::Label() {
  style_.font = UiSources::FindFont({});
  Restyle();
}

void Label::Restyle() {
  wantedWidth_ = -1;
  text_.SetStyle(style_);
  Changed();
}

void Label::SetText(std::string_view text) {
  term_.clear();
  if (text == text_.Content()) return;
  text_.SetContent(text);
  wantedWidth_ = -1;
  Changed();
}

void Label::SetTerm(const std::string& term) {
  SetText(UiSources::FindText(term));
  term_ = term;
}

void Label::RefreshTerms() {
  for (Label* label : Scene::FindAll<Label>(true)) {
    label->SetFont(label->fontName_);
    if (!label->term_.empty()) label->SetTerm(std::string(label->term_));
  }
}

void Label::SetStyle(const TextStyle& style) {
  style_ = style;
  SetColour(style.colour);
  Restyle();
}
void Label::SetFont(std::string name) {
  fontName_ = std::move(name);
  style_.font = UiSources::FindFont(fontName_);
  Restyle();
}
void Label::SetSize(float size) {
  style_.size = size;
  Restyle();
}
void Label::SetSmallest(float size) {
  style_.smallest = size;
  Restyle();
}
void Label::SetOutline(float width) {
  style_.outline = width;
  Restyle();
}
void Label::SetOutlineColour(Colour colour) {
  style_.outlineColour = colour;
  Restyle();
}
void Label::SetDrop(float distance) {
  style_.shadow = {0, -distance};
  if (style_.shadowColour.a == 0) style_.shadowColour = style_.outlineColour;
  Restyle();
}
void Label::SetDropColour(Colour colour) {
  style_.shadowColour = colour;
  Restyle();
}
void Label::SetSpacing(float spacing) {
  style_.letterSpacing = spacing;
  Restyle();
}
void Label::SetAlign(Align align) {
  style_.across = align.x < 0.25f   ? TextStyle::Across::Left
                  : align.x > 0.75f ? TextStyle::Across::Right
                                    : TextStyle::Across::Centre;
  style_.up = align.y < 0.25f ? TextStyle::Up::Bottom : align.y > 0.75f ? TextStyle::Up::Top : TextStyle::Up::Middle;
  Restyle();
}
void Label::SetWrap(bool wrap) {
  style_.wrap = wrap;
  Restyle();
}
void Label::SetMarkup(bool markup) {
  style_.markup = markup;
  Restyle();
}

void Label::SetVisibleCharacters(int count) {
  if (count == text_.VisibleCharacters()) return;
  text_.SetVisibleCharacters(count);
  Changed();
}

std::string_view Label::LinkAt(Vec3 worldPoint) const {
  const Rect area = Object().LocalRect();
  const Vec3 local = Object().ToLocal(worldPoint);
  return text_.LinkAt({local.x - area.x, local.y - area.y});
}

Vec2 Label::Wanted(float width) {
  if (width != wantedWidth_) {
    wantedWidth_ = width;
    wanted_ = text_.Preferred(style_.wrap ? width : kAnyWidth);
    // Rounding must not break a line that just fits.
    wanted_ = {std::ceil(wanted_.x) + 1, std::ceil(wanted_.y)};
  }
  return wanted_;
}

void Label::OnPaint(Painter& painter) {
  const Rect area = Object().LocalRect();
  style_.colour = GetColour().WithAlpha(1);
  text_.SetStyle(style_);
  text_.SetBox(area.Size());
  text_.Draw(painter.list, area.Min(), {Colour{1, 1, 1, Alpha()}, Grey()});
}

}  // namespace engine
