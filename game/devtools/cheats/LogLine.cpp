#include "game/devtools/cheats/LogLine.h"

#include "engine/base/Text.h"
#include "game/devtools/cheats/DeveloperTools.h"
#include "game/ui/framework/PanelCode.h"

PANEL_CLASS(UIModule, LogLine);

namespace UIModule {

void LogLine::OnTick() {
  constexpr std::size_t kMost = 90;
  const std::string last = GameModule::DeveloperTools::LastLine();
  std::string_view rest = last;
  for (std::size_t i = 0; i < kMost && !rest.empty(); ++i) engine::TakeCharacter(rest);
  const std::string line = last.substr(0, last.size() - rest.size());
  if (line != LabelText()->GetText()) LabelText()->SetText(line);
}

}  // namespace UIModule
