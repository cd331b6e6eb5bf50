#pragma once

#include "game/ui/bindings/ExpressionViewUsingItemComponents.h"
#include "game/ui/framework/AssetLoads.h"

namespace DataModule {
struct GlobalExpression;
}

namespace UIModule {

class ExpressionView;

// One of the four places for emotes. A tap plays what stands there, or puts the emote there that was chosen.
class ExpressionViewUsingItem : public ExpressionViewUsingItemComponents {
 public:
  // Without an emote that can be shown it keeps the one before.
  engine::Task<> InitExpression(int index, const DataModule::GlobalExpression* expressionInfo, ExpressionView* view);

  void OnButtonExtendUsingItemButtonClicked() override;

 private:
  int _index = 0;
  engine::Ref<ExpressionView> _expressionView;
  const DataModule::GlobalExpression* _expressionInfo = nullptr;
  UIFramework::AssetLoads loads_;
};

}  // namespace UIModule
