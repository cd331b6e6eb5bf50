#pragma once

#include "game/ui/bindings/LogLineComponents.h"

namespace UIModule {

// The last line of the log, for developers.
class LogLine : public LogLineComponents {
 public:
  void OnTick() override;
  // It stays while the log is open, also where others make room.
  void Hide() override;
};

}  // namespace UIModule
