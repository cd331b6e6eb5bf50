/*
 * Starts the servers, then gives the scene its builder and loads it, so that a later load can
 * build the same objects anew. The connection is built first, which sets the time hosts before the
 * launcher exists. If the servers fail, their error goes back to the caller and no scene is
 * loaded.
 */
#include "game/startup/StartScene.h"

#include "engine/platform/Program.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Layouts.h"
#include "game/backend/services/session/BackendHosts.h"
#include "game/backend/services/session/LocalProfile.h"
#include "game/backend/services/session/NakamaManager.h"
#include "game/backend/services/time/TrustedTime.h"
#include "game/battle/board/MainCamera.h"
#include "game/data/time/TimeManager.h"
#include "game/presentation/SceneCamera.h"
#include "game/startup/GameLauncher.h"
#include "game/startup/SceneParts.h"
#include "game/ui/framework/NoticePanel.h"

namespace CoreModule {

using engine::Scene;
using engine::SceneObject;
using Zandor::Nakama::Server::BackendHosts;

engine::Result<> StartServers() {
  Zandor::Nakama::AuthProviders::LocalProfile::Offer();
  return BackendHosts::Start(engine::Program::ShippedFolder() + "/../brackenfall-server");
}

engine::Result<> StartGame() {
  if (auto servers = StartServers(); !servers) return servers;
  Scene::SetBuilder(BuildStartScene);
  Scene::Load();
  return {};
}

void BuildConnection() {
  const BackendHosts& hosts = BackendHosts::Shared();
  TimeModule::TimeManager::SetTimeHosts(hosts.timeHosts);
  // Shared by the whole run: a second one would make its clock run twice as fast.
  if (!Scene::FindFirst<Zandor::Utils::TrustedTime>()) {
    SceneObject* time = SceneObject::Create("TrustedTime");
    time->Add<Zandor::Utils::TrustedTime>(hosts.serverTime);
    // Kept over reloads, which is why the search above finds it the next time.
    Scene::Survive(*time);
  }
  SceneObject::Create("NakamaManager")->Add<Zandor::Nakama::Managers::NakamaManager>();
}

void BuildStartScene() {
  // Lives to the end of the function, so the objects below, those of SceneParts too, are made
  // while it stands.
  const Scene::Assembly assembly;
  BuildConnection();
  SceneObject* base = SceneObject::Create("Base");
  for (const char* name : {"ATestPostProcess", "BTestPostProcess"}) SceneObject::Create(name, base);
  SceneObject::Create("UICamera", base)->Add<GameModule::PanelCamera>();
  GameModule::BuildMainCamera(*SceneObject::Create("CameraRoot"));

  UIModule::NoticePanel::Ensure();
  engine::Layouts::Make("LoadingPanel", nullptr, false);
  SceneObject::Create("GameLauncher")->Add<GameLauncher>();
  // Last, so that the entries find the connection, the cameras and the launcher already there.
  for (const auto& [name, make] : SceneParts::All()) make();
}

}  // namespace CoreModule
