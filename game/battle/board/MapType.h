/*
 * Lists four kinds of map as an enum declared with NAMED_ENUM.
 */
#pragma once

#include "engine/base/EnumNames.h"

namespace DataModule {
NAMED_ENUM(MapType, RectangleMap, BridgeMap, CircleMap, PolygonMap);
}
