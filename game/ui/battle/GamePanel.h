#pragma once

#include "game/ui/bindings/GamePanelComponents.h"

namespace UIModule {

// Lies over the board for the whole of a battle and follows it by its events.
class GamePanel : public GamePanelComponents {
 public:
  void OnCreated() override;
  engine::Task<> Show(PanelArgs args) override;
  // The player's coins, and the time that is left.
  void UpdateInfo(const PanelArgs& args) override;
  // "DoAni": time is up.
  void InvokeMethod(std::string_view methodName, const PanelArgs& args) override;

 private:
  // Tiles count for the side on whose land they lie, opened or not.
  void UpdateTopFile();
};

}  // namespace UIModule
