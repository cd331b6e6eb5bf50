#pragma once

#include <string>
#include <string_view>

#include "game/ui/bindings/ImgIAPArtifactCardItemComponents.h"

namespace UIModule {

// An artifact in a pack of the shop.
class ImgIAPArtifactCardItem : public ImgIAPArtifactCardItemComponents {
 public:
  // As packs write it, "Prop:3005,3".
  void Init(std::string_view rewardCofig);
  // After the player's copies have changed.
  void UpdateUI();

 private:
  std::string cardId, rewardNum;
};

}  // namespace UIModule
