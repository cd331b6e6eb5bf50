#pragma once

#include <string>

#include "engine/task/Task.h"

namespace AssetsModule {

struct LoadedAsset;

// Turns keys into what they stand for, as the catalogue tells it. Only AssetsManager asks it.
class AssetStore {
 public:
  // The key must be whole. Raises an ArgumentError that says why there is nothing.
  static engine::Task<LoadedAsset> Load(std::string key);
};

}  // namespace AssetsModule
