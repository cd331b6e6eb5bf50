/*
 * Each late tick gives the mixer the object's position and rotated x axis.
 */
#include "engine/audio/AudioListener.h"

#include "engine/audio/Mixer.h"
#include "engine/scene/SceneObject.h"

namespace engine {

void AudioListener::OnLateTick() {
  Mixer::Main().SetListener(Object().Position(), Object().Rotation() * Vec3{1, 0, 0});
}

}  // namespace engine
