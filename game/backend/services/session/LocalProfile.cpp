/*
 * Stands in for the "Google" sign-in with a profile made from a setting and the device's id, so
 * each sign-in succeeds at once without asking the player.
 */
#include "game/backend/services/session/LocalProfile.h"

#include "engine/platform/Device.h"
#include "engine/storage/Settings.h"

namespace Zandor::Nakama::AuthProviders {

using engine::SignInResult;
using engine::Task;

void LocalProfile::Offer() {
  engine::SignInProvider::Offer("Google", std::make_shared<LocalProfile>());
}

Task<engine::SignInProvider::Credential> LocalProfile::CredentialState(std::string userId) {
  co_return Credential::Authorised;
}

Task<SignInResult> LocalProfile::SignIn(bool quick) {
  SignInResult result;
  result.outcome = SignInResult::Outcome::Success;
  result.name = engine::Settings::Shared().GetText("LocalProfile", "Player");
  result.userId = result.name;
  // The device's id keeps players with the same name on different computers apart: id "d1" and
  // name "Player" give "d1/Player".
  result.serverCode = engine::Device::Facts().id + "/" + result.name;
  co_return result;
}

Task<bool> LocalProfile::ReportScore(std::int64_t score) {
  co_return false;
}

}  // namespace Zandor::Nakama::AuthProviders
