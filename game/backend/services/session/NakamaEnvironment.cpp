/*
 * Turns an environment type into the suffix for display: Local and Dev share one, Staging has its
 * own, and Prod gives none, as does a missing type, which is also logged.
 */
#include "game/backend/services/session/NakamaEnvironment.h"

#include "engine/base/Log.h"

namespace Zandor::Nakama::Server {

RECORD_TABLES(NakamaEnvironmentDefinition);

std::string NakamaEnvironmentTypeExtensions::ToStringSuffix(std::optional<NakamaEnvironmentType> type) {
  if (!type) {
    engine::Log::Error("NakamaEnvironmentTypeExtensions: nakamaEnvironment is null");
    return "";
  }
  switch (*type) {
    case NakamaEnvironmentType::Local:
    case NakamaEnvironmentType::Dev:
      return " (Dev)";
    case NakamaEnvironmentType::Staging:
      return " (QA)";
    default:
      return "";
  }
}

}  // namespace Zandor::Nakama::Server
