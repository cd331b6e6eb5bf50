#pragma once

#include <optional>
#include <string>

#include "engine/json/Record.h"

namespace Zandor::Nakama::Server {

NAMED_ENUM(NakamaEnvironmentType, Local, Dev, Staging, Prod);

// One game server that the build knows.
struct NakamaEnvironmentDefinition {
  RECORD(NakamaEnvironmentDefinition);
  STORED(type, NakamaEnvironmentType) = NakamaEnvironmentType::Prod;
  STORED_TEXTS(scheme, host);
  STORED(port, int) = 0;
  STORED(serverKey, std::string);

  std::string ToString() const { return "Environment type: " + std::string(engine::EnumName(type)); }
};

struct NakamaEnvironmentTypeExtensions {
  // What versions and names are shown with.
  static std::string ToStringSuffix(std::optional<NakamaEnvironmentType> type);
};

}  // namespace Zandor::Nakama::Server
