#pragma once

#include <string>

#include "tools/layouts/Layout.h"

namespace layouts {

// The class NAMEComponents, which a screen's hand-written class derives from.
std::string WriteBinding(const Layout& layout, const Parts& parts, Library& library);

}  // namespace layouts
