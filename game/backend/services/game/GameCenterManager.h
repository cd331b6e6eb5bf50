#pragma once

#include <cstdint>

#include "game/core/startup/ManagerBase.h"

namespace SDKModule {

// Signs the player in to the platform's game centre, once the first tutorial is behind them, and reports scores there.
class GameCenterManager : public ToolModule::ManagerBase<GameCenterManager> {
 public:
  engine::Task<> Init() override;
  // Signs in a second later. Allowing it again changes nothing.
  void AllowGameCenter();
  void Authenticate();
  void ReportScore(std::int64_t score);
  bool IsAuthenticated() const { return isAuthenticated_; }

 private:
  engine::Task<> AuthenticateLater();
  engine::Task<> SignIn();
  engine::Task<> Report(std::int64_t score);

  bool isAuthenticated_ = false, isGameCenterAllowed_ = false, isAuthenticating_ = false;
};

}  // namespace SDKModule
