/*
 * Finds the elements of a layout by path and ties handlers to their parts. Element walks the path
 * through Follow and remembers the result under the element's index, while each Wire overload
 * looks for one kind of part and does nothing if the element or part is missing.
 */
#include "engine/ui/BoundComponent.h"

#include "engine/base/Number.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Button.h"
#include "engine/ui/Dropdown.h"
#include "engine/ui/InputField.h"
#include "engine/ui/ScrollRect.h"
#include "engine/ui/Toggle.h"

namespace engine {
namespace {

SceneObject* Follow(SceneObject* from, std::string_view path) {
  while (from && !path.empty()) {
    const std::size_t slash = std::min(path.find('/'), path.size());
    std::string_view name = path.substr(0, slash);
    int number = 0;
    if (const std::size_t bracket = name.rfind('['); name.ends_with(']') && bracket != std::string_view::npos) {
      // A number that cannot be read counts as 0, the first child of that name.
      number = ParsePlainInt(name.substr(bracket + 1, name.size() - bracket - 2)).value_or(0);
      name = name.substr(0, bracket);
    }
    SceneObject* found = nullptr;
    for (SceneObject* child : from->Children()) {
      // The count goes down only for living children of that name: for "Text[1]" the first Text
      // lowers it to 0 and the second is taken.
      if (child->Alive() && child->Name() == name && number-- == 0) {
        found = child;
        break;
      }
    }
    from = found;
    path.remove_prefix(std::min(slash + 1, path.size()));
  }
  return from;
}

template <class Part, class Handler>
void WireTo(BoundComponent& self, SceneObject* element, Handler handler) {
  if (Part* part = element ? element->Get<Part>() : nullptr) part->OnChange().Add(&self, handler);
}

}  // namespace

SceneObject* BoundComponent::Element(int index, const char* path) const {
  if (!path) return nullptr;
  if (!*path) return &Object();
  if (elements_.size() <= static_cast<std::size_t>(index)) elements_.resize(index + 1);
  Ref<SceneObject>& element = elements_[index];
  // An empty reference is looked up again, so an element that appears later is still found.
  if (!element) element = Follow(&Object(), path);
  return element.Get();
}

void BoundComponent::Wire(SceneObject* element, Click handler) {
  if (Button* button = element ? element->Get<Button>() : nullptr) button->OnClick().Add(this, handler);
}
void BoundComponent::Wire(SceneObject* element, Toggled handler) {
  WireTo<Toggle>(*this, element, handler);
}
void BoundComponent::Wire(SceneObject* element, Chosen handler) {
  WireTo<Dropdown>(*this, element, handler);
}
void BoundComponent::Wire(SceneObject* element, Scrolled handler) {
  WireTo<ScrollRect>(*this, element, handler);
}
void BoundComponent::Wire(SceneObject* element, Typed handler) {
  WireTo<InputField>(*this, element, handler);
}

}  // namespace engine
