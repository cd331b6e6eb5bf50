#pragma once

#include <vector>

#include "game/core/startup/ManagerBase.h"
#include "game/presentation/SceneTemplates.h"
#include "game/ui/battle/IHUDElement.h"

namespace UIModule {

class SpawnTimeProgressUI;

// Lets elements of the screen follow things on the board. Who asked for one gives it back; without what it
// follows it goes by itself.
class UIHUDManager : public ToolModule::ManagerBase<UIHUDManager> {
 public:
  engine::Task<> Init() override;

  // How far a building is with what it makes. Null until Init is done.
  SpawnTimeProgressUI* GetProgressHUD(engine::SceneObject* target, float yOffset);
  void RecycleProgressHUD(SpawnTimeProgressUI* progressUI);
  // At the end of a battle.
  void Clear() { _hudElements.clear(); }

  void OnLateTick() override { UpdateHUDPositions(); }

 private:
  void UpdateHUDPositions();

  AssetsModule::Template progressUIPrefab;
  std::vector<engine::Life<engine::SceneObject>> _hudElements;
};

}  // namespace UIModule
