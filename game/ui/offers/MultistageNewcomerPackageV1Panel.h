#pragma once

#include "game/ui/bindings/MultistageNewcomerPackageV1PanelComponents.h"
#include "game/ui/offers/OfferParts.h"

namespace DataModule {
struct MultistageNewcomerPackageData;
}

namespace UIModule {

// The newcomers' pack, one stage at a time. Opened with the stage's place and the placement. Its first version, which
// nothing opens, has neither a countdown nor an end.
class MultistageNewcomerPackageV1Panel : public MultistageNewcomerPackageV1PanelComponents {
 public:
  void OnCreated() override;
  engine::Task<> Show(PanelArgs args) override;
  void OnTick() override;

  void OnButtonExtendClaimBtnClicked() override;
  void OnToggleLevel1ValueChanged(bool on) override;
  void OnToggleLevel2ValueChanged(bool on) override;
  void OnToggleLevel3ValueChanged(bool on) override;

 private:
  bool IsFirstVersion() const { return Twin() == 1; }
  void Turn(int index, bool on);
  void SetCurrentPackageIndex(int index);
  void DataRefreshView();
  void RefreshView();
  void ShowHint(bool isBought, const std::string& cards);
  void ShowToggles();
  void ShowClaim();
  void ShowSale();
  // Of the stage that is shown.
  std::shared_ptr<DataModule::MultistageNewcomerPackageData> Record() const;

  int _index = 0;
  std::string _placement;
  OfferParts::EverySecond second_;
};

}  // namespace UIModule
