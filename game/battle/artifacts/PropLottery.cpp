// Summons: crystals and artifacts by chance.
#include <algorithm>

#include "engine/base/Dice.h"
#include "engine/base/Log.h"
#include "game/battle/artifacts/PropManager.h"
#include "game/core/abtest/ABTestManager.h"
#include "game/core/constants/AssetPaths.h"
#include "game/core/constants/ConfigIds.h"
#include "game/core/constants/Events.h"
#include "game/core/constants/Keys.h"
#include "game/core/startup/EventManager.h"
#include "game/data/DataManager.h"
#include "game/data/tables/GlobalPropInfo.h"
#include "game/data/tables/GlobalSummonInfo.h"
#include "game/data/time/TimeManager.h"
#include "game/meta/loop/MaskManager.h"
#include "game/meta/loop/TutorialManager.h"
#include "game/meta/progression/RewardManager.h"
#include "game/meta/progression/UserResourcesManager.h"
#include "game/meta/shop/FundManager.h"
#include "game/meta/shop/ShopManager.h"
#include "game/ui/framework/UIManager.h"

namespace GameModule {

using DataModule::DataManager;
using DataModule::RareLevel;
using engine::Dice;
using EventModule::EventManager;
using StrConstants::Events;
using StrConstants::PanelPaths;
using StrConstants::ResourcesId;
using TimeModule::TimeManager;
using UIFramework::UIManager;

namespace {

constexpr auto kTimer = StrConstants::TimerKeys::ShopLotteryTimer;
// Events of the two result panels. Only one of the panels is opened for a summon, so both are
// listened to and both are dropped together.
constexpr const char* kResultPanels[] = {"OnPropLotteryPanelChangeActive", "OnNewPropLotteryPanelChangeActive"};

// Picks among the rows of one rarity without weights. Empty when the rarity has no rows.
std::string RandomOf(RareLevel rareLevel) {
  std::vector<const DataModule::GlobalPropInfo*> rows;
  for (const auto& row : DataManager::GlobalInfo->propInfoList) {
    if (static_cast<RareLevel>(row.RareLevel()) == rareLevel) rows.push_back(&row);
  }
  return rows.empty() ? std::string()
                      : rows[static_cast<std::size_t>(Dice::Seen().Range(0, static_cast<int>(rows.size())))]->id;
}

// The id of what one summon brings. Without crystals, their share goes to the common artifacts.
std::string Draw(const DataModule::GlobalSummonInfo& odds, bool withCrystals) {
  // The order matters: place 0 is crystals, and places 1 to 4 become the rarities 0 to 3 below.
  // The weights needn't add up to any fixed sum, as the roll is scaled to their total.
  const float weights[] = {odds.crystalWeight, odds.commonPropWeight, odds.rarePropWeight, odds.epicPropWeight,
                           odds.legendPropWeight};
  float roll = 0;
  for (const float weight : weights) roll += weight;
  roll = Dice::Seen().Range(0.f, roll);
  // Each share that the roll passes is taken off it. With weights 50, 30, 15, 4 and 1, a roll of
  // 85 becomes 35, then 5, which is below 15, so it stops at 2, the rare ones. The loop ends at 4
  // at the latest, so a roll at the very top still has a band.
  int band = 0;
  while (band < 4 && roll >= weights[band]) roll -= weights[band++];
  if (band == 0 && withCrystals) return ResourcesId::Crystal;
  // Band 0 gets here only without crystals; the maximum turns its -1 into 0, the same rarity as
  // band 1.
  return RandomOf(static_cast<RareLevel>(std::max(band - 1, 0)));
}

}  // namespace

void PropManager::Lottery(int num, std::string_view customPropId, bool isHundredSummon) {
  // At least one draw is needed, or there would be no lucky one to pick below.
  if (num < 1) return;
  // The odds are those of the level before this summon, since its experience is added further
  // down.
  const auto& odds = DataManager::GlobalInfo->summonInfoDic.Get(UserResourcesManager::Instance().SummonLevel());
  std::vector<std::string> drawn;
  for (int i = 0; i < num; ++i) drawn.push_back(Draw(odds, true));
  // A reference into the list, so nothing may be added to drawn after this.
  std::string& lucky = drawn[static_cast<std::size_t>(Dice::Seen().Range(0, num))];
  if (!customPropId.empty()) {
    // Replaces one of the draws and doesn't add to them, so the number stays num.
    lucky = customPropId;
  } else if (std::ranges::count(drawn, ResourcesId::Crystal) == num) {
    engine::Log::Info("保底机制触发");
    // When all draws were crystals, one is drawn again without them. A single draw that gives
    // crystals is therefore always exchanged.
    lucky = Draw(odds, false);
  }

  constexpr auto kScene = CurrencyTransactionSceneType::shop_lottery;
  RewardConfig rewards(kScene);
  for (const std::string& id : drawn) {
    // Every draw is an entry of its own with the amount 1; equal ones are not added together.
    rewards.RewardAssetList.push_back(std::make_shared<RewardConfigSingle>(id, std::vector<std::string>{"1"}));
  }
  RewardManager::Instance().RewardUser(rewards);
  // Opened with the old experience, so that it can show what comes in addition.
  const std::string panel = StrConstants::PathInArt(PanelPaths::PropLotteryPanel, PanelPaths::NewPropLotteryPanel);
  // Not awaited: the lines below go on without waiting for the panel's task to end.
  UIManager::Instance().ShowPanel(panel, {rewards, isHundredSummon}).Forget();
  UserResourcesManager::Instance().AddResourceCount(ResourcesId::SummonExp, num, false, kScene);
  FundManager::Instance().AddActivity(DataModule::FundType::SummonFund, num);
  // Sent after rewards and experience are booked, so that listeners read the new amounts.
  for (const auto event : {Events::UpdateSummonProgressUI, Events::UpdateAllPropItemUI, Events::UpdateCrystalNum}) {
    EventManager::Instance().TriggerEvent(event);
  }
  AskForRedDot();
}

// A hundred cost ten times the price of ten: 990 instead of 99, or 500 instead of 50 with the
// improvement flag on. Asked for a hundred without the newer play, it offers ten and says so in
// isHundred, so draws, price and flag belong together.
PropManager::SummonOffer PropManager::GemSummon(bool isHundred) {
  const auto& flags = SDKModule::ABTestManager::Instance();
  const bool hundred = isHundred && flags.NewArtifactsPlayIsBTest();
  const int ten = flags.ArtifactsImproveAbIsOn() ? 50 : 99;
  return {hundred ? 100 : 10, hundred ? 10 * ten : ten, hundred};
}

bool PropManager::SummonForGems(bool isHundred) {
  const SummonOffer offer = GemSummon(isHundred);
  if (!UserResourcesManager::Instance().Pay(ResourcesId::Diamond, offer.price,
                                            CurrencyTransactionSceneType::shop_lottery)) {
    return false;
  }
  // Goes by the offer and not by the argument, which may have asked for a hundred that isn't on
  // offer.
  Lottery(offer.draws, {}, offer.isHundred);
  return true;
}

void PropManager::SummonForFree() {
  // Restarted before the events and the red dot below, so that they find the new waiting time. The
  // gift restarts it as well.
  RestartAdSummonTimer();
  // The exchange reads the gift and clears it in one step, so 3002 is put among the ten for one
  // summon only; later ones are left to chance.
  Lottery(10, std::exchange(freeSummon, false) ? "3002" : "");
  EventManager::Instance().TriggerEvent(Events::AdSummonBeginTimeLeft);
  ShopManager::Instance().AskForRedDot();
}

PropManager::SummonProgress PropManager::GetSummonProgress() {
  const UserResourcesManager& balances = UserResourcesManager::Instance();
  const auto& rows = DataManager::GlobalInfo->summonInfoDic;
  const int level = balances.SummonLevel();
  const auto* next = rows.Find(level + 1);
  // At the highest level there is nothing to gain, and a full share of 1 is reported.
  if (!next) return {level, 0, 0, 1, true};
  const auto* row = rows.Find(level);
  // The table holds total experience, so the level's own part is a difference. With 100 for this
  // level, 300 for the next and 150 in all, 50 of 200 are gained and the share is 0.25.
  const int begin = row ? row->summonExp : 0, needed = next->summonExp - begin;
  const engine::BigInt gained = balances.SummonExp() - begin;
  // Two equal steps in the table would mean a division by zero; they give a share of 0.
  const float share = needed > 0 ? static_cast<float>(gained.ToInt()) / static_cast<float>(needed) : 0;
  return {level, gained, needed, std::clamp(share, 0.f, 1.f), false};
}

engine::Task<> PropManager::ShowSummonPanel() {
  // Held by name so that the mask lasts through the wait below; a temporary would be gone before
  // the panel is shown.
  const MaskManager::Hold mask(StrConstants::MaskPanelKeys::SummonMask, true);
  co_await UIManager::Instance().ShowPanel(PanelPaths::ArtifactsSummonPanel);
}

// --- The free ones

void PropManager::OfferFreeSummon() {
  // Set by the tutorial's event, which InitCollection listens to; SummonForFree uses it up.
  freeSummon = true;
  ShopManager::Instance().AskForRedDot();
  for (const char* panel : kResultPanels) {
    EventManager::Instance().StartListening(panel, this, &PropManager::CheckEquipPropTutorial);
  }
}

static void OfferEquipTutorial() {
  // The condition is constantly true, so the decision is made by whoever calls this.
  Wayfinch::TutorialManager::Instance().RegisterTutorialCheck(StrConstants::TutorialIds::TutorialEquipArtifacts,
                                                              [] { return true; });
}

void PropManager::GoOnWithEquipTutorial() {
  using StrConstants::TutorialIds;
  const auto& tutorials = Wayfinch::TutorialManager::Instance();
  const auto summons =
      PropBase::HasNewRules() ? TutorialIds::TutorialArtifact_B1 : TutorialIds::TutorialArtifactsSummon;
  if (!tutorials.IsStepComplete(summons) || tutorials.IsStepComplete(TutorialIds::TutorialEquipArtifacts)) return;
  // Every draw in Lottery adds summon experience, so an amount above 0 tells that the player has
  // summoned.
  if (UserResourcesManager::Instance().SummonExp() > 0) OfferEquipTutorial();
}

void PropManager::CheckEquipPropTutorial(bool shown) {
  // Both opening and closing the result panel arrive here; only closing goes on, so that the
  // tutorial doesn't start over the results.
  if (shown) return;
  OfferEquipTutorial();
  // Dropped after the first closing, or each later summon would offer the tutorial again.
  for (const char* panel : kResultPanels) {
    EventManager::Instance().StopListening(panel, this, &PropManager::CheckEquipPropTutorial);
  }
}

bool PropManager::IsAdSummonReady() const {
  const auto timer = TimeManager::Instance().GetTimer(kTimer);
  // No timer means that none was started yet, and counts as ready.
  return !timer || timer->IsCompleted();
}

std::string PropManager::AdSummonTimeLeft() const {
  const auto timer = TimeManager::Instance().GetTimer(kTimer);
  return timer && !timer->IsCompleted() ? timer->GetFormattedRemainingTime(5) : "";
}

void PropManager::RestartAdSummonTimer() {
  const engine::TimeSpan pause = engine::TimeSpan::Hours(6);
  // An existing timer is started again and not doubled, as the other methods find it by this one
  // key.
  if (const auto timer = TimeManager::Instance().GetTimer(kTimer)) {
    timer->Restart(pause, true);
  } else {
    TimeManager::Instance().CreateTimer(kTimer, pause, true);
  }
}

void PropManager::OnTick() {
  // The time also begins anew on another device, and when a wrong clock is set right.
  if (!redDotThrottleTrigger || IsAdSummonReady() == adSummonRefreshEnd) return;
  // The two differ here, so flipping the flag makes it equal to the present readiness.
  adSummonRefreshEnd = !adSummonRefreshEnd;
  AskForRedDot();
  ShopManager::Instance().AskForRedDot();
}

}  // namespace GameModule
