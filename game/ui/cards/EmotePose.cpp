/*
 * Either sets an emote to the last pose of its first clip or plays that clip once.
 */
#include "game/ui/cards/EmotePose.h"

namespace UIModule {

void FreezeEmote(engine::Skeletal& emote) {
  engine::SkeletalState* state = emote.State();
  if (!state || emote.Data()->Clips().empty()) return;
  const auto& clip = emote.Data()->Clips().front();
  state->SetTimeScale(1);
  state->Play(0, clip.names.front(), false);
  // Jumping the whole length at once reaches the end pose, and the zero scale then holds it there.
  state->Advance(clip.length);
  state->SetTimeScale(0);
  emote.Refresh();
}

void PlayEmote(engine::Skeletal& emote) {
  if (!emote.State() || emote.Data()->Clips().empty()) return;
  emote.SetTimeScale(1);
  emote.Play(0, emote.Data()->Clips().front().names.front(), false);
}

}  // namespace UIModule
