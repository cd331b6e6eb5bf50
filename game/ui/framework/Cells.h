#pragma once

#include <vector>

#include "engine/scene/SceneObject.h"

namespace UIFramework {

// The first so many children of an element, shown; the others are hidden, and missing ones are made like the first,
// which must come from a layout.
std::vector<engine::SceneObject*> ShowChildren(engine::SceneObject* parent, std::size_t count);

// A cell for each thing, used again whenever the things change:
//
//   FillCells<RewardItemUI>(ObjectOffers(), rewards, [](RewardItemUI& cell, const auto& reward) {
//     cell.UpdateInfo(reward);
//   });
template <class Cell, class Things, class Fill>
void FillCells(engine::SceneObject* parent, const Things& things, Fill fill) {
  const std::vector<engine::SceneObject*> cells = ShowChildren(parent, things.size());
  std::size_t next = 0;
  for (const auto& thing : things) fill(*cells[next++]->Get<Cell>(), thing);
}

// All children go at once, so that new ones are the only ones there.
void RemoveChildren(engine::SceneObject* parent);

}  // namespace UIFramework
