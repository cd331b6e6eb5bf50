/*
 * Sends the opponent's emojis and phrases as events, partly by a timer and partly in answer to
 * what happens in battle. Chat has to be called regularly with the elapsed time, as it alone makes
 * the opponent ready again after a rest. All messages go through Say, which uses that readiness
 * up, so the timer and the event handlers share one limit. Begin resets this state for each
 * battle.
 */
#include "game/battle/ai/OpponentChatter.h"

#include "engine/base/Dice.h"
#include "engine/task/Waits.h"
#include "game/battle/ai/AIBehaviourManager.h"
#include "game/battle/flow/PerBattle.h"
#include "game/core/constants/Events.h"
#include "game/core/startup/EventManager.h"
#include "game/data/DataManager.h"
#include "game/data/records/PlayerCustomizationData.h"
#include "game/meta/progression/ArenaManager.h"

namespace GameModule {

using engine::Dice;
using EventModule::EventManager;
using StrConstants::Events;

namespace {

// What the numbers of the phrases say.
constexpr int kAboutLegendaryTile = 2, kAfterLoss = 4;

// So many of 101.
bool Chance(int outcomes = 50) {
  return Dice::Seen().RangeInclusive(0, 100) < outcomes;
}

}  // namespace

void OpponentChatter::OnCreated() {
  EventManager& events = EventManager::Instance();
  for (const auto event : {Events::EnemyBarracksArDestroy, Events::EnemyResourcesArDestroy})
    events.StartListening(event, this, &OpponentChatter::BuildDestroyToSendEmojis);
  for (const auto event : {Events::CountDownIsTen, Events::PlayerOpenGoldCard})
    events.StartListening(event, this, &OpponentChatter::SendWords);
  events.StartListening(Events::PlayerSendEmoji, this, &OpponentChatter::PlayerSendEmoji);
}

void OpponentChatter::Begin() {
  sinceRoll_ = sinceMessage_ = 0;
  isReady_ = false;
  isCrazy_ = ArenaManager::Instance().GetUnLockArenaCount() > 1 && Dice::Seen().Range(0, 100) < 5;
}

bool OpponentChatter::MayChat() {
  return DataModule::DataManager::newUserData->playerCustomizationData->oepnAiSendEmoji &&
         !AIBehaviourManager::Instance().IsGamePaused();
}

void OpponentChatter::Say(std::string_view event, int number) {
  // Clears the readiness in the same step; a message that comes too early is dropped, not kept for
  // later.
  if (std::exchange(isReady_, false)) EventManager::Instance().TriggerEvent(event, number);
}

void OpponentChatter::Chat(float deltaTime) {
  constexpr float kRest = 6, kInterval = 30;
  if (!MayChat()) return;
  sinceRoll_ += deltaTime;
  // The rest is counted only while not ready, so it starts anew after each message.
  if (!isReady_ && (sinceMessage_ += deltaTime) > kRest) {
    sinceMessage_ = 0;
    isReady_ = true;
  }
  // Others get a roll every 30 seconds, whereas a crazy one speaks as soon as it is ready, a
  // little over every six seconds.
  if (sinceRoll_ < kInterval && !isCrazy_) return;
  sinceRoll_ = 0;
  if (!isReady_) return;
  if (isCrazy_) return Say(Events::EnemySendEmojis, Dice::Seen().RangeInclusive(1, 4));
  if (!Chance()) return;
  if (Chance()) return Say(Events::EnemySendEmojis, Chance() ? 1 : 2);
  Say(Events::EnemySendWords, Chance() ? 1 : 3);
}

void OpponentChatter::BuildDestroyToSendEmojis() {
  if (!MayChat() || !isReady_ || !Chance()) return;
  if (Chance(80)) return Say(Events::EnemySendEmojis, Chance() ? 3 : 4);
  Say(Events::EnemySendWords, kAfterLoss);
}

engine::Task<> OpponentChatter::SendWords(int number) {
  if (!MayChat()) co_return;
  // Taken before the wait, so that a phrase delayed past the end of its battle isn't said in the
  // next.
  const SameBattle battle;
  if (number == kAboutLegendaryTile) co_await engine::Seconds(Dice::Seen().Range(3.f, 5.f));
  if (battle) Say(Events::EnemySendWords, number);
}

engine::Task<> OpponentChatter::PlayerSendEmoji() {
  if (!MayChat()) co_return;
  const SameBattle battle;
  co_await engine::Seconds(3);
  // Readiness is checked after the pause because another message may have used it up meanwhile.
  if (!battle || !isReady_ || !Chance()) co_return;
  const auto event = Chance() ? Events::EnemySendEmojis : Events::EnemySendWords;
  Say(event, Dice::Seen().RangeInclusive(1, 4));
}

}  // namespace GameModule
