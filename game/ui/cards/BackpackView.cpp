/*
 * Shows the backpack's entries in a scrolling list, and a notice when there is nothing in them.
 */
#include "game/ui/cards/BackpackView.h"

#include <algorithm>

#include "game/ui/cards/BackpackItem.h"
#include "game/ui/framework/PanelCode.h"

PANEL_CLASS(UIModule, BackpackView);

namespace UIModule {

engine::Task<> BackpackView::Show(PanelArgs args) {
  co_await BackpackViewComponents::Show(std::move(args));
  RefreshBackpack();
}

void BackpackView::RefreshBackpack() {
  // The list's callback reads this member when it builds a cell, so the new entries must be in
  // place before the count is set.
  _backpackData = GameModule::BackpackManager::Instance().GetAllBackpackDatas();
  // True for a backpack without entries as well.
  ObjectTxtEmpty()->SetActive(std::ranges::all_of(_backpackData, &BackpackItem::IsEmpty));
  const int count = static_cast<int>(_backpackData.size());
  engine::LoopList* list = LoopListBackPackScrollView();
  if (list->IsInit()) return list->SetCount(count, false);
  list->Init(count, [this, list](int index) {
    engine::SceneObject* item = list->New(Here("BackpackItem", "NewBackpackItem"));
    item->Get<BackpackItem>()->InitItem(_backpackData[static_cast<std::size_t>(index)]);
    return item;
  });
}

}  // namespace UIModule
