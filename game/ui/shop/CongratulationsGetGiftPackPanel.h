#pragma once

#include <string>
#include <vector>

#include "game/ui/bindings/CongratulationsGetGiftPackPanelComponents.h"

namespace DataModule {
struct GlobalShopInfo;
}

namespace UIModule {

// What the player has just got, as cards, in the old art. Opened with one entry, "Card:1013,10"; or for a whole pack
// with its row, whether cards show one copy less, and which of the first three do.
class CongratulationsGetGiftPackPanel : public CongratulationsGetGiftPackPanelComponents {
 public:
  void OnCreated() override { SetTweenRoot(ObjectRoot()); }
  engine::Task<> Show(PanelArgs args) override;

 private:
  // True when something else than cards (or artifacts) was passed over.
  bool InstantiateUI(const std::vector<std::string>& parts, const bool (&oneLess)[3], bool isArtifact);
  void ShowResources(const std::vector<std::string>& parts);
  engine::Task<> RewardFlyCollectAnimation(std::vector<std::string> parts);

  const DataModule::GlobalShopInfo* _info = nullptr;
};

}  // namespace UIModule
