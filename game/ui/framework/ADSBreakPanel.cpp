/*
 * Registers a panel that adds no behaviour to its base.
 */
#include "game/ui/framework/ADSBreakPanel.h"

#include "engine/ui/PartType.h"

PANEL_CLASS(UIModule, ADSBreakPanel);
