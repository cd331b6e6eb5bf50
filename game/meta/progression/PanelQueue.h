#pragma once

#include <deque>
#include <string>

#include "game/ui/framework/PanelArgs.h"

namespace GameModule {

// What one panel shows, one after the other. Whoever owns this hears when the panel has closed.
class PanelQueue {
 public:
  // The panel is open.
  bool isPanelAniIng = false;

  void Add(UIFramework::PanelArgs args) { waiting_.push_back(std::move(args)); }
  bool Empty() const { return waiting_.empty(); }
  // Opens the panel for the oldest entry, unless it is open. Where there is no such panel the entries are dropped.
  bool ShowNext(const std::string& panelPath);

 private:
  std::deque<UIFramework::PanelArgs> waiting_;
};

}  // namespace GameModule
