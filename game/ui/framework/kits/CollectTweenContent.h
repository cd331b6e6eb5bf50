#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "engine/base/EnumNames.h"
#include "game/ui/framework/kits/SingleCollection.h"

namespace QV::Heapflow {

// One running animation, to hang callbacks on. Several are called in the order in which they were added; they are
// forgotten after the last arrival.
class CollectionsContainer {
 public:
  explicit CollectionsContainer(std::vector<engine::Ref<SingleCollection>> items)
      : collections(std::move(items)), _targetCount(static_cast<int>(collections.size())) {}

  CollectionsContainer& OnAllCollectionsReached(std::function<void()> callback);
  // With the share of each.
  CollectionsContainer& OnSingleCollectionsReached(std::function<void(int)> callback);
  void CollectionReached(int singleValue);
  // All have arrived; the content lets go of it at the end of its tick.
  bool Recycling = false;

  const std::vector<engine::Ref<SingleCollection>> collections;

 private:
  int count = 0;
  const int _targetCount;
  std::vector<std::function<void()>> _onAllCollectionsReached;
  std::vector<std::function<void(int)>> _onSingleCollectionsReached;
};

// Lets small things of one kind fly from where they were won to their counter, and keeps them for the next time. Its
// child "BezierMidPoint" bends their way, "Target" is its end.
class CollectTweenContent : public engine::Component {
 public:
  // One curve for all; one for each; or apart first, then on one curve.
  NAMED_ENUM_MEMBER(AnimationType, Type1, Type2, Type3);

  // What it stands for; the panel finds it by this.
  std::string resourceId;
  // The counter that the panel lets the target stand on, by its path from the panels' root.
  std::string targetPath;
  AnimationType animationType = AnimationType::Type2;
  bool useObjectPool = true;
  // Makes one more thing below the content. Layouts name a layout with a SingleCollection, and a picture for it.
  std::function<SingleCollection*()> collectPrefab;
  void SetItem(std::string layout) { itemLayout_ = std::move(layout); }
  void SetIcon(std::string picture) { icon_ = std::move(picture); }
  // At every arrival of every animation.
  std::function<void(int)> onSingleValueReached;
  // How much later things outrun the first, and how far random ways spread.
  float AccelerateIntensity = 2, RandomIntensity = 1;

  // The element that the target stands on from now on, and at the beginning of each animation.
  engine::SceneObject* TargetTransFollowerTransform() const { return targetTransFollowerTransform.Get(); }
  void SetTargetTransFollowerTransform(engine::SceneObject* element);

  using Container = std::shared_ptr<CollectionsContainer>;
  // As many things as the value says, from 1 to 20.
  Container StartCollectTween(engine::Vec3 startPosition, int collectValue);
  Container StartCollectTween(engine::Vec3 startPosition, engine::SceneObject* endPointTrans, int collectValue,
                              float duration = 1, int count = 20);
  // From the content's own place.
  Container StartCollectTween(engine::SceneObject* endPointTrans, int collectValue);

  void OnCreated() override;
  void OnTick() override;

 private:
  SingleCollection* MakeItem();
  std::vector<engine::Ref<SingleCollection>> GetCollections(int count);
  void Place(SingleCollection& item);
  // What a step of a random way measures on this kind of canvas.
  float Spread(float inWorld) const { return onScreen_ ? 100 : inWorld; }

  engine::Ref<engine::SceneObject> bezierMidPoint, targetTrans, targetTransFollowerTransform;
  std::string itemLayout_ = "CollectItem", icon_;
  std::vector<engine::Ref<SingleCollection>> _collectionPool;
  std::vector<Container> _containers;
  bool onScreen_ = true;
};

}  // namespace QV::Heapflow
