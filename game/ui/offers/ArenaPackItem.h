#pragma once

#include "game/ui/bindings/ArenaPackItemComponents.h"
#include "game/ui/offers/ArenaPackView.h"

namespace UIModule {

// The pack of an arena on the shop's page. In the old art a tap opens its popup; in the new one it buys.
class ArenaPackItem : public ArenaPackItemComponents {
 public:
  // With the pack's record.
  void UpdateInfo(const PanelArgs& args) override;
  void OnTick() override;

  void OnButtonExtendBackgroundClicked() override;
  void OnButtonExtendImgTipIconClicked() override;

 private:
  void Init(std::shared_ptr<DataModule::ArenaPackageData> data);

  ArenaPackView pack_;
  OfferParts::EverySecond second_;
};

}  // namespace UIModule
