#pragma once

#include "engine/base/EventBus.h"
#include "game/ui/framework/UIPanel.h"

namespace UIFramework {

// The base of the generated binding classes: it wires the layout's elements to their handlers, and tells the game's
// events what the player does with the panel.
class BoundPanel : public UIPanel {
 public:
  // Both raise "On…ChangeActive", also when an animation is under way and nothing else happens; Hide does so when the
  // panel begins to go.
  engine::Task<> Show(PanelArgs args) override;
  void Hide() override;

  // Which art the game shows. Some cells stand in the screens of both arts; what hangs on a cell's own layout asks
  // Twin().
  static bool IsNewArt();

 protected:
  // Whatever a panel does in OnCreated, its elements are wired before.
  void Prepare() override { AddEvent(); }
  virtual void AddEvent() {}
  // The panel's name in its events; null for panels that raise none.
  virtual const char* EventName() const { return nullptr; }

  static void Raise(std::string_view event, const engine::EventArgument& argument = {});

 private:
  void RaiseChangeActive(bool active) const;
};

}  // namespace UIFramework
