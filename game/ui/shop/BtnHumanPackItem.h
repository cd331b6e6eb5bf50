#pragma once

#include "game/ui/bindings/BtnHumanPackItemComponents.h"
#include "game/ui/shop/IShopCell.h"
#include "game/ui/shop/PackOffer.h"

namespace UIModule {

// A pack in the shop, of whatever it consists: a people's cards, common cards, all peoples, artifacts, talent stones.
// All layouts of both arts have this class. It shows what the pack holds now, what it costs, how many are left this
// week and until when. What is bought is granted and counted elsewhere, before the cell hears of it.
class BtnHumanPackItem : public BtnHumanPackItemComponents, public IShopCell {
 public:
  void Init(const DataModule::GlobalShopInfo& info);
  // Talent stones go by their product's id.
  void UpdateInfo(const PanelArgs& args) override;

  void ShowTimeLeft() override;
  void OnButtonExtendBtnHumanPackItemClicked() override;
  void OnButtonExtendImgTipIconClicked() override;

 private:
  void Refresh();
  void ShowContents();
  void ShowTiles(std::vector<GameModule::RewardConfig::Entry> goods);
  void ShowHero(const GameModule::RewardConfigSingle* hero);
  void ShowCommonCards(const std::vector<GameModule::RewardConfig::Entry>& cards);
  void TakeArtifacts(std::vector<GameModule::RewardConfig::Entry>* goods);
  void ShowLimit();

  PackOffer offer_;
  bool listens_ = false;
};

}  // namespace UIModule
