#pragma once

#include "engine/platform/SignInProvider.h"
#include "game/backend/services/session/NakamaAuthProvider.h"

namespace Zandor::Nakama::AuthProviders {

NAMED_ENUM(AppleSignInStatus, Success, Failure, Canceled);

// Apple's identity token is stored and used again as long as it is valid. Where the service does not exist, every
// sign-in fails.
class AppleAuthProvider final : public NakamaAuthProvider {
 public:
  explicit AppleAuthProvider(Server::NakamaServer& server);

  void Init() override;
  engine::Task<LinkResult> Link() override;
  engine::Task<bool> Unlink() override;
  engine::Task<Client> Authenticate() override;

 private:
  void OnUpdate();
  void OnRevoked(const std::string& text);
  engine::Task<AppleSignInStatus> EnsureLogin();
  engine::Task<AppleSignInStatus> CheckLoginState();
  engine::Task<bool> CheckCredentialStatusForUserId(std::string appleUserId);
  engine::Task<AppleSignInStatus> SignIn(bool quick);
  static void SetCredential(const engine::SignInResult& credential);
  static void ForgetCredential();
  static std::string StoredToken();
};

}  // namespace Zandor::Nakama::AuthProviders
