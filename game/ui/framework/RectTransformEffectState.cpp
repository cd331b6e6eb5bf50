/*
 * Puts a profile on an element's effect and, if asked, on the graphics below it, and takes it back
 * in Clear. Children with a ToneEffect of their own get the profile directly; the others get a
 * ToneReplica that targets the element's effect. What was there is recorded before the first
 * change, so repeated Apply calls still lead back to the first state. The main effect is kept
 * until Clear, which must therefore come before use on another element.
 */
#include "game/ui/framework/RectTransformEffectState.h"

#include <algorithm>

namespace ToolModule {

using engine::SceneObject;
using engine::ToneEffect;
using engine::ToneReplica;

void RectTransformEffectState::Apply(SceneObject& element, std::shared_ptr<const IUIEffectProfile> profile,
                                     bool includeChildren) {
  if (!profile) return;
  if (_isActive && _includeChildren && !includeChildren) RestoreChildren();
  // Skipped on a repeated Apply, when a snapshot would record the look already applied.
  if (!_mainEffect) TakeMainEffect(element, *profile);
  _activeProfile = std::move(profile);
  _includeChildren = includeChildren;
  _mainEffect->SetEnabled(true);
  _activeProfile->Apply(*_mainEffect);
  if (includeChildren) ApplyBelow(element, *_activeProfile);
  _isActive = true;
}

// Records only an effect that the element had by itself. One added here in an earlier round is
// found again but gets no snapshot, because Clear resets it instead.
void RectTransformEffectState::TakeMainEffect(SceneObject& element, const IUIEffectProfile& profile) {
  _mainEffect = element.Get<ToneEffect>();
  if (!_mainEffect) {
    _mainEffect = element.Add<ToneEffect>();
    _mainEffectCreatedByState = true;
  } else if (!_mainEffectCreatedByState) {
    _mainEffectWasEnabled = _mainEffect->Enabled();
    _mainEffectSnapshot = profile.CreateSnapshot(*_mainEffect);
  }
}

void RectTransformEffectState::ApplyBelow(SceneObject& element, const IUIEffectProfile& profile) {
  for (const engine::Graphic* graphic : element.AllBelow<engine::Graphic>(true)) {
    SceneObject& object = graphic->Object();
    // The main effect already wears the profile by now, so a snapshot taken here would keep the
    // wrong look.
    if (&object == &element) continue;
    if (auto* effect = object.Get<ToneEffect>()) {
      // Recorded once only; on a second Apply the effect already carries the earlier profile.
      if (std::none_of(_effectSnapshots.begin(), _effectSnapshots.end(),
                       [&](const EffectSnapshot& known) { return known.Effect == effect; })) {
        _effectSnapshots.push_back({effect, effect->Enabled(), profile.CreateSnapshot(*effect)});
      }
      effect->SetEnabled(true);
      profile.Apply(*effect);
      continue;
    }
    auto* replica = object.Get<ToneReplica>();
    if (!replica || std::none_of(_replicaSnapshots.begin(), _replicaSnapshots.end(),
                                 [&](const ReplicaSnapshot& known) { return known.Replica == replica; })) {
      const bool added = !replica;
      if (added) replica = object.Add<ToneReplica>();
      _replicaSnapshots.push_back({replica, added, replica->Enabled(), replica->Target(), replica->Preset()});
    }
    replica->SetEnabled(true);
    replica->SetTarget(_mainEffect.Get());
  }
}

void RectTransformEffectState::RestoreChildren() {
  for (const ReplicaSnapshot& before : _replicaSnapshots) {
    if (!before.Replica) continue;
    before.Replica->SetTarget(before.OriginalTarget.Get());
    before.Replica->SetPreset(before.OriginalPreset.Get());
    // An added replica stays, switched off. The next round finds it with WasAdded and WasEnabled
    // both false, so it ends switched off again.
    before.Replica->SetEnabled(!before.WasAdded && before.WasEnabled);
  }
  _replicaSnapshots.clear();
  for (const EffectSnapshot& before : _effectSnapshots) {
    if (!before.Effect) continue;
    before._effectSnapshot->Restore(*before.Effect);
    before.Effect->SetEnabled(before._wasEnabled);
  }
  _effectSnapshots.clear();
}

void RectTransformEffectState::Clear() {
  if (!_isActive) return;
  // Children go first, so the replicas have their former targets back before the main effect
  // changes.
  RestoreChildren();
  if (_mainEffect) {
    if (_mainEffectCreatedByState) {
      // Not null while _isActive holds, as Apply returns early without a profile.
      _activeProfile->Reset(*_mainEffect);
      _mainEffect->SetEnabled(false);
    } else {
      _mainEffectSnapshot->Restore(*_mainEffect);
      _mainEffect->SetEnabled(_mainEffectWasEnabled);
    }
  }
  _mainEffect = nullptr;
  _activeProfile = nullptr;
  _mainEffectSnapshot = nullptr;
  _isActive = _includeChildren = false;
}

}  // namespace ToolModule
