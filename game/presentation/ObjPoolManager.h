#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <unordered_map>

#include "game/core/startup/ManagerBase.h"
#include "game/presentation/ObjPool.h"

namespace AssetsModule {

// Keeps what comes and goes many times a second, one pool for each template's name. Objects from here are given back
// with Recycle and keep their name. They come with the place and the parent of their last use.
class ObjPoolManager : public ToolModule::ManagerBase<ObjPoolManager> {
 public:
  engine::Task<> Init() override { co_return; }

  // Above 0, the object returns by itself after so many seconds of the game. None without a template.
  engine::SceneObject* GetFromPool(const Template& prefab, float delayRecycleTime = -1, bool active = true,
                                   int initPoolSize = 3);
  // Also none while so many are out already; below 1 there is no limit.
  engine::SceneObject* TryGetFromPoolLimited(const Template& prefab, int maxActiveCount, float delayRecycleTime = -1,
                                             bool active = true, int initPoolSize = 3);
  // For panel elements.
  engine::SceneObject* GetFromPoolUI(const Template& prefab, float delayRecycleTime = -1, int initPoolSize = 3);
  // Loads the template where no pool has its name yet.
  engine::Task<engine::SceneObject*> GetFromPool(std::string assetPath, float delayRecycleTime = -1,
                                                 int initPoolSize = 3);
  engine::Task<engine::SceneObject*> GetFromPoolUI(std::string assetPath, float delayRecycleTime = -1,
                                                   int initPoolSize = 3);
  // Destroys what no pool knows by name.
  void Recycle(engine::SceneObject* object);

  // None when there is no pool of this name.
  engine::SceneObject* GetObjectFromPool(const std::string& name, float delayRecycleTime = -1, bool active = true);
  bool HasPool(const std::string& name) const { return Find(name) != nullptr; }
  // None without a pool.
  const ObjPool* Find(const std::string& name) const;
  // Nothing when there is one already.
  void CreatePool(const Template& prefab, int initialSize = 3) { PoolFor(prefab, initialSize, false); }
  void CreatePoolUI(const Template& prefab, int initialSize = 1) { PoolFor(prefab, initialSize, true); }
  // For callers that know what they will need.
  void EnsurePoolSize(const Template& prefab, int targetSize);
  void DestroyPool(const Template& prefab);

 private:
  ObjPool& PoolFor(const Template& prefab, int initialSize, bool uiPool);
  engine::Task<engine::SceneObject*> GetByPath(std::string assetPath, float delayRecycleTime, int initPoolSize,
                                               bool uiPool);

  std::unordered_map<std::string, std::unique_ptr<ObjPool>> _objectPools;
};

}  // namespace AssetsModule
