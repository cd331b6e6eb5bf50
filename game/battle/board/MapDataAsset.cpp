/*
 * Reads and writes the whole record as one JSON file, handing every failure to the caller as a
 * Result.
 */
#include "game/battle/board/MapDataAsset.h"

#include "engine/json/Json.h"
#include "engine/storage/Files.h"

namespace GameModule {

RECORD_TABLES(MapDataAsset);

namespace {

constexpr const char* kFile = "MapDataAsset.json";

}  // namespace

engine::Result<MapDataAsset> MapDataAsset::Load() {
  MapDataAsset asset;
  // A missing file is no failure, while an unreadable or malformed one is, and then no half-read
  // record is returned.
  if (!engine::Files::Exists(kFile)) return asset;
  const engine::Result<std::string> text = engine::Files::Read(kFile);
  if (!text) return engine::Failure{text.Error()};
  if (auto read = engine::ReadJson(*text, asset); !read) return engine::Failure{read.Error()};
  return asset;
}

engine::Result<> MapDataAsset::Save() const {
  return engine::Files::Write(kFile, engine::WriteJson(*this));
}

}  // namespace GameModule
