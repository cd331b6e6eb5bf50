/*
 * Keeps a parent's children in step with a list by reusing, adding and hiding them, or clears them
 * out altogether.
 */
#include "game/ui/framework/Cells.h"

#include "engine/base/Errors.h"
#include "engine/ui/Layouts.h"

namespace UIFramework {

using engine::SceneObject;

std::vector<SceneObject*> ShowChildren(SceneObject* parent, std::size_t count) {
  std::vector<SceneObject*> children;
  for (SceneObject* child : parent->Children()) {
    if (child->Alive()) children.push_back(child);
  }
  if (children.empty()) throw engine::ArgumentError(parent->Path() + " has no first cell");
  while (children.size() < count) children.push_back(engine::Layouts::MakeAnother(*children[0], parent));
  // Surplus cells are only hidden, so a longer list can use them again: five children for three
  // things leaves two inactive.
  for (std::size_t i = 0; i < children.size(); ++i) children[i]->SetActive(i < count);
  children.resize(count);
  return children;
}

void RemoveChildren(engine::SceneObject* parent) {
  const auto& children = parent->Children();
  // Walks a copy, because destroying a child changes the parent's own list.
  for (engine::SceneObject* child : std::vector(children.begin(), children.end())) engine::DestroyNow(child);
}

}  // namespace UIFramework
