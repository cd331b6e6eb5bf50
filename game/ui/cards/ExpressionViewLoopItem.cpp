/*
 * Draws one emote cell of the list and reacts to taps on it. UpdateItem sets ownership, marker and
 * tint again on each call, but loads the emote just when it has changed or isn't there yet. A tap
 * on the cell picks or drops the emote through the parent view, and the button on the marker
 * starts putting it into a place.
 */
#include "game/ui/cards/ExpressionViewLoopItem.h"

#include <algorithm>

#include "engine/tween/SceneTweens.h"
#include "game/data/records/PlayerCustomizationData.h"
#include "game/data/tables/GlobalExpression.h"
#include "game/ui/cards/EmotePose.h"
#include "game/ui/cards/ExpressionView.h"
#include "game/ui/framework/PanelCode.h"

PANEL_CLASS(UIModule, ExpressionViewLoopItem);

namespace UIModule {

void ExpressionViewLoopItem::UpdateItem(const DataModule::GlobalExpression* itemData, ExpressionView* parentView) {
  constexpr float kDimmed = 0.2924528f;
  // Compared before _itemData is overwritten. A cell whose emote has no data yet counts as not
  // shown and loads again.
  const bool isShown = itemData == _itemData && SkeletalSpine()->Data();
  _itemData = itemData;
  _parentView = parentView;
  const auto* record = ExpressionView::Record();
  _isOwned = record && std::ranges::find(record->HaveExpression, itemData->id) != record->HaveExpression.end();
  if (!parentView || parentView->SelectedId() != itemData->id) {
    HidePitchOn();
  } else if (!ObjectPitchOn()->ActiveSelf()) {
    // Runs just when the marker was hidden, so a redraw of the picked cell doesn't repeat the
    // animation.
    ShowPitchOnWithAnimation();
  }
  const engine::Colour tint = _isOwned ? engine::Colour{1, 1, 1, 1} : engine::Colour{kDimmed, kDimmed, kDimmed, 1};
  ImageBg()->SetColour(tint);
  SkeletalSpine()->SetColour(tint);
  const std::string picture = _isOwned ? "5.png" : "6.png";
  ShowPicture(ImageBg(), "SpritesBundle/UIPanel/CollectPanel/ExpressionView/bmp_BF_bqtj_" + picture).Forget();
  if (!isShown) ShowEmote().Forget();
}

engine::Task<> ExpressionViewLoopItem::ShowEmote() {
  loads_.Begin();
  SkeletalSpine()->SetData(nullptr);
  SkeletalSpine()->SetData(co_await loads_.Moving(_itemData->SpinePath));
  FreezeEmote(*SkeletalSpine());
}

void ExpressionViewLoopItem::ShowPitchOnWithAnimation() {
  constexpr float PitchOnAnimDuration = 0.15f, kFrom = 0.5f;
  _pitchOnTween.Kill();
  // Above its neighbours.
  Object().SetAsLastSibling();
  ObjectPitchOn()->SetActive(true);
  ObjectPitchOn()->SetLocalScale(kFrom);
  _pitchOnTween = engine::ScaleTo(ObjectPitchOn(), 1, PitchOnAnimDuration).SetEase(engine::Ease::OutBack);
}

void ExpressionViewLoopItem::HidePitchOn() {
  _pitchOnTween.Kill();
  ObjectPitchOn()->SetActive(false);
  // A killed tween may have left the marker at a scale in between, so the full size is set again.
  ObjectPitchOn()->SetLocalScale(1);
}

void ExpressionViewLoopItem::OnButtonExtendBgClicked() {
  ExpressionViewLoopItemComponents::OnButtonExtendBgClicked();
  if (!_itemData || !_parentView) return;
  PlayEmote(*SkeletalSpine());
  // An emote that isn't owned can't be picked, but the tap still drops the one picked before.
  if (!_isOwned) return _parentView->DeselectLoopsListItem(_itemData->id);
  if (_parentView->SelectedId() == _itemData->id) {
    HidePitchOn();
    return _parentView->DeselectLoopsListItem(_itemData->id);
  }
  // The cell marks itself here, since the view redraws the previously picked cell and not the
  // tapped one.
  ShowPitchOnWithAnimation();
  _parentView->SelectLoopsListItem(_itemData->id);
}

void ExpressionViewLoopItem::OnButtonExtendPitchOnButtonClicked() {
  ExpressionViewLoopItemComponents::OnButtonExtendPitchOnButtonClicked();
  if (!_itemData || !_parentView) return;
  PlayEmote(*SkeletalSpine());
  _parentView->ShowReplace(_itemData).Forget();
}

}  // namespace UIModule
