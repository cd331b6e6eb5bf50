/*
 * Keeps one set of voice settings and passes it to the mixer, which does the playing and is known
 * here by sound numbers, with 0 for none. A changed setting is stored and then sent by Apply to
 * the running clip and the one-shots. Play and PlayOneShot both go through Start, which takes the
 * object's place at that moment.
 */
#include "engine/audio/AudioSource.h"

#include "engine/scene/SceneObject.h"

namespace engine {

void AudioSource::SetClip(std::shared_ptr<const AudioClip> clip) {
  if (playing_) {
    Mixer::Main().Stop(playing_);
    playing_ = 0;
  }
  clip_ = std::move(clip);
}

void AudioSource::SetLoop(bool loop) {
  voice_.loop = loop;
  Apply();
}

void AudioSource::SetVolume(float volume) {
  voice_.volume = volume;
  Apply();
}

void AudioSource::SetPitch(float pitch) {
  voice_.pitch = pitch;
  Apply();
}

void AudioSource::SetSpatialBlend(float blend) {
  voice_.spatialBlend = blend;
  Apply();
}

void AudioSource::SetDistances(float nearest, float farthest) {
  voice_.nearest = nearest;
  voice_.farthest = farthest;
  Apply();
}

void AudioSource::Play() {
  if (playing_) Mixer::Main().Stop(playing_);
  playing_ = Start(clip_, voice_.loop);
}

void AudioSource::Stop() {
  for (const std::uint32_t shot : shots_) Mixer::Main().Stop(shot);
  shots_.clear();
  if (playing_) {
    Mixer::Main().Stop(playing_);
    playing_ = 0;
  }
}

void AudioSource::PlayOneShot(std::shared_ptr<const AudioClip> clip) {
  // Ended one-shots are dropped here, so the list does not grow with every shot.
  std::erase_if(shots_, [](std::uint32_t shot) { return !Mixer::Main().IsPlaying(shot); });
  shots_.push_back(Start(clip, false));
}

std::uint32_t AudioSource::Start(const std::shared_ptr<const AudioClip>& clip, bool loop) {
  voice_.position = Object().Position();
  Mixer::Voice voice = voice_;
  voice.loop = loop;
  return Mixer::Main().Start(clip, voice);
}

void AudioSource::Apply() {
  if (playing_) Mixer::Main().Change(playing_, voice_);
  for (const std::uint32_t shot : shots_) {
    Mixer::Voice voice = voice_;
    // One-shots share the settings except the loop, which would keep them from ending.
    voice.loop = false;
    Mixer::Main().Change(shot, voice);
  }
}

}  // namespace engine
