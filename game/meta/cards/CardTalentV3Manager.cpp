/*
 * Starts the services of the newer talent system in the order in which they depend on each other,
 * and answers for them afterwards. In a run of the older system nothing is created: the red dot
 * questions then say no, while Config() throws.
 */
#include "game/meta/cards/CardTalentV3Manager.h"

#include "engine/base/Errors.h"
#include "game/meta/cards/CardTalentV3EnemyService.h"
#include "game/meta/cards/CardTalentV3MigrationService.h"
#include "game/meta/cards/CardTalentV3PowerService.h"
#include "game/meta/cards/CardTalentV3ProgressService.h"
#include "game/meta/cards/CardTalentV3RedDotService.h"
#include "game/meta/cards/TalentSystemRouter.h"

namespace GameModule {

engine::Task<> CardTalentV3Manager::Init() {
  // A second call returns here too, so the services are created once.
  if (_configService || !TalentSystemRouter::Decided().IsBattleOverhaulV1()) co_return;
  _configService = CreateSubController<CardTalentV3ConfigService>();
  _migrationService = CreateSubController<CardTalentV3MigrationService>();
  _progressService = CreateSubController<CardTalentV3ProgressService>();
  _powerService = CreateSubController<CardTalentV3PowerService>();
  _enemyService = CreateSubController<CardTalentV3EnemyService>();
  _redDotService = CreateSubController<CardTalentV3RedDotService>();
  // The tables come first because the other two steps ask them for the configured cards. The
  // migration replaces the progress records with empty ones, so it must run before Init() gives
  // owned cards their first entry.
  _configService->EnsureInitialized();
  _migrationService->EnsurePlayerMigration();
  _progressService->Init();
}

CardTalentV3ConfigService& CardTalentV3Manager::Config() {
  if (CardTalentV3ConfigService* config = Instance()._configService) return *config;
  throw engine::InvalidOperation("the newer talent system has not been started");
}

bool CardTalentV3Manager::HasCardRedDot(std::string_view cardId) const {
  return _redDotService && _redDotService->HasCardRedDot(cardId);
}

bool CardTalentV3Manager::HasAnyCardRedDot() const {
  return _redDotService && _redDotService->HasAnyCardRedDot();
}

}  // namespace GameModule
