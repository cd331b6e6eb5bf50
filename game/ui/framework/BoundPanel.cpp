/*
 * Adds events to a panel's showing and hiding, and gives its subclasses a short way to raise
 * others through EventManager.
 */
#include "game/ui/framework/BoundPanel.h"

#include "game/core/abtest/ABTestManager.h"
#include "game/core/startup/EventManager.h"

namespace UIFramework {

engine::Task<> BoundPanel::Show(PanelArgs args) {
  // The event waits until the base has finished showing the panel.
  co_await UIPanel::Show(std::move(args));
  RaiseChangeActive(true);
}

void BoundPanel::Hide() {
  UIPanel::Hide();
  RaiseChangeActive(false);
}

bool BoundPanel::IsNewArt() {
  return SDKModule::ABTestManager::Instance().ArtVisualV1IsBTest();
}

void BoundPanel::Raise(std::string_view event, const engine::EventArgument& argument) {
  EventModule::EventManager::Instance().TriggerEvent(event, argument);
}

void BoundPanel::RaiseChangeActive(bool active) const {
  // A panel named Shop would raise OnShopChangeActive, with active as its argument.
  if (const char* name = EventName()) Raise(std::string("On") + name + "ChangeActive", active);
}

}  // namespace UIFramework
