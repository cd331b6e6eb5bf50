#pragma once

#include "game/ui/bindings/ImgHeadShotItemComponents.h"

namespace UIModule {

// A portrait to choose in the old art's profile. A tap chooses it at once.
class ImgHeadShotItem : public ImgHeadShotItemComponents {
 public:
  void OnCreated() override;
  void InitIcon(std::string id);
  // Marks it if this one is the player's.
  void UpdateEff(const std::string& chosen);
  void OnButtonExtendImgHeadShotItemClicked() override;

 private:
  // The card whose portrait it is.
  std::string ID;
};

}  // namespace UIModule
