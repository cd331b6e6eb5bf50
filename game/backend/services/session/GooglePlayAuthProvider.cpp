#include "game/backend/services/session/GooglePlayAuthProvider.h"

#include "engine/platform/SignInProvider.h"
#include "game/backend/api/AccountMessages.h"
#include "game/backend/api/ApiResponseException.h"
#include "game/backend/services/session/NakamaServer.h"

namespace Zandor::Nakama::AuthProviders {

using engine::SignInProvider;
using engine::SignInResult;
using engine::Task;
using NakamaHttp::NakamaHttpClient;
using Utils::NakamaLog;

namespace {

SignInProvider* Plugin() {
  return SignInProvider::Find("Google");
}

}  // namespace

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
  if (!Nakama.Client()) {
    NakamaLog::LogError("Nakama or Nakama.Client is null before LinkGoogleAsync");
    co_return LinkResult::Fail;
  }
  try {
    co_await Nakama.Client()->LinkGoogleWithCodeAsync({code});
    NakamaLog::LogInfo("Successfully linked Google Play Games!");
    SetLinked();
    co_return LinkResult::Success;
  } catch (const NakamaHttp::ApiResponseException& refusal) {
    co_return Refused(refusal, "Failed To link Google Play Games. -> ");
  } catch (const std::exception& error) {
    NakamaLog::LogError(std::string("Unexpected error: ") + error.what());
    co_return LinkResult::Fail;
  }
}

Task<bool> GooglePlayAuthProvider::Unlink() {
  try {
    co_await Nakama.Client()->UnlinkGoogleAsync({""});
    SetUnlinked();
    NakamaLog::LogInfo("Google Play Games unlinked");
    co_return true;
  } catch (const std::exception& error) {
    NakamaLog::LogError(std::string("Failed to unlink Google Play Games.\n") + error.what());
    co_return false;
  }
}

Task<std::shared_ptr<NakamaHttpClient>> GooglePlayAuthProvider::Authenticate() {
  if (!co_await EnsureLogin()) co_return nullptr;
  const std::string code = co_await GetServerToken();
  if (code.empty()) co_return nullptr;
  const auto client = Nakama.NewClient();
  try {
    co_await client->AuthenticateGoogleWithCodeAsync({code, false});
    co_return client;
  } catch (const std::exception& error) {
    NakamaLog::LogError(std::string("Failed to create session with Google Play Games.\n") + error.what());
    co_return nullptr;
  }
}

}  // namespace Zandor::Nakama::AuthProviders
