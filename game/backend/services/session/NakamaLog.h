#pragma once

#include <string>

namespace Zandor::Nakama::Utils {

// The backend layer's lines in the program's log. Nothing secret goes in here: no tokens, codes or passwords.
class NakamaLog {
 public:
  enum class LogLevel { Info, Warning, Error, None };

  static void LogInfo(const std::string& message);
  static void LogWarning(const std::string& message);
  static void LogError(const std::string& message);

  // The least level that is written.
  static inline LogLevel logLevel = LogLevel::Info;
};

}  // namespace Zandor::Nakama::Utils
