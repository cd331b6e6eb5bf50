#pragma once

#include <string>
#include <vector>

#include "engine/json/Record.h"

namespace GameConfigModule {

// The build's own switches, from a settings asset.
struct GameGlobalConfig {
  RECORD(GameGlobalConfig);
  // Remembered at a player's first start.
  STORED(version, int) = 1;
  STORED(isEnableCameraScreenAdaptation, bool) = true;
  // Developers' lines in the log.
  STORED(isEnableDebug, bool) = true;
  STORED(useNewFloatingText, bool) = true;
  // The developer's service may keep a copy of the player's progress.
  STORED(OpenUploadDataLogic, bool) = true;
  STORED(enableReduceArena12EnemyDifficulty, bool) = true;
  STORED(enableLowTierPipelineDowngrade, bool) = true;
  // Opens the developers' panel from the settings, in their own builds; an empty one opens nothing.
  STORED(developerAccessCode, std::string);
  // Parts of their models' or own names.
  STORED(crashingDevices, std::vector<std::string>);
};

}  // namespace GameConfigModule
