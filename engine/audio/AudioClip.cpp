/*
 * Loads Ogg Vorbis sounds and hands them out as stereo pairs of floats. Clips up to kLongest are
 * decoded at once and kept as 16-bit samples in ready_; longer ones keep the bytes of their file,
 * and each Reader decodes them as it goes. Load itself uses a Reader to unpack the short ones.
 * Read serves both kinds and starts again at the end when it loops.
 */
#include "engine/audio/AudioClip.h"

#include <vorbis/vorbisfile.h>

#include <algorithm>
#include <cmath>
#include <cstring>
#include <fstream>
#include <sstream>

namespace engine {

namespace {

constexpr float kLongest = 10;
// Used both for packing and unpacking, so 1 and -1 come back exactly.
constexpr float kLoudest = 32767;

}  // namespace

// Reads the file from memory.
struct AudioClip::Decoder {
  // Keeps only a reference: the bytes must outlive the decoder and stay as they are while it
  // reads.
  explicit Decoder(const std::string& bytes) : file(bytes) {
    // The close callback stays null, as there is no file handle to close.
    ov_callbacks calls{};
    calls.read_func = [](void* into, std::size_t size, std::size_t count, void* self) {
      auto& d = *static_cast<Decoder*>(self);
      const std::size_t bytes = std::min(size * count, d.file.size() - d.at);
      std::memcpy(into, d.file.data() + d.at, bytes);
      d.at += bytes;
      return size ? bytes / size : 0;
    };
    calls.seek_func = [](void* self, ogg_int64_t offset, int from) {
      auto& d = *static_cast<Decoder*>(self);
      const auto size = static_cast<ogg_int64_t>(d.file.size());
      const ogg_int64_t to = offset + (from == SEEK_SET ? 0 : from == SEEK_CUR ? static_cast<ogg_int64_t>(d.at) : size);
      // A place outside the bytes is refused and the old one kept, so the read callback never
      // counts below zero.
      if (to < 0 || to > size) return -1;
      d.at = static_cast<std::size_t>(to);
      return 0;
    };
    calls.tell_func = [](void* self) { return static_cast<long>(static_cast<Decoder*>(self)->at); };
    open = ov_open_callbacks(this, &vorbis, nullptr, 0, calls) == 0;
  }
  ~Decoder() {
    if (open) ov_clear(&vorbis);
  }
  // The library holds the address of this object, and a copy would clear the same state twice.
  Decoder(const Decoder&) = delete;
  Decoder& operator=(const Decoder&) = delete;

