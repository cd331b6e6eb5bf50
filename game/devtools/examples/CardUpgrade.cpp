// How a card's own page looks in play.
#include "game/core/abtest/ABTestManager.h"
#include "game/data/DataManager.h"
#include "game/data/PlayerRecords.h"
#include "game/devtools/Examples.h"
#include "game/meta/cards/CardTalentV3Manager.h"

namespace GameModule {

using UIFramework::PanelArgs;

static bool HasTalents() {
  return SDKModule::ABTestManager::Instance().BattleOverhaulV1IsBTest();
}
// One that a card of the player can learn.
static PanelArgs Talent() {
  for (const auto& card : DataModule::DataManager::newUserData->playerCardData->userHeroCardDataList) {
    const auto& entries = CardTalentV3Manager::Instance().GetCardUnlockEntries(card->id);
    if (!entries.empty()) return {entries.front(), card, false, true};
  }
  return {};
}
static const Examples::Entry kTalent("UnLockV3TalentPanel", {Talent, HasTalents});
static const Examples::Entry kTalentOld("UnLockV3TalentPanel_OldUI", {Talent, HasTalents});

}  // namespace GameModule
