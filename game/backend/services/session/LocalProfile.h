#pragma once

#include "engine/platform/SignInProvider.h"

namespace Zandor::Nakama::AuthProviders {

// Takes the place of a platform account on a computer that has none: always signed in, never asking, and the same at
// every start. Its name is the setting "LocalProfile"; another name is another player.
class LocalProfile final : public engine::SignInProvider {
 public:
  // From now on it is what players find as their Google account.
  static void Offer();

  bool SignedIn() const override { return true; }
  engine::Task<Credential> CredentialState(std::string userId) override;
  engine::Task<engine::SignInResult> SignIn(bool quick) override;
  engine::Task<bool> ReportScore(std::int64_t score) override;
};

}  // namespace Zandor::Nakama::AuthProviders
