#pragma once

#include <functional>
#include <optional>

#include "game/meta/loop/MaskManager.h"
#include "game/ui/bindings/ArtifactsSummonPanelComponents.h"

namespace UIModule {

// Where artifacts are called. See PropManager::ShowSummonPanel.
class ArtifactsSummonPanel : public ArtifactsSummonPanelComponents {
 public:
  void OnCreated() override;
  engine::Task<> Show(PanelArgs args) override;
  void Hide() override;
  void OnTick() override;

  void OnButtonExtendBtnGemSummonClicked() override;
  void OnButtonExtendBtnSummonDesClicked() override;
  void OnToggleSwitchSummonCountValueChanged(bool isOn) override;

 private:
  void UpdateArtifacts();
  void RefreshGemSummonUI();
  // The circle gathers light until the screen is white, and behind that come the results. The draw tells whether any
  // do.
  void PlaySummon(std::function<bool()> draw);
  engine::Task<> Summon(std::function<bool()> draw);
  void ClearFlash();

  bool _isHundredSummon = false, resultsAreShown_ = false;
  std::optional<GameModule::MaskManager::Hold> mask_;
};

}  // namespace UIModule
