#pragma once

#include "game/meta/shop/FundManager.h"
#include "game/ui/bindings/FundPanelComponents.h"

namespace DataModule {
struct FundData;
}

namespace UIModule {

// The funds, one at a time: what each level brings on every track, and what the tracks cost. Opened with the fund's
// record, its levels, the funds that have a tab, and the placement.
class FundPanel : public FundPanelComponents {
 public:
  void OnCreated() override;
  engine::Task<> Show(PanelArgs args) override;
  // With a record and levels: another fund.
  void UpdateInfo(const PanelArgs& args) override;

 private:
  using FundManager = GameModule::FundManager;

  engine::SceneObject* OnGetItemByIndex(int index);
  void ShowTracks();
  void ShowTotals();
  void SetFundBtn();
  // The first reached level that has something left, else the last reached one.
  int PlaceToShow() const;

  std::shared_ptr<DataModule::FundData> fundData;
  const FundManager::Levels* _levelDataDict = nullptr;
  std::vector<FundManager::FundType> allFundTypes;
  std::vector<const FundManager::FundLevelData*> allFundLevelData;
  std::string _placement;
};

}  // namespace UIModule
