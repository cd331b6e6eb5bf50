/*
 * Fills one emote slot and answers its taps: while the view is replacing, a tap gives this slot's
 * index to the view, otherwise it plays the emote.
 */
#include "game/ui/cards/ExpressionViewUsingItem.h"

#include "engine/base/Text.h"
#include "game/data/tables/GlobalExpression.h"
#include "game/ui/cards/EmotePose.h"
#include "game/ui/cards/ExpressionView.h"
#include "game/ui/framework/PanelCode.h"

PANEL_CLASS(UIModule, ExpressionViewUsingItem);

namespace UIModule {

engine::Task<> ExpressionViewUsingItem::InitExpression(int index, const DataModule::GlobalExpression* expressionInfo,
                                                       ExpressionView* view) {
  _index = index;
  _expressionView = view;
  if (!expressionInfo || engine::IsBlank(expressionInfo->SpinePath)) co_return;
  loads_.Begin();
  if (expressionInfo == _expressionInfo) co_return;
  const auto data = co_await loads_.Moving(expressionInfo->SpinePath);
  // Remembered after the load, not before: a request that ends during the wait is not taken for
  // shown, and the same emote can be asked for again.
  _expressionInfo = expressionInfo;
  Skeletalspine()->SetData(data);
  FreezeEmote(*Skeletalspine());
}

void ExpressionViewUsingItem::OnButtonExtendUsingItemButtonClicked() {
  ExpressionViewUsingItemComponents::OnButtonExtendUsingItemButtonClicked();
  if (_expressionView && _expressionView->IsReplacing()) return _expressionView->SelectExpression(_index);
  PlayEmote(*Skeletalspine());
}

}  // namespace UIModule
