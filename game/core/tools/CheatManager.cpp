#include "game/core/tools/CheatManager.h"

#include "engine/platform/Program.h"
#include "engine/storage/Settings.h"
#include "game/core/constants/Events.h"
#include "game/core/startup/EventManager.h"

namespace GameModule {

using engine::Settings;
using EventModule::EventManager;
using StrConstants::Events;

namespace {

constexpr const char *kBattleCheat = "BattleCheat", *kShowEnemyArtifact = "ShowEnemyArtifact";

bool IsOn(const char* key) {
  return engine::Program::IsDevelopment() && Settings::Shared().GetInt(key) == 1;
}

}  // namespace

bool CheatManager::OpenBattleCheating() const {
  return IsOn(kBattleCheat);
}

void CheatManager::OpenBattleCheat() {
  Settings::Shared().SetInt(kBattleCheat, 1);
  EventManager::Instance().TriggerEvent(Events::ShowCheat);
}

bool CheatManager::ShowEnemyArtifact() const {
  return IsOn(kShowEnemyArtifact);
}

void CheatManager::SetShowEnemyArtifact(bool show) {
  Settings::Shared().SetInt(kShowEnemyArtifact, show ? 1 : 0);
  Settings::Shared().Flush();
  EventManager::Instance().TriggerEvent(Events::CheatEnemyArtifactStateChanged, show);
}

}  // namespace GameModule
