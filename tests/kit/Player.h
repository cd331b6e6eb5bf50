// A player's records and the tables behind them, without the rest of the game.
#pragma once

#include "engine/base/Clock.h"
#include "engine/base/Dice.h"
#include "engine/base/Log.h"
#include "engine/scene/Scene.h"
#include "game/data/DataManager.h"
#include "game/data/PlayerRecords.h"
#include "game/data/time/TimeManager.h"
#include "tests/kit/Flags.h"

namespace kit {

// The tables are empty; a test fills what it needs.
class Player : public testing::Test {
 protected:
  Player() {
    engine::Clock::Reset();
    engine::Dice::Shared().Seed(1);
    log_ = engine::Log::SetHandler([](engine::LogLevel level, std::string_view text, std::string_view context) {
      if (level > engine::LogLevel::Info) engine::Log::Output(level, text, context);
    });
    DataModule::DataManager::GlobalInfo = std::make_unique<DataModule::GlobalInfo>();
  }
  ~Player() override {
    engine::Scene::Clear();
    DataModule::DataManager::newUserData = nullptr;
    engine::Log::SetHandler(log_);
  }

  // The game's clock stands at this hour.
  static void SetTime(engine::DateTime time) {
    auto& clock = TimeModule::TimeManager::Instance();
    clock.AddOffsetHours(static_cast<int>((time - clock.GetNetworkTime()).TotalHours()));
  }
  // These test flags in place of none.
  void UseFlags(const std::string& json) {
    flags_.reset();
    flags_.emplace(json);
  }
  // The tables as they are shipped for the present flags.
  static void UseShippedTables() { Tables().InitInfo().Take(); }
  static DataModule::GlobalInfo& Tables() { return *DataModule::DataManager::GlobalInfo; }
  template <class Row>
  static void Fill(DataModule::RowList<Row>& table, std::vector<Row> rows, DataModule::RowIndex<Row>* index = nullptr) {
    table.Fill("test", std::move(rows));
    if (!index) return;
    index->Begin("test", table.size());
    for (const Row& row : table) index->AddNew(row.id, row);
  }
  // A row of which a test says only what matters to it.
  template <class Row, class Set>
  static Row Make(std::string id, Set set) {
    Row row;
    row.id = std::move(id);
    set(row);
    return row;
  }

  // A new player, whose records are not made ready yet.
  static DataModule::NewUserData& NewRecords() {
    DataModule::DataManager::newUserData = std::make_unique<DataModule::NewUserData>();
    return *DataModule::DataManager::newUserData;
  }
  static DataModule::NewUserData& NewPlayer() {
    NewRecords().InitData();
    return *DataModule::DataManager::newUserData;
  }

 private:
  engine::Log::Handler log_;
  std::optional<Flags> flags_;
};

}  // namespace kit
