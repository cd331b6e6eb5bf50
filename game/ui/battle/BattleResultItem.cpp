/*
 * Shows a reward that counts towards a next step, with the amount that came in and a bar for the
 * standing. IsFor tells the result panel which ids belong in such a row. UpdateInfo takes the bar
 * from ProgressOf, which asks the managers for their present numbers, so the bar shows the
 * standing at the time of the call and is not worked out from the reward.
 */
#include "game/ui/battle/BattleResultItem.h"

#include "game/core/constants/ConfigIds.h"
#include "game/core/tools/StringExtend.h"
#include "game/data/DataManager.h"
#include "game/data/records/PlayerArenaData.h"
#include "game/data/tables/GlobalArenaInfo.h"
#include "game/data/tables/IGlobalAssetsInfo.h"
#include "game/meta/loop/GameReadyManager.h"
#include "game/meta/progression/ArenaManager.h"
#include "game/meta/progression/RewardConfig.h"
#include "game/meta/shop/FundManager.h"
#include "game/ui/framework/PanelCode.h"
#include "game/ui/framework/PropDetailsManager.h"

PANEL_CLASS(UIModule, BattleResultItem);

namespace UIModule {

using StrConstants::ResourcesId;

namespace {

constexpr engine::Colour DeductNumColor{1, 82 / 255.f, 82 / 255.f, 1}, kGain{1, 1, 1, 1};
constexpr std::string_view kWeeklyClash = "20016", kSeasonPass = "20017";

// How much there is of what the next step takes; none where there is no next step.
std::pair<int, int> ProgressOf(std::string_view id) {
  if (id == ResourcesId::Exp) return GameModule::GameReadyManager::Instance().GetBTestExpNumber();
  if (id == kSeasonPass) {
    const auto& funds = GameModule::FundManager::Instance();
    using DataModule::FundType;
    return {funds.GetCurrentLevelActivity(FundType::SeasonPass), funds.GetActivityToNextLevel(FundType::SeasonPass)};
  }
  // What has no branch here gets 0 of 0, and UpdateInfo then hides the bar. That holds for
  // kWeeklyClash too, though IsFor accepts it.
  if (id != ResourcesId::Trophy) return {};
  const auto& arenas = GameModule::ArenaManager::Instance();
  return {arenas.GetNowArenaData().trophyNum, arenas.GetNowPlayArenaInfo().completeTrophyRequire};
}

}  // namespace

// The result panel uses this both to sort rewards into rows and to leave them out when it counts
// the others, so a new id changes both.
bool BattleResultItem::IsFor(std::string_view rewardId) {
  return rewardId == ResourcesId::Trophy || rewardId == ResourcesId::Exp || rewardId == kWeeklyClash ||
         rewardId == kSeasonPass;
}

void BattleResultItem::UpdateInfo(Entry entry, bool isLevelUp) {
  configSingle = std::move(entry);
  const auto& row = *configSingle->Info;
  const auto [has, needs] = ProgressOf(row.Id());
  ObjectNewLevel()->SetActive(isLevelUp && row.Id() == ResourcesId::Exp);
  ObjectImgProgressBg()->SetActive(needs > 0);
  // 30 of 120 fills a quarter. The test also keeps a zero need from being divided by.
  ImageImgProgress()->SetFill(needs > 0 ? static_cast<float>(has) / static_cast<float>(needs) : 0);
  LabelTxtProgressNum()->SetText(std::to_string(has) + "/" + std::to_string(needs));
  LabelTxtDes()->SetTerm(row.Name());
  const int count = ToInt(configSingle->Num);
  // The amount is text and a loss brings its own minus: "12" becomes "+12", while "-8" and "0"
  // stay as they are.
  LabelTxtAddNum()->SetText((count > 0 ? "+" : "") + configSingle->Num);
  // Only the new art colours a loss; in the old art it is white like a gain.
  LabelTxtAddNum()->SetColour(count < 0 && IsNewArt() ? DeductNumColor : kGain);
  ShowPicture(ImageImgIcon(), row.IconSpritePath(-1)).Forget();
}

void BattleResultItem::OnButtonExtendBattleResultItemClicked() {
  BattleResultItemComponents::OnButtonExtendBattleResultItemClicked();
  // There is nothing to tell before UpdateInfo has handed over an entry.
  if (configSingle) PropDetailsManager::Instance().ShowDetails(&Object(), configSingle->Info);
}

}  // namespace UIModule
