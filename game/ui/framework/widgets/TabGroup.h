#pragma once

#include "game/ui/bindings/TabGroupComponents.h"

namespace UIModule {

// The tabs of the shop.
class TabGroup : public TabGroupComponents {};

}  // namespace UIModule
