#pragma once

#include "engine/ui/Skeletal.h"

namespace UIModule {

// An emote at rest stands as its movement ends.
void FreezeEmote(engine::Skeletal& emote);
// It moves once, and rests again.
void PlayEmote(engine::Skeletal& emote);

}  // namespace UIModule
