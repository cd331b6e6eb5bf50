#pragma once

#include "engine/ui/Label.h"
#include "game/ui/framework/ButtonExtend.h"

namespace UIModule {

// Greys a button that can't be used yet, but for its price: a red one could not be read any more.
inline void SetRest(UIAnim::ButtonExtend& button, engine::Label& price, bool rests) {
  button.SetGrayState(rests);
  if (auto* grey = rests ? price.Object().Get<engine::ToneReplica>() : nullptr) grey->SetEnabled(false);
}

}  // namespace UIModule
