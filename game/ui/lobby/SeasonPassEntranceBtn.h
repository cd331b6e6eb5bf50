#pragma once

#include "game/core/constants/Keys.h"
#include "game/ui/bindings/SeasonPassEntranceBtnComponents.h"
#include "game/ui/framework/AssetLoads.h"

namespace UIModule {

// The way to the season's pass: which level comes next, and how far it is.
class SeasonPassEntranceBtn : public SeasonPassEntranceBtnComponents {
 public:
  // Where it stands, for the store's counts.
  std::string placement{StrConstants::IAPPlacement::MainMenu};

  engine::Task<> Show(PanelArgs args) override;

  void OnCreated() override;
  void OnButtonExtendSeasonPassEntranceBtnClicked() override;

 private:
  void UpdateProgress();
  void LoadSeasonIcon();
  engine::Task<> LoadSeasonPassIconSpine(std::string path);

  // Whose icon is shown.
  int season_ = 0;
  UIFramework::AssetLoads loads_;
};

}  // namespace UIModule
