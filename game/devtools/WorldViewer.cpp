/*
 * Lays out copies of world things for a look at how they age. Show checks the keys, sets up the
 * camera, starts Film and then steps the main loop itself. Film counts frames down and makes
 * copies at set moments, so that those in one row differ in age when the steps end.
 */
#include "game/devtools/WorldViewer.h"

#include <algorithm>
#include <array>

#include "engine/assets/Pictures.h"
#include "engine/base/Text.h"
#include "engine/scene/MainLoop.h"
#include "engine/task/Waits.h"
#include "engine/ui/UiSources.h"
#include "game/battle/board/MainCamera.h"
#include "game/presentation/AssetsManager.h"
#include "game/presentation/SceneCamera.h"
#include "game/presentation/SceneTemplates.h"
#include "game/presentation/WorldPicture.h"

using engine::SceneObject;
using engine::Vec3;

namespace GameModule {
namespace {

// In frames.
constexpr std::array kAges{36, 24, 15, 8, 3};
constexpr float kAcross = 2.4f, kDown = 3;

engine::Task<> Film(std::vector<std::string> keys) {
  std::vector<AssetsModule::Template> things;
  for (const std::string& key : keys) {
    things.push_back(co_await AssetsModule::AssetsManager::Instance().LoadAssetAsync<engine::SceneTemplate>(key));
  }
  // left is the age in frames that a copy made now reaches when the count ends: column 0 starts at
  // 36, column 4 at 3.
  for (int left = kAges.front(); left > 0; --left) {
    const auto column = std::find(kAges.begin(), kAges.end(), left) - kAges.begin();
    for (std::size_t row = 0; row < things.size() && column < std::ssize(kAges); ++row) {
      // Centred on the origin: x runs from -4.8 to 4.8, and two rows lie at z 1.5 and -1.5.
      const Vec3 place{float(column - 2) * kAcross, 0, (float(things.size() - 1) / 2 - float(row)) * kDown};
      SceneObject* tile = SceneObject::Create("Tile");
      tile->SetPosition(place);
      tile->Add<WorldPicture>("tile/player/open", WorldOrder::Tile);
      things[row]->Instantiate(place);
    }
    co_await engine::NextFrame();
  }
}

}  // namespace

bool WorldViewer::Shows(std::string_view key) {
  const engine::Asset* asset =
      engine::UiSources::Shared().pictures->Keys().Find(AssetsModule::AssetsManager::KeyOf(key));
  return asset && asset->kind == engine::AssetKind::Template && asset->source != "layout";
}

engine::Result<> WorldViewer::Show(std::string_view keys) {
  std::vector<std::string> rows;
  for (const std::string_view key : engine::Split(keys, ',')) {
    // A failing key ends the call before anything is put into the scene.
    if (!Shows(key)) return engine::Failure{"Nothing of the world is called " + std::string(key)};
    rows.emplace_back(key);
  }
  SceneObject* camera = BuildMainCamera(*SceneObject::Create("CameraRoot"));
  // Nine rows still get the least size of 13; ten need 14.
  camera->Get<SceneCamera>()->orthographicSize = std::max(13.f, float(rows.size()) * 1.4f);
  Film(std::move(rows)).Forget();
  // One step for each frame of Film's countdown.
  for (int i = 0; i < kAges.front(); ++i) engine::MainLoop::SteppedFrame(1.0 / 60);
  return {};
}

}  // namespace GameModule
