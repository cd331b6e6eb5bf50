/*
 * Keeps being open apart from being seen: Show opens the panel and lets its parts appear at once
 * only in a battle, and OnTick otherwise counts the time until they do.
 */
#include "game/ui/lobby/NoInternetPanel.h"

#include "engine/base/Clock.h"
#include "game/battle/flow/CoreGameManager.h"
#include "game/ui/framework/PanelCode.h"

PANEL_CLASS(UIModule, NoInternetPanel);

namespace UIModule {

engine::Task<> NoInternetPanel::Show(PanelArgs args) {
  NoInternetPanelComponents::Show(std::move(args)).Forget();
  UISetActive(GameModule::CoreGameManager::Gaming);
  stayTime_ = 0;
  panelIsShow_ = true;
  co_return;
}

void NoInternetPanel::Hide() {
  NoInternetPanelComponents::Hide();
  panelIsShow_ = false;
}

void NoInternetPanel::UISetActive(bool active) {
  for (engine::SceneObject* part : {ObjectImgWifi(), ObjectImgLoad(), ObjectTxtNoInternet(), ObjectTxtRetrying()}) {
    part->SetActive(active);
  }
  // The background turns clear and is not switched off, unlike the other parts.
  ImageBG()->SetColour({0, 0, 0, active ? 0.9f : 0.f});
  uiIsShow_ = active;
}

void NoInternetPanel::OnTick() {
  constexpr float kPingTime = 1;
  ObjectImgLoad()->Rotate({0, 0, 1}, -1);
  // Once the parts are visible the counting stops, so they are switched on just once for each
  // Show.
  if (!panelIsShow_ || uiIsShow_) return;
  stayTime_ += engine::Clock::DeltaTime();
  if (stayTime_ >= kPingTime) UISetActive(true);
}

}  // namespace UIModule
