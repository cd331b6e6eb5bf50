#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "game/backend/services/session/NakamaEnvironment.h"

namespace Zandor::Nakama::Utils {

// What an address that opens the game asks of it.
struct DeepLink {
  std::string key;
  std::optional<Server::NakamaEnvironmentType> environment;
  std::string variant;
};

struct DeepLinkHelper {
  // None without a key or a known environment.
  static std::optional<DeepLink> TryParseUrl(std::string_view url);
};

}  // namespace Zandor::Nakama::Utils
