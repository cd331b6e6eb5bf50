/*
 * Makes copies of a template and hands them out again after use. objects_ holds all copies and
 * resting_ those not out, so their difference is the number in use. GetObject only picks a copy;
 * the copy itself reports through NotifyObjectAppear and NotifyObjectDisappear when it goes out or
 * returns.
 */
#include "game/presentation/ObjPool.h"

#include <algorithm>

#include "engine/base/Log.h"
#include "engine/ui/Canvas.h"
#include "game/presentation/PoolObjBase.h"

using engine::SceneObject;

namespace AssetsModule {

ObjPool::ObjPool(Template prefab, SceneObject& parent, int initialSize, bool uiPool) : _prefab(std::move(prefab)) {
  SceneObject* root = SceneObject::Create(_prefab->Name() + "Pool", &parent);
  _poolTrans = root;
  if (uiPool) engine::Canvas::Cover(*root, 0);
  EnsureSize(initialSize);
}

PoolObjBase* ObjPool::CreateNewObject() {
  SceneObject* object = _prefab->Instantiate(_poolTrans.Get(), false);
  if (!object) return nullptr;
  PoolObjBase* pooled = object->GetOrAdd<PoolObjBase>();
  // The numbers only rise, so adding at the end keeps both lists in order.
  pooled->Join(*this, made_++);
  objects_.push_back(pooled);
  resting_.push_back(pooled);
  return pooled;
}

PoolObjBase* ObjPool::GetObject(float delayRecycleTime, bool active) {
  // It stays in resting_ until Appear takes it out.
  PoolObjBase* object = resting_.empty() ? CreateNewObject() : resting_.back();
  if (!object) {
    engine::Log::Error("[ObjPool] Failed to get pooled object for prefab: " + _prefab->Name());
    return nullptr;
  }
  object->Appear(delayRecycleTime, active);
  return object;
}

void ObjPool::EnsureSize(int targetSize) {
  // Also ends when a copy cannot be made, or it would never stop.
  while (Size() < targetSize && CreateNewObject()) {
  }
}

void ObjPool::Clean() {
  resting_.clear();
  // The list is emptied and each owner cleared before anything is destroyed, so that no copy calls
  // Lose during the loop.
  for (PoolObjBase* pooled : std::exchange(objects_, {})) {
    pooled->_ownerPool = nullptr;
    pooled->Object().SetActive(false);
    engine::Destroy(&pooled->Object());
  }
  engine::Destroy(_poolTrans.Get());
}

void ObjPool::NotifyObjectAppear(PoolObjBase& object) {
  if (resting_.back() == &object) {
    resting_.pop_back();
  } else {
    // For a copy that appears without having been picked by GetObject.
    std::erase(resting_, &object);
  }
}

void ObjPool::NotifyObjectDisappear(PoolObjBase& object) {
  // Searched from the end: with 0, 1 and 4 at rest, number 2 goes in before 4.
  auto place = resting_.end();
  while (place != resting_.begin() && place[-1]->number_ > object.number_) --place;
  resting_.insert(place, &object);
}

void ObjPool::Lose(PoolObjBase& object) {
  std::erase(objects_, &object);
  std::erase(resting_, &object);
}

}  // namespace AssetsModule
