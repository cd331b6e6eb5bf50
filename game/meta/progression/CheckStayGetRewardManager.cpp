/*
 * Gives the player the chests and cards that wait in the saved records, and shows them where a
 * panel can appear. Events and GetNewCardAni reach the chests through Run, which lets one HandOut
 * work at a time; HandOut opens them from the end of the list and may then pass on to a card. Each
 * chest is given and taken off the list before its panel is asked for, and the pass goes on when
 * the event for the closed panel clears _isOpenBoxPanelIng.
 */
#include "game/meta/progression/CheckStayGetRewardManager.h"

#include "engine/base/Errors.h"
#include "engine/base/Log.h"
#include "engine/task/Waits.h"
#include "game/core/constants/AssetPaths.h"
#include "game/core/constants/ConfigIds.h"
#include "game/core/constants/Events.h"
#include "game/core/startup/EventManager.h"
#include "game/core/tools/DebugExtend.h"
#include "game/data/CloudSaveManager.h"
#include "game/data/DataManager.h"
#include "game/data/records/PlayerCardData.h"
#include "game/data/records/PlayerChestData.h"
#include "game/meta/cards/HeroCardManager.h"
#include "game/meta/loop/PlayerProgress.h"
#include "game/meta/progression/BoxManager.h"
#include "game/meta/progression/GetNewCardPanelManager.h"
#include "game/ui/framework/UIManager.h"

namespace GameModule {

using DataModule::DataManager;
using SDKModule::CloudSaveManager;
using StrConstants::Events;
using ToolModule::DebugExtend;
using UIFramework::UIManager;

namespace {

DataModule::SharedList<DataModule::UserBoxData>& Chests() {
  return DataManager::newUserData->playerChestData->userStayOpenBoxData;
}
std::vector<std::string>& Cards() {
  return DataManager::newUserData->playerCardData->userStayGetCardData;
}

}  // namespace

engine::Task<> CheckStayGetRewardManager::Init() {
  auto& events = EventModule::EventManager::Instance();
  using Self = CheckStayGetRewardManager;
  events.StartListening(Events::ArenaCompleteShowBoxPanel, this, &Self::ShowOpenBoxPanel);
  events.StartListening(Events::InitGameEndCheckIsHasLegacyBox, this, &Self::ShowOpenBoxPanel);
  events.StartListening(Events::OpenBoxAniPanelEnd, this, &Self::OpenBoxPanelEnd);
  co_return;
}

engine::Task<> CheckStayGetRewardManager::Run(bool onlyOneChest) {
  again_ = onlyOneChest;
  // A call during a pass only leaves its wish in again_, the latest replacing an earlier one; the
  // loop below takes it up when the present pass ends. Two passes at once would share the one flag
  // for the open panel.
  if (std::exchange(running_, true)) co_return;
  while (again_) {
    const bool onlyOne = *std::exchange(again_, std::nullopt);
    try {
      co_await HandOut(onlyOne);
    } catch (...) {
      // Caught here so that running_ is cleared below; otherwise each later call would return at
      // once and nothing more would be handed out.
      engine::Log::Exception(engine::Log::CurrentException(), "rewards that waited");
    }
  }
  running_ = false;
}

engine::Task<> CheckStayGetRewardManager::HandOut(bool onlyOneChest) {
  if (Chests().empty() && Cards().empty()) co_return;
  DebugExtend::Log("待打开宝箱数" + std::to_string(Chests().size()));
  DebugExtend::Log("待打开新卡数" + std::to_string(Cards().size()));
  if (PlayerProgress::IsInFirstBattle() || !PlayerProgress::KnowsLobby()) co_return;
  // Read before the chests open, so a card that first comes in meanwhile waits for another call.
  const bool hasCards = !Cards().empty();
  // The count is fixed at the start: with 2 waiting and a third that arrives during the first
  // opening, this pass opens two and leaves one. The second test covers a list that has shrunk
  // meanwhile.
  for (std::size_t left = Chests().size(); left > 0 && !Chests().empty(); --left) {
    co_await OpenLastChest();
    if (onlyOneChest) co_return;
    DebugExtend::Log("宝箱动画结束");
  }
  if (!onlyOneChest && hasCards) GetLastCardAndShowPanel(true);
}

engine::Task<> CheckStayGetRewardManager::OpenLastChest() {
  const auto chest = Chests().back();
  // Whoever leaves the game now has got it once.
  const RewardConfig rewards = BoxManager::Instance().GetBoxReward(
      chest->boxRewardCofig, CurrencyTransactionSceneType::open_cheast_battle, chest->boxID);
  BoxManager::Instance().RemoveStayOpenBox(chest);
  DataManager::Instance().CheckDanChange(false);
  DebugExtend::Log("打开了一个宝箱");

  const std::string panel(StrConstants::PanelPaths::OpenBoxAnimationPanel);
  if (!UIManager::CanShow(panel)) co_return;
  // Set before the panel is asked for: set afterwards, it would overwrite a closing event that
  // came while ShowPanel still ran, and the wait below would not end.
  _isOpenBoxPanelIng = true;
  try {
    co_await UIManager::Instance().ShowPanel(panel, {rewards, chest->boxID});
  } catch (...) {
    _isOpenBoxPanelIng = false;
    throw;
  }
  co_await engine::Until([this] { return !_isOpenBoxPanelIng; });
}

void CheckStayGetRewardManager::GetNewCardAni() {
  if (!Cards().empty()) return GetLastCardAndShowPanel(true);
  if (!Chests().empty()) Run(false).Forget();
}

void CheckStayGetRewardManager::GetLastCardAndShowPanel(bool ShowGetNewCardPanel) {
  HeroCardManager& cards = HeroCardManager::Instance();
  if (cards.HasAllCard()) {
    Cards().clear();
    return CloudSaveManager::Instance().SaveData<DataModule::PlayerCardData>();
  }
  // One that is not in play just now goes on waiting.
  const auto known = std::find_if(Cards().rbegin(), Cards().rend(),
                                  [&](const std::string& id) { return cards.GetCardInfo(id) != nullptr; });
  if (known == Cards().rend()) return;
  DataModule::UserHeroCardData card;
  // Copied before RemoveStayNewCard changes the list that known points into.
  card.id = *known;
  card.count = "1";
  cards.GetCardReward({card}, CurrencyTransactionSceneType::none);
  cards.RemoveStayNewCard(card.id);
  if (ShowGetNewCardPanel) GetNewCardPanelManager::Instance().AddQuene(std::move(card));
}

}  // namespace GameModule
