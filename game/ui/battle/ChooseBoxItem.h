/*
 * A cell that leaves the choice to its owner: it reports a tap through the callback, and lights up
 * only when Select tells it to.
 */
#pragma once

#include "game/meta/progression/BoxManager.h"
#include "game/ui/bindings/ChooseBoxItemComponents.h"

namespace UIModule {

// Chests of one kind to choose.
class ChooseBoxItem : public ChooseBoxItemComponents {
 public:
  void InitItem(const GameModule::ChooseBoxData& chests, std::function<void()> onChosen);
  void Select(bool selected) { ObjectImgChooseLight()->SetActive(selected); }
  void OnButtonExtendChooseBoxItemClicked() override;

 private:
  std::function<void()> onChosen_;
};

}  // namespace UIModule
