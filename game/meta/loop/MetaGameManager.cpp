/*
 * Brings up the lobby and moves between its tabs. Init fetches the panel that holds them and
 * starts the managers behind the pages; Open then shows it and passes once through the tabs.
 * ShowMetaPanel does each change: it raises the old tab's hide event and the new one's show event,
 * then makes the panel jump there. Listeners of the show events come back through
 * ShowCurrentMetaChildPanel, which hands the request to the same panel. _currentMetaId ties this
 * together and tells a change from a second tap.
 */
#include "game/meta/loop/MetaGameManager.h"

#include "engine/base/Log.h"
#include "game/core/constants/AssetPaths.h"
#include "game/core/constants/ConfigIds.h"
#include "game/core/constants/Events.h"
#include "game/core/startup/EventManager.h"
#include "game/core/tools/TimeLine.h"
#include "game/data/DataManager.h"
#include "game/data/tables/GlobalMetaModuleInfo.h"
#include "game/meta/cards/CardTalentV3Manager.h"
#include "game/meta/cards/CardTalent_2Manager.h"
#include "game/meta/cards/HeroCardManager.h"
#include "game/meta/cards/TalentSystemRouter.h"
#include "game/meta/loop/GameReadyManager.h"
#include "game/meta/loop/PlayerProgress.h"
#include "game/meta/progression/ArenaManager.h"
#include "game/meta/progression/RankManager.h"
#include "game/meta/progression/RewardManager.h"
#include "game/meta/progression/UserResourcesManager.h"
#include "game/meta/reports/ReportEventsManager.h"
#include "game/meta/shop/ShopManager.h"
#include "game/ui/bindings/UIEvents.h"
#include "game/ui/framework/AudioManager.h"
#include "game/ui/framework/PanelInterfaces.h"
#include "game/ui/framework/UIManager.h"
#include "game/ui/framework/UIPanel.h"

