#pragma once

#include <memory>

#include "engine/base/Callbacks.h"
#include "game/core/startup/ManagerBase.h"
#include "game/data/NewUserData.h"
#include "game/data/tables/GlobalInfo.h"

namespace engine {
struct JsonType;
}
namespace GameModule {
struct BattleContext;
enum class GameType : int;
}  // namespace GameModule

namespace DataModule {

// Owns the configuration tables and the player's records. Both can be reached without asking for the instance.
class DataManager : public ToolModule::ManagerBase<DataManager> {
 public:
  engine::Task<> Init() override;
  // The configuration tables.
  engine::Task<> LoadConfig();
  // The player's records; waits for the tables.
  engine::Task<> LoadData();

  static inline bool LoadDataCompleted = false;
  // None until LoadConfig is done.
  static std::unique_ptr<DataModule::GlobalInfo> GlobalInfo;
  // None until LoadData has begun.
  static std::unique_ptr<NewUserData> newUserData;

  // A copy from the server has taken over in a record while the game runs, and the record is ready again: whoever keeps
  // something that follows from it builds that anew.
  engine::Callbacks<const BFServerBaseData&> onRecordRefilled;

  // The record as it was last saved on this device, for code that runs before the records are loaded or apart from
  // them. None when it was never saved or can't be read.
  template <class T>
  static std::unique_ptr<T> GetDataForceLocal() {
    auto record = std::make_unique<T>();
    return ReadRecord(T::kJson, T::kSavedAs, false, record.get()) ? std::move(record) : nullptr;
  }
  // The same from "DataModule.PlayerCoreData.txt" among the files that come with the program.
  template <class T>
  static std::unique_ptr<T> TestGetData() {
    auto record = std::make_unique<T>();
    return ReadRecord(T::kJson, T::kSavedAs, true, record.get()) ? std::move(record) : nullptr;
  }

  // Counts a battle that was won, where its kind counts.
  void GameWin(GameModule::GameType gameType);

  // --- The arena's rank follows the trophies
  // After they changed: moves the rank by one step at the most, and refreshes the list of ranks.
  void CheckDanChange(bool refreshRankAllInfo);
  void CheckDan();
  // For developers: the rank that the trophies are worth.
  void CheckDanCount();

  void OnTick() override;
  void OnDestroyed() override;

 private:
  static bool ReadRecord(const engine::JsonType& type, std::string_view savedAs, bool shipped, void* record);
  void RepairCounts();
  void RecordVersionNumber();
  void PlayGame(const GameModule::BattleContext& context);
  void DanLogoJudge();

  bool loadConfigComplete_ = false;
};

}  // namespace DataModule
