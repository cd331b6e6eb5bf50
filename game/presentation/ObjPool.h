#pragma once

#include <vector>

#include "engine/base/Ref.h"
#include "game/presentation/SceneTemplates.h"

namespace AssetsModule {

class PoolObjBase;

// Copies of one template, out or at rest below the pool's own object.
class ObjPool {
 public:
  // Below `parent`. The root of a pool for panel elements is a canvas.
  ObjPool(Template prefab, engine::SceneObject& parent, int initialSize, bool uiPool = false);
  ~ObjPool() { Clean(); }
  ObjPool(const ObjPool&) = delete;
  ObjPool& operator=(const ObjPool&) = delete;

  // The newest one at rest, else a new one; none when the template cannot be copied.
  PoolObjBase* GetObject(float delayRecycleTime = -1, bool active = true);
  // Makes copies until there are so many, out or not.
  void EnsureSize(int targetSize);
  int ActiveCount() const { return int(objects_.size() - resting_.size()); }
  int Size() const { return int(objects_.size()); }
  // Destroys all copies, also those that are out.
  void Clean();

 private:
  friend class PoolObjBase;
  PoolObjBase* CreateNewObject();
  void NotifyObjectAppear(PoolObjBase& object);
  void NotifyObjectDisappear(PoolObjBase& object);
  // It was destroyed by somebody else.
  void Lose(PoolObjBase& object);

  Template _prefab;
  engine::Ref<engine::SceneObject> _poolTrans;
  // Both in the order in which they were made.
  std::vector<PoolObjBase*> objects_, resting_;
  int made_ = 0;
};

}  // namespace AssetsModule
