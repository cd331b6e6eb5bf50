/*
 * Plays the opponent's side of a battle. Events or StartGame first fill in the enemy, its deck and
 * its pace; StartGame then resets the state of the battle, and the closing of the match panel lets
 * it act. From then on each tick advances its own clock, opens a tile when a decision is due, and
 * handles chat and the artifact. Tiles come from the guide's places first, then from the guided
 * opponent's list, and only then from the strategy. Opening goes out as a battle order, and
 * openHexCount follows from an event.
 */
#include "game/battle/ai/AIBehaviourManager.h"

#include <algorithm>
#include <cmath>

#include "engine/base/Clock.h"
#include "engine/base/Dice.h"
#include "engine/base/Log.h"
#include "game/battle/ai/ArtifactAIReleaseManager.h"
#include "game/battle/ai/EnemyConfigController.h"
#include "game/battle/ai/GuidedOpponent.h"
#include "game/battle/ai/OpponentChatter.h"
#include "game/battle/artifacts/PropManager.h"
#include "game/battle/board/HexBehaviour.h"
#include "game/battle/flow/BattleGameManager.h"
#include "game/battle/flow/BattleGameSceneManager.h"
#include "game/battle/flow/BattleOrders.h"
#include "game/battle/flow/CoreGameManager.h"
#include "game/battle/flow/GuidedBattle.h"
#include "game/core/abtest/ABTestManager.h"
#include "game/core/constants/Events.h"
#include "game/core/startup/EventManager.h"
#include "game/core/tools/CheatManager.h"
#include "game/data/DataManager.h"
#include "game/data/records/PlayerArtifactData.h"
#include "game/data/tables/GlobalHeroCardInfo.h"
#include "game/meta/progression/ArenaProgressManager.h"

