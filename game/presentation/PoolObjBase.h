#pragma once

#include "engine/scene/SceneObject.h"
#include "engine/task/Task.h"

namespace AssetsModule {

class ObjPool;

// On every pooled object: whether it is out, and when it returns by itself. Returning and being taken again begin a new
// life: tasks and tweens of the object and of all below it end, and Life handles to them go absent.
//
// A template may bring a component of its own that derives from this one; its overrides call these.
class PoolObjBase : public engine::Component {
 public:
  // Taken and not yet returned.
  bool HadAppear() const { return _hadAppear; }

  // Once, when the pool has made the object.
  virtual void Init();
  // Above 0, it returns after so many seconds of the game. Also switches it on, unless told not to.
  virtual void Appear(float delayRecycleTime = -1, bool active = true);
  // Back to its first scale, and switched off; place and parent stay.
  virtual void Disappear();

 private:
  friend class ObjPool;
  // Tells the pool at once when the object is destroyed.
  struct Watch final : engine::EndsWithOwner {
    explicit Watch(PoolObjBase& pooled) : pooled(pooled) {}
    using EndsWithOwner::JoinOwner;
    void OwnerEnded() override;
    PoolObjBase& pooled;
  };
  void Join(ObjPool& owner, int number);
  engine::Task<> DelayDisappear(float seconds);

  Watch watch_{*this};
  ObjPool* _ownerPool = nullptr;
  engine::Vec3 _originalLocalScale{1, 1, 1};
  // Counts the objects that the pool has made.
  int number_ = 0;
  bool _hadAppear = false;
};

}  // namespace AssetsModule
