#pragma once

#include "engine/scene/SceneObject.h"

namespace ToolModule::TransformExtend {

// Numbers the pictures of the object and of all below it, so that each lies on those before it. Gives the next free
// number.
int SetOrder(engine::SceneObject& object, int order);

// The nearest one above the object, which is not asked itself; none when there is none.
template <class T>
T* GetComponentInParents(const engine::SceneObject& object) {
  return object.Parent() ? object.Parent()->GetAbove<T>() : nullptr;
}

}  // namespace ToolModule::TransformExtend
