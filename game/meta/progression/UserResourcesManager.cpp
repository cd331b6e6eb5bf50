#include "game/meta/progression/UserResourcesManager.h"

#include <algorithm>

#include "engine/base/Log.h"
#include "game/core/constants/AssetPaths.h"
#include "game/core/constants/ConfigIds.h"
#include "game/core/tools/BigIntegerTool.h"
#include "game/data/DataManager.h"
#include "game/core/constants/Events.h"
#include "game/core/startup/EventManager.h"
#include "game/data/records/PlayerResourceData.h"
#include "game/data/tables/GlobalSummonInfo.h"
#include "game/data/tables/UserLevelInfo.h"
#include "game/ui/framework/UIManager.h"
#include "game/ui/framework/UIPanel.h"

namespace GameModule {

using StrConstants::PanelPaths;
using StrConstants::ResourcesId;

namespace {

engine::BigInt Balance(std::string_view id) {
  return DataModule::DataManager::newUserData->playerResourcesData->GetResourceCount(id);
}

}  // namespace

engine::Task<> UserResourcesManager::Init() {
  DataModule::DataManager::Instance().onRecordRefilled.Add(this, &UserResourcesManager::RefreshResourcesUI);
  co_return;
}

engine::BigInt UserResourcesManager::Trophy() const {
  return Balance(ResourcesId::Trophy);
}
engine::BigInt UserResourcesManager::OutSideCoin() const {
  return Balance(ResourcesId::OutSideCoin);
}
engine::BigInt UserResourcesManager::Diamond() const {
  return Balance(ResourcesId::Diamond);
}
engine::BigInt UserResourcesManager::Wood() const {
  return Balance(ResourcesId::Wood);
}
engine::BigInt UserResourcesManager::AbilityStone() const {
  return Balance(ResourcesId::AbilityStone);
}
engine::BigInt UserResourcesManager::Crystal() const {
  return Balance(ResourcesId::Crystal);
}
engine::BigInt UserResourcesManager::Exp() const {
  return Balance(ResourcesId::Exp);
}

int UserResourcesManager::GetExpLEvel(const engine::BigInt& exp) const {
  int level = -1;
  for (const DataModule::UserLevelInfo& row : DataModule::DataManager::GlobalInfo->UserLevelInfos) {
    if (engine::BigInt(row.exp) <= exp) level = std::max(level, row.level);
  }
  return level;
}

int UserResourcesManager::SummonLevel() const {
  int level = 1;
  for (const DataModule::GlobalSummonInfo& row : DataModule::DataManager::GlobalInfo->summonInfoList) {
    if (engine::BigInt(row.summonExp) <= Balance(ResourcesId::SummonExp)) level = std::max(level, row.level);
  }
  return level;
}

std::vector<std::string> UserResourcesManager::GetResourcesCountList() const {
  std::vector<std::string> counts;
  for (const engine::BigInt& balance : {OutSideCoin(), Diamond(), Wood(), AbilityStone(), Crystal()}) {
    counts.push_back(ToolModule::BigIntegerTool::ToShortString(balance));
  }
  return counts;
}

void UserResourcesManager::AddResourceCount(std::string_view id, const engine::BigInt& count, bool isCheat,
                                            CurrencyTransactionSceneType type, bool isIap,
                                            CurrencyType currencyUsedType) {
  if (DataModule::DataManager::newUserData->playerResourcesData->AddResourceCount(id, count)) {
    RefreshResourcesUI();
    if (id == ResourcesId::Wood) {
      EventModule::EventManager::Instance().TriggerEvent(StrConstants::Events::UpdateUpgradeMainTowerTextUI);
    }
    return;
  }
  engine::Log::Warning("[UserResourcesManager] AddResourceCount 跳过：Manager 未初始化或资源 ID 不存在: " +
                       std::string(id));
}

void UserResourcesManager::LoseResourceCount(std::string_view id, const engine::BigInt& count, bool isCheat,
                                             CurrencyTransactionSceneType type) {
  AddResourceCount(id, -std::min(count, Balance(id)), isCheat, type);
}

std::string UserResourcesManager::UserResourcesPanelPath() {
  return StrConstants::PathInArt(PanelPaths::UserResourcesPanel, PanelPaths::NewUserResourcesPanel);
}

engine::Task<> UserResourcesManager::ShowUserResourcesPanel() {
  if (!_userResourcesPanel)
    _userResourcesPanel = co_await UIFramework::UIManager::Instance().GetPanel(UserResourcesPanelPath());
  if (!_userResourcesPanel) co_return;
  _userResourcesPanel->Show({GetResourcesCountList()}).Forget();
  UserResourcesPanelIsShow = true;
}

void UserResourcesManager::HideUserResourcesPanel() {
  if (!_userResourcesPanel) return;
  _userResourcesPanel->Hide();
  UserResourcesPanelIsShow = false;
}

void UserResourcesManager::RefreshResourcesUI() {
  if (_userResourcesPanel) _userResourcesPanel->UpdateInfo({GetResourcesCountList()});
}

}  // namespace GameModule
