#pragma once

#include <set>
#include <string>

#include "tools/layouts/Layout.h"

namespace layouts {

// The class NAMEComponents, which a screen's hand-written class derives from. Adds the events that it raises.
std::string WriteBinding(const Layout& layout, const Parts& parts, Library& library, std::set<std::string>& events);
// All of them as constants, to listen to.
std::string WriteEvents(const std::set<std::string>& events);

}  // namespace layouts
