#pragma once

#include "engine/base/Result.h"

namespace GameModule {

// The shared widgets with real content, as players with the present test flags see them.
engine::Result<> ShowWidgets();

}  // namespace GameModule
