#pragma once

#include <cstdint>
#include <map>
#include <memory>
#include <mutex>
#include <span>
#include <vector>

#include "engine/audio/AudioClip.h"
#include "engine/base/Vec.h"

namespace engine {

// Mixes what plays and hands it to the sound device. Until OpenDevice, and where there is no device, sounds are taken
// and dropped; nothing else changes for the game. Everything but Mix is called on the main thread.
class Mixer {
 public:
  struct Voice {
    float volume = 1, pitch = 1;
    bool loop = false;
    // How far place matters, from 0 to 1, and where it sounds from. Up to the nearest distance a sound is at its full
    // volume, then it falls with the distance, and no further beyond the farthest.
    float spatialBlend = 0, nearest = 7, farthest = 17;
    Vec3 position;
  };

  static Mixer& Main();
  ~Mixer();

  // False when there is none.
  bool OpenDevice();
  void CloseDevice();
  // All sounds stand still, and go on where they were.
  void Pause(bool paused);

  // A number for the playing sound, never 0; it may have ended when it is used.
  std::uint32_t Start(std::shared_ptr<const AudioClip> clip, const Voice& voice);
  void Change(std::uint32_t playing, const Voice& voice);
  void Stop(std::uint32_t playing);
  bool IsPlaying(std::uint32_t playing) const;

  void SetListener(Vec3 position, Vec3 right);

  // The next frames, as left and right at 44,100 a second. Called by the device, or by a test in its place.
  void Mix(std::span<float> pairs);
  // Takes sounds although there is no device, for a test that calls Mix.
  void Listen() { listening_ = true; }

 private:
  struct Playing {
    Voice voice;
    std::shared_ptr<const AudioClip> clip;
    std::unique_ptr<AudioClip::Reader> reader;
    // Frames read ahead, and the place in them.
    std::vector<float> ahead;
    double at = 0;
    int count = 0;
    // What is heard of it on each side; below 0 before its first frame.
    float left = -1, right = -1;
    bool ended = false, stopped = false;
  };
  bool Add(Playing& playing, std::span<float> pairs) const;

  mutable std::mutex mutex_;
  std::map<std::uint32_t, Playing> playing_;
  std::uint32_t last_ = 0, device_ = 0;
  bool listening_ = false;
  Vec3 listener_, right_{1, 0, 0};
};

}  // namespace engine
