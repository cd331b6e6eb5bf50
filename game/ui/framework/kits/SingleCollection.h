#pragma once

#include "engine/scene/SceneObject.h"

namespace QV::Heapflow {

// One of the small things that fly to a counter. CollectTweenContent makes, moves and reuses them.
class SingleCollection : public engine::Component {
 public:
  // Belongs to an animation, or still ends one; a free one can be taken for the next.
  bool IsActive = false;
  bool IsCollecting = false;
  // Where its present path begins.
  engine::Vec3 StartPosition;
  engine::Ref<engine::SceneObject> EndPointTrans;
  // A point of its own on a random path.
  engine::Vec3 TempPos;
  // Its share of what is collected.
  int Value = 0;
  // Seconds, and how much faster it gets in each.
  float Duration = 1, Accelerate = 0;
  // Otherwise it is destroyed when it is done.
  bool UseObjectPool = true;

  float Progress() const { return Duration > 0 ? engine::Clamp01(_time / Duration) : 1; }
  bool IsReachedEnd() const { return Progress() >= 1; }

  virtual void Active();
  virtual void StartCollect(engine::Vec3 startPosition, engine::SceneObject* endPointTrans, int value, float duration,
                            float accelerate);
  // It has arrived.
  virtual void HideRender() {}
  void CollectEnd() {
    IsCollecting = false;
    HideRender();
  }
  virtual void InActive();
  virtual void AddProgress();

 private:
  float _time = 0, _speed = 1;
};

// Ends its life only when it is released and its own way of vanishing is over.
class VanishingCollection : public SingleCollection {
 public:
  void Active() override;
  void InActive() override;

 protected:
  void Vanished();

 private:
  bool _isVanished = false, _isCanInActive = false;
};

// A picture that pops up, and swells and fades where it arrives.
class SingleCollection2D : public VanishingCollection {
 public:
  void Active() override;
  void HideRender() override;
};

// A thing that turns as it flies, and ends in an effect: its children "Render" and "Explosion".
class SingleCollection3D : public VanishingCollection {
 public:
  void Active() override;
  void AddProgress() override;
  void HideRender() override;

 private:
  engine::Task<> Explode();
  void Show(const char* child, bool shown) const;
};

}  // namespace QV::Heapflow