namespace GameModule {

using DataModule::EnemyBattleDataCofig;
using engine::Dice;
using EventModule::EventManager;
using StrConstants::Events;

namespace {

// Used when no guided opponent brings its own amount.
constexpr int kFirstCoins = 50;

// Of its closed tiles.
HexBehaviour* HexAt(engine::Vec3 position) {
  constexpr float kNear = 0.01f;
  for (const auto& hex : BattleGameSceneManager::Instance().StayHexes(true)) {
    if (!hex || hex->isOpened) continue;
    const engine::Vec3 away = hex->Center() - position;
    // Height is ignored, and the small tolerance absorbs rounding in the stored positions.
    if (std::abs(away.x) < kNear && std::abs(away.z) < kNear) return hex.Get();
  }
  return nullptr;
}

// Null means either no closed tile here or one that can't be opened yet; a caller that must tell
// these apart asks HexAt as well.
HexBehaviour* OpenableAt(engine::Vec3 position) {
  HexBehaviour* hex = HexAt(position);
  return hex && hex->canOpen && !hex->isBridge ? hex : nullptr;
}

// Only gives the order. Coins are not touched here, so a caller that wants the tile paid for has
// to do it.
void Open(const HexBehaviour& hex) {
  BattleOrders::Give({.what = "OpenHex", .place = hex.Center(), .isEnemy = true});
}

bool HasNewArtifactRules() {
  return SDKModule::ABTestManager::Instance().NewArtifactsPlayIsBTest();
}

}  // namespace

engine::Task<> AIBehaviourManager::Init() {
  chatter_ = Object().Add<OpponentChatter>();
  EventManager& events = EventManager::Instance();
  events.StartListening(Events::EnemyRandomBattleCardData, this, &AIBehaviourManager::EnemyRandomBattleData);
  events.StartListening(Events::CallRecordEnemyInfo, this, &AIBehaviourManager::CallRecordEnemyInfo);
  events.StartListening(Events::EnemyBeginOpenHex, this, &AIBehaviourManager::CountOpenHex);
  events.StartListening(Events::HasEnemyArchitectureWound, this, &AIBehaviourManager::HasEnemyArchitectureWound);
  events.StartListening(Events::CloseMatchPanel, this, &AIBehaviourManager::CloseMatchPanel);
  co_return;
}

// --- Before the battle

void AIBehaviourManager::EnemyRandomBattleData() {
  PrepareOpponent(EnemyConfigController::DrawOpponent(), GameType::PVP);
}

void AIBehaviourManager::CallRecordEnemyInfo(const BattleContext& context) {
  // Without enemy data nothing is prepared, and StartGame draws an opponent if the card list is
  // still empty.
  if (context.enemyDataCofig) PrepareOpponent(*context.enemyDataCofig, context.GameType);
}

void AIBehaviourManager::PrepareOpponent(EnemyBattleDataCofig prepared, GameType gameType) {
  enemy = std::move(prepared);
  const std::string& own = DataModule::DataManager::newUserData->playerArtifactData->userEquipPropID;
  if (CheatManager::Instance().ShowEnemyArtifact() && !own.empty()) enemy.enemyPropId = own;
  deck_ = BattleDeck(enemy.battleCardIDList);
  for (const auto* card : deck_.Cards()) engine::Log::Info("敌方本局随机到的卡组卡牌：" + card->name);
  openHexTimeOffset_ = EnemyConfigController::OpenHexTimeOffset(enemy, gameType);
  // Comes after the computed pace, because a guided interval, if there is one, replaces it.
  TakeNextInterval();
  // Triggered last, so that listeners find enemy, deck and pace complete.
  EventManager::Instance().TriggerEvent(Events::EnemyCardCofigInitEnd);
}

int AIBehaviourManager::GetMainTowerTalentInfo() const {
  const int levels = enemy.attackLevel + enemy.hpLevel;
  // Adding 49 before dividing by 50 rounds up. With attack 30, hp 30 and cd 10, levels is 60, the
  // tenth of 70 adds 7, and 67 gives 2. All zeros give 0.
  return (levels + (levels + enemy.cdLevel) / 10 + 49) / 50;
}

void AIBehaviourManager::StartGame() {
  // Seconds after which it uses its artifact.
  constexpr int kArtifactFrom = 40, kArtifactBefore = 90;
  // An empty card list is the sign that nobody has prepared an opponent.
  if (enemy.battleCardIDList.empty()) EnemyRandomBattleData();
  strategy_ = HexStrategyController::ForBattle();
  // Must come before the fields below are set. It also drops guide places set earlier and blocks
  // all actions until the match panel closes.
  play_ = {};
  play_.propReadyTime = static_cast<float>(Dice::Shared().Range(kArtifactFrom, kArtifactBefore));
  const auto& guided = GuidedOpponent::Current();
  play_.isOpenHexing = !guided || !guided->waits;
  hasCoin = guided ? guided->coins : kFirstCoins;
  openHexCount = 0;
  enemyNowGameOpenGoldCardEd = isGamePaused_ = false;
  if (chatter_) chatter_->Begin();
}

void AIBehaviourManager::EndGame() {
  // The emptied card list makes the next StartGame draw a new opponent unless one is prepared
  // before.
  enemy = {};
  deck_ = {};
  play_ = {};
  openHexCount = 0;
  enemyNowGameOpenGoldCardEd = false;
}

void AIBehaviourManager::CloseMatchPanel() {
  play_.canAction = true;
  const auto& guided = GuidedOpponent::Current();
  // Replaces the default first decision. A guided training opponent waits one full interval,
  // others a random 0.8 to 1.5 seconds.
  play_.nextDecision =
      play_.time + (guided && guided->isTraining ? openHexTimeOffset_ : Dice::Shared().Range(0.8f, 1.5f));
}

void AIBehaviourManager::AllowGuideOpenHex() {
  if (CoreGameManager::Gaming) play_.isOpenHexing = true;
}

// --- While it plays

void AIBehaviourManager::OnTick() {
  if (!CoreGameManager::Gaming || isGamePaused_) return;
  const float deltaTime = engine::Clock::DeltaTime();
  // This clock also runs while opening is not yet allowed; play_.seconds below counts only the
  // time in which it may play.
  play_.time += deltaTime;
  if (!play_.isOpenHexing || !play_.canAction) return;
  if (play_.time >= play_.nextDecision) {
    EnemyOpenHex();
    // Set even when nothing was opened, so a failed decision is retried one interval later. The
    // interval is read after EnemyOpenHex, which may have changed it, and counts from now, so a
    // long frame causes no burst of decisions.
    play_.nextDecision = play_.time + openHexTimeOffset_;
  }
  play_.seconds += deltaTime;
  if (chatter_) chatter_->Chat(deltaTime);
  JudgmentPropTiming(deltaTime);
}

// A second is counted from the first hit; the next one begins another.
void AIBehaviourManager::HasEnemyArchitectureWound() {
  // Hits within the second don't extend it: a hit at 10.0 lasts until 11.0, one at 10.6 changes
  // nothing, and one at 11.2 lasts until 12.2.
  if (play_.time >= play_.attackedUntil) play_.attackedUntil = play_.time + 1;
}

void AIBehaviourManager::ChangeCoin(int coinNum) {
  // The event carries the amount as a positive number, before the balance is clamped.
  if (coinNum < 0) EventManager::Instance().TriggerEvent(Events::EnemyGameCostCoin, -coinNum);
  hasCoin = std::clamp(hasCoin + coinNum, 0, kMostBattleCoins);
}

void AIBehaviourManager::EnemyOpenHex() {
  if (const auto place = TryPeekGuideEnemyOpenHexPos()) {
    // When no closed tile is left at the place, it is dropped below without an opening, and this
    // decision is used up.
    const bool exists = HexAt(*place) != nullptr;
    // The place stays at the front while its tile can't be opened, so the next decision tries it
    // again.
    if (exists && !TryOpen(OpenableAt(*place), true)) return;
    if (exists) strategy_.SkipFirstOpen();
    return ConsumeGuideEnemyOpenHexPos();
  }
  auto& guided = GuidedOpponent::Current();
  if (guided && !guided->places.empty()) {
    if (!TryOpen(OpenableAt(guided->places.front()), true)) return;
    guided->places.pop_front();
    strategy_.SkipFirstOpen();
    return TakeNextInterval();
  }
  HexBehaviour* hex = strategy_.Choose(
      {.hasCoin = hasCoin,
       .isAttacked =
           play_.time<play_.attackedUntil, .seconds = play_.seconds, .seeksLegendary = enemy.difficultLevel> 1 &&
           !GuidedBattle::IsPlayed()});
  // The strategy's tile has to be affordable; otherwise the current interval stays and a later
  // decision chooses anew.
  if (TryOpen(hex, false)) TakeNextInterval();
}

// With evenWithoutCoins a tile is paid for in full or not at all. At a price of 30, 50 coins
// become 20, while 20 coins stay 20 and the tile opens all the same.
bool AIBehaviourManager::TryOpen(HexBehaviour* hex, bool evenWithoutCoins) {
  if (!hex || BattleGameManager::IsGamePaused) return false;
  const bool pays = hasCoin >= hex->price;
  if (!pays && !evenWithoutCoins) return false;
  if (pays) ChangeCoin(-hex->price);
  Open(*hex);
  return true;
}

void AIBehaviourManager::TakeNextInterval() {
  auto& guided = GuidedOpponent::Current();
  // Once the list is used up, the last interval stays in force.
  if (!guided || guided->intervals.empty()) return;
  openHexTimeOffset_ = guided->intervals.front();
  guided->intervals.pop_front();
}

// Skips the coins and the pause check of TryOpen, and leaves the queue of guide places alone.
bool AIBehaviourManager::ForceGuideEnemyOpenHex(engine::Vec3 position) {
  HexBehaviour* hex = OpenableAt(position);
  if (!hex) return false;
  Open(*hex);
  strategy_.SkipFirstOpen();
  return true;
}

void AIBehaviourManager::SetGuideEnemyOpenHexSequence(const std::vector<engine::Vec3>& places) {
  // Replaces whatever is left of an earlier sequence.
  play_.places.assign(places.begin(), places.end());
}

std::optional<engine::Vec3> AIBehaviourManager::TryPeekGuideEnemyOpenHexPos() const {
  if (play_.places.empty()) return std::nullopt;
  return play_.places.front();
}

void AIBehaviourManager::ConsumeGuideEnemyOpenHexPos() {
  if (!play_.places.empty()) play_.places.pop_front();
}

// --- Its artifact

void AIBehaviourManager::JudgmentPropTiming(float deltaTime) {
  // Returns before the time is counted, so propElapsedTime grows only while artifacts are unlocked
  // and a use is left.
  if (!ArenaProgressManager::Instance().ArtifactsIsUnLock() || !HasPropChargeAvailable()) return;
  // Under the newer rules the timing is left to the release manager, and the two prop times play
  // no part.
  if (HasNewArtifactRules()) return ArtifactAIReleaseManager::Instance().Consider(deltaTime);
  play_.propElapsedTime += deltaTime;
  if (play_.propElapsedTime < play_.propReadyTime) return;
  PropManager::Instance().EnemyTriggerProp(enemy.enemyPropId);
  OnArtifactAIReleased();
}

bool AIBehaviourManager::HasPropChargeAvailable() const {
  if (!HasNewArtifactRules()) return play_.propReadyTime >= 0;
  // Each threshold reached is worth one use. If the thresholds were 5 and 10, 7 opened tiles would
  // allow one use, and none would be left once propUsedCount is 1.
  return play_.propUsedCount <
         std::ranges::count_if(
             PropManager::flipChargeThresholds, [this](int tiles) { return tiles <= openHexCount; });
}

void AIBehaviourManager::OnArtifactAIReleased() {
  ++play_.propUsedCount;
  // The negative value marks the single use as spent; HasPropChargeAvailable tests for it.
  if (!HasNewArtifactRules()) play_.propReadyTime = -1;
}

}  // namespace GameModule
