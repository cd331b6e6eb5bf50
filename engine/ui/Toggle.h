#pragma once

#include <string>

#include "engine/base/Callbacks.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/Pointer.h"

namespace engine {

// On or off. The child that is its mark is shown while it is on.
class Toggle : public UiPart, public ClickHandler {
 public:
  bool On() const { return on_; }
  // Tells of the change.
  void SetOn(bool on);
  void SetOnSilently(bool on);
  Callbacks<bool>& OnChange() { return onChange_; }
  bool Interactable() const { return interactable_; }
  void SetInteractable(bool interactable) { interactable_ = interactable; }
  // Of all toggles below this object, one at the most is on.
  void SetGroup(SceneObject* group) { group_ = group; }
  // The path of the child that is shown while it is on, and of one that is shown while it is off.
  void SetMark(std::string path);
  void SetOffMark(std::string path);

  void OnCreated() override { ShowMark(); }
  void OnPointerClick(const PointerEvent& pointer) override;
  bool HitAt(Vec2 point) const override { return Graphic::CanHit(Object(), point); }

 private:
  void ShowMark();

  std::string mark_ = "Mark", offMark_;
  Callbacks<bool> onChange_;
  Ref<SceneObject> group_;
  bool on_ = false, interactable_ = true;
};

}  // namespace engine
