/*
 * Brings the name and description of a thing to the one details bubble. ShowDetailsFindId looks up
 * the row, ShowDetails picks and localizes its texts, and ShowDetailsString hands them to the
 * panel. Until Init has got the panel, these calls do nothing.
 */
#include "game/ui/framework/PropDetailsManager.h"

#include "game/core/constants/AssetPaths.h"
#include "game/core/tools/StringTool.h"
#include "game/data/DataManager.h"
#include "game/data/tables/GlobalAssetInfo.h"
#include "game/data/tables/GlobalBoxInfo.h"
#include "game/data/tables/GlobalRandomHeroCardInfo.h"
#include "game/ui/framework/PropDetailsPanel.h"
#include "game/ui/framework/UIManager.h"

namespace UIModule {

using DataModule::GlobalAssetsType;
using DataModule::IGlobalAssetsInfo;
using ToolModule::StringTool::GetLocalization;

engine::Task<> PropDetailsManager::Init() {
  const auto panel = co_await UIFramework::UIManager::Instance().GetPanel(StrConstants::PanelPaths::PropDetailsPanel);
  _propDetailsPanel = dynamic_cast<PropDetailsPanel*>(panel.Get());
  // Opened once and left open; its Show switches the touch layer off, so it doesn't catch taps
  // before the first bubble.
  if (_propDetailsPanel) co_await _propDetailsPanel->Show({});
}

void PropDetailsManager::ShowDetails(const engine::SceneObject* element, const IGlobalAssetsInfo* assetsInfo) {
  if (!assetsInfo) return;
  // Artifacts are described by Explain(), all other types by Des().
  const bool artifact = assetsInfo->Type() == GlobalAssetsType::Artifact;
  ShowDetailsString(element, GetLocalization(assetsInfo->Name()),
                    GetLocalization(artifact ? assetsInfo->Explain() : assetsInfo->Des()));
}

void PropDetailsManager::ShowDetailsFindId(const engine::SceneObject* element, std::string_view id,
                                           GlobalAssetsType type) {
  const DataModule::GlobalInfo& tables = *DataModule::DataManager::GlobalInfo;
  // At most one of the three checks holds, and a type besides these shows nothing. ShowDetails
  // returns on a null row.
  if (type == GlobalAssetsType::Resource) ShowDetails(element, tables.baseAssetInfos.Find(id));
  if (type == GlobalAssetsType::Card) ShowDetails(element, tables.randomHeroCardInfos.Find(id));
  if (type == GlobalAssetsType::Chest) ShowDetails(element, tables.boxInfos.Find(id));
}

void PropDetailsManager::ShowDetailsString(const engine::SceneObject* element, std::string_view name,
                                           std::string_view des) {
  if (_propDetailsPanel && element) _propDetailsPanel->ShowPropDetails(*element, name, des);
}

}  // namespace UIModule
