#pragma once

#include <string>
#include <vector>

#include "engine/scene/SceneObject.h"
#include "engine/task/Task.h"
#include "game/devtools/mapeditor/MapSheet.h"

namespace GenerateMapEditer {

// One tile of the map editor: its data, and what is seen of it.
class MapTileBehaviour : public engine::Component {
 public:
  engine::Task<> Init(MapTile tile);
  MapTile data;

  // Done when the tile has changed.
  engine::Task<> ChangeTileType(std::string tileType);
  engine::Task<> ChangeTileBuild(std::string buildId);
  void ChangeHumanData(std::string type, std::string number, std::string buildModelId, std::string enemyModelId,
                       std::string eventType);
  void SetShowName(bool active);
  bool ShowsName() const;
  // For what the mouse is on.
  void SetMarked(bool marked);

 private:
  engine::Task<> ShowGround();
  void ShowLabels();
  engine::Task<> CreatEnemy();
  engine::Task<> CreatModel();
  std::string GetHumanPath() const;
  std::string GetModelPath() const;

  engine::Ref<engine::SceneObject> tweenTransform_, human_, building_, typeText_, humanNumberText_;
  // Rises with each change: a model that comes later than the next one is not shown.
  int humans_ = 0, models_ = 0;
};

}  // namespace GenerateMapEditer
