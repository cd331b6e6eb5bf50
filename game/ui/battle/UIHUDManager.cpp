#include "game/ui/battle/UIHUDManager.h"

#include "game/presentation/AssetsManager.h"
#include "game/presentation/ObjPoolManager.h"
#include "game/ui/framework/UITool.h"
#include "game/ui/framework/widgets/SpawnTimeProgressUI.h"

namespace UIModule {

using AssetsModule::ObjPoolManager;
using engine::SceneObject;

namespace {

// False when there is nothing to follow any more.
bool Place(SceneObject* object) {
  const IHUDElement* element = object ? object->Get<SpawnTimeProgressUI>() : nullptr;
  if (!element || !element->Target || !element->LayerRect) return false;
  const engine::Vec2 place = ToolModule::UITool::WorldToUgui(element->Target->Position(), *element->LayerRect);
  object->SetRectPosition(place + engine::Vec2{0, element->YOffset});
  return true;
}

}  // namespace

engine::Task<> UIHUDManager::Init() {
  progressUIPrefab = co_await AssetsModule::AssetsManager::Instance().LoadAssetAsync<engine::SceneTemplate>(
      "Prefabs/UI/PanelElements/SpawnTimeProgressUI.prefab");
}

SpawnTimeProgressUI* UIHUDManager::GetProgressHUD(SceneObject* target, float yOffset) {
  SceneObject* object = progressUIPrefab ? ObjPoolManager::Instance().GetFromPoolUI(progressUIPrefab) : nullptr;
  if (!object) return nullptr;
  auto* progress = object->Get<SpawnTimeProgressUI>();
  progress->Init(target, yOffset);
  Place(object);
  _hudElements.emplace_back(object);
  return progress;
}

void UIHUDManager::RecycleProgressHUD(SpawnTimeProgressUI* progressUI) {
  if (progressUI && std::erase(_hudElements, &progressUI->Object()) > 0) {
    ObjPoolManager::Instance().Recycle(&progressUI->Object());
  }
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
