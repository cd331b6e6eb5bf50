#pragma once

#include "game/ui/bindings/ADSBreakPanelComponents.h"

namespace UIModule {

// Stands still before an advertisement begins. Takes no arguments.
class ADSBreakPanel : public ADSBreakPanelComponents {};

}  // namespace UIModule
