/*
 * Each tick this brings the label up to the log's newest line, cut to 90 characters, and writes
 * the text only when it has changed.
 */
#include "game/devtools/cheats/LogLine.h"

#include "game/devtools/cheats/DeveloperTools.h"
#include "game/ui/framework/PanelCode.h"

PANEL_CLASS(UIModule, LogLine);

namespace UIModule {

void LogLine::OnTick() {
  constexpr std::size_t kMost = 90;
  const std::string line = GameModule::DeveloperTools::Beginning(GameModule::DeveloperTools::LastLine(), kMost);
  if (line != LabelText()->GetText()) LabelText()->SetText(line);
}

void LogLine::Hide() {
  if (!GameModule::DeveloperTools::ShowDebuging()) LogLineComponents::Hide();
}

}  // namespace UIModule
