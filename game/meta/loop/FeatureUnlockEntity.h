#pragma once

#include <string>

#include "engine/base/Callbacks.h"
#include "engine/scene/SceneObject.h"

namespace GameModule {

// Ties an element to a feature that opens in the course of the game.
class FeatureUnlockEntity : public engine::Component {
 public:
  // Set by the layout, or with SetFeatureId.
  std::string featureId;

  void SetFeatureId(std::string id);
  bool IsUnlock() const;
  // Called whenever the feature may have opened, with whether it has; also now, if there is a feature.
  template <class T, class M>
  void RegisterFeatureStateChange(T* object, M method) {
    featureStateChangeActive_.Add(object, method);
    if (!listensTo_.empty()) (object->*method)(IsUnlock());
  }
  template <class T, class M>
  void UnRegisterFeatureStateChange(T* object, M method) {
    featureStateChangeActive_.Remove(object, method);
  }

  void OnCreated() override;

 private:
  void FeatureStateChange() { featureStateChangeActive_(IsUnlock()); }

  engine::Callbacks<bool> featureStateChangeActive_;
  std::string listensTo_;
};

}  // namespace GameModule
