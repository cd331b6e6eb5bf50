#pragma once

#include <memory>
#include <vector>

#include "game/ui/framework/UIEffectProfile.h"

namespace ToolModule {

// One look on one element, with all that is needed to take it back: whatever the element and those below it had before
// is as it was.
class RectTransformEffectState {
 public:
  void Apply(engine::SceneObject& element, std::shared_ptr<const IUIEffectProfile> profile, bool includeChildren);
  void Clear();

 private:
  struct ReplicaSnapshot {
    engine::Ref<engine::ToneReplica> Replica;
    bool WasAdded, WasEnabled;
    engine::Ref<engine::ToneEffect> OriginalTarget, OriginalPreset;
  };
  struct EffectSnapshot {
    engine::Ref<engine::ToneEffect> Effect;
    bool _wasEnabled;
    std::unique_ptr<IUIEffectSnapshot> _effectSnapshot;
  };

  void TakeMainEffect(engine::SceneObject& element, const IUIEffectProfile& profile);
  void ApplyBelow(engine::SceneObject& element, const IUIEffectProfile& profile);
  void RestoreChildren();

  std::vector<ReplicaSnapshot> _replicaSnapshots;
  std::vector<EffectSnapshot> _effectSnapshots;
  engine::Ref<engine::ToneEffect> _mainEffect;
  // Holds beyond Clear: an effect that was added here stays, switched off, and is not taken for the element's own.
  bool _mainEffectCreatedByState = false;
  bool _mainEffectWasEnabled = false, _isActive = false, _includeChildren = false;
  std::shared_ptr<const IUIEffectProfile> _activeProfile;
  std::unique_ptr<IUIEffectSnapshot> _mainEffectSnapshot;
};

}  // namespace ToolModule