namespace GameModule {

using DataModule::DataManager;
using EventModule::EventManager;
using StrConstants::Events;
using StrConstants::MetaIds;
using StrConstants::PanelPaths;
using ToolModule::TimeLine;

// The managers start one after another, each waited for. An exception from one leaves those after
// it unstarted.
engine::Task<> MetaGameManager::Init() {
  CurrentMetaSwitchPanelPath = StrConstants::PathInArt(PanelPaths::MetaSwitchPanel, PanelPaths::NewMetaSwitchPanel);
  _metaSwitchPanel = co_await UIFramework::UIManager::Instance().GetPanel(CurrentMetaSwitchPanelPath);
  co_await HeroCardManager::Instance().Init();
  TimeLine("卡牌管理器初始化完成_");
  co_await TalentSystemRouter::Instance().Init();
  TimeLine("TalentSystemRouter initialized_");
  co_await CardTalentV3Manager::Instance().Init();
  TimeLine("CardTalentV3Manager initialized_");
  co_await CardTalent_2Manager::Instance().Init();
  TimeLine("天赋2管理器初始化完成_");
  co_await GameReadyManager::Instance().Init();
  TimeLine("gameready管理器初始化完成_");
  co_await RewardManager::Instance().Init();
  TimeLine("奖励管理器初始化完成_");
  co_await RankManager::Instance().Init();
  TimeLine("排行管理器初始化完成_");
  co_await ShopManager::Instance().Init();
  TimeLine("商店管理器初始化完成_");
  // Comes last, so that no tap on a tab is handled before the managers behind the pages are ready.
  EventManager::Instance().StartListening(Events::OnMetaSwitchBtnClick, this,
                                          [this](const std::string& metaId) { ShowMetaPanel(metaId, true); });
}

bool MetaGameManager::CurrentIdIsMainTower() const {
  return _currentMetaId == MetaIds::MainTower;
}

// Null both while there is no panel and when the panel does not implement the interface, so
// callers have to test it.
UIFramework::IMetaSwitchPanel* MetaGameManager::Shell() const {
  return dynamic_cast<UIFramework::IMetaSwitchPanel*>(_metaSwitchPanel.Get());
}

void MetaGameManager::ShowMetaSwitchPanel(int lastPanelIndex) {
  Open(lastPanelIndex).Forget();
}

engine::Task<> MetaGameManager::Open(int lastPanelIndex) {
  co_await UserResourcesManager::Instance().ShowUserResourcesPanel();
  co_await _metaSwitchPanel->Show({});
  const auto& tabs = DataManager::GlobalInfo->metaModuleInfos;
  // Every page is brought up to date once, the one that stays last.
  for (const auto& tab : tabs) {
    // Compares addresses, not ids. With five tabs and index 2 the order is 0, 1, 3, 4 and then 2,
    // which leaves _currentMetaId on the tab wanted.
    if (&tab != &tabs.at(lastPanelIndex)) ShowMetaPanel(tab.id, false);
  }
  ShowMetaPanel(tabs.at(lastPanelIndex).id, false);
  if (CurrentIdIsMainTower()) {
    EventManager::Instance().TriggerEvent(StrConstants::UIEvents::OnUpgradeMainTowerPanelChangeActive, true);
  }
}

void MetaGameManager::HideMetaSwitchPanel() {
  if (_metaSwitchPanel) _metaSwitchPanel->Hide();
}

// The order of steps is the contract here: the second tap is sorted out first, then the old page
// goes, the new one comes, and only after that does CurrentId() change. Listeners of the hide and
// show events therefore still read the old id.
void MetaGameManager::ShowMetaPanel(std::string metaId, bool isClickBtn) {
  EventManager& events = EventManager::Instance();
  UserResourcesManager& resources = UserResourcesManager::Instance();
  const auto& tabs = DataManager::GlobalInfo->metaModuleInfos;
  if (!resources.UserResourcesPanelIsShow) resources.ShowUserResourcesPanel().Forget();
  // An empty id is kept out of this test, so hiding while nothing is shown does not count as a
  // second tap.
  if (!metaId.empty() && metaId == _currentMetaId) return events.TriggerEvent(Events::MetaPanelOnSecondClick, metaId);
  // Only a real tap prepares the slide and is reported; the pass through the tabs in Open comes
  // with isClickBtn false.
  if (isClickBtn && metaId == MetaIds::Shop && !PlayerProgress::IsInTraining()) {
    events.TriggerEvent(Events::PrepareShopPanelSlideUpAnimation);
    SDKModule::ReportEventsManager::Instance().ShopOpenedEvent();
  }
  if (!_currentMetaId.empty()) events.TriggerEvent(tabs.Get(_currentMetaId).hideMetaPanelEvent);
  if (!metaId.empty()) {
    const std::string& show = tabs.Get(metaId).showMetaPanelEvent;
    // The argument is true only for a tap that leads to the main tower's page; every other page
    // gets false.
    events.TriggerEvent(show, isClickBtn && show == Events::ShowUpgradeMainTowerPanel);
  }
  AudioManager::Instance().PlaySFX(StrConstants::AudioClipPath::Put4);
  if (_metaSwitchPanel) _metaSwitchPanel->UpdateInfo({metaId});
  _currentMetaId = metaId;
  if (auto* shell = Shell(); shell && !metaId.empty()) shell->JumpToPage(metaId, isClickBtn);
  // These two follow the assignment, so that their listeners find the new tab in CurrentId().
  // TutorialManager hears MetaPanelChanged and looks for a tutorial to begin.
  events.TriggerEvent(Events::RefreshUserResourcesUIActive);
  events.TriggerEvent(Events::MetaPanelChanged);
}

void MetaGameManager::ShowCurrentMetaChildPanel(std::string_view showEvent, UIFramework::PanelArgs args) {
  // Without a panel that can route pages the request is logged and dropped; it is not kept for
  // later.
  if (auto* shell = Shell()) return shell->ShowChildPanel(showEvent, std::move(args));
  engine::Log::Error("当前五栏总面板不支持子界面显示路由: " + std::string(showEvent));
}

void MetaGameManager::HideCurrentMetaChildPanel(std::string_view hideEvent) {
  if (auto* shell = Shell()) return shell->HideChildPanel(hideEvent);
  engine::Log::Error("当前五栏总面板不支持子界面隐藏路由: " + std::string(hideEvent));
}

UIFramework::UIPanel* MetaGameManager::TryGetCurrentMetaChildPanel(std::string_view showOrHideEvent) const {
  const auto* shell = Shell();
  return shell ? shell->TryGetChildPanel(showOrHideEvent) : nullptr;
}

}  // namespace GameModule
