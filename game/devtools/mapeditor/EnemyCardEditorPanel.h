#pragma once

#include <string>
#include <vector>

#include "game/ui/bindings/EnemyCardEditorPanelComponents.h"

namespace UIModule {

// Edits the deck of one camp: a card above and one below are chosen, and change places.
class EnemyCardEditorPanel : public EnemyCardEditorPanelComponents {
 public:
  // With the ids of the deck, a std::vector<std::string>.
  engine::Task<> Show(PanelArgs args) override;
  void OnButtonExtendBtnUnitClicked() override;
  void OnButtonExtendCardPanelCloseBtnClicked() override;

  // The result; whoever opened it takes it when it closes.
  std::vector<std::string> equipCards;
  std::function<void(std::vector<std::string>)> onClosed;
  // What the deck's units and buildings deal in one blow, at their first level.
  static int AttackOf(const std::vector<std::string>& cards);

 private:
  void Fill();
  void UpdateAllBattleNum();

  std::vector<std::string> others_;
  std::size_t top_ = 0, bottom_ = 0;
  // Cells that hear taps already.
  std::size_t wiredTop_ = 0, wiredBottom_ = 0;
};

}  // namespace UIModule
