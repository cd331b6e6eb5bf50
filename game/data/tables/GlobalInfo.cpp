/*
 * Loads the tuned tables into the container. InitInfo starts a LoadGlobalInfo task for each entry
 * of TableLoads and waits for them; each task picks its file by flag, reads the text through
 * loadText_ and lets the entry fill its table. Failures are gathered in loadingConfig and raised
 * together at the end. The flags must be settled before InitInfo runs, as they choose the files.
 */
#include "game/data/tables/GlobalInfo.h"

#include <algorithm>
#include <stdexcept>

#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/storage/Shipped.h"
#include "game/data/tables/GlobalMainCityMapInfo.h"
#include "game/data/tables/TableLoad.h"
#include "game/data/tables/TableReader.h"

namespace DataModule {

namespace {
void AddRange(std::vector<std::string>& ids, int first, int last) {
  for (int id = first; id <= last; ++id) ids.push_back(std::to_string(id));
}

// Takes the path by value so that the coroutine owns it. A failed read becomes an exception, which
// LoadGlobalInfo catches.
engine::Task<std::string> ReadShipped(std::string path) {
  engine::Result<std::string> text = engine::Shipped::Read(path);
  if (!text) throw std::runtime_error(text.Error());
  co_return *std::move(text);
}
}  // namespace

GlobalInfo::GlobalInfo() : GlobalInfo(ReadShipped) {}

GlobalInfo::GlobalInfo(LoadText loadText) : HeadShotIDS{"1003", "1002"}, loadText_(std::move(loadText)) {
  // 1014 and 1015 are left out; with the two ids above, the list holds 23 cards after
  // construction.
  AddRange(HeadShotIDS, 1004, 1013);
  AddRange(HeadShotIDS, 1016, 1026);
}

engine::Task<> GlobalInfo::InitInfo() {
  const bool newCards = IsOn(TableFlag::NewCardsV2IsB);
  // Brings the list to 44 ids with the new cards, otherwise 36. It appends, so InitInfo is meant
  // to run once per container.
  AddRange(HeadShotIDS, 1027, newCards ? 1047 : 1039);
  engine::Log::Info(newCards ? "建筑角色卡牌表使用37 + 2 + 8卡数值" : "建筑角色卡牌表使用37 + 2数值");

  std::vector<engine::Task<>> loads;
  for (const TableLoad& load : TableLoads()) loads.push_back(LoadGlobalInfo(&load));
  for (auto& load : loads) co_await load;
  if (!loadingConfig.empty())
    throw std::runtime_error("These tables can't be loaded: " + engine::Join(loadingConfig, ", "));
}

engine::Task<> GlobalInfo::LoadGlobalInfo(const TableLoad* load) {
  const bool alternative = load->flag != TableFlag::None && IsOn(load->flag);
  const std::string path = "01FirstBundle/JsonData/" + std::string(alternative ? load->fileWhenOn : load->file);
  if (std::find(hadLoadInfo.begin(), hadLoadInfo.end(), path) != hadLoadInfo.end())
    engine::Log::Error("配置文件文件多次加载：" + path);
  else
    hadLoadInfo.push_back(path);
  // Noted before the wait and erased only after success, so whatever remains has failed.
  loadingConfig.push_back(path);
  try {
    const std::string packed = co_await loadText_(path);
    load->fill(*this, packed);
    // The tiles derive from this table and can be built only once it is filled. A throw in
    // FillTiles counts as a failure of the table.
    if (load->file == "GlobalMainCityMapInfo.json") FillTiles();
    if (load->flag == TableFlag::NewCardsV2IsB && load->file.starts_with("GlobalHeroCard"))
      engine::Log::Info("OOO卡牌B测试，加载完配置，一共条数据" + std::to_string(heroCardInfos.size()));
  } catch (const std::exception& error) {
    engine::Log::Error("加载json文件失败：" + path, error.what());
    co_return;
  }
  std::erase(loadingConfig, path);
}

void GlobalInfo::FillTiles() {
  tileInfos.clear();
  for (const GlobalMainCityMapInfo& chunk : mapInfos)
    for (GlobalMapInfo& tile : ReadRowsFromText<GlobalMapInfo>(chunk.infos)) tileInfos.push_back(std::move(tile));
  // The index is sized by the finished list, so the tiles of all chunks are gathered first.
  tileInfoDic.Begin("GlobalMapInfo", tileInfos.size());
  for (const GlobalMapInfo& tile : tileInfos) {
    if (tile.tileKey.empty()) throw std::runtime_error("A tile of the main city has no place.");
    tileInfoDic.AddFirst(tile.tileKey, tile);
  }
}

}  // namespace DataModule
