/*
 * Obtains an Apple identity token, keeps it in the settings, and uses it to link the account or to
 * open a session. Link and Authenticate both begin with EnsureLogin, which tries the stored token
 * first, then a quick sign-in, then a full one. A successful sign-in leaves its token in the
 * settings through SetCredential, and the requests read it back from there with StoredToken.
 * ForgetCredential clears it when Apple revokes it or when the check of the stored login fails.
 */
#include "game/backend/services/session/AppleAuthProvider.h"

#include "engine/base/Packing.h"
#include "engine/json/JsonValue.h"
#include "engine/storage/Settings.h"
#include "game/backend/api/AccountMessages.h"
#include "game/backend/services/session/NakamaServer.h"
#include "game/backend/services/time/TrustedTime.h"

namespace Zandor::Nakama::AuthProviders {

using engine::Settings;
using engine::SignInProvider;
using engine::SignInResult;
using engine::Task;
using Utils::NakamaLog;

namespace {

constexpr NakamaAuthProvider::Texts kTexts = {"Successfully linked Apple!", "Failed To link Apple. -> ",
                                              "Apple unlinked", "Failed to unlink Apple.\n",
                                              "Failed to create session with Apple.\n"};

// The two keys are written together, and CheckLoginState needs both: a token without its user id
// cannot be checked with Apple.
constexpr const char* AppleUserIdKey = "AppleUserId";
constexpr const char* AppleTokenKey = "AppleTokenKey";

SignInProvider* Plugin() {
  return SignInProvider::Find("Apple");
}

}  // namespace

AppleAuthProvider::AppleAuthProvider(Server::NakamaServer& server) : NakamaAuthProvider(server, kTexts) {}

// Without a plugin neither callback is registered, so no pumping happens and revocation is not
// listened for.
void AppleAuthProvider::Init() {
  SignInProvider* plugin = Plugin();
  if (!plugin) return NakamaLog::LogWarning("Apple sign-in is not supported on this platform.");
  Nakama.Timer()->UpdateCallback(this, &AppleAuthProvider::OnUpdate);
  plugin->revoked.Add(this, &AppleAuthProvider::OnRevoked);
}

void AppleAuthProvider::OnUpdate() {
  if (SignInProvider* plugin = Plugin()) plugin->Pump();
}

void AppleAuthProvider::OnRevoked(const std::string& text) {
  NakamaLog::LogWarning("Apple credentials revoked! " + text);
  ForgetCredential();
}

// The flush writes the removal out at once instead of leaving it to a later save.
void AppleAuthProvider::ForgetCredential() {
  Settings::Shared().Delete(AppleUserIdKey);
  Settings::Shared().Delete(AppleTokenKey);
  Settings::Shared().Flush();
}

std::string AppleAuthProvider::StoredToken() {
  return Settings::Shared().GetText(AppleTokenKey);
}

void AppleAuthProvider::SetCredential(const SignInResult& credential) {
  NakamaLog::LogInfo("Apple token obtained for " + credential.userId);
  Settings::Shared().SetText(AppleUserIdKey, credential.userId);
  Settings::Shared().SetText(AppleTokenKey, credential.serverCode);
  Settings::Shared().Flush();
}

// Tests for the plugin once on behalf of the steps below, which use Plugin() without a check; call
// them only from here. The outcome of the quick attempt is dropped unless it succeeds, so Canceled
// can only come from the full sign-in at the end.
Task<AppleSignInStatus> AppleAuthProvider::EnsureLogin() {
  if (!Plugin()) co_return AppleSignInStatus::Failure;
  if (co_await CheckLoginState() == AppleSignInStatus::Success) co_return AppleSignInStatus::Success;
  if (co_await SignIn(true) == AppleSignInStatus::Success) co_return AppleSignInStatus::Success;
  co_return co_await SignIn(false);
}

// The stored token counts only if Apple still authorises the user and the token has not run out.
// Any other result clears both settings, so the next call starts from a fresh sign-in.
Task<AppleSignInStatus> AppleAuthProvider::CheckLoginState() {
  Settings& settings = Settings::Shared();
  if (!settings.Has(AppleUserIdKey) || !settings.Has(AppleTokenKey)) co_return AppleSignInStatus::Failure;
  if (co_await CheckCredentialStatusForUserId(settings.GetText(AppleUserIdKey))) {
    const std::string token = StoredToken();
    // The token is a JWT, three parts joined by dots, and the claims are in the middle one. For
    // "aa.bbb.cc" begin is 3 and the next dot is at 6, so substr(3, 3) gives "bbb".
    const std::size_t begin = token.find('.') + 1;
    const auto payload = engine::FromBase64Url(token.substr(begin, token.find('.', begin) - begin));
    // A part that is not valid Base64 becomes empty text, so bad encoding and bad JSON end in the
    // same error branch.
    const auto json = engine::JsonValue::Parse(payload.value_or(""));
    if (!json) NakamaLog::LogError("Failed to parse saved token");
    // "exp" is the expiry in seconds since 1970. It is compared with TrustedTime rather than the
    // device's own clock, which a player can change.
    if (json && (*json)["exp"].ToInt64() >= Zandor::Utils::TrustedTime::Timestamp()) {
      co_return AppleSignInStatus::Success;
    }
  }
  ForgetCredential();
  co_return AppleSignInStatus::Failure;
}

// An exception from the plugin is logged and counts as not authorised, so CheckLoginState then
// drops the stored login as well.
Task<bool> AppleAuthProvider::CheckCredentialStatusForUserId(std::string appleUserId) {
  try {
    const SignInProvider::Credential state = co_await Plugin()->CredentialState(appleUserId);
    if (state == SignInProvider::Credential::Authorised) co_return true;
    Settings::Shared().Delete(AppleUserIdKey);
  } catch (const std::exception& error) {
    NakamaLog::LogError(std::string("Error while trying to get credential state for AppleID ") + error.what());
  }
  co_return false;
}

Task<AppleSignInStatus> AppleAuthProvider::SignIn(bool quick) {
  const SignInResult result = co_await Plugin()->SignIn(quick);
  if (result.outcome == SignInResult::Outcome::Success) {
    // Success without a server code is a failure here, because the code is what gets stored and
    // sent as the token.
    if (result.serverCode.empty()) {
      NakamaLog::LogError("Failed to retrieve Apple id credential");
      co_return AppleSignInStatus::Failure;
    }
    SetCredential(result);
    co_return AppleSignInStatus::Success;
  }
  NakamaLog::LogError((quick ? "Quick Apple Login Failed " : "Sign in with Apple failed ") + result.error);
  co_return result.outcome == SignInResult::Outcome::Cancelled ? AppleSignInStatus::Canceled
                                                               : AppleSignInStatus::Failure;
}

// Keeps Cancel apart from Fail, so that the caller can tell a player who backed out from a sign-in
// that went wrong.
Task<LinkResult> AppleAuthProvider::Link() {
  const AppleSignInStatus status = co_await EnsureLogin();
  if (status == AppleSignInStatus::Failure) co_return LinkResult::Fail;
  if (status == AppleSignInStatus::Canceled) co_return LinkResult::Cancel;
  co_return co_await LinkBy(CurrentClient().LinkAppleAsync({StoredToken()}));
}

Task<bool> AppleAuthProvider::Unlink() {
  co_return co_await UnlinkBy(CurrentClient().UnlinkAppleAsync({""}));
}

// Cancelled and failed sign-ins both give a null client. The new client is made only after the
// login, so neither leaves one behind.
Task<NakamaAuthProvider::Client> AppleAuthProvider::Authenticate() {
  if (co_await EnsureLogin() != AppleSignInStatus::Success) co_return nullptr;
  const auto client = Nakama.NewClient();
  co_return co_await SignInBy(client, client->AuthenticateAppleAsync({NakamaHttp::AccountApple{StoredToken()}, false}));
}

}  // namespace Zandor::Nakama::AuthProviders
