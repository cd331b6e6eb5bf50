#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "engine/audio/Mixer.h"
#include "engine/scene/Component.h"

namespace engine {

// Plays sounds from its object's place, where that stands when a sound starts. Its own clip plays once at a time; one-
// shots play beside it and each other.
class AudioSource : public Component {
 public:
  const std::shared_ptr<const AudioClip>& Clip() const { return clip_; }
  // Stops the clip that plays.
  void SetClip(std::shared_ptr<const AudioClip> clip);
  bool Loop() const { return voice_.loop; }
  void SetLoop(bool loop);
  void SetVolume(float volume);
  float Pitch() const { return voice_.pitch; }
  void SetPitch(float pitch);
  // 0: the same everywhere. 1: by place alone.
  void SetSpatialBlend(float blend);
  void SetDistances(float nearest, float farthest);

  // From the start.
  void Play();
  // Also ends the one-shots.
  void Stop();
  void PlayOneShot(std::shared_ptr<const AudioClip> clip);
  bool IsPlaying() const { return playing_ && Mixer::Main().IsPlaying(playing_); }

  void OnDisabled() override { Stop(); }

 private:
  std::uint32_t Start(const std::shared_ptr<const AudioClip>& clip, bool loop);
  void Apply();

  std::shared_ptr<const AudioClip> clip_;
  Mixer::Voice voice_;
  std::uint32_t playing_ = 0;
  std::vector<std::uint32_t> shots_;
};

}  // namespace engine
