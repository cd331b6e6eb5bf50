// How the events look in play.
#include "game/devtools/Examples.h"

namespace GameModule {

using UIFramework::PanelArgs;

// The clash and its boards come from the game server, which does not run beside the examples.
static bool HasServer() {
  return false;
}
static PanelArgs Nothing() {
  return {};
}
static const Examples::Entry kClash("WeeklyClashPanel", {Nothing, HasServer});
static const Examples::Entry kBoards("WeeklyClashRewardPreviewPanel", {Nothing, HasServer});

}  // namespace GameModule
