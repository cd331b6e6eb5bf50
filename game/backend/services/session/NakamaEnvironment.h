#pragma once

#include <optional>
#include <string>

#include "engine/base/EnumNames.h"

namespace Zandor::Nakama::Server {

NAMED_ENUM(NakamaEnvironmentType, Local, Dev, Staging, Prod);

// One game server that the build knows.
struct NakamaEnvironmentDefinition {
  NakamaEnvironmentType type = NakamaEnvironmentType::Prod;
  std::string scheme, host;
  int port = 0;
  std::string serverKey;

  std::string ToString() const { return "Environment type: " + std::string(engine::EnumName(type)); }
};

struct NakamaEnvironmentTypeExtensions {
  // What versions and names are shown with.
  static std::string ToStringSuffix(std::optional<NakamaEnvironmentType> type);
};

}  // namespace Zandor::Nakama::Server
