/*
 * Keeps an element subscribed to the event of one feature and passes the feature's state on to its
 * callbacks.
 */
#include "game/meta/loop/FeatureUnlockEntity.h"

#include "game/core/startup/EventManager.h"
#include "game/meta/loop/FeatureUnlockManager.h"

namespace GameModule {

void FeatureUnlockEntity::OnCreated() {
  if (!featureId.empty()) SetFeatureId(featureId);
}

void FeatureUnlockEntity::SetFeatureId(std::string id) {
  auto& events = EventModule::EventManager::Instance();
  // Without this, the element would still react to its former feature.
  if (!listensTo_.empty()) events.StopListening(listensTo_, this, &FeatureUnlockEntity::FeatureStateChange);
  featureId = listensTo_ = std::move(id);
  events.StartListening(featureId, this, &FeatureUnlockEntity::FeatureStateChange);
  // The feature may have opened before the subscription, so the state is told at once.
  FeatureStateChange();
}

bool FeatureUnlockEntity::IsUnlock() const {
  return FeatureUnlockManager::Instance().IsUnlock(featureId, false);
}

}  // namespace GameModule
