#pragma once

#include "game/core/abtest/ABTestManager.h"

namespace UIModule {

// Of the whole game: the same parts stand in the screens of both arts.
inline bool IsNewArt() {
  return SDKModule::ABTestManager::Instance().ArtVisualV1IsBTest();
}

}  // namespace UIModule
