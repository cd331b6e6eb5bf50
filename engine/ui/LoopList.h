#pragma once

#include <functional>
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "engine/tween/Tween.h"
#include "engine/ui/UiPart.h"

namespace engine {

class ScrollRect;

// A long list or grid that makes only the items that are seen. It stands beside a ScrollRect and runs along its
// direction. Items may differ in size, and may change it at any time.
//
//   list->Init(friends.size(), [=](int index) {
//     SceneObject* item = list->New("FriendItem");
//     item->Get<FriendItem>()->UpdateInfo(friends[index]);
//     return item;
//   });
class LoopList : public UiPart {
 public:
  // Gives the item of an index, taken from New; null for one that is left out.
  using MakeItem = std::function<SceneObject*(int index)>;

  void Init(int count, MakeItem make);
  bool IsInit() const { return make_ != nullptr; }
  int Count() const { return count_; }
  // What is seen is filled anew; the place in the list stays, unless it is to begin at the top.
  void SetCount(int count, bool keepPlace = true);

  // An item that is free, or a new one, by the name of a template: a hidden child of the content, or a layout.
  SceneObject* New(std::string_view name);

  // Fills the items that are seen anew, or one of them.
  void Refresh();
  void Refresh(int index);
  // None when it is not seen.
  SceneObject* Shown(int index) const;
  // The index that an item, or something in it, now stands for; -1 when it is none.
  int IndexOf(const SceneObject& item) const;
  // From the first to behind the last.
  std::pair<int, int> ShownRange() const;

  // Shows an index at the beginning of the view, this far from it.
  void JumpTo(int index, float offset = 0);
  // Goes there; the tween can be awaited.
  Tween MoveTo(int index, float offset, float seconds);

  void SetGap(Vec2 gap) { Change(gap_, gap); }
  void SetPadding(Insets padding) { Change(padding_, padding); }
  // Items beside each other: 1 is a plain list, 0 as many as find room.
  void SetPerRow(int perRow) { Change(perRow_, perRow); }

  void Arrange() override;

 private:
  struct Item {
    int index;
    Ref<SceneObject> element;
    std::string name;
  };

  ScrollRect& Scroll() const;
  SceneObject& Content();
  int Columns() const { return std::max(columns_, 1); }
  int Lines() const { return (count_ + Columns() - 1) / Columns(); }
  float LineSize(int line) const;
  float LineStart(int line) const;
  float Offset();
  void SetOffset(float offset, float total);
  Item* Find(int index);
  void Make(int index);
  void Free(Item& item);
  float PlaceLine(int line, float start, float across, bool vertical);

  MakeItem make_;
  int count_ = 0, perRow_ = 1, columns_ = 1;
  Vec2 gap_;
  Insets padding_;
  // Of lines that were never seen: below zero.
  std::vector<float> sizes_;
  float usualSize_ = 100;
  std::vector<Item> shown_;
  std::multimap<std::string, Ref<SceneObject>, std::less<>> free_;
  // The item that is being filled anew, so that it takes its own element again.
  Item reuse_{-1, nullptr, {}};
  std::string newName_;
  int jump_ = -1;
  float jumpOffset_ = 0;
};

}  // namespace engine
