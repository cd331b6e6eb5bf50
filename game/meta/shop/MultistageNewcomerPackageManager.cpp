/*
 * Sells a newcomer's pack in stages, each with a first award at purchase and two more for later
 * days. The saved records say what was bought and collected; dataList joins the table's rows with
 * copies of those flags, so UpdateData rebuilds it after a record changes. Purchases and collected
 * awards take the same path: change the record, save, pay out, rebuild, set the badges and tell
 * the panel. An index is a place in dataList and leads to its record through the product id.
 */
#include "game/meta/shop/MultistageNewcomerPackageManager.h"

#include <algorithm>

#include "game/core/constants/AssetPaths.h"
#include "game/core/constants/Events.h"
#include "game/core/startup/EventManager.h"
#include "game/data/DataManager.h"
#include "game/data/records/FollowRows.h"
#include "game/data/records/PlayerShopData.h"
#include "game/data/tables/GlobaMultistageNewcomerPackageInfo.h"
#include "game/data/time/TimeManager.h"
#include "game/meta/progression/RewardManager.h"
#include "game/ui/framework/BadgeManager.h"
#include "game/ui/framework/BadgeName.h"
#include "game/ui/framework/OpenScreen.h"

namespace GameModule {

using DataModule::DataManager;
using DataModule::PlayerShopData;
using EventModule::EventManager;
using Pipwork::BadgeName;
using StrConstants::Events;

static PlayerShopData& Record() {
  return *DataManager::newUserData->playerShopData;
}

static void Give(const std::string& reward) {
  RewardManager::Instance().RewardUserAndShowPanel(
      {reward, CurrencyTransactionSceneType::multistage_Newcomer_Package_reward});
}

engine::Task<> MultistageNewcomerPackageManager::Init() {
  EventManager::Instance().StartListening(Events::StarterpackPurchase, this,
                                          &MultistageNewcomerPackageManager::OnStarterpackPurchaseSucceed);
  // dataList has to be filled first, as the badges find their stages through it.
  UpdateData();
  UpdateRedDot();
  TimeModule::TimeManager::Instance().RegisterOnTimeToZero(this, &MultistageNewcomerPackageManager::UpdateRedDot);
  co_return;
}

std::shared_ptr<DataModule::MultistageNewcomerPackageData> MultistageNewcomerPackageManager::StageOf(
    std::string_view productId) const {
  for (const auto& stage : Record().multistageNewcomerPackageData) {
    if (stage->IAP_id == productId) return stage;
  }
  return nullptr;
}

// Goes from place to product id to record, so the order in which records are saved does not
// matter. A place outside the list gives null.
std::shared_ptr<DataModule::MultistageNewcomerPackageData> MultistageNewcomerPackageManager::StageAt(int index) const {
  const bool isThere = index >= 0 && index < static_cast<int>(dataList.size());
  return isThere ? StageOf(dataList[static_cast<std::size_t>(index)].iapId) : nullptr;
}

// Those that are still in the table.
std::vector<std::shared_ptr<DataModule::MultistageNewcomerPackageData>> MultistageNewcomerPackageManager::Stages()
    const {
  std::vector<std::shared_ptr<Stage>> stages;
  for (const auto& data : dataList) {
    if (auto stage = StageOf(data.iapId)) stages.push_back(std::move(stage));
  }
  return stages;
}

void MultistageNewcomerPackageManager::UpdateData() {
  const auto& rows = DataManager::GlobalInfo->multistageNewcomerPackage;
  std::vector<std::string> products;
  for (const Row& row : rows) products.push_back(row.iapId);
  // Has to come before the loop below, which uses StageOf's result unchecked and so needs a record
  // for each row.
  if (DataModule::FollowRows(Record().multistageNewcomerPackageData, &Stage::IAP_id, products)) PlayerShopData::Save();
  dataList.clear();
  for (const Row& row : rows) {
    const auto stage = StageOf(row.iapId);
    dataList.push_back({row.id, row.iapId, row.price, stage->IsPurchase, stage->IsGetReward_Level1,
                        stage->IsGetReward_Level2, stage->IsGetReward_Level3, row.day1Rewards(), row.day2Rewards(),
                        row.day3Rewards()});
  }
  RefreshIsShowMultistageNewBieGiftPack();
}

// All stages begin their time together, when the pack is first looked at. What began on a wrong date begins now, also
// the days of one that was bought.
void MultistageNewcomerPackageManager::StampAppearTimes() const {
  const auto& clock = TimeModule::TimeManager::Instance();
  bool isNew = false;
  for (const auto& stage : Stages()) {
    // What counts is the purchase for a bought stage and the appearance for the others; the
    // minimum date means that it has not begun.
    engine::DateTime& begin = stage->IsPurchase ? stage->PurchaseTime : stage->AppearTime;
    if (!begin.IsMin() && !clock.WasWrong(begin)) continue;
    begin = clock.GetNetworkTime();
    isNew = true;
  }
  if (isNew) PlayerShopData::Save();
}

static bool IsOnSale(const DataModule::MultistageNewcomerPackageData& stage) {
  return !stage.IsPurchase && !stage.IsExpiredInV1();
}
static bool HasAwardLeft(const DataModule::MultistageNewcomerPackageData& stage) {
  return stage.IsPurchase && !(stage.IsGetReward_Level1 && stage.IsGetReward_Level2 && stage.IsGetReward_Level3);
}
// The second award is due from 1 day on, the third from 2: at 1 with the second collected nothing
// is due, at 2 the third is. The first is not tested, since it is given with the purchase.
static bool HasAwardDue(const DataModule::MultistageNewcomerPackageData& stage) {
  const int days = stage.GetAfterSeveralDays();
  return stage.IsPurchase && ((days > 0 && !stage.IsGetReward_Level2) || (days > 1 && !stage.IsGetReward_Level3));
}

void MultistageNewcomerPackageManager::RefreshIsShowMultistageNewBieGiftPack() {
  StampAppearTimes();
  const auto stages = Stages();
  const auto any = [&](auto test) {
    return std::ranges::any_of(stages, [&](const auto& stage) { return test(*stage); });
  };
  // Once the last stage is bought isOnSale turns false, while isShown holds until the awards of
  // all bought stages are collected.
  const bool isOnSale = any(IsOnSale), isShown = isOnSale || any(HasAwardLeft);
  const bool wasOnSale = std::exchange(isShowMultistageNewBieGiftPackPanel, isOnSale);
  const bool wasShown = std::exchange(isShowMultistageNewBieGiftPack, isShown);
  // Sent on a change in either direction, so also when the pack appears.
  if (wasOnSale != isOnSale || wasShown != isShown) {
    EventManager::Instance().TriggerEvent(Events::NewBieGiftPackDisappear);
  }
}

bool MultistageNewcomerPackageManager::IsAwardDue(int index) const {
  const auto stage = StageAt(index);
  return stage && HasAwardDue(*stage);
}

void MultistageNewcomerPackageManager::UpdateRedDot() const {
  StampAppearTimes();
  int index = 0;
  for (const std::string_view badge : {BadgeName::MultistageNewcomerPackage1, BadgeName::MultistageNewcomerPackage2,
                                       BadgeName::MultistageNewcomerPackage3}) {
    // With fewer than three rows the badges left over are set to 0.
    Pipwork::BadgeManager::Instance().SetBadgeCount(badge, IsAwardDue(index++));
  }
}

void MultistageNewcomerPackageManager::OnStarterpackPurchaseSucceed(const std::string& productId) {
  UpdateData();
  const auto data = std::ranges::find(dataList, productId, &MultistageNewcomerPackagePanelData::iapId);
  if (data == dataList.end()) return;
  // The stage to show next, held at the last one: of three, buying place 0 gives 1 and buying
  // place 2 gives 2. This and the copy of the reward are taken now, because UpdateData clears
  // dataList and leaves data dangling.
  const int next = std::min(static_cast<int>(data - dataList.begin()) + 1, static_cast<int>(dataList.size()) - 1);
  const auto stage = StageOf(productId);
  const std::string reward = data->day1Rewards;
  stage->IsPurchase = stage->IsGetReward_Level1 = true;
  stage->PurchaseTime = TimeModule::TimeManager::Instance().GetNetworkTime();
  PlayerShopData::Save();
  Give(reward);
  UpdateData();
  UpdateRedDot();
  EventManager::Instance().TriggerEvent(Events::MultistageNewcomerPackagePanelDataRefreshView, next);
}

// Gives one award per call, the second before the third, so with both open it takes two calls. The
// purchase and the flags decide here; how many days have passed is IsAwardDue's matter.
void MultistageNewcomerPackageManager::GetDayAward(int index) {
  const auto stage = StageAt(index);
  if (!stage || !stage->IsPurchase) return;
  const MultistageNewcomerPackagePanelData& data = dataList[static_cast<std::size_t>(index)];
  std::string reward;
  if (!stage->IsGetReward_Level2) {
    stage->IsGetReward_Level2 = true;
    reward = data.day2Rewards;
  } else if (!stage->IsGetReward_Level3) {
    stage->IsGetReward_Level3 = true;
    reward = data.day3Rewards;
  }
  PlayerShopData::Save();
  // Empty when both were already collected; the panel is refreshed all the same.
  if (!reward.empty()) Give(reward);
  UpdateData();
  UpdateRedDot();
  EventManager::Instance().TriggerEvent(Events::MultistageNewcomerPackagePanelDataRefreshView);
}

std::string MultistageNewcomerPackageManager::GetTimeLeft() const {
  constexpr int kStyle = 5;
  for (const auto& stage : Stages()) {
    // The first stage on sale speaks for the others, since their time begins together. With none
    // on sale the answer is empty.
    if (IsOnSale(*stage)) return stage->GetFormattedRemainingTimeInV1(kStyle);
  }
  return {};
}

std::string MultistageNewcomerPackageManager::GetPanelPath() {
  using StrConstants::PanelPaths;
  return std::string(StrConstants::PathInArt(PanelPaths::MultistageNewcomerPackageV1Panel,
                                             PanelPaths::NewMultistageNewcomerPackageV1Panel));
}

void MultistageNewcomerPackageManager::ShowPanel(std::string_view placement) {
  // Comes before the choice, or IsOnSale would judge a stage by an appearance time not yet set.
  StampAppearTimes();
  const auto stages = Stages();
  int shown = 0;
  // A stage on sale is preferred to one with awards left, whatever their order: with place 0
  // bought and 1 on sale the panel opens at 1. When neither kind is found it opens at 0.
  for (const auto test : {IsOnSale, HasAwardLeft}) {
    const auto stage = std::ranges::find_if(stages, [&](const auto& each) { return test(*each); });
    if (stage == stages.end()) continue;
    shown = static_cast<int>(stage - stages.begin());
    break;
  }
  UIModule::OpenScreen(GetPanelPath(), {shown, placement});
}

}  // namespace GameModule
