#pragma once

#include <string>
#include <vector>

#include "engine/base/Result.h"
#include "engine/json/Record.h"

namespace GameModule {

// The map editor's store: pieces of a map as texts. It lasts from one run to the next.
struct MapDataAsset {
  RECORD(MapDataAsset);
  STORED(mapData, std::vector<std::string>);

  // Empty when nothing was saved yet.
  static engine::Result<MapDataAsset> Load();
  engine::Result<> Save() const;
};

}  // namespace GameModule
