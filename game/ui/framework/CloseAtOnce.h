#pragma once

namespace UIFramework {

class UIPanel;

// Hides a panel in this frame without its animation, also while it still grows or shrinks, and lets go of the tutorials
// that it held back; the next Show lets it grow anew. No event is raised and no Hide runs, so this is for panels that
// hand over to another one: what their own Hide does besides, they do before.
void CloseAtOnce(UIPanel& panel);
// Hides a panel as ever; one that still grows takes no Hide, and goes at once. For whoever would not come back to close
// it later.
void HideOrCloseAtOnce(UIPanel& panel);

}  // namespace UIFramework
