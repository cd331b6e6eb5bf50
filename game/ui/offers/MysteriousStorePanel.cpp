/*
 * Lists the store's offers and shows the time until they change. RefreshView copies them into
 * _itemDatas, from which OnGetItem fills the cells. It runs at each showing and, while the panel
 * shows, on the refresh event that a purchase sends.
 */
#include "game/ui/offers/MysteriousStorePanel.h"

#include "game/data/records/ShopOffers.h"
#include "game/ui/framework/PanelCode.h"
#include "game/ui/offers/MysteriousStoreItem.h"

PANEL_CLASS(UIModule, MysteriousStorePanel);

namespace UIModule {

using GameModule::MysteriousStoreManager;

void MysteriousStorePanel::OnCreated() {
  SetTweenRoot(ObjectRoot());
  EventManager::Instance().StartListening(Events::MysteriousStoreRefresh, this, [this] {
    if (IsShowing()) RefreshView();
  });
}

engine::Task<> MysteriousStorePanel::Show(PanelArgs args) {
  co_await MysteriousStorePanelComponents::Show(std::move(args));
  LabelTitle()->SetTerm("MysteriousStore");
  second_.Reset();
  RefreshView();
}

void MysteriousStorePanel::RefreshView() {
  // Replaced before the list hears of the new count, because its callback indexes this vector.
  _itemDatas = MysteriousStoreManager::Instance().GetDisplayStoreData();
  const int count = static_cast<int>(_itemDatas.size());
  engine::LoopList* list = LoopListScrollView();
  // Init runs once; later calls only change the count and keep the callback.
  if (list->IsInit()) return list->SetCount(count, false);
  list->Init(count, [this](int index) { return OnGetItem(index); });
}

engine::SceneObject* MysteriousStorePanel::OnGetItem(int index) {
  engine::SceneObject* item = LoopListScrollView()->New(Here("MysteriousStoreItem", "NewMysteriousStoreItem"));
  item->Get<MysteriousStoreItem>()->InitItem(_itemDatas[static_cast<std::size_t>(index)]);
  return item;
}

void MysteriousStorePanel::OnTick() {
  if (!second_.Passed()) return;
  // Brought up to date first, so that the time below belongs to the present offers.
  MysteriousStoreManager::Instance().EnsureStoreFresh(false);
  LabelTimerText()->SetText(MysteriousStoreManager::Instance().GetMysteriousStoreRefreshTime());
}

}  // namespace UIModule
