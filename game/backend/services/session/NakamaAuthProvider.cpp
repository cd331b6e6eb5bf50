/*
 * Carries the part of signing in that concrete providers share: it awaits a request they have
 * already made, logs the outcome and turns exceptions into a result. Whether this device is linked
 * is kept in the settings, where LinkBy and UnlinkBy change it only after the server has agreed.
 * SignInBy leaves that flag alone.
 */
#include "game/backend/services/session/NakamaAuthProvider.h"

#include "engine/base/ClassName.h"
#include "engine/base/Errors.h"
#include "engine/storage/Settings.h"
#include "game/backend/api/ApiResponseException.h"
#include "game/backend/api/SessionMessages.h"
#include "game/backend/services/session/NakamaServer.h"

namespace Zandor::Nakama::AuthProviders {

using engine::Task;
using Utils::NakamaLog;

// The settings key is a class name, so renaming the class loses the flag stored under the old one.
std::string NakamaAuthProvider::Key() const {
  return std::string(engine::SimpleName(engine::ClassName(*this)));
}
void NakamaAuthProvider::SetLinked() {
  engine::Settings::Shared().SetInt(Key(), 1);
}
void NakamaAuthProvider::SetUnlinked() {
  engine::Settings::Shared().SetInt(Key(), -1);
}
bool NakamaAuthProvider::IsLinked() const {
  // A missing entry reads as -1, the same as unlinked.
  return engine::Settings::Shared().GetInt(Key(), -1) > 0;
}

NakamaHttp::NakamaHttpClient& NakamaAuthProvider::CurrentClient() const {
  if (!Nakama.Client()) throw engine::InvalidOperation("The game server is not connected");
  return *Nakama.Client();
}

Task<LinkResult> NakamaAuthProvider::LinkBy(Task<NakamaHttp::Empty> request) {
  try {
    co_await request;
    NakamaLog::LogInfo(texts_.linked);
    SetLinked();
    co_return LinkResult::Success;
  } catch (const NakamaHttp::ApiResponseException& refusal) {
    // Kept apart from other refusals because NakamaServer::Link answers this result with a merge,
    // while Fail leads to its clean-up.
    if (refusal.GrpcStatusCode == NakamaHttp::GrpcStatus::ALREADY_EXISTS) {
      NakamaLog::LogWarning("MERGE Accounts!");
      co_return LinkResult::AnotherAccountAlreadyExists;
    }
    NakamaLog::LogError(std::string(texts_.linkFailed) + refusal.what());
  } catch (const std::exception& error) {
    NakamaLog::LogError(std::string("Unexpected error: ") + error.what());
  }
  co_return LinkResult::Fail;
}

Task<bool> NakamaAuthProvider::UnlinkBy(Task<NakamaHttp::Empty> request) {
  try {
    co_await request;
    SetUnlinked();
    NakamaLog::LogInfo(texts_.unlinked);
    co_return true;
  } catch (const std::exception& error) {
    NakamaLog::LogError(std::string(texts_.unlinkFailed) + error.what());
    co_return false;
  }
}

Task<NakamaAuthProvider::Client> NakamaAuthProvider::SignInBy(Client client, Task<NakamaHttp::Session> request) {
  try {
    // The session in the answer is dropped here; NakamaServer::Merge reads it from the returned
    // client.
    co_await request;
    co_return client;
  } catch (const std::exception& error) {
    NakamaLog::LogError(std::string(texts_.signInFailed) + error.what());
    co_return nullptr;
  }
}

}  // namespace Zandor::Nakama::AuthProviders
