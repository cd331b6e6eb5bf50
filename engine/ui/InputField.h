#pragma once

#include <string>

#include "engine/base/Callbacks.h"
#include "engine/ui/EventSystem.h"
#include "engine/ui/Graphic.h"

namespace engine {

class Label;

// A line to type in, or several. Its text stands in the child "Text"; the child "Placeholder" is shown while there is
// none.
class InputField : public UiPart, public PressHandler {
 public:
  const std::string& GetText() const { return text_; }
  void SetText(std::string_view text);
  void SetPlaceholder(const std::string& text);
  // Whether Return begins a new line, and does not end the typing.
  void SetLines(bool lines) { lines_ = lines; }
  // The most characters it takes; 0 is any number.
  void SetLimit(int characters) { limit_ = characters; }
  // Shows dots.
  void SetSecret(bool secret);
  bool Interactable() const { return interactable_; }
  void SetInteractable(bool interactable) { interactable_ = interactable; }
  Callbacks<const std::string&>& OnChange() { return onChange_; }

  void Focus();
  void Blur();
  bool HasFocus() const { return Focused() == this; }
  static InputField* Focused();
  // A press elsewhere ends typing.
  static void BlurUnless(const SceneObject* pressed);

  void Type(std::string_view text);
  // Letters that are still being put together: seen, but not part of the text yet.
  void Compose(const std::string& letters);
  void Press(Key key);

  void OnCreated() override { Show(); }
  void OnDisabled() override { Blur(); }
  void OnPointerDown(const PointerEvent& pointer) override;
  bool HitAt(Vec2 point) const override { return Graphic::CanHit(Object(), point); }
  void OnPaintEnd(Painter& painter) override;

 private:
  Label* TextLabel() const;
  // In the text's box, from its lower left corner.
  void MoveCaretTo(Vec2 point);
  void MoveCaretBy(int lines);
  void Show();
  void Told(std::string text);

  std::string text_, composing_;
  // In bytes.
  std::size_t caret_ = 0;
  int limit_ = 0;
  bool secret_ = false, interactable_ = true, lines_ = false;
  Callbacks<const std::string&> onChange_;
};

}  // namespace engine
