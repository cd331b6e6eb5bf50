/*
 * Prefixes messages and hands them to the engine's log if their level reaches the threshold: at
 * Warning, LogInfo writes nothing, and at None all three are silent.
 */
#include "game/backend/services/session/NakamaLog.h"

#include "engine/base/Log.h"

namespace Zandor::Nakama::Utils {

void NakamaLog::LogInfo(const std::string& message) {
  if (logLevel <= LogLevel::Info) engine::Log::Info("[Nakama] " + message);
}
void NakamaLog::LogWarning(const std::string& message) {
  if (logLevel <= LogLevel::Warning) engine::Log::Warning("[Nakama] " + message);
}
void NakamaLog::LogError(const std::string& message) {
  if (logLevel <= LogLevel::Error) engine::Log::Error("[Nakama] " + message);
}

}  // namespace Zandor::Nakama::Utils
