#pragma once

#include <string>
#include <vector>

#include "engine/base/Callbacks.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/Pointer.h"

namespace engine {

// One choice of several. The present one stands in the child "Label"; a tap opens a list made from the hidden child
// "Template", with an item made from its hidden descendant "Item" for each option. What is made can be changed by
// overriding.
class Dropdown : public UiPart, public ClickHandler {
 public:
  const std::vector<std::string>& Options() const { return options_; }
  void SetOptions(std::vector<std::string> options);
  // Joined by commas.
  void SetOptionList(const std::string& options);
  int Value() const { return value_; }
  // Tells of the change.
  void SetValue(int value);
  void SetValueSilently(int value);
  Callbacks<int>& OnChange() { return onChange_; }

  void Open();
  void Close();
  bool IsOpen() const { return list_ != nullptr; }

  void OnPointerClick(const PointerEvent& pointer) override;
  void OnDisabled() override { Close(); }
  bool HitAt(Vec2 point) const override { return Graphic::CanHit(Object(), point); }

 protected:
  virtual SceneObject* CreateList(SceneObject& original);
  virtual SceneObject* CreateItem(SceneObject& original, const std::string& option, int index);
  // Covers the panel behind the list; a tap on it closes.
  virtual SceneObject* CreateBlocker(SceneObject& panel);
  virtual void DestroyBlocker();

 private:
  void ShowValue();
  // The child "Arrow" points the other way while the list is open.
  void TurnArrow() const;

  std::vector<std::string> options_;
  int value_ = 0;
  Callbacks<int> onChange_;
  Ref<SceneObject> list_, blocker_;
};

}  // namespace engine
