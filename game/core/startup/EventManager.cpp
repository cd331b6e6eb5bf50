/*
 * Completes Init at once, as listening and raising don't depend on it.
 */
#include "game/core/startup/EventManager.h"

namespace EventModule {

engine::Task<> EventManager::Init() {
  co_return;
}

}  // namespace EventModule
