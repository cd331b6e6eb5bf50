/*
 * Starts a developers' tool by its name and offers the tools a common ground to build on. Start
 * first claims the data folder, then looks the name up in the registry and hands on whatever
 * result the tool returns. SetStage and ShowLayout are helpers that a tool calls from its own
 * start function.
 */
#include "game/devtools/tools/DeveloperScenes.h"

#include "engine/base/Text.h"
#include "engine/storage/Files.h"
#include "engine/ui/Layouts.h"
#include "game/battle/board/MainCamera.h"
#include "game/battle/board/MaterialsManager.h"
#include "game/devtools/SampleScenes.h"
#include "game/ui/framework/BadgeManager.h"
#include "game/ui/framework/UIManager.h"

namespace GameModule {

engine::Result<> DeveloperScenes::Start(const std::string& name) {
  // Two of them would write over each other's work.
  if (!engine::Files::Claim())
    return engine::Failure{"A tool is already running there; --data gives it another folder."};
  // Find gives a pointer to the registered function pointer, or null for an unknown name, hence
  // the double step.
  if (const auto* begin = Find(name)) return (*begin)();
  std::vector<std::string> names;
  for (const auto& [each, begin] : All()) names.push_back(each);
  return engine::Failure{"There is no tool \"" + name + "\", only " + engine::Join(names, ", ") + "."};
}

engine::Result<> DeveloperScenes::SetStage() {
  // A failed load ends here, before any camera or panel is created.
  if (auto loaded = SampleScenes::LoadPlayer(); !loaded) return loaded;
  AssetsModule::MaterialsManager::Instance().Init().Forget();
  BuildMainCamera(*engine::SceneObject::Create("CameraRoot"));
  UIFramework::UIManager::Instance().Init().Forget();
  return {};
}

engine::SceneObject* DeveloperScenes::ShowLayout(const char* name) {
  engine::SceneObject* screen = engine::SceneObject::Create("Screen");
  UIFramework::UIManager::InitToCanvas(*screen, 0);
  return engine::Layouts::Make(name, screen);
}

}  // namespace GameModule
