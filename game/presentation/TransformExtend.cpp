/*
 * Walks the tree depth first, a parent before its children, and hands one running number through
 * the calls.
 */
#include "game/presentation/TransformExtend.h"

#include "game/presentation/WorldPicture.h"

namespace ToolModule {

int TransformExtend::SetOrder(engine::SceneObject& object, int order) {
  // From 5, a parent and two children with pictures get 5, 6 and 7, and 8 comes back.
  if (auto* picture = object.Get<GameModule::WorldPicture>()) picture->order = order++;
  for (engine::SceneObject* child : object.Children()) {
    if (child->Alive()) order = SetOrder(*child, order);
  }
  return order;
}

}  // namespace ToolModule
