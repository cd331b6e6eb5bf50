#pragma once

#include <any>
#include <string>
#include <string_view>

#include "engine/base/OrderedMap.h"
#include "game/core/startup/ManagerBase.h"
#include "game/data/config/GameGlobalConfig.h"

namespace GameConfigModule {

// The game's settings: the build's own switches, and the rows of the table of game settings.
class GameConfigManager : public ToolModule::ManagerBase<GameConfigManager> {
 public:
  engine::Task<> Init() override;
  bool initComplete = false;

  // None until Init has loaded it.
  static const GameConfigModule::GameGlobalConfig* GameGlobalConfig();
  // The configuration's version when this player first started the game.
  static int PlayerInstalledVersion();

  // A row's value. Each id has one type; asking for another raises InvalidCast.
  int GetConfigInt(std::string_view id);
  float GetConfigFloat(std::string_view id);
  bool GetConfigBool(std::string_view id);
  std::string GetConfigStr(std::string_view id);

 private:
  template <class T>
  T Get(std::string_view id, T (*convert)(std::string_view));

  std::optional<GameConfigModule::GameGlobalConfig> gameGlobalConfig_;
  engine::OrderedMap<std::string, std::any> gameSettingConfigsDict_;
};

}  // namespace GameConfigModule
