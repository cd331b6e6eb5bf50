#include "engine/ui/Toggle.h"

namespace engine {

void Toggle::ShowMark() {
  if (SceneObject* mark = Object().Find(mark_)) mark->SetActive(on_);
  if (SceneObject* mark = offMark_.empty() ? nullptr : Object().Find(offMark_)) mark->SetActive(!on_);
}

void Toggle::SetMark(std::string path) {
  mark_ = std::move(path);
  ShowMark();
}
void Toggle::SetOffMark(std::string path) {
  offMark_ = std::move(path);
  ShowMark();
}

void Toggle::SetOnSilently(bool on) {
  on_ = on;
  ShowMark();
}

void Toggle::SetOn(bool on) {
  if (on == on_) return;
  SetOnSilently(on);
  if (on && group_) {
    for (Toggle* other : group_->AllBelow<Toggle>()) {
      if (other != this && other->group_ == group_) other->SetOn(false);
    }
  }
  onChange_(on);
}

void Toggle::OnPointerClick(const PointerEvent& pointer) {
  // The one that is on in a group goes off only when another goes on.
  if (interactable_ && !(on_ && group_)) SetOn(!on_);
}

}  // namespace engine
