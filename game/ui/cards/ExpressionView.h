#pragma once

#include <string>
#include <vector>

#include "game/ui/bindings/ExpressionViewComponents.h"
#include "game/ui/framework/AssetLoads.h"

namespace DataModule {
struct GlobalExpression;
struct PlayerExpressionData;
}  // namespace DataModule

namespace UIModule {

class ExpressionViewUsingItem;

// The four emotes for battles and all others. One that the player owns is picked and then put into one of the four
// places.
class ExpressionView : public ExpressionViewComponents {
 public:
  engine::Task<> Show(PanelArgs args) override;
  void RefreshView();

  // --- For the cells
  // The emote that is picked; empty when none is.
  const std::string& SelectedId() const { return _isSelectExpressionId; }
  void SelectLoopsListItem(const std::string& id);
  void DeselectLoopsListItem(const std::string& id);
  // From now on a tap on one of the four places puts the emote there.
  engine::Task<> ShowReplace(const DataModule::GlobalExpression* expression);
  bool IsReplacing() const { return _isSelectExpression; }
  void SelectExpression(int slotIndex);
  void CancelReplaceExpression();

  void OnCreated() override;
  void OnButtonExtendCloseClicked() override;

  // None before the player has records.
  static DataModule::PlayerExpressionData* Record();

 private:
  void ResetReplaceState();
  void FilterAvailableExpressions();
  void RefreshUsingExpressions();
  void TryRefreshDeselectedItem(const std::string& previous, const std::string& tapped);

  std::vector<const DataModule::GlobalExpression*> _availableExpressionInfos;
  std::vector<ExpressionViewUsingItem*> _usingItems;
  bool _isSelectExpression = false;
  std::string _isSelectExpressionId;
  UIFramework::AssetLoads loads_;
};

}  // namespace UIModule
