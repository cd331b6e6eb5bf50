/*
 * Links the player's Google account or opens a session with it, by way of a one-time pass through
 * the platform's sign-in. Link and Authenticate follow the same path: EnsureLogin makes sure that
 * the player is signed in, GetServerToken fetches a code, and the code goes to the game server.
 * Nothing is stored here, so each call fetches its code anew.
 */
#include "game/backend/services/session/GooglePlayAuthProvider.h"

#include "engine/platform/SignInProvider.h"
#include "game/backend/api/AccountMessages.h"
#include "game/backend/services/session/NakamaServer.h"

namespace Zandor::Nakama::AuthProviders {

using engine::SignInProvider;
using engine::SignInResult;
using engine::Task;
using Utils::NakamaLog;

namespace {

constexpr NakamaAuthProvider::Texts kTexts = {
    "Successfully linked Google Play Games!", "Failed To link Google Play Games. -> ", "Google Play Games unlinked",
    "Failed to unlink Google Play Games.\n", "Failed to create session with Google Play Games.\n"};

SignInProvider* Plugin() {
  return SignInProvider::Find("Google");
}

}  // namespace

GooglePlayAuthProvider::GooglePlayAuthProvider(Server::NakamaServer& server) : NakamaAuthProvider(server, kTexts) {}

// Asks the plugin to sign in only if it is not signed in already. A missing plugin and a failed
// sign-in are both logged as "InternalError"; a cancelled one differs only in the log, as the
// result is false each time.
Task<bool> GooglePlayAuthProvider::EnsureLogin() {
  const char* status = "InternalError";
  if (SignInProvider* plugin = Plugin()) {
    if (plugin->SignedIn()) co_return true;
    const SignInResult result = co_await plugin->SignIn(false);
    if (result.outcome == SignInResult::Outcome::Success) co_return true;
    if (result.outcome == SignInResult::Outcome::Cancelled) status = "Canceled";
  }
  NakamaLog::LogError(std::string("[GooglePlayAuthProvider.EnsureLogin] Failed to login with Google Play Games. -> ") +
                      status);
  co_return false;
}

// Needs a successful EnsureLogin first, which also proves that the plugin exists. The outcome is
// not looked at: callers take an empty code as the failure.
Task<std::string> GooglePlayAuthProvider::GetServerToken() {
  const SignInResult result = co_await Plugin()->SignIn(true);
  co_return result.serverCode;
}

Task<LinkResult> GooglePlayAuthProvider::Link() {
  NakamaLog::LogInfo("Linking Google Play Games");
  if (!co_await EnsureLogin()) co_return LinkResult::Fail;
  const std::string code = co_await GetServerToken();
  if (code.empty()) {
    NakamaLog::LogError("Server token is null or empty.");
    co_return LinkResult::Fail;
  }
  // Tested after the sign-in steps, as the client may have changed while they were awaited.
  if (!Nakama.Client()) {
    NakamaLog::LogError("Nakama or Nakama.Client is null before LinkGoogleAsync");
    co_return LinkResult::Fail;
  }
  co_return co_await LinkBy(CurrentClient().LinkGoogleWithCodeAsync({code}));
}

Task<bool> GooglePlayAuthProvider::Unlink() {
  co_return co_await UnlinkBy(CurrentClient().UnlinkGoogleAsync({""}));
}

// A null client means that no session was attempted, for want of either a login or a code.
Task<NakamaAuthProvider::Client> GooglePlayAuthProvider::Authenticate() {
  if (!co_await EnsureLogin()) co_return nullptr;
  const std::string code = co_await GetServerToken();
  if (code.empty()) co_return nullptr;
  const auto client = Nakama.NewClient();
  co_return co_await SignInBy(client, client->AuthenticateGoogleWithCodeAsync({code, false}));
}

}  // namespace Zandor::Nakama::AuthProviders