  const std::string& file;
  std::size_t at = 0;
  OggVorbis_File vorbis{};
  bool open = false;
};

AudioClip::~AudioClip() = default;

Result<std::shared_ptr<const AudioClip>> AudioClip::Load(const std::string& path) {
  std::ifstream in(path, std::ios::binary);
  std::ostringstream bytes;
  bytes << in.rdbuf();
  std::shared_ptr<AudioClip> clip(new AudioClip);
  clip->file_ = std::move(bytes).str();
  Decoder decoder(clip->file_);
  const vorbis_info* info = decoder.open ? ov_info(&decoder.vorbis, -1) : nullptr;
  // Read fills left from the first channel and right from the last, which suits one or two
  // channels only.
  if (!info || info->channels > 2 || ov_pcm_total(&decoder.vorbis, -1) <= 0) {
    return Failure{path + (in ? ": no sound that can be played" : ": cannot be read")};
  }
  clip->samples_ = static_cast<int>(ov_pcm_total(&decoder.vorbis, -1));
  clip->channels_ = info->channels;
  clip->rate_ = static_cast<int>(info->rate);
  if (clip->Length() <= kLongest) {
    std::vector<float> pairs(static_cast<std::size_t>(clip->samples_) * 2);
    // The Reader decodes here because ready_ is still empty. It may get fewer frames than
    // announced, so the count is set to what really came.
    clip->samples_ = Reader(*clip).Read(pairs.data(), clip->samples_, false);
    pairs.resize(static_cast<std::size_t>(clip->samples_) * 2);
    clip->Keep(pairs);
    // Only after Keep: from now on Readers take ready_. The decoder above must not read again, and
    // its end only frees its own state.
    clip->file_.clear();
    clip->file_.shrink_to_fit();
  }
  return std::shared_ptr<const AudioClip>(clip);
}

std::shared_ptr<const AudioClip> AudioClip::FromSamples(std::vector<float> samples, int channels, int rate) {
  std::shared_ptr<AudioClip> clip(new AudioClip);
  clip->channels_ = channels;
  clip->rate_ = rate;
  // Channels must be 1 or 2. An unfinished last frame is dropped: 5 values in 2 channels make 2
  // frames.
  clip->samples_ = static_cast<int>(samples.size()) / channels;
  std::vector<float> pairs(static_cast<std::size_t>(clip->samples_) * 2);
  // A mono sample goes to both sides: places 0 and 1 take sample 0, places 2 and 3 take sample 1.
  for (std::size_t i = 0; i < pairs.size(); ++i) pairs[i] = channels == 2 ? samples[i] : samples[i / 2];
  clip->Keep(pairs);
  return clip;
}

void AudioClip::Keep(const std::vector<float>& pairs) {
  ready_.resize(pairs.size());
  std::transform(pairs.begin(), pairs.end(), ready_.begin(), [](float sample) {
    // Decoded sound can go beyond 1, and without the clamp it would not fit 16 bits: 1.2 becomes
    // 32767, 0.5 becomes 16384.
    return static_cast<std::int16_t>(std::lround(std::clamp(sample, -1.f, 1.f) * kLoudest));
  });
}

AudioClip::Reader::Reader(const AudioClip& clip) : clip_(clip) {
  // The decoder works on the clip's own bytes, so the clip must outlive the Reader.
  if (clip.ready_.empty() && !clip.file_.empty()) decoder_ = std::make_unique<Decoder>(clip.file_);
}

AudioClip::Reader::~Reader() = default;

// Returns the frames written; when that is fewer than asked, the rest of the buffer is untouched.
int AudioClip::Reader::Read(float* pairs, int frames, bool loop) {
  int done = 0;
  bool atStart = false;
  while (done < frames) {
    int got = 0;
    if (decoder_) {
      float** channels = nullptr;
      int section = 0;
      // May give fewer frames than asked, hence the outer loop, or a negative number for an error,
      // which is handled like the end.
      got = decoder_->open ? static_cast<int>(ov_read_float(&decoder_->vorbis, &channels, frames - done, &section)) : 0;
      for (int i = 0; i < got; ++i) {
        pairs[(done + i) * 2] = channels[0][i];
        pairs[(done + i) * 2 + 1] = channels[clip_.channels_ - 1][i];
      }
    } else {
      got = std::min(frames - done, clip_.samples_ - at_);
      std::transform(clip_.ready_.data() + static_cast<std::ptrdiff_t>(at_) * 2,
                     clip_.ready_.data() + static_cast<std::ptrdiff_t>(at_ + got) * 2, pairs + done * 2,
                     [](std::int16_t sample) { return static_cast<float>(sample) / kLoudest; });
      at_ += got;
    }
    if (got > 0) {
      done += got;
      atStart = false;
      continue;
    }
    // The end, or a damaged place: a loop begins again, unless nothing at all comes.
    if (!loop || atStart) break;
    // A fresh Reader on a ready clip of 100 frames, asked for 250 in a loop, copies 100, 100 and
    // 50, and at_ stays at 50 for the next call.
    at_ = 0;
    if (decoder_ && decoder_->open) ov_pcm_seek(&decoder_->vorbis, 0);
    // Cleared again as soon as frames come, so only two empty tries in a row end a loop.
    atStart = true;
  }
  return done;
}

}  // namespace engine
