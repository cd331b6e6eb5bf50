// The ways to play that are switched off for players, and what no other page has a place for.
#include "engine/base/Log.h"
#include "engine/base/Number.h"
#include "engine/storage/Settings.h"
#include "game/core/abtest/Modes.h"
#include "game/devtools/cheats/DeveloperActions.h"
#include "game/devtools/debugger/DebugPage.h"

namespace GameModule {
namespace {

using SDKModule::Modes;

// The input field writes and reads this one key, so it shows what was last stored under it.
constexpr const char* kAmount = "CurrentAmount";

// The kind of row depends on when a mode is read. What is read at the start gets plain text, since
// a change made later would come too late for it; the rest get a switch.
void AddModes(DebugPage& page) {
  for (const auto& [name, mode] : Modes::All()) {
    if (mode.read == Modes::Read::AtStart) {
      // The lambda takes the pointer, not the flag behind it, so the text is worked out anew on
      // each call. The flag has to outlive the page.
      page.Label(name, [on = mode.on] { return *on ? "On since the start" : "Off (--mode at the start)"; });
    } else {
      page.Toggle(
          name, [on = mode.on] { return *on; }, [on = mode.on](bool is) { *on = is; });
    }
  }
}

const DebugPages::Entry page("Modes", {4, [](DebugPage& page) {
                                         AddModes(page);
                                         page.Section("More");
                                         page.Button("LogTutorialStepStatus",
                                                     [] { DeveloperActions::Run("LogTutorialStepStatus"); });
                                         page.Button("AddTrophy", [] { DeveloperActions::AddTrophy(20); });
                                         page.Input(
                                             "Set Amount", "New Amount",
                                             [](const std::string& typed) {
                                               // Parsed before anything is stored: text such as
                                               // "abc" leads to the warning, and the amount stays
                                               // as it was.
                                               const auto number = engine::ParsePlainInt(typed);
                                               if (!number) {
                                                 return engine::Log::Warning("The new amount should be an integer");
                                               }
                                               engine::Settings::Shared().SetInt(kAmount, *number);
                                             },
                                             [] { return std::to_string(engine::Settings::Shared().GetInt(kAmount)); });
                                       }});

}  // namespace
}  // namespace GameModule
