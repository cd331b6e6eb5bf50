/*
 * Defines the city's two switches, both off by default, and ties each to a named entry of Modes.
 */
#include "game/meta/maincity/CityModes.h"

#include "game/core/abtest/Modes.h"

namespace GameModule {

bool CityModes::FirstCity = false;
bool CityModes::LandEvents = false;

namespace {

const SDKModule::Modes::Entry firstCity("FirstCity", CityModes::FirstCity, SDKModule::Modes::Read::AtStart);
const SDKModule::Modes::Entry landEvents("LandEvents", CityModes::LandEvents);

}  // namespace

}  // namespace GameModule
