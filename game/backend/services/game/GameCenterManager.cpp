/*
 * Signs the player in to Game Center and sends scores to it, where the platform has such a
 * provider. Permission comes from Init, when the training is already complete, or from a later
 * AllowGameCenter; a short wait and the sign-in follow. Three flags record how far this has come,
 * and the outcomes are otherwise only logged.
 */
#include "game/backend/services/game/GameCenterManager.h"

#include "engine/platform/SignInProvider.h"
#include "engine/task/Waits.h"
#include "game/core/tools/DebugExtend.h"
#include "game/data/DataManager.h"
#include "game/data/NewUserData.h"
#include "game/data/records/PlayerGuideData.h"

namespace SDKModule {

using engine::SignInProvider;
using engine::Task;
using ToolModule::DebugExtend;

namespace {

constexpr double kAuthenticationDelay = 1;

SignInProvider* GameCenter() {
  return SignInProvider::Find("GameCenter");
}

}  // namespace

Task<> GameCenterManager::Init() {
  // Cleared before the training is looked at, because AllowGameCenter returns early while the
  // permission flag is still set.
  isAuthenticated_ = isGameCenterAllowed_ = isAuthenticating_ = false;
  DebugExtend::Log("[GameCenterManager] 初始化完成");
  const auto& records = DataModule::DataManager::newUserData;
  if (records && records->playerGuideData->isTrainingComplete) AllowGameCenter();
  co_return;
}

void GameCenterManager::AllowGameCenter() {
  if (isGameCenterAllowed_) {
    return DebugExtend::Log("[GameCenterManager] GameCenter 已经被允许，无需重复调用");
  }
  isGameCenterAllowed_ = true;
  DebugExtend::Log("[GameCenterManager] GameCenter 已允许使用");
  // During the wait isAuthenticating_ is still false; it is the permission flag, set above, that
  // keeps a second call from starting another sign-in.
  if (!isAuthenticated_ && !isAuthenticating_) AuthenticateLater().Forget();
}

Task<> GameCenterManager::AuthenticateLater() {
  co_await engine::Seconds(kAuthenticationDelay);
  Authenticate();
}

// Doesn't look at the permission or at a running sign-in; AllowGameCenter checks those before it
// gets here.
void GameCenterManager::Authenticate() {
  if (!GameCenter()) return DebugExtend::Log("[GameCenterManager] 当前平台不支持 GameCenter");
  SignIn().Forget();
}

Task<> GameCenterManager::SignIn() {
  isAuthenticating_ = true;
  const engine::SignInResult result = co_await GameCenter()->SignIn(false);
  isAuthenticating_ = false;
  // Any outcome other than success leaves the player signed out. Nothing here tries again.
  isAuthenticated_ = result.outcome == engine::SignInResult::Outcome::Success;
  if (isAuthenticated_) {
    DebugExtend::Log("[GameCenterManager] 认证成功，用户ID: " + result.userId + ", 用户名: " + result.name);
  } else {
    DebugExtend::LogWarning("[GameCenterManager] 认证失败");
  }
}

// The sign-in state isn't checked here; a score that can't be delivered is logged and not kept for
// later.
void GameCenterManager::ReportScore(std::int64_t score) {
  if (!GameCenter()) return DebugExtend::Log("[GameCenterManager] 当前平台不支持 GameCenter，跳过分数上传");
  Report(score).Forget();
}

Task<> GameCenterManager::Report(std::int64_t score) {
  if (co_await GameCenter()->ReportScore(score)) {
    DebugExtend::Log("[GameCenterManager] 分数上传成功: " + std::to_string(score));
  } else {
    DebugExtend::LogWarning("[GameCenterManager] 分数上传失败: " + std::to_string(score));
  }
}

}  // namespace SDKModule
