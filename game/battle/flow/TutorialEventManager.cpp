/*
 * Picks the tutorial that may come next and registers it with TutorialManager, together with a
 * check that decides whether it may still begin. Init ties this choice to the end of loading, to
 * the end of a game's panels and to the events around card upgrades. In the lobby CheckTutorial
 * walks through the candidates in a fixed order and stops at the first one accepted. Most lobby
 * lessons pass through Offer, which tests them when they are offered and again in the registered
 * check. The artifact lessons in battle are registered directly and follow the camera and the
 * artifact's charge instead.
 */
#include "game/battle/flow/TutorialEventManager.h"

#include "engine/task/Waits.h"
#include "game/battle/flow/OldPlayerFeatureGuideManager.h"
#include "game/core/abtest/ABTestManager.h"
#include "game/core/constants/AssetPaths.h"
#include "game/core/constants/ConfigIds.h"
#include "game/core/constants/Events.h"
#include "game/core/constants/Keys.h"
#include "game/core/startup/EventManager.h"
#include "game/data/DataManager.h"
#include "game/data/records/PlayerChestData.h"
#include "game/data/records/PlayerMainCityData.h"
#include "game/data/records/SeasonData.h"
#include "game/meta/cards/BattleDeck.h"
#include "game/meta/cards/CardTalent_2Manager.h"
#include "game/meta/cards/HeroCardManager.h"
#include "game/meta/loop/FeatureUnlockManager.h"
#include "game/meta/loop/GiftPackageManager.h"
#include "game/meta/loop/MaskManager.h"
#include "game/meta/loop/MetaGameManager.h"
#include "game/meta/loop/PanelPops.h"
#include "game/meta/loop/TutorialManager.h"
#include "game/meta/progression/ArenaProgressManager.h"
#include "game/meta/progression/BoxManager.h"
#include "game/meta/progression/SeasonManager.h"
#include "game/meta/progression/UserResourcesManager.h"
#include "game/ui/framework/PanelInterfaces.h"
#include "game/ui/framework/UIManager.h"
#include "game/ui/framework/UIPanel.h"

