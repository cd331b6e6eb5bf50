/*
 * Holds the panel macro alone; the methods are inline in the header.
 */
#include "game/ui/progress/AlliancePanel.h"

#include "engine/ui/PartType.h"

PANEL_CLASS(UIModule, AlliancePanel);
