#pragma once

#include <string_view>

#include "server/Endpoint.h"

namespace server {

// What others see of a player, from what is stored of it.
JsonObject Profile(std::string_view user, std::string_view stored);

}  // namespace server
