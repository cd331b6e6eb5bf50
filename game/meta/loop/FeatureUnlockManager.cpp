#include "game/meta/loop/FeatureUnlockManager.h"

#include "engine/base/Log.h"
#include "engine/task/Waits.h"
#include "game/core/abtest/ABTestManager.h"
#include "game/core/constants/ConfigIds.h"
#include "game/core/constants/Events.h"
#include "game/core/startup/EventManager.h"
#include "game/core/tools/StringTool.h"
#include "game/data/CloudSaveManager.h"
#include "game/data/DataManager.h"
#include "game/data/records/PlayerGuideData.h"
#include "game/data/tables/GlobalFeatureUnlockInfo.h"
#include "game/meta/loop/TutorialManager.h"
#include "game/meta/progression/ArenaManager.h"
#include "game/meta/progression/ArenaProgressManager.h"
#include "game/ui/framework/TipManager.h"

namespace GameModule {

using DataModule::DataManager;
using DataModule::FeatureUnlockType;
using StrConstants::FeatureId;
using ToolModule::StringTool::GetLocalization;

engine::Task<> FeatureUnlockManager::Init() {
  engine::Log::Info("开始初始化引导管理器");
  // Whoever starts this must hear of the end of loading, which follows from the line below.
  co_await engine::NextFrame();
  Wayfinch::TutorialManager::Instance().InitSteerInfoEnd = true;
  EventModule::EventManager::Instance().StartListening(StrConstants::Events::HasArenaUnLock, this,
                                                       &FeatureUnlockManager::CheckArenas);
  CheckArenas();
  engine::Log::Info("功能解锁管理器及引导管理器初始化完成");
}

static bool IsArtifactFeature(std::string_view infoId) {
  return infoId == FeatureId::Artifacts || infoId == FeatureId::ArtifactsCard || infoId == FeatureId::ArtifactsSummon;
}

void FeatureUnlockManager::CheckArenas() {
  if (!DataManager::newUserData || !DataManager::GlobalInfo) return;
  auto& guide = *DataManager::newUserData->playerGuideData;
  ArenaProgressManager::Instance().TryMigrateArtifactsUnlockV1GrandfatherState();
  const int arenas = ArenaManager::Instance().GetUnLockArenaCount();
  for (const auto& info : DataManager::GlobalInfo->globalFeatureUnlockInfos) {
    if (info.type != FeatureUnlockType::Arena || IsUnlock(info.id, false)) continue;
    if (IsArtifactFeature(info.id) ? !ArenaProgressManager::Instance().ArtifactsIsUnLock()
                                   : arenas < ToolModule::StringTool::ToInt(info.args)) {
      continue;
    }
    auto& feature = guide.UserUnlockFeatureList[info.id];
    if (!feature) feature = std::make_shared<DataModule::UserFeatureUnlockData>();
    feature->isUnlock = true;
    EventModule::EventManager::Instance().TriggerEvent(info.id);
    SDKModule::CloudSaveManager::Instance().SaveData<DataModule::PlayerGuideData>();
  }
}

bool FeatureUnlockManager::IsUnlock(std::string_view infoId, bool showTip) const {
  if (infoId == FeatureId::Ranks || !DataManager::newUserData) return false;
  const auto feature = DataManager::newUserData->playerGuideData->UserUnlockFeatureList.Get(std::string(infoId));
  if (feature && feature->isUnlock) return true;
  if (showTip) ShowUnlockTip(infoId);
  return false;
}

void FeatureUnlockManager::ShowUnlockTip(std::string_view infoId) const {
  UIModule::TipManager::ShowTip(GetUnlockTip(infoId));
}

std::string FeatureUnlockManager::GetUnlockTip(std::string_view infoId) const {
  const auto* info = DataManager::GlobalInfo->globalFeatureUnlockInfos.Find(infoId);
  if (info && info->type == FeatureUnlockType::Arena) {
    const char* artifactArena = SDKModule::ABTestManager::Instance().ArtifactsUnlockV1IsBTest() ? "5" : "3";
    return GetLocalization("TipPanel_UnlockByArena", IsArtifactFeature(infoId) ? artifactArena : info->args);
  }
  if (info && (info->type == FeatureUnlockType::TotalDays || info->type == FeatureUnlockType::TotalMinutes)) {
    return GetLocalization("Feature_UnlockTotalDays", info->args);
  }
  return GetLocalization("LockTipHint");
}

}  // namespace GameModule
