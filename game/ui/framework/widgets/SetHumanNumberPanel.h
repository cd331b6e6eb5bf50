#pragma once

#include "game/ui/bindings/SetHumanNumberPanelComponents.h"

namespace UIModule {

// Asks for two numbers. Whoever opens it listens to its events.
class SetHumanNumberPanel : public SetHumanNumberPanelComponents {};

}  // namespace UIModule
