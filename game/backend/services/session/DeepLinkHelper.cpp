#include "game/backend/services/session/DeepLinkHelper.h"

#include "engine/base/Text.h"

namespace Zandor::Nakama::Utils {

using Server::NakamaEnvironmentType;

std::optional<DeepLink> DeepLinkHelper::TryParseUrl(std::string_view url) {
  DeepLink link;
  const std::size_t query = url.find('?');
  if (query == url.npos) return {};
  for (const std::string_view part : engine::Split(url.substr(query + 1), '&')) {
    const std::string_view value = part.substr(std::min(part.find('=') + 1, part.size()));
    if (part.starts_with("key")) link.key = value;
    if (part.starts_with("variant")) link.variant = value;
    if (!part.starts_with("environment")) continue;
    for (const auto& [name, number] : engine::EnumNames::Of<NakamaEnvironmentType>().All()) {
      if (engine::Lower(name) == engine::Lower(value)) link.environment = static_cast<NakamaEnvironmentType>(number);
    }
  }
  if (link.key.empty() || !link.environment) return {};
  return link;
}

}  // namespace Zandor::Nakama::Utils
