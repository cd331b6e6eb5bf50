/*
 * Shows pooled effects in the world and single-use ones on panels, each from a template that is
 * loaded on first use and then kept by key. Each show method wraps its work in a function that
 * runs at once when the template is known and otherwise after loading, so it captures values and
 * guarded handles instead of bare scene objects. Looping effects get a follower that ties them to
 * their target, and a condition can end them earlier. Flying effects are created under the panel
 * root and destroyed on arrival, where they may start a world effect.
 */
#include "game/presentation/EffectManager.h"

#include "engine/base/Log.h"
#include "engine/task/Waits.h"
#include "game/presentation/AssetsManager.h"
#include "game/presentation/CameraManager.h"
#include "game/presentation/FollowBehaviour.h"
#include "game/presentation/ObjPoolManager.h"
#include "game/presentation/SceneCamera.h"
#include "game/presentation/UIFlyingEffect.h"
#include "game/presentation/UITool.h"
#include "game/presentation/WorldParticles.h"

using engine::Life;
using engine::SceneObject;
using engine::Task;
using engine::Vec3;

namespace AssetsModule {
namespace {

constexpr int kMostOfOneKind = 10;

void ScaleUnlessZero(SceneObject& effect, Vec3 scale) {
  if (scale != Vec3{}) effect.SetLocalScale(scale);
}

// Where the main camera sees what the panels' own camera sees there.
Vec3 BehindPanel(Vec3 position) {
  // Goes through screen pixels, which both cameras share, and uses the height of the cameras as
  // the depth from the main one. If either camera is missing, the position comes back unchanged.
  auto& cameras = GameModule::CameraManager::Instance();
  if (!cameras.MainCamera() || !cameras.UICamera()) return position;
  const Vec3 pixel = cameras.UICamera()->WorldToScreenPoint(position);
  return cameras.MainCamera()->ScreenToWorldPoint({pixel.x, pixel.y, cameras.GetCameraYPosition()});
}

}  // namespace

Task<> EffectManager::Init() {
  // Forgets the templates, so the next request for each loads it anew.
  effectPrefabDict.clear();
  co_return;
}

template <class Show>
void EffectManager::WithTemplate(std::string_view assetPath, Show show) {
  // The key is only a view, so it is copied into a string for the loading branch, which can
  // outlast the caller's text. In the other branch `show` has finished before this method returns.
  const std::string_view key = AssetsManager::KeyOf(assetPath);
  if (const auto known = effectPrefabDict.find(key); known != effectPrefabDict.end()) {
    show(known->second);
  } else {
    LoadFirst(std::string(key), std::move(show)).Forget();
  }
}

// Requests for one key that arrive while it loads each load and show for themselves; the later one
// just stores the template again. A failed load is not remembered, so the next request tries once
// more, and this one's `show` never runs.
Task<> EffectManager::LoadFirst(std::string key, std::function<void(const Template&)> show) {
  const Template prefab = co_await AssetsManager::Instance().LoadAssetOrNone<engine::SceneTemplate>(key);
  if (!prefab) co_return;
  effectPrefabDict[key] = prefab;
  show(prefab);
}

SceneObject* EffectManager::GetBattleEffectFromPool(const Template& effectPrefab, float delayRecycleTime,
                                                    int initPoolSize) {
  return ObjPoolManager::Instance().TryGetFromPoolLimited(effectPrefab, kMostOfOneKind, delayRecycleTime, true,
                                                          initPoolSize);
}

void EffectManager::ShowEffect(std::string_view assetPath, Vec3 position, Vec3 scale, float delayRecycleTime) {
  WithTemplate(assetPath, [=, this](const Template& prefab) {
    SceneObject* effect = GetBattleEffectFromPool(prefab, delayRecycleTime);
    if (!effect) return;
    effect->SetPosition(position);
    ScaleUnlessZero(*effect, scale);
  });
}

SceneObject* EffectManager::BeginLoop(const Template& prefab, SceneObject* trans, float delayRecycleTime, Vec3 scale,
                                      const LoopEffectRuntimeOverride& runtimeOverride) {
  // The target is checked before the pool is asked, so a target that ended during loading takes no
  // effect out of it.
  SceneObject* effect = trans ? GetBattleEffectFromPool(prefab, delayRecycleTime) : nullptr;
  if (!effect) return nullptr;
  effect->SetPosition(trans->Position());
  // Needed on each use, also for an object that already has the component: the follower forgets
  // its target when it is switched off.
  effect->GetOrAdd<GameModule::FollowBehaviour>()->InitInfo(trans);
  effect->GetOrAdd<LoopEffectRuntimeOverrideHandler>()->Apply(runtimeOverride);
  if (auto* particles = effect->Get<GameModule::WorldParticles>()) particles->PlayUntilOff();
  ScaleUnlessZero(*effect, scale);
  return effect;
}

void EffectManager::ShowLoopEffect(std::string_view assetPath, SceneObject* trans, float delayRecycleTime, Vec3 scale,
                                   LoopEffectRuntimeOverride runtimeOverride) {
  if (!trans) return;
  // The handle is empty if the target ends while the template loads; `BeginLoop` then gets null
  // and shows nothing.
  WithTemplate(assetPath, [=, this, trans = Life<SceneObject>(trans)](const Template& prefab) {
    BeginLoop(prefab, trans.Get(), delayRecycleTime, scale, runtimeOverride);
  });
}

void EffectManager::ShowLoopEffect(std::string_view assetPath, SceneObject* trans, std::function<bool()> endCondition,
                                   Vec3 scale, LoopEffectRuntimeOverride runtimeOverride) {
  if (!trans) return;
  WithTemplate(assetPath, [=, this, trans = Life<SceneObject>(trans)](const Template& prefab) {
    SceneObject* effect = BeginLoop(prefab, trans.Get(), -1, scale, runtimeOverride);
    // Without a condition nothing waits here, and the effect stays until its follower returns it
    // when the target is gone.
    if (effect && endCondition) WaitLoopEffectEnd(effect, endCondition).Forget();
  });
}

Task<> EffectManager::WaitLoopEffectEnd(Life<SceneObject> effectGo, std::function<bool()> endCondition) {
  // The handle goes absent when the effect returns on another way, even if it is out again in the same frame.
  for (; effectGo && effectGo->ActiveInTree(); co_await engine::NextFrame()) {
    // Stays true if the condition throws, so a failing condition is logged once and ends the
    // effect instead of failing again in each frame.
    bool ended = true;
    try {
      ended = endCondition();
    } catch (const std::exception& error) {
      engine::Log::Error(std::string("ShowLoopEffect endCondition invoke error: ") + error.what());
    }
    if (!ended) continue;
    ObjPoolManager::Instance().Recycle(effectGo.Get());
    co_return;
  }
}

void EffectManager::ShowEffectFlyToUI(std::string_view uiEffectPrefabPath, Vec3 worldStartPos,
                                      SceneObject* uiCanvasRoot, SceneObject* uiTarget, float duration,
                                      std::string endEffectAssetPath, std::function<void()> onArrived) {
  if (!uiCanvasRoot || !uiTarget) return;
  WithTemplate(uiEffectPrefabPath, [=, this, root = Life<SceneObject>(uiCanvasRoot),
                                    target = Life<SceneObject>(uiTarget)](const Template& prefab) {
    // Either may have ended during loading. Then nothing flies and `onArrived` is not called, so a
    // caller must not count on it; the same holds for the two returns below.
    if (!root || !target) return;
    SceneObject* flying = prefab->Instantiate(root.Get());
    if (!flying) return;
    // A template without a panel rectangle cannot fly between panel elements, so its fresh copy is
    // removed at once.
    if (!flying->Rect()) {
      engine::Destroy(flying);
      return;
    }
    const auto arrive = [=, this] {
      engine::Destroy(flying);
      // The target is checked again because it can end during the flight; that costs only the end
      // effect, and `onArrived` still runs.
      if (!endEffectAssetPath.empty() && target) ShowEffect(endEffectAssetPath, BehindPanel(target->Position()));
      if (onArrived) onArrived();
    };
    // The starting place is converted here, after loading, so it fits the camera's view at the
    // moment the flight begins.
    flying->GetOrAdd<ToolModule::UIFlyingEffect>()->Init(ToolModule::UITool::WorldToUgui(worldStartPos, *root), *target,
                                                         *root, duration, arrive);
  });
}

}  // namespace AssetsModule
