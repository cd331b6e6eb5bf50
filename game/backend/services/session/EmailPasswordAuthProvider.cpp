#include "game/backend/services/session/EmailPasswordAuthProvider.h"

#include "game/backend/api/AccountMessages.h"
#include "game/backend/api/ApiResponseException.h"
#include "game/backend/services/session/NakamaServer.h"

namespace Zandor::Nakama::AuthProviders {

using engine::Task;
using NakamaHttp::NakamaHttpClient;
using Utils::NakamaLog;

void EmailPasswordAuthProvider::SetEmailAndPassword(std::string email, std::string password) {
  email_ = std::move(email);
  password_ = std::move(password);
}

Task<LinkResult> EmailPasswordAuthProvider::Link() {
  if (email_.empty() || password_.empty()) {
    NakamaLog::LogError("Email and password wasn't set correctly! Email: " + email_);
    co_return LinkResult::Fail;
  }
  try {
    co_await Nakama.Client()->LinkEmailAsync({email_, password_});
    NakamaLog::LogInfo("Succesfully linked with email/password!");
    SetLinked();
    co_return LinkResult::Success;
  } catch (const NakamaHttp::ApiResponseException& refusal) {
    co_return Refused(refusal, "Failed To link with email/password. -> ");
  } catch (const std::exception&) {
    co_return LinkResult::Fail;
  }
}

Task<bool> EmailPasswordAuthProvider::Unlink() {
  if (email_.empty() || password_.empty()) {
    NakamaLog::LogError("Email and password wasn't set correctly!");
    co_return false;
  }
  SetUnlinked();
  try {
    co_await Nakama.Client()->UnlinkEmailAsync({email_, password_});
    NakamaLog::LogInfo("Email unlinked");
    co_return true;
  } catch (const std::exception& error) {
    NakamaLog::LogError(std::string("Failed to unlink email/password.\n") + error.what());
    co_return false;
  }
}

Task<std::shared_ptr<NakamaHttpClient>> EmailPasswordAuthProvider::Authenticate() {
  const auto client = Nakama.NewClient();
  try {
    co_await client->AuthenticateEmailAsync({NakamaHttp::AccountEmail{email_, password_}, false});
    co_return client;
  } catch (const std::exception& error) {
    NakamaLog::LogError(std::string("Failed to create session with email/password.\n") + error.what());
    co_return nullptr;
  }
}

}  // namespace Zandor::Nakama::AuthProviders
