/*
 * Edits UTF-8 text with a caret kept as a byte offset, and shows it through child elements. Type
 * and Press work out a whole new text and the caret that goes with it, then hand the text to Told,
 * which stores it, redraws and calls the listeners. Compose goes straight to Show, so unfinished
 * letters are seen without reaching the listeners. One reference, shared by all fields, holds the
 * field being typed in.
 */
#include "engine/ui/InputField.h"

#include "engine/input/Input.h"
#include "engine/platform/Desktop.h"
#include "engine/render/DrawList.h"
#include "engine/ui/Label.h"
#include "engine/ui/Panels.h"

namespace engine {
namespace {

Ref<InputField> focused;

// The later bytes of a UTF-8 character have the form 10xxxxxx. In "é", which is C3 A9, A9 & C0
// gives 80, so A9 is inside and C3 is not.
bool Inside(char c) {
  return (static_cast<unsigned char>(c) & 0xc0) == 0x80;
}
// Steps over one byte and then the rest of its character, so the caret cannot land inside one. In
// "aé", 1 leads to 3; the end stays the end.
std::size_t Next(const std::string& text, std::size_t at) {
  if (at < text.size()) ++at;
  while (at < text.size() && Inside(text[at])) ++at;
  return at;
}
// The counterpart of Next: in "aé", 3 leads back to 1, and 0 stays 0.
std::size_t Previous(const std::string& text, std::size_t at) {
  if (at > 0) --at;
  while (at > 0 && Inside(text[at])) --at;
  return at;
}
// Counts the bytes that begin a character, so "aé" with its 3 bytes gives 2.
int Characters(std::string_view text) {
  return static_cast<int>(std::count_if(text.begin(), text.end(), [](char c) { return !Inside(c); }));
}

}  // namespace

InputField* InputField::Focused() {
  return focused.Get();
}

// A press on nothing, that is null, ends typing too. One on the field or anything below it does
// not.
void InputField::BlurUnless(const SceneObject* pressed) {
  if (!focused) return;
  const SceneObject& field = focused->Object();
  if (!pressed || (pressed != &field && !pressed->IsBelow(field))) focused->Blur();
}

void InputField::Focus() {
  if (!interactable_) return;
  focused = this;
  // A starting point for focus without a press; OnPointerDown moves the caret on to the pressed
  // place afterwards.
  caret_ = text_.size();
  Input::BeginTyping(PixelBounds(Panels::ToPixels(Object()), Object().LocalRect()));
  Show();
}

void InputField::Blur() {
  // OnDisabled calls this for fields that may not have the focus; those must not end the typing of
  // another one.
  if (focused.Get() != this) return;
  focused = nullptr;
  Input::EndTyping();
  // Unfinished letters are dropped, not added to the text. Compose does nothing when there are
  // none, so the caret needs its own Changed to vanish.
  Compose({});
  Changed();
}

Label* InputField::TextLabel() const {
  const SceneObject* text = Object().FindDeep("Text");
  return text ? text->Get<Label>() : nullptr;
}

void InputField::Show() {
  if (Label* label = TextLabel()) {
    std::string shown = text_;
    // Unfinished letters stand where they would be inserted. They go into a copy, so text_ stays
    // as it is.
    shown.insert(caret_, composing_);
    if (secret_) {
      const int letters = Characters(shown);
      shown.clear();
      for (int i = 0; i < letters; ++i) shown += "•";
    }
    // What is typed must appear as it stands, even if it looks like markup.
    label->SetMarkup(false);
    label->SetText(shown);
  }
  if (SceneObject* placeholder = Object().FindDeep("Placeholder")) placeholder->SetActive((text_ + composing_).empty());
  Changed();
}

// Callers set the caret for the new text first. The listeners come last, when text and label
// already agree.
void InputField::Told(std::string text) {
  text_ = std::move(text);
  caret_ = std::min(caret_, text_.size());
  Show();
  onChange_(text_);
}

void InputField::SetText(std::string_view text) {
  if (text == text_) return;
  caret_ = text.size();
  Told(std::string(text));
}
void InputField::SetPlaceholder(const std::string& text) {
  SceneObject* placeholder = Object().FindDeep("Placeholder");
  if (Label* label = placeholder ? placeholder->Get<Label>() : nullptr) label->SetText(text);
}
void InputField::SetSecret(bool secret) {
  secret_ = secret;
  Show();
}

// Drops control characters, though a line break passes in a field of several lines. Bytes above
// 127 are kept, as they belong to longer characters.
void InputField::Type(std::string_view text) {
  std::string typed;
  for (std::size_t at = 0; at < text.size(); ++at) {
    const bool control = static_cast<unsigned char>(text[at]) < 32 || text[at] == 127;
    if (!control || (lines_ && text[at] == '\n')) typed += text[at];
  }
  // Shortens the new part from its end by whole characters. With a limit of 5 and 4 present, "abc"
  // becomes "a"; in a full field nothing is left and nothing changes.
  while (!typed.empty() && limit_ > 0 && Characters(text_) + Characters(typed) > limit_) {
    typed.resize(Previous(typed, typed.size()));
  }
  if (typed.empty()) return;
  std::string whole = text_;
  whole.insert(caret_, typed);
  caret_ += typed.size();
  Told(std::move(whole));
}

void InputField::Compose(const std::string& letters) {
  if (letters == composing_) return;
  composing_ = letters;
  Show();
}

void InputField::Press(Key key) {
  // Changes are made to this copy, and comparing it with text_ at the end tells whether listeners
  // must hear of it. Moving the caret, or Backspace at the very beginning, leaves both equal.
  std::string whole = text_;
  switch (key) {
    case Key::Backspace: {
      const std::size_t from = Previous(text_, caret_);
      whole.erase(from, caret_ - from);
      caret_ = from;
      break;
    }
    case Key::Delete:
      whole.erase(caret_, Next(text_, caret_) - caret_);
      break;
    case Key::Left:
      caret_ = Previous(text_, caret_);
      break;
    case Key::Right:
      caret_ = Next(text_, caret_);
      break;
    case Key::Up:
      MoveCaretBy(-1);
      break;
    case Key::Down:
      MoveCaretBy(1);
      break;
    case Key::Home:
      caret_ = 0;
      break;
    case Key::End:
      caret_ = text_.size();
      break;
    // Type has already stored the new text, so this returns at once. Going on to the end would put
    // the old copy back.
    case Key::V:
      if (Input::KeyHeld(Key::Control)) Type(Desktop::Shared().clipboard());
      return;
    case Key::Return:
      if (lines_) return Type("\n");
      Blur();
      return;
    case Key::Escape:
      Blur();
      return;
    default:
      return;
  }
  Changed();
  if (whole != text_) Told(std::move(whole));
}

void InputField::OnPointerDown(const PointerEvent& pointer) {
  Focus();
  Label* label = TextLabel();
  if (!label || !HasFocus()) return;
  const Rect area = label->Object().LocalRect();
  const Vec3 at = label->Object().ToLocal(pointer.world);
  MoveCaretTo({at.x - area.x, at.y - area.y});
}

void InputField::MoveCaretTo(Vec2 point) {
  Label* label = TextLabel();
  if (!label) return;
  // The letters must be laid out for the present size before they are asked for places.
  label->Letters().SetBox(label->Object().LocalRect().Size());
  caret_ = 0;
  // The letters count in characters and the caret in bytes, so it walks there: 2 characters into
  // "aé" is byte 3.
  for (int i = label->Letters().CharacterAt(point); i > 0; --i) caret_ = Next(text_, caret_);
}

// To the line above or below.
void InputField::MoveCaretBy(int lines) {
  Label* label = TextLabel();
  if (!label || !lines_) return;
  label->Letters().SetBox(label->Object().LocalRect().Size());
  const float height = label->Letters().ShownSize();
  const Vec2 at = label->Letters().CaretAt(Characters(std::string_view(text_).substr(0, caret_)));
  // Aims at the middle of the other line, 1.2 letter heights away, with y growing upwards. At
  // height 20, the line above is 10 + 24 = 34 over the caret's foot, the one below 10 - 24 = -14.
  MoveCaretTo(at + Vec2{0, height / 2 - height * 1.2f * static_cast<float>(lines)});
}

void InputField::OnPaintEnd(Painter& painter) {
  if (!HasFocus()) return;
  Label* label = TextLabel();
  if (!label) return;
  const Rect area = label->Object().LocalRect();
  label->Letters().SetBox(area.Size());
  // The caret stands behind the unfinished letters, so they are counted as well.
  const Vec2 at = label->Letters().CaretAt(Characters(text_.substr(0, caret_) + composing_));
  const Vec3 world = label->Object().ToWorld({area.x + at.x, area.y + at.y, 0});
  // The place is known in the label's space but painted in the field's, hence the way through the
  // world.
  const Vec3 local = Object().ToLocal(world);
  painter.list.Fill({local.x, local.y, 3, label->Letters().ShownSize()}, label->GetColour());
}

}  // namespace engine
