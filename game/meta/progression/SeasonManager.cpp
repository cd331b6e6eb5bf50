#include "game/meta/progression/SeasonManager.h"

#include "game/core/constants/Keys.h"
#include "game/core/tools/StringTool.h"
#include "game/data/DataManager.h"
#include "game/data/records/PlayerCoreData.h"
#include "game/data/tables/GameSettingConfig.h"

namespace GameModule {

using DataModule::DataManager;

namespace {

std::shared_ptr<DataModule::SingleWeeklyClashData> PresentClash() {
  const auto& records = DataManager::newUserData;
  return records ? records->playerCoreData->seasonData.GetCurrentWeeklyClashData() : nullptr;
}

}  // namespace

int SeasonManager::GetCurrentSeasonNumber() {
  // What a new player sees.
  constexpr int kFirst = 9;
  const auto record = DataManager::GetDataForceLocal<DataModule::PlayerCoreData>();
  if (!record) return kFirst;
  const std::string& id = record->seasonData.currentSeasonId;
  const std::size_t digits = id.find_last_not_of("0123456789") + 1;
  return digits < id.size() ? ToolModule::StringTool::ToInt(std::string_view(id).substr(digits)) : kFirst;
}

int SeasonManager::WeeklyClashMaxBattleNumber() const {
  const auto* row =
      DataManager::GlobalInfo->gameSettingConfigs.Find(StrConstants::GameSettingConfigId::SeasonDefaultBattleCount);
  return row ? ToolModule::StringTool::ToInt(row->value) : 0;
}

int SeasonManager::GetWeeklyClashIndexInSeason() const {
  const auto clash = PresentClash();
  const auto* config = clash ? clash->GetConfig() : nullptr;
  return config ? config->weeklyClashIndexInSeason : 0;
}

std::string SeasonManager::GetSeasonLeaderboardIdByWeeklyClash() const {
  const auto clash = PresentClash();
  const auto season = clash ? clash->GetSeason() : nullptr;
  const auto* config = season ? season->GetConfig() : nullptr;
  return config ? config->GetLeaderboardId() : std::string();
}

}  // namespace GameModule
