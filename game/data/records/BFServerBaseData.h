#pragma once

#include <string>

#include "engine/base/DateTime.h"
#include "engine/json/Record.h"

namespace DataModule {

// The base of the player's records.
struct BFServerBaseData {
  RECORD(BFServerBaseData);
  // The program's version that wrote the record last.
  STORED_AS(version, "ver", std::string);
  // Seconds of play.
  STORED_AS(gameTime, "gati", double) = 0;
  STORED_AS(lastSaveDataDate, "lsdd", engine::DateTime);

  virtual ~BFServerBaseData() = default;
  // For a player who has no such record yet.
  virtual void InitFromDefaults() { gameTime = 0; }
  // Once at every start, after all records were loaded.
  virtual void Init() {}
};

}  // namespace DataModule
