// Plain operations on texts. All compare and sort by bytes, whatever the language of the system.
#pragma once

#include <string>
#include <string_view>

namespace engine {

// Without white space at both ends; also the white space of other scripts (no-break, ideographic and the like).
std::string_view Trim(std::string_view text);

}  // namespace engine
