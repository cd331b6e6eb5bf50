/*
 * Holds just the panel macro; Show and Hide are inline.
 */
#include "game/ui/lobby/ComingPage.h"

#include "engine/ui/PartType.h"

PANEL_CLASS(UIModule, ComingPage);
