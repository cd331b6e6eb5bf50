#pragma once

#include "game/meta/shop/MysteriousStoreManager.h"
#include "game/ui/bindings/MysteriousStorePanelComponents.h"
#include "game/ui/offers/OfferParts.h"

namespace UIModule {

// The hidden store: the week's offers, and the time until the next ones.
class MysteriousStorePanel : public MysteriousStorePanelComponents {
 public:
  void OnCreated() override;
  engine::Task<> Show(PanelArgs args) override;
  void OnTick() override;

 private:
  void RefreshView();
  engine::SceneObject* OnGetItem(int index);

  std::vector<GameModule::MysteriousStoreManager::Offer> _itemDatas;
  OfferParts::EverySecond second_;
};

}  // namespace UIModule
