#pragma once

#include <memory>

#include "engine/scene/SceneObject.h"
#include "game/meta/loop/TutorialPoints.h"

namespace DataModule {
struct UserOutsiderHexData;
}

namespace GameModule {

class WorldPicture;

// A tile of the city's first form: closed, with what it raises and its price, or open, with a building on it.
class OutsiderHexBehaviour final : public engine::Component, public Wayfinch::ITutorialClick {
 public:
  using Record = std::shared_ptr<DataModule::UserOutsiderHexData>;

  void InitInfo(Record record);
  // The record may be another one now, and the tile open.
  void Follow(Record record);
  // It turns over, and then tells the island.
  void Open();
  // The price in red when there is too little wood; "MAX" where the player's rank ends it.
  void UpdateTmUiText();

  void OnTutorialClick() override;

  Record data;
  // Citizens may walk here: from the next battle on.
  bool scanEnd = false;

 private:
  bool IsCastle() const;
  engine::Task<> CreatUI();
  engine::Task<> CreatBuild();
  engine::Task<> SetMat();
  engine::Task<> TurnOver();
  void ShowGain();

  engine::Ref<WorldPicture> meshRenderer;
  engine::Ref<engine::SceneObject> tweenTransform, buildPlace_, _uiObj, obj;
  bool isOpen = false;
  // Of the castle that stands there.
  int index = 0;
};

}  // namespace GameModule
