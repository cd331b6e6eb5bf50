/*
 * Stacks messages by pushing the listed ones up whenever a new one appears. Recycle takes a tip
 * off the active list only; the pool keeps it for FreeTip.
 */
#include "game/ui/framework/TipPanel.h"

#include "engine/ui/Layouts.h"
#include "engine/ui/PartType.h"
#include "game/ui/framework/TipPopUI.h"

PANEL_CLASS(UIModule, TipPanel);

namespace UIModule {

void TipPanel::ShowTip(std::string_view text) {
  Object().SetActive(true);
  TipPopUI* tip = FreeTip();
  tip->Show(text, *this);
  // The new tip is not listed yet, so it keeps its place.
  for (const auto& older : _activeTips) older->UpdatePos();
  _activeTips.emplace_back(tip);
}

TipPopUI* TipPanel::FreeTip() {
  for (auto tip = _tipPool.rbegin(); tip != _tipPool.rend(); ++tip) {
    // A shrinking tip is no longer active, but its object still is, so both are asked.
    if (!(*tip)->active && !(*tip)->Object().ActiveInTree()) return tip->Get();
  }
  _tipPool.emplace_back(engine::Layouts::MakeAnother(*Object().Find("TipPop"))->Add<TipPopUI>());
  return _tipPool.back().Get();
}

void TipPanel::Recycle(const TipPopUI& tip) {
  std::erase_if(_activeTips, [&](const auto& each) { return each == &tip; });
}

}  // namespace UIModule
