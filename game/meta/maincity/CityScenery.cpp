/*
 * Loads a figure under its holder and switches the two edge objects of a tile by the camp that
 * holds it.
 */
#include "game/meta/maincity/CityScenery.h"

#include "engine/scene/SceneTemplate.h"
#include "game/presentation/AssetsManager.h"

namespace GameModule {

engine::Task<> HumanBehaviour::Init(std::string ofCamp, std::string modelPath) {
  camp = std::move(ofCamp);
  if (modelPath.empty()) co_return;
  // The component may be destroyed while the model loads; the reference tells whether it is still
  // there to receive it.
  const engine::Ref<HumanBehaviour> self(this);
  const auto made = co_await AssetsModule::AssetsManager::Instance().LoadAssetAsync<engine::SceneTemplate>(modelPath);
  if (self) model = made->Instantiate(&Object());
}

void TileEdgeBehaviour::ChangeColor(const std::string& tileCamp) {
  if (std::exchange(currentCamp, tileCamp) == tileCamp) return;
  const bool isEnemy = tileCamp == "Enemy";
  if (redEdge) redEdge->SetActive(isEnemy);
  if (blueEdge) blueEdge->SetActive(!isEnemy);
}

}  // namespace GameModule
