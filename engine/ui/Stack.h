#pragma once

#include <vector>

#include "engine/ui/UiPart.h"

namespace engine {

// Places its children one after the other: in a column, or in a row. Hidden ones take no room. In a column, children
// that are "beside" share a line. Switched off, it leaves its children where they are.
class Stack : public UiPart {
 public:
  void SetAcross(bool across) { Change(across_, across); }
  void SetPadding(Insets padding) { Change(padding_, padding); }
  void SetGap(float gap) { Change(gap_, gap); }
  void SetAlign(Align align) { Change(align_, align); }
  const Insets& Padding() const { return padding_; }
  float Gap() const { return gap_; }

  Vec2 Wanted(float width) override;
  void Arrange() override;
  bool PlacesChildren() const override { return true; }

 private:
  struct Item {
    SceneObject* element;
    Vec2 size, at;
    // How it answers to the group's direction: whether it may be narrower, and wants to be larger, than its content.
    bool shrinks, grows, beside, fillsHeight;
  };

  // Fills items_ with sizes and places from the upper left corner; returns the size that all take together. To measure,
  // nothing is stretched.
  Vec2 Place(Vec2 inner, bool measure);
  Vec2 PlaceRow(std::span<Item> row, float width, bool measure);

  bool across_ = false;
  Insets padding_;
  float gap_ = 0;
  Align align_{0.5f, 1};
  std::vector<Item> items_;
  std::vector<float> arranged_;
};

// Places an element's rectangle in its parent, from the parent's upper left corner; for groups.
void PlaceFromCorner(SceneObject& element, Vec2 at, Vec2 size);

}  // namespace engine
