#include "game/backend/services/session/NakamaAuthProvider.h"

#include "engine/base/ClassName.h"
#include "engine/storage/Settings.h"
#include "game/backend/api/ApiResponseException.h"
#include "game/backend/services/session/NakamaLog.h"

namespace Zandor::Nakama::AuthProviders {

using Utils::NakamaLog;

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
  return engine::Settings::Shared().GetInt(Key(), -1) > 0;
}

LinkResult NakamaAuthProvider::Refused(const NakamaHttp::ApiResponseException& refusal, const std::string& message) {
  if (refusal.GrpcStatusCode == NakamaHttp::GrpcStatus::ALREADY_EXISTS) {
    NakamaLog::LogWarning("MERGE Accounts!");
    return LinkResult::AnotherAccountAlreadyExists;
  }
  NakamaLog::LogError(message + refusal.what());
  return LinkResult::Fail;
}

}  // namespace Zandor::Nakama::AuthProviders
