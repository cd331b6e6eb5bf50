#pragma once

#include "game/data/tables/Enums.h"
#include "game/ui/bindings/DownCardUIComponents.h"
#include "game/ui/framework/AssetLoads.h"

namespace UIModule {

// The card of a building pops up over its place on the board, fades, and returns to its pool.
class DownCardUI : public DownCardUIComponents {
 public:
  void Init(DataModule::RareLevel rareLevel, const std::string& cardId, engine::Vec3 worldPosition);

  void OnLateTick() override;

 private:
  engine::Task<> ShowPictures(std::string card, std::string frame);

  UIFramework::AssetLoads loads_;
  engine::Vec3 worldPosition_;
  // Of the game's clock; nothing is seen before its pictures have come.
  double began_ = 0;
  bool hasPictures_ = false;
};

}  // namespace UIModule
