#pragma once

#include "game/core/startup/ManagerBase.h"
#include "game/meta/cards/CardTalentV3ConfigService.h"

namespace GameModule {

class CardTalentV3EnemyService;
class CardTalentV3MigrationService;
class CardTalentV3PowerService;
class CardTalentV3ProgressService;
class CardTalentV3RedDotService;

// The newer talent system outside of battles. Its services are there only in a run that plays by it.
class CardTalentV3Manager : public ToolModule::ManagerBase<CardTalentV3Manager> {
 public:
  // Fails when a row of the talents is wrong.
  engine::Task<> Init() override;

  // None in a run of the older system.
  CardTalentV3ConfigService* ConfigService() const { return _configService; }
  CardTalentV3MigrationService* MigrationService() const { return _migrationService; }
  CardTalentV3ProgressService* ProgressService() const { return _progressService; }
  CardTalentV3PowerService* PowerService() const { return _powerService; }
  CardTalentV3EnemyService* EnemyService() const { return _enemyService; }
  CardTalentV3RedDotService* RedDotService() const { return _redDotService; }

  // For code that runs under the newer system only.
  static CardTalentV3ConfigService& Config();

  const CardTalentV3ConfigService::Entries& GetCardUnlockEntries(std::string_view cardId) const {
    return Config().GetCardUnlockEntries(cardId);
  }
  bool HasCardRedDot(std::string_view cardId) const;
  bool HasAnyCardRedDot() const;

 private:
  CardTalentV3ConfigService* _configService = nullptr;
  CardTalentV3MigrationService* _migrationService = nullptr;
  CardTalentV3ProgressService* _progressService = nullptr;
  CardTalentV3PowerService* _powerService = nullptr;
  CardTalentV3EnemyService* _enemyService = nullptr;
  CardTalentV3RedDotService* _redDotService = nullptr;
};

}  // namespace GameModule
