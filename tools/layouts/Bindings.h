#pragma once

#include <set>
#include <string>

#include "tools/layouts/Layout.h"

namespace layouts {

// The class NAMEComponents, which a screen's hand-written class derives from. Of several layouts that share it, the one
// with its name comes first; the class has the elements of all. Adds the events that they raise.
std::string WriteBinding(const std::vector<const Layout*>& twins, const Parts& parts, Library& library,
                         std::set<std::string>& events);
// The C++ file that makes the classes of plain layouts known to the program.
std::string WritePlainClasses(const std::vector<const Layout*>& layouts);
// All events as constants, to listen to.
std::string WriteEvents(const std::set<std::string>& events);

}  // namespace layouts
