#pragma once

#include "game/ui/bindings/LogLineComponents.h"

namespace UIModule {

// The last line of the log, for developers.
class LogLine : public LogLineComponents {
 public:
  void OnTick() override;
};

}  // namespace UIModule
