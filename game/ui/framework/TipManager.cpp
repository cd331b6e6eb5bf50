/*
 * Gives access to one manager, taken from the scene or else created, and passes each tip to a
 * panel that is made with the first one.
 */
#include "game/ui/framework/TipManager.h"

#include "engine/scene/Scene.h"
#include "engine/ui/Layouts.h"
#include "game/ui/framework/TipPanel.h"

namespace UIModule {

TipManager& TipManager::Instance() {
  static engine::Ref<TipManager> instance;
  if (!instance) instance = engine::Scene::FindFirst<TipManager>();
  if (!instance) {
    engine::SceneObject* object = engine::SceneObject::Create("TipManager");
    engine::Scene::Survive(*object);
    instance = object->Add<TipManager>();
  }
  return *instance;
}

void TipManager::ShowTip(std::string_view text) {
  TipManager& manager = Instance();
  if (!manager.tipPanel) {
    engine::SceneObject* panel = engine::Layouts::Make("TipManager/MiniGameTipPanel");
    // Without a layout the tip is dropped; tipPanel stays empty, so the next tip tries again.
    if (!panel) return;
    manager.tipPanel = panel->Get<TipPanel>();
  }
  manager.tipPanel->ShowTip(text);
}

}  // namespace UIModule