namespace Wayfinch {

using DataModule::DataManager;
using GameModule::GiftPackageManager;
using StrConstants::Events;
using StrConstants::FeatureId;
using StrConstants::PanelPaths;
using StrConstants::TutorialIds;
using UIFramework::UIManager;

namespace {

const SDKModule::ABTestManager& Rules() {
  return SDKModule::ABTestManager::Instance();
}
bool IsComplete(std::string_view id) {
  return TutorialManager::Instance().IsStepComplete(id);
}
bool IsOpen(std::string_view feature) {
  return GameModule::FeatureUnlockManager::Instance().IsUnlock(feature, false);
}
// Summon experience is the only evidence used: 0 counts as never having summoned.
bool HasSummoned() {
  return GameModule::UserResourcesManager::Instance().SummonExp() > 0;
}
// The lesson points at the first place: a chest can be put there, or by the older rules be opened.
bool HasChestForFirstPlace() {
  const auto& places = DataManager::newUserData->playerChestData->userBoxData;
  // Having no places at all reads like an empty first place: under the newer rules a chest in
  // store is then enough, under the older ones there is nothing to open.
  const auto first = places.empty() ? nullptr : places.front();
  const auto& chests = GameModule::BoxManager::Instance();
  if (Rules().ChestImprove01IsBTest()) return !first && !chests.GetChestBoxData().empty();
  return first && !first->isUnlockEd && !chests.HasBoxUnLockIng();
}

// The check agrees whenever it is asked, so the caller must already know that the lesson is due
// and not yet done.
void OfferInBattle(const std::string& id) {
  TutorialManager::Instance().RegisterTutorialCheck(id, [] { return true; });
}

// Due with up to three unlocked tiles. A fourth one ends it, even after the offer, because Offer's
// check asks again.
bool OpensCity() {
  return DataManager::newUserData->playerMainCityData->unLockTileNum <= 3 && IsOpen(FeatureId::Fief);
}
// Under the newer rules the open feature is enough; under the older ones a single summon already
// makes the lesson pointless.
bool ShowsArtifacts() {
  if (!IsOpen(FeatureId::Artifacts)) return false;
  if (Rules().NewArtifactsPlayIsBTest()) return true;
  // It ends on their page, so that must be there.
  return !HasSummoned() &&
         UIManager::CanShow(StrConstants::PathInArt(PanelPaths::ArtifactView, PanelPaths::NewLegacyArtifactView));
}
// The card whose page is open; empty without one.
std::string CardOfOpenPage() {
  engine::Ref<UIFramework::UIPanel> page;
  if (!UIManager::Instance().IsPanelShowing(PanelPaths::UpgradeCardPanel, &page)) return {};
  // A panel that is no ICardPage casts to null and gives an empty id, just as if no page were
  // open.
  const auto* card = dynamic_cast<const UIFramework::ICardPage*>(page.Get());
  return card ? card->NowPageCardId() : std::string();
}
// The sequel to TutorialArtifact under the older rules: it needs that step complete and still no
// summon, and it is dropped for players in either of the two newer tests.
bool SummonsArtifacts() {
  return !Rules().NewArtifactsPlayIsBTest() && !Rules().ArtVisualV1IsBTest() && IsOpen(FeatureId::Artifacts) &&
         IsComplete(TutorialIds::TutorialArtifact) && !HasSummoned();
}
// An unlocked feature is not enough; while the status is NoSeason the lesson waits.
bool HasSeason() {
  return IsOpen(FeatureId::Season) &&
         GameModule::SeasonManager::Instance().GetCurrentSeasonStatus() != DataModule::SeasonStatus::NoSeason;
}
bool HasClash() {
  return IsOpen(FeatureId::Season) && GameModule::SeasonManager::Instance().IsShowWeeklyClashEnterBtn();
}

// Offers the step unless it has been done. Whether it was offered. Until it begins, the player may have found out by
// himself: it must still be due then.
bool Offer(const std::string& id, bool (*isDue)()) {
  // A refusal lets the caller try its next candidate, so a lesson without its screens does not
  // hold up the others.
  if (!isDue() || IsComplete(id) || !TutorialManager::Instance().HasScreens(id)) return false;
  // The check runs after this call has returned, so it keeps its own copy of the id. It also
  // demands that the player is on the battle page at that moment.
  TutorialManager::Instance().RegisterTutorialCheck(id, [id, isDue] {
    return !IsComplete(id) && GameModule::MetaGameManager::Instance().CurrentId() == StrConstants::MetaIds::Battle &&
           isDue();
  });
  return true;
}

// A lesson that promises a free summons: left on the way there, it begins anew.
bool OfferSummons(const std::string& id, bool (*isDue)()) {
  TutorialManager& tutorials = TutorialManager::Instance();
  // Offer refuses a completed step, so the mark has to go first. Example: the step is complete,
  // summon experience is 0 and the chain was left halfway; SetUnComplete clears the step and Offer
  // can register it again. After a summon, or with the whole chain complete, the mark stays.
  if (isDue() && IsComplete(id) && !HasSummoned() && !tutorials.IsChainComplete(id)) tutorials.SetUnComplete(id);
  return Offer(id, isDue);
}

}  // namespace

std::string_view TutorialEventManager::GetCurrentChestTutorialId() {
  return Rules().ChestImprove01IsBTest() ? TutorialIds::TutorialGoToOpenChest_BB
                                         : TutorialIds::TutorialGoToOpenChest_AB;
}

engine::Task<> TutorialEventManager::Init() {
  auto& events = EventModule::EventManager::Instance();
  events.StartListening(Events::CloseLoadPanel, this, &TutorialEventManager::CheckTutorialOnArenaUnlock);
  events.StartListening(StrConstants::TutorialEvents::OnTutorialStart, this, &TutorialEventManager::OnTutorialStart);
  events.StartListening(Events::CardUpgrade, this, [this] { CheckRuneStoneTutorial(); });
  events.StartListening(Events::UpgradeCardSteerEnd, this, &TutorialEventManager::CheckChestTutorial);
  // The condition lets everything through, because CheckTutorial itself finds out whether anything
  // is due.
  GameModule::PanelPops::Instance().RegisterPanelPop(
      GameModule::GameEndPanelPopType::AllPanelEnd, [](bool) { return true; }, std::string(PanelPaths::TutorialPanel),
      [] { return TutorialEventManager::Instance().CheckTutorial(); });
  co_return;
}

engine::Task<> TutorialEventManager::CheckTutorialOnArenaUnlock() {
  GiftPackageManager::Instance().Play();
  {
    // The hold lives only in this block, so the mask covers the short wait and is gone before the
    // tutorial is queued.
    const GameModule::MaskManager::Hold mask(StrConstants::MaskPanelKeys::CheckTutorial);
    co_await engine::Seconds(0.1);
  }
  constexpr int kLast = 100;
  GiftPackageManager::Instance().AddGiftPackageNotPlay(std::string(PanelPaths::TutorialPanel), kLast,
                                                       [] { return TutorialEventManager::Instance().CheckTutorial(); });
}

engine::Task<> TutorialEventManager::CheckTutorial() {
  GiftPackageManager::Instance().GiftDisplayComplete();
  const bool newer = Rules().NewArtifactsPlayIsBTest();
  // The order of the terms is the order of priority: the first offer that returns true ends the
  // chain, so one pass registers at most one tutorial. A refused offer, such as that of a
  // completed artifact lesson, passes the turn to the next term. The bare "newer" ends the chain
  // as well: under the newer rules the chest, season, clash and rune stone lessons are not offered
  // from here.
  CheckOldPlayerFeatureGuideEntranceTutorial(false) ||
      (newer ? OfferSummons(TutorialIds::TutorialArtifact_B1, ShowsArtifacts)
             : Offer(TutorialIds::TutorialArtifact, ShowsArtifacts)) ||
      Offer(TutorialIds::TutorialMainTowerB, OpensCity) || newer ||
      OfferSummons(TutorialIds::TutorialArtifactsSummon, SummonsArtifacts) ||
      Offer(std::string(GetCurrentChestTutorialId()), HasChestForFirstPlace) ||
      Offer(TutorialIds::TutorialSeasonPass, HasSeason) || Offer(TutorialIds::TutorialWeeklyClash, HasClash) ||
      CheckRuneStoneTutorial();
  co_return;
}

bool TutorialEventManager::CheckOldPlayerFeatureGuideEntranceTutorial(bool force) {
  // The preparation decides whether there is anything to show, so the condition given to Offer is
  // simply true. What was prepared is committed only in OnTutorialStart.
  return GameModule::OldPlayerFeatureGuideManager::Instance().PrepareEntranceGuideRuntime(force) &&
         Offer(TutorialIds::OldPlayerGuidEentrance, [] { return true; });
}

void TutorialEventManager::CheckChestTutorial() {
  Offer(std::string(GetCurrentChestTutorialId()), HasChestForFirstPlace);
}

// On the older page of a card: what its first stones are for, once there are enough of them for a talent.
bool TutorialEventManager::CheckRuneStoneTutorial() {
  const std::string id(TutorialIds::TutorialUseRuneStone);
  if (!GameModule::CardTalent_2Manager::NewAbility2IsBTest() || IsComplete(id)) return false;
  const std::string card = CardOfOpenPage();
  if (card.empty() || card == GameModule::BattleDeck::GoldMineId) return false;
  // Level and talent are asked only in the check, and of the card shown at that time, since the
  // player may turn to another card after the offer. Returning true before they are met costs
  // CheckTutorial nothing, as this is its last candidate.
  TutorialManager::Instance().RegisterTutorialCheck(id, [] {
    const std::string shown = CardOfOpenPage();
    return GameModule::HeroCardManager::Instance().PlayerCardIsExceedTenLevel(shown) &&
           GameModule::CardTalent_2Manager::Instance().GetPlayerCardCanUpgradeTalent(shown);
  });
  return true;
}

void TutorialEventManager::OnTutorialStart(const engine::EventArgument& id) {
  // Committing here rather than at the offer means that a guide which was offered but never began
  // stays uncommitted.
  if (id.Text() == std::string_view(TutorialIds::OldPlayerGuidEentrance)) {
    GameModule::OldPlayerFeatureGuideManager::Instance().CommitPreparedEntranceGuide();
  }
}

// --- The first battles with an artifact

void TutorialEventManager::CheckBattleArtifactTutorialOnCameraReady() {
  if (!DataManager::newUserData || !GameModule::ArenaProgressManager::Instance().ArtifactsIsUnLock()) return;
  const bool newer = Rules().NewArtifactsPlayIsBTest();
  // Each set of rules has its own first lesson; only the newer one goes on to a second, which
  // waits for the full charge.
  const std::string first(newer ? TutorialIds::TutorArtifactNew1 : TutorialIds::YinDaoStep21);
  if (IsComplete(first)) return;
  OfferInBattle(first);
  if (!newer) return;
  auto& events = EventModule::EventManager::Instance();
  // An earlier battle may have ended before the artifact was fully charged and left its listener
  // behind. Removing it first keeps a single one registered, however many battles come this way.
  events.StopListeningOnce(Events::ArtifactFullCharge, this, &TutorialEventManager::OnArtifactFullCharge);
  events.StartListeningOnce(Events::ArtifactFullCharge, this, &TutorialEventManager::OnArtifactFullCharge);
}

void TutorialEventManager::OnArtifactFullCharge() {
  // The event may come long after the listener was set, so the rules and the completion are asked
  // again.
  if (!Rules().NewArtifactsPlayIsBTest() || IsComplete(TutorialIds::TutorArtifactNew2)) return;
  OfferInBattle(TutorialIds::TutorArtifactNew2);
  IsArtifactDragTutorialActive = true;
}

}  // namespace Wayfinch
