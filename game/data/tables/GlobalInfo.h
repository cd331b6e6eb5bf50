#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/task/Task.h"
#include "game/data/tables/GlobalMapInfo.h"
#include "game/data/tables/GlobalTables.h"

namespace DataModule {

struct TableLoad;

// All that is tuned: every table with its dictionaries. Filled once at the start of a run and only read afterwards.
class GlobalInfo : public GlobalTables {
 public:
  // Gives the text of the asset at a path, or raises a failure.
  using LoadText = std::function<engine::Task<std::string>(std::string path)>;

  // Reads the shipped tables.
  GlobalInfo();
  explicit GlobalInfo(LoadText loadText);

  // Loads all tables at once. Fails, with the names of the tables at fault, when any can't be loaded. The container
  // must outlive the task.
  engine::Task<> InitInfo();

  // Paths of the loads that have begun and not yet succeeded, and of all that were ever asked for.
  std::vector<std::string> loadingConfig, hadLoadInfo;
  // Cards whose portraits players and generated opponents can show.
  std::vector<std::string> HeadShotIDS;

  // The tiles of the main city, from all chunks of mapInfos; by their place the first one counts.
  std::vector<GlobalMapInfo> tileInfos;
  RowIndex<GlobalMapInfo> tileInfoDic;

 private:
  engine::Task<> LoadGlobalInfo(const TableLoad* load);
  void FillTiles();

  LoadText loadText_;
};

}  // namespace DataModule
