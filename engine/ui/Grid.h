#pragma once

#include <vector>

#include "engine/ui/UiPart.h"

namespace engine {

// Places its children in rows of equal cells, from the upper left on. Children take the size of a cell.
class Grid : public UiPart {
 public:
  // Without a size, cells are as large as the first child.
  void SetCell(Vec2 size) { Change(cell_, size); }
  void SetGap(Vec2 gap) { Change(gap_, gap); }
  void SetPadding(Insets padding) { Change(padding_, padding); }
  // 0: as many as find room.
  void SetColumns(int columns) { Change(columns_, columns); }
  // Where rows stand that are not full, and all of them when there is room to spare.
  void SetAlign(Align align) { Change(align_, align); }

  Vec2 Wanted(float width) override;
  void Arrange() override;
  bool PlacesChildren() const override { return true; }

 private:
  struct Rows {
    std::vector<SceneObject*> items;
    Vec2 cell;
    int columns = 1, rows = 0;
  };
  Rows Count(float width) const;

  Vec2 cell_, gap_;
  Insets padding_;
  int columns_ = 0;
  Align align_{0.5f, 1};
  std::vector<float> arranged_;
};

// The children that a group places.
std::vector<SceneObject*> PlacedChildren(const SceneObject& group);

}  // namespace engine
