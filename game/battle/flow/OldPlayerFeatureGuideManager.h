#pragma once

namespace GameModule {

// Battles that show a new feature to players of an earlier version.
class OldPlayerFeatureGuideManager {
 public:
  static inline bool IsCurrentGuideGame = false;
};

}  // namespace GameModule
