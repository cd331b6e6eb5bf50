/*
 * Keeps the cheat switches, some in the stored settings and some only in static memory. A stored
 * switch counts through IsOn, and only in development mode, which OpenCheat turns on after a right
 * code. The two scene switches are also copied to static flags, which Init and OpenCheat fill and
 * the setters change. Two of the switches trigger an event as well, so that listeners can follow.
 */
#include "game/core/tools/CheatManager.h"

#include "engine/base/FreshStart.h"
#include "engine/platform/Program.h"
#include "engine/storage/Settings.h"
#include "game/core/constants/Events.h"
#include "game/core/startup/EventManager.h"

namespace GameModule {

using engine::Settings;
using EventModule::EventManager;
using StrConstants::Events;

namespace {

const engine::FreshStart first(CheatManager::noWatchAd, CheatManager::propNoCd, CheatManager::hideDamageText,
                               CheatManager::polygonMapId);

constexpr const char *kUnlocked = "ShowCheatsButton", *kBattleCheat = "BattleCheat",
                     *kShowEnemyArtifact = "ShowEnemyArtifact", *kHighPressure = "HighPressureScene",
                     *kConfiguredCards = "ConfiguredCardsTestScene";

bool IsOn(const char* key) {
  // A stored 1 has no effect outside development mode, so the settings may keep it while cheats
  // are closed.
  return CheatManager::OpenCheating() && Settings::Shared().GetInt(key) == 1;
}

void Store(const char* key, bool on) {
  Settings::Shared().SetInt(key, on ? 1 : 0);
  Settings::Shared().Flush();
}

}  // namespace

engine::Task<> CheatManager::Init() {
  highPressure_ = IsOn(kHighPressure);
  configuredCards_ = IsOn(kConfiguredCards);
  co_return;
}

bool CheatManager::OpenCheating() {
  return engine::Program::IsDevelopment();
}

bool CheatManager::OpenCheat(std::string_view accessCode, std::string_view typed) {
  // At a start nothing is typed: then it counts that the code was known once.
  const bool known = typed.empty() ? Settings::Shared().GetInt(kUnlocked) == 1 : typed == accessCode;
  // An empty access code refuses even when the settings remember an earlier unlock.
  if (accessCode.empty() || !known) return false;
  Store(kUnlocked, true);
  engine::Program::SetDevelopment(true);
  // Has to follow SetDevelopment: IsOn gives false before it, and so the flags that Init read may
  // be false although their stored values are 1.
  highPressure_ = IsOn(kHighPressure);
  configuredCards_ = IsOn(kConfiguredCards);
  // Runs for a typed code only, not when a start opens the cheats from the stored unlock.
  if (!typed.empty() && onOpened) onOpened();
  return true;
}

void CheatManager::CloseCheat() {
  // Clears the stored unlock, which OpenCheat consults when nothing is typed. The development mode
  // of the running program is left as it is.
  Store(kUnlocked, false);
}

bool CheatManager::OpenBattleCheating() const {
  return IsOn(kBattleCheat);
}
void CheatManager::OpenBattleCheat() {
  Settings::Shared().SetInt(kBattleCheat, 1);
  EventManager::Instance().TriggerEvent(Events::ShowCheat);
}
void CheatManager::CloseBattleCheat() {
  Settings::Shared().SetInt(kBattleCheat, 0);
}

bool CheatManager::ShowEnemyArtifact() const {
  return IsOn(kShowEnemyArtifact);
}
void CheatManager::SetShowEnemyArtifact(bool show) {
  Store(kShowEnemyArtifact, show);
  // Triggered after storing, so that a listener asking ShowEnemyArtifact already gets the new
  // state.
  EventManager::Instance().TriggerEvent(Events::CheatEnemyArtifactStateChanged, show);
}

void CheatManager::SetHighPressureScene(bool enable) {
  // The flag counts at once; the stored value is for the next Init or OpenCheat.
  highPressure_ = enable;
  Store(kHighPressure, enable);
}
void CheatManager::SetConfiguredCardsTestScene(bool enable) {
  configuredCards_ = enable;
  Store(kConfiguredCards, enable);
}

std::string_view CheatManager::PolygonMapName() {
  constexpr std::pair<std::string_view, std::string_view> kNames[] = {
      {"02", "右凹陷"}, {"03", "齐头并进"}, {"04", "沙漏"},   {"05", "雪花凹陷"}, {"06", "菱形"},  {"07", "左凹陷"},
      {"08", "雪花"},   {"09", "斧头"},     {"10", "决战地"}, {"11", "雪花中空"}, {"12", "十字架"}};
  for (const auto& [shape, name] : kNames) {
    // Only the first two characters decide: "0305" gets the name of "03". An empty or unknown id
    // has an empty name.
    if (polygonMapId.starts_with(shape)) return name;
  }
  return {};
}

bool CheatManager::BendsBattles() {
  // noWatchAd and hideDamageText are left out, since they concern rewards and display and not the
  // course of a battle.
  return highPressure_ || configuredCards_ || propNoCd || !polygonMapId.empty();
}

}  // namespace GameModule
