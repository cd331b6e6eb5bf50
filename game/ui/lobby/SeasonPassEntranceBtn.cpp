#include "game/ui/lobby/SeasonPassEntranceBtn.h"

#include <algorithm>

#include "game/core/constants/Keys.h"
#include "game/data/DataManager.h"
#include "game/data/records/PlayerShopData.h"
#include "game/meta/progression/SeasonManager.h"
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
  LoadSeasonIcon();
  UpdateProgress();
}

// The old art has a picture for each season.
void SeasonPassEntranceBtn::LoadSeasonIcon() {
  const int season = GameModule::SeasonManager::GetCurrentSeasonNumber();
  if (std::exchange(season_, season) == season || Twin() > 0) return;
  ShowPicture(ImageBG(), StrConstants::LoadingBackgroundPaths::GetSeasonPassIconPath(season)).Forget();
}

void SeasonPassEntranceBtn::UpdateProgress() {
  const GameModule::FundManager& funds = GameModule::FundManager::Instance();
  const auto pass = DataModule::DataManager::newUserData->playerShopData->fundData.Get(FundType::SeasonPass);
  if (!funds.hadInit || !pass) return;
  const int next = std::max(funds.GetActivityToNextLevel(FundType::SeasonPass), 1);
  const auto* top = funds.GetMaxLevelData(FundType::SeasonPass);
  const int done = top && pass->currentActivity >= top->Need
                       ? next
                       : std::clamp(funds.GetCurrentLevelActivity(FundType::SeasonPass), 0, next);
  ImageProgressBar()->SetFill(static_cast<float>(done) / static_cast<float>(next));
  LabelLevel()->SetText(std::to_string(pass->currentLevel + 1));
}

void SeasonPassEntranceBtn::OnButtonExtendSeasonPassEntranceBtnClicked() {
  SeasonPassEntranceBtnComponents::OnButtonExtendSeasonPassEntranceBtnClicked();
  GameModule::FundManager::Instance().ShowSeasonPassPanel(placement);
}

}  // namespace UIModule
