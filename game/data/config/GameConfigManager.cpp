/*
 * Serves two kinds of settings: the global configuration, which Init loads from a JSON asset and
 * applies to camera and debug log, and single rows of the game settings table, which are converted
 * when first asked for and then kept by id. Init must have finished before the global
 * configuration is there; the rows depend on GlobalInfo instead.
 */
#include "game/data/config/GameConfigManager.h"

#include "engine/base/ClassName.h"
#include "engine/base/Errors.h"
#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/json/Json.h"
#include "engine/storage/Settings.h"
#include "game/core/constants/AssetPaths.h"
#include "game/core/constants/Keys.h"
#include "game/core/tools/DebugExtend.h"
#include "game/core/tools/ListExtend.h"
#include "game/core/tools/StringTool.h"
#include "game/data/DataManager.h"
#include "game/data/tables/GameSettingConfig.h"
#include "game/data/tables/GlobalInfo.h"
#include "game/presentation/AssetsManager.h"
#include "game/presentation/CameraManager.h"

namespace GameConfigModule {

RECORD_TABLES(GameGlobalConfig);

engine::Task<> GameConfigManager::Init() {
  const std::string text =
      co_await AssetsModule::AssetsManager::Instance().LoadText(StrConstants::ConfigPaths::GameGlobalConfig);
  const engine::Result<> read = engine::ReadJson(text, gameGlobalConfig_.emplace());
  if (!read) throw engine::ArgumentError(read.Error());

  engine::Settings& settings = engine::Settings::Shared();
  // Written only while the key is missing, so updates leave it alone: a player who began with
  // version 3 still has 3 once the configuration says 5.
  if (!settings.Has(StrConstants::DataKeys::PlayerInstalledVersion)) {
    settings.SetInt(StrConstants::DataKeys::PlayerInstalledVersion, gameGlobalConfig_->version);
  }
  if (gameGlobalConfig_->isEnableCameraScreenAdaptation) GameModule::CameraManager::Instance().CameraAdaptation();
  ToolModule::DebugExtend::IsEnableDebugOnOther = gameGlobalConfig_->isEnableDebug;
  // Last, so that it stays false when loading or parsing throws.
  initComplete = true;
}

const GameGlobalConfig* GameConfigManager::GameGlobalConfig() {
  const auto& config = Instance().gameGlobalConfig_;
  return config ? &*config : nullptr;
}

int GameConfigManager::PlayerInstalledVersion() {
  const auto* config = GameGlobalConfig();
  return engine::Settings::Shared().GetInt(StrConstants::DataKeys::PlayerInstalledVersion,
                                           config ? config->version : 0);
}

// The first request fixes the type of an id. After GetConfigInt has stored an int, GetConfigFloat
// for the same id raises InvalidCast, even if the text would convert.
template <class T>
T GameConfigManager::Get(std::string_view id, T (*convert)(std::string_view)) {
  if (const std::any* known = gameSettingConfigsDict_.Find(id)) {
    if (const T* value = std::any_cast<T>(known)) return *value;
    const std::string error = engine::Format("转换无效 值{0}：要转换成{1} 真实类型是{2}", id, engine::ClassName<T>(),
                                             engine::ClassName(known->type()));
    engine::Log::Error(error);
    throw engine::InvalidCast(error);
  }
  const auto& info = DataModule::DataManager::GlobalInfo;
  // A table that is not loaded yet gives the same error as an unknown id.
  const auto* row = info ? ToolModule::ListExtend::FindById(info->gameSettingConfigs, id) : nullptr;
  if (!row) throw engine::ArgumentError("no such game setting: " + std::string(id));
  const T value = convert(row->value);
  // Kept from now on, so later changes to the row are not seen for this id.
  gameSettingConfigsDict_.Set(std::string(id), value);
  return value;
}

int GameConfigManager::GetConfigInt(std::string_view id) {
  return Get(id, ToolModule::StringTool::ToInt);
}
float GameConfigManager::GetConfigFloat(std::string_view id) {
  return Get(id, ToolModule::StringTool::ToFloat);
}
bool GameConfigManager::GetConfigBool(std::string_view id) {
  return Get(id, ToolModule::StringTool::ToBool);
}
std::string GameConfigManager::GetConfigStr(std::string_view id) {
  return Get<std::string>(id, [](std::string_view text) { return std::string(text); });
}

}  // namespace GameConfigModule
