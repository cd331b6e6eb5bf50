#pragma once

#include <vector>

#include "engine/base/Colour.h"
#include "game/core/startup/ManagerBase.h"
#include "game/presentation/SceneTemplates.h"
#include "game/ui/battle/IHUDElement.h"

namespace UIModule {

class HpBarUI;
class SpawnTimeProgressUI;

// Lets elements of the screen follow things on the board. Who asked for one gives it back; without what it
// follows it goes by itself.
class UIHUDManager : public ToolModule::ManagerBase<UIHUDManager> {
 public:
  engine::Task<> Init() override;

  // Null until Init is done. What is left of somebody who was hit:
  HpBarUI* GetHpBarHUD(engine::SceneObject* target, float yOffset);
  void RecycleHealthBatHUD(HpBarUI* healthBar);
  // How far a building is with what it makes:
  SpawnTimeProgressUI* GetProgressHUD(engine::SceneObject* target, float yOffset);
  void RecycleProgressHUD(SpawnTimeProgressUI* progressUI);

  // The same for the battle, which keeps none of them: one of each kind for a target. A health bar goes ten seconds
  // after the last hit.
  void UpdateHp(engine::SceneObject& target, int hp, int maxHp, engine::Colour colour, float yOffset);
  void RemoveHp(const engine::SceneObject& target);
  void UpdateProgress(engine::SceneObject& target, float progress, bool isFull, float yOffset);
  void RemoveProgress(const engine::SceneObject& target);

  // At the end of a battle.
  void Clear() { _hudElements.clear(); }

  void OnLateTick() override { UpdateHUDPositions(); }

 private:
  template <class T>
  T* Take(const AssetsModule::Template& prefab, engine::SceneObject* target, float yOffset);
  template <class T>
  T* Find(const engine::SceneObject& target) const;
  void GiveBack(engine::SceneObject& element);
  void UpdateHUDPositions();

  AssetsModule::Template hpBarPrefab, progressUIPrefab;
  std::vector<engine::Life<engine::SceneObject>> _hudElements;
};

}  // namespace UIModule
