/*
 * Hands TabGroup to PANEL_CLASS; its behaviour comes from TabGroupComponents alone.
 */
#include "game/ui/framework/widgets/TabGroup.h"

#include "engine/ui/PartType.h"

PANEL_CLASS(UIModule, TabGroup);
