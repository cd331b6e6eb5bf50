/*
 * Shows the count that PipworkService gives for the badge's node once it reaches two, and an
 * exclamation mark below that; a badge without a name counts as 0, so it gets the mark too.
 */
#include "game/ui/framework/RedDot_UI.h"

#include "engine/ui/Label.h"
#include "engine/ui/PartType.h"
#include "game/ui/framework/PipworkService.h"

PANEL_CLASS(UIModule, RedDot_UI);

namespace UIModule {

engine::Task<> RedDot_UI::Show(PanelArgs args) {
  co_await RedDot_UIComponents::Show(args);
  badgeName = args.Has<std::string>(0) ? args.Text(0) : "";
  UpdateInfo(args);
}

void RedDot_UI::UpdateInfo(const PanelArgs& args) {
  const int count = badgeName.empty() ? 0 : Pipwork::PipworkService::GetNodeNumber(badgeName);
  SetNumberActive(count >= 2);
  SetExclamationMarkActive(count < 2);
  if (count >= 2) LabelNumber()->SetText(std::to_string(count));
}

}  // namespace UIModule
