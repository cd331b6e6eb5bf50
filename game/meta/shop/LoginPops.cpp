// What greets the player after the loading, and what an update owes him.
#include <algorithm>

#include "engine/base/Format.h"
#include "game/core/abtest/ABTestManager.h"
#include "game/core/constants/AssetPaths.h"
#include "game/core/constants/Keys.h"
#include "game/core/tools/Attempt.h"
#include "game/core/tools/StringTool.h"
#include "game/data/CloudSaveManager.h"
#include "game/data/DataManager.h"
#include "game/data/records/PlayerArtifactData.h"
#include "game/data/records/PlayerCardData.h"
#include "game/data/records/PlayerCoreData.h"
#include "game/data/records/PlayerShopData.h"
#include "game/data/time/TimeManager.h"
#include "game/meta/loop/GameManager.h"
#include "game/meta/loop/GiftPackageManager.h"
#include "game/meta/progression/ArenaProgressManager.h"
#include "game/meta/progression/RewardManager.h"
#include "game/meta/shop/MultistageNewcomerPackageManager.h"
#include "game/meta/shop/PacksTipManager.h"

namespace GameModule {

using DataModule::DataManager;
using DataModule::PlayerShopData;
using StrConstants::IAPPlacement;
using StrConstants::TimerKeys;
using ToolModule::StringTool::GetLocalization;

static PlayerShopData& Record() {
  return *DataManager::newUserData->playerShopData;
}

// title is a key and is looked up here; text comes already translated.
static void Tell(std::string_view title, const std::string& text) {
  GameManager::Instance().ShowConfirmPanel(GetLocalization(title), text, GetLocalization("MainCityPanel_Sure"), false,
                                           [](bool) {});
}

// Queues the refund notice first, then one pack at most, then runs the registered actions, each
// with the next higher number. With a refund, a pack and two actions these are 0, 1, 2 and 3;
// without the refund the pack gets 0.
void PacksTipManager::FirstPopPacks() {
  int priority = 0;
  const auto queue = [&](const Offer& offer) {
    GiftPackageManager::Instance().AddGiftPackage(offer.path, priority++, offer.show);
  };
  if (int stones = 0; TryGetBattleOverhaulV1RuneStoneRefund(stones)) {
    using StrConstants::PanelPaths;
    // The popup runs later, when stones is out of scope, so the lambda holds its own copy.
    queue({std::string(StrConstants::PathInArt(PanelPaths::ConfirmPanel, PanelPaths::NewConfirmPanel)),
           [stones]() -> engine::Task<> { return GrantBattleOverhaulV1RuneStoneRefundPopup(stones); }});
  }
  const std::string login(IAPPlacement::LoginAutoPopup);
  // The first branch that holds ends the search. An open newcomer window thus keeps the other
  // packs back even when its own pack is not to be shown.
  if (!opensPacks) {
    // The next start may offer one.
  } else if (IsNewcomerWindowOpen()) {
    if (MultistageNewcomerPackageManager::Instance().isShowMultistageNewBieGiftPackPanel) queue(NewcomerPack(login));
  } else if (Record().canTimingPushGiftPackage && !Record().timingPushGiftPlayerBuyCdIng) {
    queue(PushPack(login));
  } else if (ArenaProgressManager::Instance().ArtifactsIsUnLock() && CanBuyArtifactPack()) {
    queue(ArtifactPack(login));
  }
  for (const auto& action : firstPopActionsList) {
    // Counted up also for an empty action, so the numbers may have gaps but none is used twice.
    const int own = priority++;
    if (action) ToolModule::Attempt("a panel that greets the player", [&] { action(own); });
  }
  DataManager::newUserData->playerCoreData->isPopPacks = false;
}

// Also ends the window: once the time has run out, the flag is taken back and the time info
// removed, so the answer is false from that call on.
bool PacksTipManager::IsNewcomerWindowOpen() {
  PlayerShopData& shop = Record();
  auto& time = TimeModule::TimeManager::Instance();
  if (time.HasRunOut(TimerKeys::NewBieGiftPackKey, engine::TimeSpan::Days(NewcomerDays))) {
    shop.isShowNewBieGiftPack = false;
    time.RemoveTimeInfo(TimerKeys::NewBieGiftPackKey);
    PlayerShopData::Save();
  }
  return shop.isShowNewBieGiftPack;
}

// --- Stones that came back when the talents changed

bool PacksTipManager::TryGetBattleOverhaulV1RuneStoneRefund(int& refundAbilityStone) {
  auto& change = DataManager::newUserData->playerCardData->TalentV3MigrationState;
  if (battleOverhaulV1RuneStoneRefundQueued || change.hadShownRefundPopup || !change.initializedFromLegacyV2) {
    return false;
  }
  refundAbilityStone = std::max(change.refundedAbilityStone, 0);
  // For a sum above zero the saved mark is left to the popup, so a session that ends before it is
  // shown can ask again at the next start; the queued flag keeps it from being queued twice until
  // then. With nothing to refund, a negative sum included, the matter is closed here.
  battleOverhaulV1RuneStoneRefundQueued = refundAbilityStone > 0;
  if (battleOverhaulV1RuneStoneRefundQueued) return true;
  change.hadShownRefundPopup = true;
  SDKModule::CloudSaveManager::Instance().SaveData<DataModule::PlayerCardData>();
  return false;
}

// Only tells of the stones; none are added here. The mark is read and set in one step, so a second
// run ends at once.
engine::Task<> PacksTipManager::GrantBattleOverhaulV1RuneStoneRefundPopup(int refundAbilityStone) {
  auto& change = DataManager::newUserData->playerCardData->TalentV3MigrationState;
  if (std::exchange(change.hadShownRefundPopup, true)) co_return;
  SDKModule::CloudSaveManager::Instance().SaveData<DataModule::PlayerCardData>();
  Tell("FoundPanel_Hint", GetLocalization("BattleOverhaulV1_ReturnRuneStone", refundAbilityStone));
}

// --- The charm gem had been dearer

void PacksTipManager::TryShowCharmGemDiamondCompensation() {
  int gems = 0;
  // The test group is asked first, because TryGetCharmGemDiamondCompensation may close the matter
  // for good. Outside the group it stays open for later.
  if (!SDKModule::ABTestManager::Instance().NewArtifactsPlayV2IsBTest() || !TryGetCharmGemDiamondCompensation(gems)) {
    return;
  }
  GrantCharmGemDiamondCompensation(gems);
}

bool PacksTipManager::TryGetCharmGemDiamondCompensation(int& diamondCount) {
  // By the artifact's stars.
  static constexpr int kCharmGemDiamondCompensationTable[] = {
      0,     100,   300,   500,   700,   900,   1100,  1600,  2100,  2600,  3100,  3600,  5100,  6600,  8100,  9600,
      11100, 12600, 16600, 20600, 24600, 28600, 32600, 36600, 46600, 56600, 66600, 76600, 86600, 96600, 106600};
  constexpr std::string_view kCharmGem = "3011";
  PlayerShopData& shop = Record();
  if (shop.hadCharmGemDiamondCompensation) return false;
  diamondCount = 0;
  for (const auto& artifact : DataManager::newUserData->playerArtifactData->userPropDataList) {
    if (artifact->infoId != kCharmGem) continue;
    // The table has 31 entries, so kLast is 30: 3 stars give 500, and 40 are held at 30 and give
    // 106600. A gem of level 0 gives nothing.
    constexpr int kLast = static_cast<int>(std::size(kCharmGemDiamondCompensationTable)) - 1;
    if (artifact->level > 0) {
      diamondCount = kCharmGemDiamondCompensationTable[std::clamp(artifact->startLevel, 0, kLast)];
    }
    break;
  }
  if (diamondCount > 0) return true;
  // Reached without a gem as well as with a sum of zero; a gem gained later brings no
  // compensation.
  shop.hadCharmGemDiamondCompensation = true;
  PlayerShopData::Save();
  return false;
}

void PacksTipManager::GrantCharmGemDiamondCompensation(int diamondCount) {
  // Marked and saved before paying, so that it is not paid again if the game stops in between. A
  // sum of 500 goes out as "20006:500".
  Record().hadCharmGemDiamondCompensation = true;
  PlayerShopData::Save();
  RewardManager::Instance().RewardUser(
      {engine::Format("{0}:{1}", "20006", diamondCount), CurrencyTransactionSceneType::shop_related});
  Tell("CharmGemCompensationTitle", GetLocalization("CharmGemCompensationContent", diamondCount));
}

}  // namespace GameModule
