/*
 * Keeps health and progress bars on the screen above the things on the board that they belong to.
 * Take fetches a bar from the pool and lists it in _hudElements, and on each late tick
 * UpdateHUDPositions moves the listed ones or returns those with nothing left to follow. The
 * Update methods look for the target's bar first and take a new one only if there is none.
 * GiveBack is the way out for whoever is done sooner.
 */
#include "game/ui/battle/UIHUDManager.h"

#include "engine/base/Clock.h"
#include "game/presentation/AssetsManager.h"
#include "game/presentation/ObjPoolManager.h"
#include "game/presentation/UITool.h"
#include "game/ui/battle/HpBarUI.h"
#include "game/ui/framework/widgets/SpawnTimeProgressUI.h"

namespace UIModule {

using AssetsModule::ObjPoolManager;
using engine::SceneObject;

namespace {

constexpr double kSecondsAfterHit = 10;

// False when there is nothing to follow any more.
bool Place(SceneObject* object) {
  if (!object) return false;
  // An object carries one of the two kinds. For a health bar this is null and is replaced below.
  const IHUDElement* element = object->Get<SpawnTimeProgressUI>();
  if (const auto* bar = object->Get<HpBarUI>()) {
    // Counted in game time from the bar's updatedAt, and only health bars run out like this.
    if (engine::Clock::GameTime() - bar->updatedAt > kSecondsAfterHit) return false;
    element = bar;
  }
  if (!element || !element->Target || !element->LayerRect) return false;
  const engine::Vec2 place = ToolModule::UITool::WorldToUgui(element->Target->Position(), *element->LayerRect);
  object->SetRectPosition(place + engine::Vec2{0, element->YOffset});
  return true;
}

}  // namespace

engine::Task<> UIHUDManager::Init() {
  auto& assets = AssetsModule::AssetsManager::Instance();
  const std::string folder = "Prefabs/UI/PanelElements/";
  hpBarPrefab = co_await assets.LoadAssetAsync<engine::SceneTemplate>(folder + "HpBarUI.prefab");
  progressUIPrefab = co_await assets.LoadAssetAsync<engine::SceneTemplate>(folder + "SpawnTimeProgressUI.prefab");
}

template <class T>
T* UIHUDManager::Take(const AssetsModule::Template& prefab, SceneObject* target, float yOffset) {
  SceneObject* object = prefab ? ObjPoolManager::Instance().GetFromPoolUI(prefab) : nullptr;
  if (!object) return nullptr;
  T* element = object->Get<T>();
  element->Init(target, yOffset);
  // Placed at once, or it would stand where its last use left it until the next late tick. Should
  // it fail, that tick takes the bar away.
  Place(object);
  _hudElements.emplace_back(object);
  return element;
}

template <class T>
T* UIHUDManager::Find(const SceneObject& target) const {
  for (const auto& object : _hudElements) {
    T* element = object ? object->Get<T>() : nullptr;
    // Only elements of kind T match, so one target can have a health bar and a progress bar
    // together.
    if (element && element->Target == &target) return element;
  }
  return nullptr;
}

void UIHUDManager::GiveBack(SceneObject& element) {
  // Recycled only if it was still in the list, so giving back the same element twice doesn't put
  // it into the pool twice.
  if (std::erase(_hudElements, &element) > 0) ObjPoolManager::Instance().Recycle(&element);
}

// --- Health

HpBarUI* UIHUDManager::GetHpBarHUD(SceneObject* target, float yOffset) {
  return Take<HpBarUI>(hpBarPrefab, target, yOffset);
}

void UIHUDManager::RecycleHealthBatHUD(HpBarUI* healthBar) {
  if (healthBar) GiveBack(healthBar->Object());
}

void UIHUDManager::UpdateHp(SceneObject& target, int hp, int maxHp, engine::Colour colour, float yOffset) {
  auto* bar = Find<HpBarUI>(target);
  // yOffset counts only for a new bar. One that exists keeps the offset it was made with.
  if (!bar) bar = GetHpBarHUD(&target, yOffset);
  if (!bar) return;
  bar->SetColor(colour);
  // 30 of 120 gives 0.25. A maximum of 0 gives an empty bar and no division.
  bar->UpdateInfo(std::to_string(hp), maxHp > 0 ? static_cast<float>(hp) / static_cast<float>(maxHp) : 0);
}

void UIHUDManager::RemoveHp(const SceneObject& target) {
  RecycleHealthBatHUD(Find<HpBarUI>(target));
}

// --- Work

SpawnTimeProgressUI* UIHUDManager::GetProgressHUD(SceneObject* target, float yOffset) {
  return Take<SpawnTimeProgressUI>(progressUIPrefab, target, yOffset);
}

void UIHUDManager::RecycleProgressHUD(SpawnTimeProgressUI* progressUI) {
  if (progressUI) GiveBack(progressUI->Object());
}

void UIHUDManager::UpdateProgress(SceneObject& target, float progress, bool isFull, float yOffset) {
  auto* bar = Find<SpawnTimeProgressUI>(target);
  if (!bar) bar = GetProgressHUD(&target, yOffset);
  if (!bar) return;
  bar->UpdateInfo({progress});
  bar->SetMaxActive(isFull);
}

void UIHUDManager::RemoveProgress(const SceneObject& target) {
  RecycleProgressHUD(Find<SpawnTimeProgressUI>(target));
}

void UIHUDManager::UpdateHUDPositions() {
  std::erase_if(_hudElements, [](const auto& element) {
    if (Place(element.Get())) return false;
    // Whoever had asked for it may be gone with the building.
    if (element) ObjPoolManager::Instance().Recycle(element.Get());
    return true;
  });
}

}  // namespace UIModule
