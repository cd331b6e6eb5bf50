#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "engine/base/Result.h"

namespace engine {

// One sound or piece of music. Short ones are kept ready to play, long ones are decoded while they play.
class AudioClip {
  struct Decoder;

 public:
  // From an Ogg Vorbis file with one or two channels.
  static Result<std::shared_ptr<const AudioClip>> Load(const std::string& path);
  // From samples in turn for each channel.
  static std::shared_ptr<const AudioClip> FromSamples(std::vector<float> samples, int channels, int rate);

  ~AudioClip();

  // In seconds, at pitch 1.
  float Length() const { return static_cast<float>(samples_) / static_cast<float>(rate_); }
  // For each channel.
  int Samples() const { return samples_; }
  int Channels() const { return channels_; }
  int Rate() const { return rate_; }

  // Gives the frames of the clip one after the other, as left and right. The clip must outlive it.
  class Reader {
   public:
    explicit Reader(const AudioClip& clip);
    ~Reader();
    // Writes up to `frames` pairs and returns how many; fewer only at the end. A looping reader goes on at the start.
    int Read(float* pairs, int frames, bool loop);

   private:
    const AudioClip& clip_;
    std::unique_ptr<Decoder> decoder_;
    int at_ = 0;
  };

 private:
  AudioClip() = default;

  // Keeps the whole sound, as left and right.
  void Keep(const std::vector<float>& pairs);

  int samples_ = 0, channels_ = 1, rate_ = 44100;
  std::vector<std::int16_t> ready_;
  std::string file_;
};

}  // namespace engine
