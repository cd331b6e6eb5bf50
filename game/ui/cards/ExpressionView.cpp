/*
 * Lets the player pick an emote from a list and put it into one of the places for battle. A tap in
 * the list sets the picked id, ShowReplace turns on the replace mode, and SelectExpression writes
 * the id into the player's record, saves it and redraws the view. The list cells and this view
 * share the picked id: a cell reads it when it is drawn, so the cell that loses it must be drawn
 * again.
 */
#include "game/ui/cards/ExpressionView.h"

#include <algorithm>

#include "game/data/CloudSaveManager.h"
#include "game/data/DataManager.h"
#include "game/data/records/PlayerCustomizationData.h"
#include "game/data/tables/GlobalExpression.h"
#include "game/ui/cards/EmotePose.h"
#include "game/ui/cards/ExpressionViewLoopItem.h"
#include "game/ui/cards/ExpressionViewUsingItem.h"
#include "game/ui/framework/PanelCode.h"

PANEL_CLASS(UIModule, ExpressionView);

namespace UIModule {

using DataModule::DataManager;

static bool Holds(const std::vector<std::string>& ids, const std::string& id) {
  return std::ranges::find(ids, id) != ids.end();
}

DataModule::PlayerExpressionData* ExpressionView::Record() {
  const auto& player = DataManager::newUserData;
  return player && player->playerCustomizationData ? player->playerCustomizationData->playerExpressionData.get()
                                                   : nullptr;
}

void ExpressionView::OnCreated() {
  _usingItems = ObjectUsingGroup()->AllBelow<ExpressionViewUsingItem>(true);
}

engine::Task<> ExpressionView::Show(PanelArgs args) {
  co_await ExpressionViewComponents::Show(std::move(args));
  RefreshView();
}

void ExpressionView::RefreshView() {
  ResetReplaceState();
  // The list's callback indexes this vector, so it is rebuilt before the count changes.
  FilterAvailableExpressions();
  const int count = static_cast<int>(_availableExpressionInfos.size());
  engine::LoopList* list = LoopListEmojiScrollView();
  if (list->IsInit()) {
    list->SetCount(count);
  } else {
    list->Init(count, [this, list](int index) {
      engine::SceneObject* item = list->New(Here("ExpressionViewLoopItem", "NewExpressionViewLoopItem"));
      item->Get<ExpressionViewLoopItem>()->UpdateItem(_availableExpressionInfos[static_cast<std::size_t>(index)], this);
      return item;
    });
  }
  RefreshUsingExpressions();
}

void ExpressionView::ResetReplaceState() {
  _isSelectExpression = false;
  _isSelectExpressionId.clear();
  ObjectEmojiTitleBg()->SetActive(true);
  ObjectReplace()->SetActive(false);
}

// Those that the player owns come first.
void ExpressionView::FilterAvailableExpressions() {
  const auto* record = Record();
  _availableExpressionInfos.clear();
  for (const auto& row : DataManager::GlobalInfo->GlobalExpressionInfos) {
    // Without a record no emote counts as in use, so the whole table is listed in its own order.
    if (!record || !Holds(record->UseExpression, row.id)) _availableExpressionInfos.push_back(&row);
  }
  if (!record) return;
  // Stable, so owned and unowned emotes each keep the order of the table.
  std::ranges::stable_partition(_availableExpressionInfos,
                                [&](const auto* row) { return Holds(record->HaveExpression, row->id); });
}

void ExpressionView::RefreshUsingExpressions() {
  const auto* record = Record();
  if (!record) return;
  for (std::size_t i = 0; i < std::min(record->UseExpression.size(), _usingItems.size()); ++i) {
    const auto* row = DataManager::GlobalInfo->GlobalExpressionInfos.Find(record->UseExpression[i]);
    _usingItems[i]->InitExpression(static_cast<int>(i), row, this).Forget();
  }
}

void ExpressionView::SelectLoopsListItem(const std::string& id) {
  const std::string previous = _isSelectExpressionId;
  _isSelectExpressionId = previous == id ? "" : id;
  TryRefreshDeselectedItem(previous, id);
}

void ExpressionView::DeselectLoopsListItem(const std::string& id) {
  // The id is cleared before the redraw, since the cell compares itself with it to decide on its
  // marker.
  TryRefreshDeselectedItem(std::exchange(_isSelectExpressionId, ""), id);
}

void ExpressionView::TryRefreshDeselectedItem(const std::string& previous, const std::string& tapped) {
  // The tapped cell changes its own marker, so just the one picked before it needs a redraw.
  if (previous.empty() || previous == tapped) return;
  const auto found = std::ranges::find(_availableExpressionInfos, previous, &DataModule::GlobalExpression::id);
  if (found == _availableExpressionInfos.end()) return;
  LoopListEmojiScrollView()->Refresh(static_cast<int>(found - _availableExpressionInfos.begin()));
}

engine::Task<> ExpressionView::ShowReplace(const DataModule::GlobalExpression* expression) {
  _isSelectExpression = true;
  ObjectEmojiTitleBg()->SetActive(false);
  ObjectReplace()->SetActive(true);
  loads_.Begin();
  // The emote shown before is taken away, so that it isn't seen while the new one loads.
  SkeletalReplaceSpine()->SetData(nullptr);
  SkeletalReplaceSpine()->SetData(co_await loads_.Moving(expression->SpinePath));
  FreezeEmote(*SkeletalReplaceSpine());
}

void ExpressionView::SelectExpression(int slotIndex) {
  auto* record = Record();
  if (!record || slotIndex < 0 || slotIndex >= static_cast<int>(record->UseExpression.size())) return;
  // The emote that stood here returns to the list, because RefreshView filters by this record. The
  // write has to come first, as RefreshView also clears the picked id.
  record->UseExpression[static_cast<std::size_t>(slotIndex)] = _isSelectExpressionId;
  SDKModule::CloudSaveManager::Instance().SaveData<DataModule::PlayerCustomizationData>();
  RefreshView();
}

void ExpressionView::CancelReplaceExpression() {
  // Copied, as the reset clears the id that is still needed to find its cell.
  const std::string previous = _isSelectExpressionId;
  ResetReplaceState();
  TryRefreshDeselectedItem(previous, {});
}

void ExpressionView::OnButtonExtendCloseClicked() {
  ExpressionViewComponents::OnButtonExtendCloseClicked();
  CancelReplaceExpression();
}

}  // namespace UIModule
