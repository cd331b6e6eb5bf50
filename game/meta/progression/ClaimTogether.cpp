/*
 * Pays out one claim in two stages. First coins, gems and the drawn contents of the chest are
 * credited and saved without a pause, while the counters are told to hold still. Then come the
 * flights to the counters and, after a wait, the chest's panel, which only shows what was already
 * given. ClaimTogether itself just passes the chest manager on to the coroutine.
 */
#include "game/meta/progression/ClaimTogether.h"

#include "engine/task/Waits.h"
#include "game/core/constants/AssetPaths.h"
#include "game/core/constants/ConfigIds.h"
#include "game/core/constants/Events.h"
#include "game/core/startup/EventManager.h"
#include "game/core/tools/Attempt.h"
#include "game/data/CloudSaveManager.h"
#include "game/data/records/UserBoxData.h"
#include "game/meta/progression/BoxManager.h"
#include "game/meta/progression/UserResourcesManager.h"
#include "game/ui/framework/CollectTweenManager.h"
#include "game/ui/framework/UIManager.h"

namespace GameModule {

using EventModule::EventManager;
using StrConstants::Events;
using StrConstants::ResourcesId;

namespace {

// The bar of resources keeps its counts until what was won has flown there.
class HeldCounters {
 public:
  HeldCounters() { Tell(false); }
  ~HeldCounters() { Tell(true); }
  // A copy would release the counters when it is destroyed, while the original still holds them.
  HeldCounters(const HeldCounters&) = delete;

 private:
  static void Tell(bool update) {
    for (const std::string_view counter : {Events::CoinNoUpdateUI, Events::GemNoUpdateUI}) {
      ToolModule::Attempt(counter, [&] { EventManager::Instance().TriggerEvent(counter, update); });
    }
  }
};

// Belongs to the chests, since whoever claims may belong to nobody: a game that begins anew has nothing left to open.
engine::Task<> Claim(BoxManager& chests, int coins, int gems, std::shared_ptr<DataModule::UserBoxData> chest,
                     CurrencyTransactionSceneType scene, engine::Vec3 coinPlace, engine::Vec3 gemPlace) {
  constexpr float kFlight = 0.5f;
  UserResourcesManager& balances = UserResourcesManager::Instance();
  RewardConfig opened;
  {
    // Lives to the end of this block, so the counters are released after the save is asked for and
    // before the flights start, and also when a step here throws.
    const HeldCounters held;
    if (coins > 0) balances.AddResourceCount(ResourcesId::OutSideCoin, coins, false, scene, false, CurrencyType::gems);
    if (gems > 0) balances.AddResourceCount(ResourcesId::Diamond, gems, false, scene, false, CurrencyType::gems);
    if (chest) opened = chests.GetBoxReward(chest->boxRewardCofig, scene, chest->boxID);
    // Comes before the first co_await, so the save does not depend on the flight or the panel
    // being seen to the end.
    SDKModule::CloudSaveManager::Instance().SaveAtOnce();
  }
  EventManager::Instance().TriggerEvent(Events::RefreshMainRedDot);
  auto& flights = ToolModule::CollectTweenManager::Instance();
  if (coins > 0) flights.ShowCollectTween(ResourcesId::OutSideCoin, coinPlace, coins);
  if (gems > 0) flights.ShowCollectTween(ResourcesId::Diamond, gemPlace, gems);
  if (!chest) co_return;
  co_await engine::Seconds(kFlight);
  // Whoever is quick has claimed two: each is opened in its turn.
  const auto noneOpens = [] {
    return !UIFramework::UIManager::IsShowing(StrConstants::PanelPaths::OpenBoxAnimationPanel);
  };
  co_await engine::Until(noneOpens);
  chests.ShowOpening(opened, chest->boxID);
  // ShowOpening does not wait for the panel; without a frame in between, the next test could find
  // none showing and end the claim too early.
  co_await engine::NextFrame();
  co_await engine::Until(noneOpens);
}

}  // namespace

engine::Task<> ClaimTogether(int coins, int gems, std::shared_ptr<DataModule::UserBoxData> chest,
                             CurrencyTransactionSceneType scene, engine::Vec3 coinPlace, engine::Vec3 gemPlace) {
  return Claim(BoxManager::Instance(), coins, gems, std::move(chest), scene, coinPlace, gemPlace);
}

}  // namespace GameModule
