#pragma once

#include "engine/base/Result.h"

namespace GameModule {

// Somebody who has played for three weeks: four arenas, half of the cards, some artifacts, chests in their places. The
// same at every start.
class ExamplePlayer {
 public:
  // The tables and his records, without anything that runs.
  static engine::Result<> Load();
};

}  // namespace GameModule
