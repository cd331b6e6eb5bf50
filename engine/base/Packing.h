// Ways to write bytes so that they are shorter, or pass where only certain characters may.
#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "engine/base/Result.h"

namespace engine {

// One gzip member.
std::string Gzip(std::string_view bytes);
Result<std::string> Gunzip(std::string_view packed);

std::string Base64(std::string_view bytes);
// White space is skipped; the "=" at the end must be there.
std::optional<std::string> FromBase64(std::string_view text);
// With "-" and "_", and without the "=" at the end, which may be there when reading.
std::string Base64Url(std::string_view bytes);
std::optional<std::string> FromBase64Url(std::string_view text);

// Everything but English letters, digits and "-_.~" as %XX.
std::string EscapeUri(std::string_view text);
std::string UnescapeUri(std::string_view text);

// A new random identifier in its 36-character form with hyphens; without them it has 32 hex digits.
std::string NewGuid(bool hyphens = true);

}  // namespace engine
