#pragma once

#include <string>
#include <vector>

#include "engine/base/Vec.h"
#include "engine/scene/Component.h"

namespace engine {

// What the generated binding classes of layouts stand on: elements by their path, and handlers wired to what the player
// does. Elements are looked up once and then remembered; one that is missing reads as null and is looked up again.
class BoundComponent : public Component {
 public:
  // As large as when it has been open for a while; for pictures of panels that nobody has opened.
  virtual void Unfold() {}

  // Which of the layouts that share the class this one was made from.
  void SetTwin(const std::string& layout) { twin_ = TwinNumber(layout); }

 protected:
  // 0 for the layout that the class is named after.
  int Twin() const { return twin_; }
  // Of values that differ from layout to layout, the one that holds here.
  template <class... T>
  const char* Here(T... values) const {
    const char* const all[] = {values...};
    return all[twin_];
  }
  virtual int TwinNumber(std::string_view layout) const { return 0; }

  // By path from this object, "PopUp/DoneBtn"; of children that share a name, the second is "Text[1]". The empty path
  // is the object itself, null an element that this layout does not have. The index is the element's own.
  SceneObject* Element(int index, const char* path) const;
  template <class T>
  T* Part(int index, const char* path, int nth = 0) const {
    const SceneObject* element = Element(index, path);
    return element ? PartOf(*element, nth, static_cast<T*>(nullptr)) : nullptr;
  }

  using Click = void (BoundComponent::*)();
  using Toggled = void (BoundComponent::*)(bool on);
  using Chosen = void (BoundComponent::*)(int value);
  using Scrolled = void (BoundComponent::*)(Vec2 place);
  using Typed = void (BoundComponent::*)(const std::string& text);
  void Wire(SceneObject* element, Click handler);
  void Wire(SceneObject* element, Toggled handler);
  void Wire(SceneObject* element, Chosen handler);
  void Wire(SceneObject* element, Scrolled handler);
  void Wire(SceneObject* element, Typed handler);

 private:
  mutable std::vector<Ref<SceneObject>> elements_;
  int twin_ = 0;
};

}  // namespace engine
