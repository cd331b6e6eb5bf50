#include "game/ui/lobby/SeasonPassEntranceBtn.h"

#include <algorithm>

#include "game/core/constants/Keys.h"
#include "game/data/DataManager.h"
#include "game/data/records/PlayerShopData.h"
#include "game/meta/shop/FundManager.h"
#include "game/ui/framework/PanelCode.h"

PANEL_CLASS(UIModule, SeasonPassEntranceBtn);

namespace UIModule {

using DataModule::FundType;

void SeasonPassEntranceBtn::OnCreated() {
  EventManager::Instance().StartListening(std::string(Events::FundActivityChange) + "SeasonPass", this,
                                          &SeasonPassEntranceBtn::UpdateProgress);
}

engine::Task<> SeasonPassEntranceBtn::Show(PanelArgs args) {
  co_await SeasonPassEntranceBtnComponents::Show(std::move(args));
  UpdateProgress();
}

void SeasonPassEntranceBtn::UpdateProgress() {
  const GameModule::FundManager& funds = GameModule::FundManager::Instance();
  const auto pass = DataModule::DataManager::newUserData->playerShopData->fundData.Get(FundType::SeasonPass);
  if (!funds.hadInit || !pass) return;
  const int next = std::max(funds.GetActivityToNextLevel(FundType::SeasonPass), 1);
  const int done = std::clamp(funds.GetCurrentLevelActivity(FundType::SeasonPass), 0, next);
  ImageProgressBar()->SetFill(static_cast<float>(done) / static_cast<float>(next));
  LabelLevel()->SetText(std::to_string(pass->currentLevel + 1));
}

void SeasonPassEntranceBtn::OnButtonExtendSeasonPassEntranceBtnClicked() {
  SeasonPassEntranceBtnComponents::OnButtonExtendSeasonPassEntranceBtnClicked();
  GameModule::FundManager::Instance().ShowSeasonPassPanel(StrConstants::IAPPlacement::MainMenu);
}

}  // namespace UIModule
