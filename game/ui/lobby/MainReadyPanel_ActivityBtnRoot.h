#pragma once

#include <vector>

#include "engine/tween/Tween.h"
#include "game/ui/bindings/MainReadyPanel_ActivityBtnRootComponents.h"

namespace UIModule {

// Entries of activities that run for some time, beside the old art's arena: whatever is active in its content. Several
// of them take turns.
class MainReadyPanel_ActivityBtnRoot : public MainReadyPanel_ActivityBtnRootComponents {
 public:
  engine::Task<> Show(PanelArgs args) override;
  void RefreshActiveButtons();

  // --- Turns by hand; the next one by itself comes a full turn later. Nothing while one of them comes.
  void ManualSwitchNext();
  void SwitchToButton(int index);
  void SetCarouselPaused(bool paused) { paused_ = paused; }
  std::vector<std::string> GetAllCarouselButtonNames() const;

  // The weekly clash, which has its entry elsewhere in the new art.
  static bool IsClashOpen();
  static std::string ClashTimeLeft();

  void OnCreated() override;
  void OnTick() override;
  void OnButtonExtendImgBgClicked() override;

 private:
  void UpdateWeeklyClashActive();
  void ShowTimeLeft();
  void SlideToButton(std::size_t index);
  // Between two of them while they move.
  void ShowAt(float index);
  bool TakesTurns() const { return _activeButtons.size() > 1; }

  std::vector<engine::SceneObject*> _activeButtons;
  std::size_t _currentIndex = 0;
  float _carouselTimer = 0;
  bool paused_ = false;
  engine::Tween slide_;
};

}  // namespace UIModule
