#pragma once

#include "game/ui/bindings/AvatarItemComponents.h"
#include "game/ui/framework/AssetLoads.h"

namespace UIModule {

// The portrait of a card in a frame that tells the side. The newest call decides what is seen.
class AvatarItem : public AvatarItemComponents {
 public:
  void InitAvatarItem(std::string roleId, bool isEnemy);
  // A blank path leaves the portrait as it is.
  void InitAvatarItemByPath(std::string path, bool isEnemy);
  // Leaves the empty frame.
  void HideItem();

 private:
  void RememberFrame();
  engine::Task<> ShowPictures(std::string portrait, bool isEnemy);
  std::string PortraitOf(const std::string& roleId) const;
  engine::Task<engine::Sprite> Frame(bool isEnemy, bool inner);

  UIFramework::AssetLoads loads_;
  // The layout's own frame, which is the player's in the newer art. Taken by the first call, which may come before the
  // item is shown.
  engine::Sprite _defaultBackgroundSprite, _defaultBackgroundSprite2;
};

}  // namespace UIModule
