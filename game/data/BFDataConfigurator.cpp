#include "game/data/BFDataConfigurator.h"

#include "engine/base/Log.h"
#include "game/backend/services/session/NakamaManager.h"
#include "game/core/config/AppRestartTool.h"
#include "game/data/CloudSaveManager.h"
#include "game/data/DataManager.h"
#include "game/data/records/PlayerCoreData.h"
#include "game/data/records/PlayerGuideData.h"
#include "game/data/records/PlayerTimeData.h"
#include "game/meta/loop/GameManager.h"

namespace DataModule {

using Zandor::Nakama::Account::AccountMergeOption;
using Zandor::Nakama::Managers::NakamaManager;

void BFDataConfigurator::InstallData(NakamaManager& manager) {
  manager.CreateData<PlayerCoreData>();
  manager.CreateData<PlayerGuideData>();
  manager.CreateData<PlayerTimeData>();
}

void BFDataConfigurator::OpenCloudSaveSelectAccountPopUp(const Records& otherData,
                                                         std::function<void(AccountMergeOption)> callback) {
  const NakamaManager* manager = NakamaManager::Instance();
  const auto current = manager ? manager->GetData<PlayerCoreData>() : nullptr;
  bool other = false;
  for (const auto& record : otherData) {
    const auto* core = dynamic_cast<const PlayerCoreData*>(record.get());
    other = other || (core && current && core->gameTime > current->gameTime);
  }
  callback(other ? AccountMergeOption::KeepOther : AccountMergeOption::KeepCurrent);
}

void BFDataConfigurator::ReloadGame() {
  engine::Log::Error("数据冲突已解决，ReloadGame");
  SDKModule::CloudSaveManager::Instance().reInit = true;
  // During the start the launcher sees to it by itself.
  const auto* game = GameModule::GameManager::Existing();
  if (game && game->InitComplete) ToolModule::AppRestartTool::RestartApp();
}

}  // namespace DataModule
