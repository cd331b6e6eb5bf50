/*
 * Keeps a button up to date with the current season's icon, the number of the coming level and a
 * bar for the way there, and opens the pass when tapped. Show waits for the base class, then fills
 * in icon and progress. Later changes arrive through an event that calls UpdateProgress alone, so
 * a new season's icon appears with the next Show.
 */
#include "game/ui/lobby/SeasonPassEntranceBtn.h"

#include <algorithm>

#include "engine/base/Errors.h"
#include "engine/base/Log.h"
#include "game/core/constants/Keys.h"
#include "game/data/DataManager.h"
#include "game/data/records/PlayerShopData.h"
#include "game/meta/progression/SeasonManager.h"
#include "game/meta/shop/FundManager.h"
#include "game/ui/framework/PanelCode.h"
#include "game/ui/framework/ReportedPicture.h"
#include "game/ui/lobby/LoadingBackgroundPaths.h"

PANEL_CLASS(UIModule, SeasonPassEntranceBtn);

namespace UIModule {

using DataModule::FundType;
using StrConstants::LoadingBackgroundPaths;

void SeasonPassEntranceBtn::OnCreated() {
  EventManager::Instance().StartListening(std::string(Events::FundActivityChange) + "SeasonPass", this,
                                          &SeasonPassEntranceBtn::UpdateProgress);
}

engine::Task<> SeasonPassEntranceBtn::Show(PanelArgs args) {
  co_await SeasonPassEntranceBtnComponents::Show(std::move(args));
  LoadSeasonIcon();
  UpdateProgress();
}

// The old art has a picture for each season, and one that moves in its place.
void SeasonPassEntranceBtn::LoadSeasonIcon() {
  const int season = GameModule::SeasonManager::GetCurrentSeasonNumber();
  // The season is stored even when nothing gets loaded, so showing the button again in the same
  // season starts no second load.
  if (std::exchange(season_, season) == season || Twin() > 0) return;
  const std::string path = LoadingBackgroundPaths::GetSeasonPassIconPath(season);
  UIFramework::ShowReportedPicture(ImageBG(), path, "加载赛季通行证Icon失败" + path).Forget();
  LoadSeasonPassIconSpine(LoadingBackgroundPaths::GetSeasonPassIconSpinePath(season)).Forget();
}

engine::Task<> SeasonPassEntranceBtn::LoadSeasonPassIconSpine(std::string path) {
  loads_.Begin();
  try {
    // The two objects are swapped only after data and clip are set: an ArgumentError on the way
    // leaves both as they were.
    SkeletalIconSpine()->SetData(co_await loads_.Moving(path));
    SkeletalIconSpine()->SetClip("idle");
    ObjectIconSpine()->SetActive(true);
    ObjectBG()->SetActive(false);
  } catch (const engine::ArgumentError& error) {
    engine::Log::Error("加载赛季通行证IconSpine失败" + path + ": " + error.what());
  }
}

void SeasonPassEntranceBtn::UpdateProgress() {
  const GameModule::FundManager& funds = GameModule::FundManager::Instance();
  const auto pass = DataModule::DataManager::newUserData->playerShopData->fundData.Get(FundType::SeasonPass);
  // Until the funds are ready, the labels and the bar keep what they had.
  if (!funds.hadInit || !pass) return;
  // At least 1, since it is the divisor of the bar below.
  const int next = std::max(funds.GetActivityToNextLevel(FundType::SeasonPass), 1);
  const auto* top = funds.GetMaxLevelData(FundType::SeasonPass);
  // Past the top level's Need the bar stays full: with next at 40 it reads 40/40. Before that the
  // level's own count is held between 0 and next.
  const int done = top && pass->currentActivity >= top->Need
                       ? next
                       : std::clamp(funds.GetCurrentLevelActivity(FundType::SeasonPass), 0, next);
  ImageProgressBar()->SetFill(static_cast<float>(done) / static_cast<float>(next));
  LabelLevel()->SetText(std::to_string(pass->currentLevel + 1));
  LabelProgressText()->SetText(std::to_string(done) + "/" + std::to_string(next));
}

void SeasonPassEntranceBtn::OnButtonExtendSeasonPassEntranceBtnClicked() {
  SeasonPassEntranceBtnComponents::OnButtonExtendSeasonPassEntranceBtnClicked();
  GameModule::FundManager::Instance().ShowSeasonPassPanel(placement);
}

}  // namespace UIModule
