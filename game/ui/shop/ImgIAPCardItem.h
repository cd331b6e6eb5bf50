#pragma once

#include <string>
#include <string_view>

#include "game/ui/bindings/ImgIAPCardItemComponents.h"

namespace DataModule {
class IGlobalAssetsInfo;
}

namespace UIModule {

// A card or artifact that an offer holds: how many copies, and what the player has for the next level.
class ImgIAPCardItem : public ImgIAPCardItemComponents {
 public:
  // "Card:1013,10"; the flag alone tells cards and artifacts apart.
  void Init(std::string_view rewardCofig, bool isArtifact);
  void UpdateInfo(const PanelArgs& args) override;
  void UpdateUI(bool isArtifact);

  // Before Init: one copy less is shown.
  void ShowRewardCardNumDecreaseOne(bool less = true) { isDecreaseOne = less; }
  // After Init: this number, whatever comes.
  void CustomSetCardAddNumTxt(int num);
  // A tap opens the choice of cards of its rarity, or chooses this one there.
  void SetBtnToCanClick(bool isShowCustomSelectCardPanel);
  void ShowCardName(bool isArtifact);
  void ShowRareLevel();
  void ShowGoldLight();

  void OnTick() override;
  void OnButtonExtendImgBgClicked() override;

 private:
  const DataModule::IGlobalAssetsInfo* Row(bool isArtifact) const;
  void CopiesChanged() { UpdateUI(false); }

  std::string cardId;
  int cardNum = 0;
  bool isArtifact = false, isDecreaseOne = false, customSetCardAddNumTxt = false, isShowCustomSelectCardPanel = false,
       isShowGoldLight = false, listens_ = false;
};

}  // namespace UIModule
