#pragma once

#include <string>

#include "engine/base/OrderedMap.h"
#include "game/ui/framework/RectTransformEffectState.h"

namespace ToolModule {

// The looks that an element has taken on, by their keys. Added to it with the first one.
class UIEffectRuntimeState : public engine::Component {
 public:
  void SetEffect(std::shared_ptr<const IUIEffectProfile> profile, bool includeChildren);
  void ClearEffect(std::string_view effectKey);

  void OnDestroyed() override;

 private:
  engine::OrderedMap<std::string, RectTransformEffectState> _effectStateMap;
};

// Turns elements grey, and later gives back exactly what was there before. Null elements are passed over.
class UIEffectTools {
 public:
  // The element alone. From 0, which clears it, to 1.
  static void SetGrayState(engine::SceneObject* element, float grayAmount);
  // Also all that lies below it.
  static void SetGrayStateChildren(engine::SceneObject* element, float grayAmount);
  static void ClearGrayState(engine::SceneObject* element);

  // A profile that is not active clears its key.
  static void SetEffectProfile(engine::SceneObject* element, std::shared_ptr<const IUIEffectProfile> profile,
                               bool includeChildren);
  static void ClearEffectProfile(engine::SceneObject* element, std::string_view effectKey);
};

}  // namespace ToolModule
