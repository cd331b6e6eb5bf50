#pragma once

#include "game/core/startup/ManagerBase.h"
#include "game/meta/cards/TalentSystemVersion.h"

namespace GameModule {

// Which of the two talent systems the run plays by. The first question decides it, whoever asks; a test flag that
// changes later waits for the next run.
class TalentSystemRouter : public ToolModule::ManagerBase<TalentSystemRouter> {
 public:
  using Version = DataModule::TalentSystemVersion;

  engine::Task<> Init() override;

  // The router, with its decision taken.
  static TalentSystemRouter& Decided() {
    Instance().EnsureInitialized();
    return Instance();
  }
  void EnsureInitialized() { RefreshVersion(); }
  void RefreshVersion() { RefreshVersionForNewSession(false); }
  // By force also when it is locked.
  void RefreshVersionForNewSession(bool force);

  // These take no decision.
  Version CurrentVersion() const { return _currentVersion; }
  bool IsInitialized() const { return _isSessionLocked; }
  bool IsSessionLocked() const { return _isSessionLocked; }
  bool IsLegacyTalentV2() const { return _currentVersion == Version::LegacyV2; }
  bool IsBattleOverhaulV1() const { return _currentVersion == Version::BattleOverhaulV1; }

 private:
  Version _currentVersion = Version::LegacyV2;
  bool _isSessionLocked = false;
};

}  // namespace GameModule
