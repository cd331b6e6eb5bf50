/*
 * Finds the pool for a template by its name, makes it on first use and takes objects from it.
 * Requests by template go through PoolFor; requests by path work out the name first and load the
 * template only when no pool has it. Recycle goes the other way, from the object's name to its
 * pool component. The manager owns the pools, and their roots lie below its own object.
 */
#include "game/presentation/ObjPoolManager.h"

#include "engine/base/Log.h"
#include "game/presentation/AssetsManager.h"
#include "game/presentation/PoolObjBase.h"

using engine::Log;
using engine::SceneObject;
using engine::Task;

namespace AssetsModule {
namespace {

SceneObject* ObjectOf(PoolObjBase* pooled) {
  return pooled ? &pooled->Object() : nullptr;
}

}  // namespace

// The size and the kind of pool count only when the pool is made; a later call with other values
// gets the pool as it is. The prefab must not be null.
ObjPool& ObjPoolManager::PoolFor(const Template& prefab, int initialSize, bool uiPool) {
  std::unique_ptr<ObjPool>& pool = _objectPools[prefab->Name()];
  if (!pool) pool = std::make_unique<ObjPool>(prefab, Object(), initialSize, uiPool);
  return *pool;
}

const ObjPool* ObjPoolManager::Find(const std::string& name) const {
  const auto pool = _objectPools.find(name);
  return pool == _objectPools.end() ? nullptr : pool->second.get();
}

SceneObject* ObjPoolManager::GetFromPool(const Template& prefab, float delayRecycleTime, bool active,
                                         int initPoolSize) {
  if (!prefab) {
    Log::Error("[ObjPool] GetFromPool called with null prefab.");
    return nullptr;
  }
  // A limit of 0 means none.
  return TryGetFromPoolLimited(prefab, 0, delayRecycleTime, active, initPoolSize);
}

SceneObject* ObjPoolManager::TryGetFromPoolLimited(const Template& prefab, int maxActiveCount, float delayRecycleTime,
                                                   bool active, int initPoolSize) {
  if (!prefab) return nullptr;
  ObjPool& pool = PoolFor(prefab, initPoolSize, false);
  // An older pool may be smaller than this caller asks for.
  pool.EnsureSize(initPoolSize);
  // With a limit of 2 and two objects out, the caller gets none, even if others are at rest.
  if (maxActiveCount >= 1 && pool.ActiveCount() >= maxActiveCount) return nullptr;
  return ObjectOf(pool.GetObject(delayRecycleTime, active));
}

SceneObject* ObjPoolManager::GetFromPoolUI(const Template& prefab, float delayRecycleTime, int initPoolSize) {
  return prefab ? ObjectOf(PoolFor(prefab, initPoolSize, true).GetObject(delayRecycleTime)) : nullptr;
}

// The path is taken by value, since the coroutine may go on after the caller's string is gone.
Task<SceneObject*> ObjPoolManager::GetByPath(std::string assetPath, float delayRecycleTime, int initPoolSize,
                                             bool uiPool) {
  // "effects/Hit.prefab" gives "Hit". Without a slash, rfind gives npos, and adding 1 makes it 0,
  // so the whole text is kept; without a dot the size stays as it is.
  std::string name = assetPath.substr(assetPath.rfind('/') + 1);
  name.resize(std::min(name.find('.'), name.size()));
  if (!HasPool(name)) {
    const Template prefab =
        co_await AssetsManager::Instance().LoadAssetAsync<engine::SceneTemplate>(std::move(assetPath));
    // Another request may have made the pool during the wait; PoolFor then returns that one.
    PoolFor(prefab, initPoolSize, uiPool);
  }
  // Looked up by the name from the path, so the template must bear the same name, or none is
  // found.
  co_return GetObjectFromPool(name, delayRecycleTime);
}

Task<SceneObject*> ObjPoolManager::GetFromPool(std::string assetPath, float delayRecycleTime, int initPoolSize) {
  return GetByPath(std::move(assetPath), delayRecycleTime, initPoolSize, false);
}

Task<SceneObject*> ObjPoolManager::GetFromPoolUI(std::string assetPath, float delayRecycleTime, int initPoolSize) {
  return GetByPath(std::move(assetPath), delayRecycleTime, initPoolSize, true);
}

SceneObject* ObjPoolManager::GetObjectFromPool(const std::string& name, float delayRecycleTime, bool active) {
  const auto pool = _objectPools.find(name);
  return pool == _objectPools.end() ? nullptr : ObjectOf(pool->second->GetObject(delayRecycleTime, active));
}

void ObjPoolManager::Recycle(SceneObject* object) {
  if (!object || !object->Alive()) return;
  // The name decides: a pooled object that was renamed is destroyed here unless a pool has its new
  // name.
  if (!_objectPools.contains(object->Name())) {
    engine::Destroy(object);
  } else if (auto* pooled = object->Get<PoolObjBase>()) {
    // Virtual, so a template's own component can do its part on return.
    pooled->Disappear();
  } else {
    Log::Error("AssetsManager.Recycle() ==> " + object->Name() +
                   " 不是通过GetFromPool()或者GetFromPoolUI()获取的对象,不支持回收",
               object->Path());
  }
}

void ObjPoolManager::EnsurePoolSize(const Template& prefab, int targetSize) {
  if (prefab && targetSize > 0) PoolFor(prefab, targetSize, false).EnsureSize(targetSize);
}

// The pool leaves the map first and dies at the end of the statement, so a request for the same
// name meanwhile makes a new pool.
void ObjPoolManager::DestroyPool(const Template& prefab) {
  // Hooks of its objects may ask for pools.
  if (prefab) const auto pool = _objectPools.extract(prefab->Name());
}

}  // namespace AssetsModule
