/*
 * Ties the panel class to the framework; the class adds nothing to its base.
 */
#include "game/ui/framework/widgets/SetHumanNumberPanel.h"

#include "engine/ui/PartType.h"

PANEL_CLASS(UIModule, SetHumanNumberPanel);
