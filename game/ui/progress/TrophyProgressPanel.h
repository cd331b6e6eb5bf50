#pragma once

#include "game/ui/bindings/TrophyProgressPanelComponents.h"

namespace UIModule {

// The trophy road, climbed from the bottom: it opens where something can be claimed, else where the player stands.
// Right after a new arena was reached it first shows how the bar fills up to that, and the feast begins.
class TrophyProgressPanel : public TrophyProgressPanelComponents {
 public:
  void OnCreated() override;
  engine::Task<> Show(PanelArgs args) override;
  void Hide() override;
  void OnButtonExtendBtnBackClicked() override;

 private:
  void UpdateUI();
  int GetScrollIndex() const;

  // --- A new arena
  engine::Task<> TryPlayAutoUnlockFlowAsync(std::string arenaId);
  engine::Task<bool> PlayAutoUnlockFlow(int index);
  // Whoever closes the road meanwhile, or finds nothing to show, ends it for all who wait.
  void CompleteAutoPopupFlowIfNeeded();
  void OnArenaUnlockAnimationEnd(const engine::EventArgument& arenaId);
  // Until it is over the road can neither be moved nor left.
  void RefreshInteractionState();

  // The arena that is being celebrated; empty for none.
  std::string _autoPopupArenaId;
  bool _isPlayingAutoUnlockFlow = false;
  // Its bar has still to grow.
  bool waits_ = false;
};

}  // namespace UIModule
