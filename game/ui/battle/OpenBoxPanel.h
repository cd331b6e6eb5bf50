#pragma once

#include "game/ui/bindings/OpenBoxPanelComponents.h"

namespace DataModule {
struct UserBoxData;
}

namespace UIModule {

// What a chest may hold, and the ways to open it: start its timer, shorten that by a video, or pay.
class OpenBoxPanel : public OpenBoxPanelComponents {
 public:
  void OnCreated() override { SetTweenRoot(ObjectRoot()); }
  // The chest.
  engine::Task<> Show(PanelArgs args) override;
  void OnTick() override;

  void OnButtonExtendBtnUnLockClicked() override;
  void OnButtonExtendBtnFeeDiamondToUnLockClicked() override;
  void OnButtonExtendBtnAdClicked() override;
  void OnButtonExtendBtnCloseClicked() override;
  void OnButtonExtendBgClicked() override;

 private:
  void ShowPrice();
  // Once for each showing.
  bool Act();

  std::shared_ptr<DataModule::UserBoxData> _data;
  // What it held when the player saw it: the progress of another device may have put another chest into its place.
  std::string contents_;
  int requireKey = 0;
  bool acted_ = false;
};

}  // namespace UIModule
