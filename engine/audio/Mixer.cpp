/*
 * Sums the playing sounds into stereo float frames on the device's audio thread while the main
 * thread starts, changes and stops them. Start puts a sound into the map under a number; from then
 * on Mix asks Add for its share of each buffer and erases it when Add returns false. The mutex
 * guards the map and the listener between the two threads. Stop only marks a sound, so that Add
 * can fade it out before it goes.
 */
#include "engine/audio/Mixer.h"

#include <SDL.h>
#include <dlfcn.h>

#include <algorithm>
#include <cmath>

#include "engine/base/Log.h"

namespace engine {

namespace {

constexpr int kRate = 44100;
// Volumes change within a few milliseconds: a jump would click.
constexpr float kSlope = 1.f / 220;

// A full change from 0 to 1 takes 220 frames, about 5 ms at kRate.
float Approach(float value, float goal) {
  return value + std::clamp(goal - value, -kSlope, kSlope);
}

void Ignore(const char* file, int line, const char* function, int error, const char* format, ...) {}

// The system's sound library tells the terminal about every step that fails; one sentence is enough.
void LetLibraryBeSilent() {
  using Set = int (*)(decltype(&Ignore));
  if (const auto set = reinterpret_cast<Set>(dlsym(RTLD_DEFAULT, "snd_lib_error_set_handler"))) set(&Ignore);
}

}  // namespace

Mixer& Mixer::Main() {
  static Mixer mixer;
  return mixer;
}

Mixer::~Mixer() {
  CloseDevice();
}

bool Mixer::OpenDevice() {
  if (device_) return true;
  LetLibraryBeSilent();
  if (SDL_InitSubSystem(SDL_INIT_AUDIO) != 0) {
    Log::Error(std::string("There is no sound: ") + SDL_GetError());
    return false;
  }
  SDL_AudioSpec wanted{};
  wanted.freq = kRate;
  wanted.format = AUDIO_F32SYS;
  wanted.channels = 2;
  wanted.samples = 1024;
  wanted.userdata = this;
  wanted.callback = [](void* self, Uint8* bytes, int size) {
    static_cast<Mixer*>(self)->Mix({reinterpret_cast<float*>(bytes), static_cast<std::size_t>(size) / sizeof(float)});
  };
  // With no changes allowed, SDL converts to what the device takes, so Mix can rely on stereo
  // floats at kRate.
  device_ = SDL_OpenAudioDevice(nullptr, 0, &wanted, nullptr, 0);
  if (!device_) {
    Log::Error(std::string("There is no sound: ") + SDL_GetError());
    SDL_QuitSubSystem(SDL_INIT_AUDIO);
    return false;
  }
  listening_ = true;
  SDL_PauseAudioDevice(device_, 0);
  return true;
}

void Mixer::CloseDevice() {
  if (device_) {
    // Closing ends the callbacks, so the map can be cleared without the lock.
    SDL_CloseAudioDevice(device_);
    SDL_QuitSubSystem(SDL_INIT_AUDIO);
    device_ = 0;
    listening_ = false;
    playing_.clear();
  }
}

void Mixer::Pause(bool paused) {
  if (device_) SDL_PauseAudioDevice(device_, paused);
}

std::uint32_t Mixer::Start(std::shared_ptr<const AudioClip> clip, const Voice& voice) {
  // After the largest number the sum wraps to 0 and max makes it 1, since 0 means no sound to the
  // callers.
  const std::uint32_t number = last_ = std::max(1u, last_ + 1);
  if (clip && listening_) {
    // The reader is built before the lock is taken, so the audio thread does not wait for it. It
    // refers to the clip, which the entry keeps alive.
    Playing playing{voice, clip, std::make_unique<AudioClip::Reader>(*clip), {}};
    const std::lock_guard lock(mutex_);
    playing_.emplace(number, std::move(playing));
  }
  return number;
}

void Mixer::Change(std::uint32_t playing, const Voice& voice) {
  const std::lock_guard lock(mutex_);
  if (const auto found = playing_.find(playing); found != playing_.end()) found->second.voice = voice;
}

void Mixer::Stop(std::uint32_t playing) {
  const std::lock_guard lock(mutex_);
  if (const auto found = playing_.find(playing); found != playing_.end()) found->second.stopped = true;
}

bool Mixer::IsPlaying(std::uint32_t playing) const {
  const std::lock_guard lock(mutex_);
  const auto found = playing_.find(playing);
  return found != playing_.end() && !found->second.stopped;
}

void Mixer::SetListener(Vec3 position, Vec3 right) {
  const std::lock_guard lock(mutex_);
  listener_ = position;
  right_ = right;
}

void Mixer::Mix(std::span<float> pairs) {
  std::fill(pairs.begin(), pairs.end(), 0.f);
  const std::lock_guard lock(mutex_);
  for (auto each = playing_.begin(); each != playing_.end();) {
    each = Add(each->second, pairs) ? std::next(each) : playing_.erase(each);
  }
  // Many sounds at once bend softly instead of breaking off.
  for (float& sample : pairs) {
    // A sample of 1 becomes 0.7 + 0.3 * tanh(1), about 0.93; louder ones approach 1.
    if (std::abs(sample) > 0.7f) {
      sample = std::copysign(0.7f + 0.3f * std::tanh((std::abs(sample) - 0.7f) / 0.3f), sample);
    }
  }
}

// False when the sound has ended.
bool Mixer::Add(Playing& p, std::span<float> pairs) const {
  const Vec3 way = p.voice.position - listener_;
  const float distance = way.Length(), blend = Clamp01(p.voice.spatialBlend);
  const float nearest = std::max(p.voice.nearest, 0.01f);
  // With nearest 7 and farthest 17, a distance of 14 gives 7 / 14 = 0.5, and from 17 on it stays
  // at about 0.41.
  const float far = nearest / std::clamp(distance, nearest, std::max(nearest, p.voice.farthest));
  const float side = distance > 0.01f ? way.Dot(right_) / distance * blend : 0;
  const float volume = p.stopped ? 0 : std::max(0.f, p.voice.volume) * Lerp(1, far, blend);
  // Fully to the right, side is 1: left becomes 0 and right keeps the whole volume.
  const float left = volume * std::sqrt(1 - std::max(0.f, side)), right = volume * std::sqrt(1 + std::min(0.f, side));
  // What goes round may begin in the middle of a tone.
  if (p.left < 0) p.left = p.voice.loop ? 0 : left, p.right = p.voice.loop ? 0 : right;
  // Clip frames for each output frame: a clip at 22,050 a second and pitch 1 gives 0.5.
  const double step = std::clamp(p.voice.pitch, 0.05f, 8.f) * p.clip->Rate() / double{kRate};

  for (std::size_t i = 0; i + 1 < pairs.size(); i += 2) {
    if (p.stopped && p.left == 0 && p.right == 0) return false;
    p.left = Approach(p.left, left);
    p.right = Approach(p.right, right);
    auto whole = static_cast<int>(p.at);
    // Blending needs the following frame too. With 1024 frames and the place at 1023.5, the last
    // frame moves to the front, the place becomes 0.5 and new frames follow. A fast step may land
    // beyond the end; then none is kept and the overshoot stays in the place.
    if (whole + 1 >= p.count) {
      if (p.ended) return false;
      // Keep what is still needed and read on.
      constexpr int kAhead = 1024;
      const int kept = std::max(0, p.count - whole);
      p.ahead.resize((kAhead + 16) * 2);
      std::copy_n(p.ahead.begin() + static_cast<std::ptrdiff_t>(p.count - kept) * 2, kept * 2, p.ahead.begin());
      p.at -= p.count - kept;
      const int got = p.reader->Read(p.ahead.data() + static_cast<std::ptrdiff_t>(kept) * 2, kAhead, p.voice.loop);
      p.count = kept + got;
      p.ended = got < kAhead;
      whole = static_cast<int>(p.at);
      if (whole + 1 >= p.count) return false;
    }
    const float part = static_cast<float>(p.at - whole);
    const float* frame = p.ahead.data() + static_cast<std::ptrdiff_t>(whole) * 2;
    pairs[i] += Lerp(frame[0], frame[2], part) * p.left;
    pairs[i + 1] += Lerp(frame[1], frame[3], part) * p.right;
    p.at += step;
  }
  return true;
}

}  // namespace engine
