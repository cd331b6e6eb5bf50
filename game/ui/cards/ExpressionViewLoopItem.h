#pragma once

#include "engine/tween/Tween.h"
#include "game/ui/bindings/ExpressionViewLoopItemComponents.h"
#include "game/ui/framework/AssetLoads.h"

namespace DataModule {
struct GlobalExpression;
}

namespace UIModule {

class ExpressionView;

// An emote of the list. A tap plays it, and picks it if the player owns it.
class ExpressionViewLoopItem : public ExpressionViewLoopItemComponents {
 public:
  // Without a view there is nothing to pick it for.
  void UpdateItem(const DataModule::GlobalExpression* itemData, ExpressionView* parentView);

  void OnButtonExtendBgClicked() override;
  void OnButtonExtendPitchOnButtonClicked() override;

 private:
  engine::Task<> ShowEmote();
  void ShowPitchOnWithAnimation();
  void HidePitchOn();

  const DataModule::GlobalExpression* _itemData = nullptr;
  engine::Ref<ExpressionView> _parentView;
  bool _isOwned = false;
  engine::Tween _pitchOnTween;
  UIFramework::AssetLoads loads_;
};

}  // namespace UIModule
