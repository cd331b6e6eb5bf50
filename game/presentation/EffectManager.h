#pragma once

#include <functional>
#include <map>
#include <string>
#include <string_view>

#include "game/core/startup/ManagerBase.h"
#include "game/presentation/LoopEffectRuntimeOverrideHandler.h"
#include "game/presentation/SceneTemplates.h"

namespace AssetsModule {

// Visual effects by asset path. Everything returns at once: an effect whose template is known is there already, any
// other comes when its template does. No more than ten of one kind are seen at a time; further ones are left out.
class EffectManager : public ToolModule::ManagerBase<EffectManager> {
 public:
  engine::Task<> Init() override;

  // Plays once at a place in the world. Without a scale it keeps its own; `delayRecycleTime` is in seconds.
  void ShowEffect(std::string_view assetPath, engine::Vec3 position, engine::Vec3 scale = {},
                  float delayRecycleTime = 1);
  // Plays on and goes with `trans`, until that ends or so many seconds have passed; 0 means no time limit.
  void ShowLoopEffect(std::string_view assetPath, engine::SceneObject* trans, float delayRecycleTime,
                      engine::Vec3 scale = {}, LoopEffectRuntimeOverride runtimeOverride = {});
  // The same until the condition holds, which is asked at once and then in every frame.
  void ShowLoopEffect(std::string_view assetPath, engine::SceneObject* trans, std::function<bool()> endCondition,
                      engine::Vec3 scale = {}, LoopEffectRuntimeOverride runtimeOverride = {});
  // A panel element flies from a place in the world to another element; both lie in `uiCanvasRoot`.
  void ShowEffectFlyToUI(std::string_view uiEffectPrefabPath, engine::Vec3 worldStartPos,
                         engine::SceneObject* uiCanvasRoot, engine::SceneObject* uiTarget, float duration = 0.6f,
                         std::string endEffectAssetPath = {}, std::function<void()> onArrived = {});

  // For who places and moves an effect itself. None while ten are out.
  engine::SceneObject* GetBattleEffectFromPool(const Template& effectPrefab, float delayRecycleTime,
                                               int initPoolSize = 3);

 private:
  // At once when the template is known.
  template <class Show>
  void WithTemplate(std::string_view assetPath, Show show);
  engine::Task<> LoadFirst(std::string key, std::function<void(const Template&)> show);
  engine::SceneObject* BeginLoop(const Template& prefab, engine::SceneObject* trans, float delayRecycleTime,
                                 engine::Vec3 scale, const LoopEffectRuntimeOverride& runtimeOverride);
  engine::Task<> WaitLoopEffectEnd(engine::Life<engine::SceneObject> effectGo, std::function<bool()> endCondition);

  std::map<std::string, Template, std::less<>> effectPrefabDict;
};

}  // namespace AssetsModule
