#pragma once

namespace GameModule {

// The way to another page of the lobby from wherever the player is, as to the shop for what he lacks: hides all that is
// open but the lobby, the bar of resources and what lies over everything.
void HideAllSecondaryPanelsExceptMetaSwitch();

}  // namespace GameModule
