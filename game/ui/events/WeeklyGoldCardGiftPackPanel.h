#pragma once

#include "game/data/records/UserAssetData.h"
#include "game/ui/bindings/WeeklyGoldCardGiftPackPanelComponents.h"

namespace DataModule {
struct GoldCardWeeklyGiftPackData;
}

namespace UIModule {

// The week's packs. Opened with their records, whether a lost battle led here, and where that was asked for.
class WeeklyGoldCardGiftPackPanel : public WeeklyGoldCardGiftPackPanelComponents {
 public:
  using Packs = DataModule::SharedList<DataModule::GoldCardWeeklyGiftPackData>;

  void OnCreated() override;
  engine::Task<> Show(PanelArgs args) override;
  void UpdateInfo(const PanelArgs& args) override;
  void Hide() override;
  void OnButtonExtendBtnCloseClicked() override;
  void OnButtonExtendBgClicked() override;
  void OnToggleBtnChangeGiftToogle1ValueChanged(bool on) override;
  void OnToggleBtnChangeGiftToogle2ValueChanged(bool on) override;
  void OnToggleBtnChangeGiftToogle3ValueChanged(bool on) override;

 private:
  engine::SceneObject* Contents() const;
  // One for each pack, in the old art alone; the one of the shown pack is seen.
  std::vector<engine::Toggle*> Toggles() const;
  void Turned(int pack, bool on);
  void ShowRewards(const std::string& reward);
  engine::Vec2 Origin();
  engine::Task<> PlayShowAnimation();
  void Move(bool opens);
  void Closed();

  Packs data;
  int index = 0;
  bool showFromGameEnd = false;
  std::string _placement;
  engine::Vec2 originalContentPos;
  // While it opens or closes it can't be closed.
  bool isAnimating = false;
};

}  // namespace UIModule
