#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

namespace server {

std::string ToBase64Url(std::string_view bytes);
// Both alphabets, with or without padding.
std::optional<std::string> FromBase64(std::string_view text);
// A piece of an address; what is no escape stays as it is.
std::string UnescapeUri(std::string_view text);
// "2024-05-06T07:08:09Z" of Unix seconds.
std::string IsoTime(std::int64_t seconds);

}  // namespace server
