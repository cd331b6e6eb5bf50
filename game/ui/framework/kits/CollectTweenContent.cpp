/*
 * Splits a collected value into shares, lets one item carry each share along a curve and reports
 * the arrivals. StartCollectTween takes idle items from the pool or makes new ones, starts them
 * and puts their container on a list. OnTick works through that list: it places each collecting
 * item, then either advances it or, at its end, reports it to the container, which calls its
 * callbacks. The items are released together, after the last of them has arrived.
 */
#include "game/ui/framework/kits/CollectTweenContent.h"

#include <algorithm>

#include "engine/base/Clock.h"
#include "engine/base/Dice.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/Layouts.h"

namespace QV::Heapflow {

using engine::Ref;
using engine::SceneObject;
using engine::Vec3;

namespace {

float Random(float from, float to) {
  return engine::Dice::Seen().Range(from, to);
}

// The weights add up to 1: at p = 0.5 they are 0.25, 0.5 and 0.25, so the middle point pulls the
// path towards itself.
Vec3 Bezier(float p, Vec3 start, Vec3 middle, Vec3 end) {
  const float rest = 1 - p;
  return start * (rest * rest) + middle * (2 * p * rest) + end * (p * p);
}

}  // namespace

CollectionsContainer& CollectionsContainer::OnAllCollectionsReached(std::function<void()> callback) {
  _onAllCollectionsReached.push_back(std::move(callback));
  return *this;
}

CollectionsContainer& CollectionsContainer::OnSingleCollectionsReached(std::function<void(int)> callback) {
  _onSingleCollectionsReached.push_back(std::move(callback));
  return *this;
}

// The last share is handed out before the callbacks for the whole run. Recycling is set before
// those, so they already see the animation as finished.
void CollectionsContainer::CollectionReached(int singleValue) {
  ++count;
  for (std::size_t i = 0; i < _onSingleCollectionsReached.size(); ++i) _onSingleCollectionsReached[i](singleValue);
  if (count != _targetCount) return;
  Recycling = true;
  for (std::size_t i = 0; i < _onAllCollectionsReached.size(); ++i) _onAllCollectionsReached[i]();
  _onAllCollectionsReached.clear();
  _onSingleCollectionsReached.clear();
}

void CollectTweenContent::OnCreated() {
  const auto* canvas = Object().GetAbove<engine::Canvas>();
  onScreen_ = canvas && !canvas->InWorld();
  bezierMidPoint = Object().Find("BezierMidPoint");
  targetTrans = Object().Find("Target");
  // A factory that the owner has set before creation is kept.
  if (!collectPrefab) collectPrefab = [this] { return MakeItem(); };
}

SingleCollection* CollectTweenContent::MakeItem() {
  SceneObject* made = engine::Layouts::Make(itemLayout_, &Object());
  if (!made) return nullptr;
  // Happens only when an item is made, so a reused item keeps its picture even if SetIcon has been
  // called since.
  if (auto* image = made->Get<engine::Image>(); image && !icon_.empty()) image->SetPicture(icon_);
  return made->GetOrAdd<SingleCollection2D>();
}

void CollectTweenContent::SetTargetTransFollowerTransform(SceneObject* element) {
  targetTransFollowerTransform = element;
  // Copies the position once; the target does not move along with the element afterwards.
  if (element && targetTrans) targetTrans->SetPosition(element->Position());
}

CollectTweenContent::Container CollectTweenContent::StartCollectTween(Vec3 startPosition, int collectValue) {
  // The element may have moved since it was set, so the target is put on it again.
  SetTargetTransFollowerTransform(targetTransFollowerTransform.Get());
  constexpr int kMost = 20;
  return StartCollectTween(startPosition, targetTrans.Get(), collectValue, 1, std::clamp(collectValue, 1, kMost));
}

CollectTweenContent::Container CollectTweenContent::StartCollectTween(SceneObject* endPointTrans, int collectValue) {
  // Leaves the count at its default of 20, so a value of 5 gives nineteen shares of 0 and a last
  // one of 5.
  return StartCollectTween(Object().Position(), endPointTrans, collectValue);
}

CollectTweenContent::Container CollectTweenContent::StartCollectTween(Vec3 startPosition, SceneObject* endPointTrans,
                                                                      int collectValue, float duration, int count) {
  auto container = std::make_shared<CollectionsContainer>(GetCollections(count));
  for (int i = 0; i < count; ++i) {
    // The last item also takes the remainder, so the shares add up to the value: 50 over 20 items
    // gives nineteen times 2 and once 12.
    const int value = collectValue / count + (i == count - 1 ? collectValue % count : 0);
    // All start together but pull apart on the way: with 20 items and an intensity of 2 this runs
    // from 0 to 1.9, and for a duration of 1 the last needs about 0.63 seconds.
    const float accelerate = static_cast<float>(i) / static_cast<float>(count) * AccelerateIntensity;
    container->collections[i]->StartCollect(startPosition, endPointTrans, value, duration, accelerate);
  }
  // Arrivals are handled only in OnTick, so the caller can still add callbacks to the returned
  // container.
  _containers.push_back(container);
  return container;
}

std::vector<Ref<SingleCollection>> CollectTweenContent::GetCollections(int count) {
  std::vector<Ref<SingleCollection>> taken;
  const auto take = [&](const Ref<SingleCollection>& item) {
    item->Active();
    taken.push_back(item);
  };
  // Busy items stay in the pool and are passed over, so it grows only when too few are idle.
  for (const auto& item : _collectionPool) {
    if (static_cast<int>(taken.size()) == count) break;
    if (item && !item->IsActive) take(item);
  }
  while (static_cast<int>(taken.size()) < count) {
    const Ref<SingleCollection> item = collectPrefab();
    item->UseObjectPool = useObjectPool;
    if (useObjectPool) _collectionPool.push_back(item);
    take(item);
  }
  return taken;
}

void CollectTweenContent::OnTick() {
  // Callbacks may begin further animations here.
  for (std::size_t i = 0; i < _containers.size(); ++i) {
    // Holds its own share of the container, because a callback that starts an animation can make
    // the list move its storage.
    const Container container = _containers[i];
    for (const Ref<SingleCollection>& item : container->collections) {
      if (!item || !item->IsCollecting) continue;
      // Placed before it advances, so that progress 0 is seen once, where random points are drawn,
      // and the item stands on its end before it counts as arrived.
      Place(*item);
      if (!item->IsReachedEnd()) {
        item->AddProgress();
        continue;
      }
      item->IsCollecting = false;
      item->HideRender();
      container->CollectionReached(item->Value);
      if (onSingleValueReached) onSingleValueReached(item->Value);
    }
  }
  // Waits until the loop is over, since erasing inside it would shift the indices.
  std::erase_if(_containers, [](const Container& container) {
    if (!container->Recycling) return false;
    for (const Ref<SingleCollection>& item : container->collections) {
      if (item) item->InActive();
    }
    return true;
  });
}

void CollectTweenContent::Place(SingleCollection& item) {
  const float p = item.Progress();
  // Without a middle point the path is a straight line that starts slowly, as the start then
  // weighs 1 - p * p. Both points are read anew at each tick, so the path bends after a moving
  // target.
  const Vec3 middle = bezierMidPoint ? bezierMidPoint->Position() : item.StartPosition;
  const Vec3 end = item.EndPointTrans ? item.EndPointTrans->Position() : item.StartPosition;
  SceneObject& object = item.Object();
  if (animationType == AnimationType::Type1) {
    object.SetPosition(Bezier(p, item.StartPosition, middle, end));
  } else if (animationType == AnimationType::Type2) {
    // Drawn at the start and kept for the whole flight. On screen, with an intensity of 1, the
    // middle point shifts by up to 150 sideways and by 0 to -300 in y.
    if (p == 0) {
      const float spread = Spread(0.1f) * RandomIntensity;
      const float x = Random(-1.5f, 1.5f), y = Random(-3, 0);
      item.TempPos = middle + Vec3{x * spread, y * spread, 0};
    }
    object.SetPosition(Bezier(p, item.StartPosition, item.TempPos, end));
  } else {
    constexpr float kApart = 0.4f;
    RandomIntensity = 2;
    if (p == 0) {
      const float spread = Spread(0.2f);
      const float x = Random(-2, 2), y = Random(-RandomIntensity, RandomIntensity);
      item.TempPos = item.StartPosition + Vec3{x * spread, y * spread, 0};
    }
    if (p < kApart) {
      const Vec3 now = object.Position();
      // Covers a part of the remaining gap at each tick, a sixth at 60 ticks a second. The start
      // moves along, so the curve later begins where the drift ended and the item does not jump.
      item.StartPosition = now + (item.TempPos - now) * engine::Clamp01(engine::Clock::DeltaTime() * 10);
      object.SetPosition(item.StartPosition);
    } else if (p > kApart) {
      // Stretches the remaining progress to 0 to 1: 0.7 becomes 0.3 / 0.6 = 0.5.
      object.SetPosition(Bezier((p - kApart) / (1 - kApart), item.StartPosition, middle, end));
    }
  }
}

}  // namespace QV::Heapflow
