/*
 * Makes the sound of single notes and mixes it into a stereo buffer. Play looks up the voice in
 * one table, whose entry renders the note as mono samples, then pans these and adds them at their
 * time. The entries are mostly settings for a few models: fading partials, a plucked string, a
 * held wave, a skin and filtered noise. Noise and filters are made anew for each note, so its
 * sound depends on nothing but the note. A voice must be known to HasVoice before it is played.
 */
#include "tools/sound/Voices.h"

#include <algorithm>
#include <cmath>
#include <cstdint>
#include <functional>
#include <numbers>

namespace sound {

namespace {

constexpr double kTwoPi = 2 * std::numbers::pi;

// The same noise for the same note, so that a recipe always gives the same file.
class Noise {
 public:
  // The steps of Next would stay at 0 for ever if they began there, hence the lowest bit.
  // Multiplying before the cast lets pitches that differ by a fraction get different noise. The
  // seed must not be negative, nor above about 542,000, to fit.
  explicit Noise(double seed) : state_(static_cast<std::uint32_t>(seed * 7919) | 1) {}
  double Next() {
    state_ ^= state_ << 13;
    state_ ^= state_ >> 17;
    state_ ^= state_ << 5;
    // Brings the 32 bits into the range from -1 to 1.
    return state_ / 2147483648.0 - 1;
  }

 private:
  std::uint32_t state_;
};

// Lets through what lies around its pitch.
class Band {
 public:
  // Keeps its state from call to call, so one Band serves one stream of samples, in order. A small
  // `width` gives a narrow, ringing band, a large one a dull and broad one. The pitch may change
  // with each sample.
  double Next(double in, double pitch, double width) {
    // The pitch is held to 6300 Hz, a seventh of the rate, because this kind of filter grows
    // unsteady when `f` gets large.
    const double f = 2 * std::sin(std::numbers::pi * std::min(pitch, kRate / 7.0) / kRate);
    low_ += f * band_;
    const double high = in - low_ - width * band_;
    band_ += f * high;
    return band_;
  }
  double Low() const { return low_; }

 private:
  double low_ = 0, band_ = 0;
};

// `ratio` multiplies the pitch of the note and `ring` the ringing time of the whole voice.
struct Partial {
  double ratio, level, ring;
};

// Struck things: partials that fade, each at its own speed.
std::vector<float> Struck(const Note& n, const std::vector<Partial>& partials, double ring, double click) {
  double longest = 0;
  for (const Partial& p : partials) longest = std::max(longest, p.ring * ring);
  // After six ringing times a partial is down to e^-6, about 0.0025 of its level. A ring of 0.32 s
  // thus takes 1.92 s.
  std::vector<float> out(static_cast<std::size_t>(longest * 6 * kRate));
  for (const Partial& p : partials) {
    const double step = kTwoPi * n.pitch * p.ratio / kRate;
    // Leaves out partials above some 18,200 Hz, close to the 22,050 Hz that the rate can carry.
    if (step > 2.6) continue;
    // A rotating pair gives the sine without computing one for each sample.
    double re = 1, im = 0;
    const double c = std::cos(step), s = std::sin(step), fade = std::exp(-1 / (p.ring * ring * kRate));
    double level = p.level;
    for (float& sample : out) {
      // `im` starts at 0, so each partial sets in without a jump.
      sample += static_cast<float>(im * level);
      const double next = re * c - im * s;
      im = re * s + im * c;
      re = next;
      level *= fade;
      if (level < 1e-5) break;
    }
  }
  Noise noise(n.pitch + 3);
  Band band;
  // The blow itself: a sixtieth of a second of noise that fades in a straight line, its pitch
  // rising with the note.
  const auto hit = std::min<std::size_t>(out.size(), kRate / 60);
  for (std::size_t i = 0; i < hit; ++i) {
    out[i] += static_cast<float>(band.Next(noise.Next(), n.pitch * 3 + 900, 0.6) * click * (1 - i / double(hit)));
  }
  return out;
}

// A string plucked at a fifth of its length: a soft burst of noise that runs round and loses its edge.
std::vector<float> Plucked(const Note& n, double bright, double ring) {
  // Averaging two samples takes half a sample, and what is left of the period an all-pass takes.
  const double period = kRate / n.pitch - 0.5;
  // The whole samples of the delay; taking off 0.1 first keeps `rest` between 0.1 and 1.1, where
  // `turn` stays well below 1. For 440 Hz the period is 100.23, so 99.73 is left, 99 in the loop
  // and 0.73 for the all-pass.
  const auto size = static_cast<std::size_t>(period - 0.1);
  const double rest = period - size, turn = (1 - rest) / (1 + rest);
  std::vector<double> burst(size);
  Noise noise(n.pitch);
  double soft = 0;
  // The first round only brings `soft` up to its usual level; the second overwrites its values. A
  // larger `bright` lets more of the high noise through.
  for (int round = 0; round < 2; ++round) {
    for (double& value : burst) {
      soft += (noise.Next() - soft) * bright;
      value = soft;
    }
  }
  std::vector<double> loop(size);
  double mean = 0, loudest = 1e-9;
  for (std::size_t i = 0; i < size; ++i) {
    // Taking away the burst a fifth further on weakens each fifth overtone, as plucking at that
    // place does.
    loop[i] = burst[i] - burst[(i + size / 5) % size];
    mean += loop[i] / size;
  }
  for (double& value : loop) {
    // Averaging would not wear down a constant offset, so it is removed before the string starts.
    value -= mean;
    loudest = std::max(loudest, std::abs(value));
  }
  const double total = ring * 3 + n.length, fade = total - ring * 0.8;
  std::vector<float> out(static_cast<std::size_t>(total * kRate));
  // The loss of one trip, chosen so that after `ring` * 3 seconds a thousandth is left. The half
  // sample taken off above is added again, as a trip lasts the full period.
  const double keep = std::pow(0.001, (period + 0.5) / kRate / (ring * 3));
  double last = 0, in = 0, back = 0;
  for (std::size_t i = 0; i < out.size(); ++i) {
    double& cell = loop[i % size];
    const double t = i / double(kRate);
    // The cell still holds what was written one trip ago, so it is put out before it is replaced.
    // The straight fade over the last 0.8 of `ring` ends the note at 0.
    out[i] = static_cast<float>(cell / loudest * (t > fade ? std::max(0.0, 1 - (t - fade) / (ring * 0.8)) : 1));
    const double mean2 = (cell + last) / 2;
    last = cell;
    // The all-pass needs the average of the sample before, so `in` is moved on only after this.
    back = turn * mean2 + in - turn * back;
    in = mean2;
    cell = back * keep;
  }
  return out;
}

// Rises, holds and falls.
double Held(double t, double length, double attack, double release) {
  const double up = t < attack ? t / attack : 1;
  const double down = t > length ? 1 - (t - length) / release : 1;
  return std::sin(std::clamp(up, 0.0, 1.0) * std::numbers::pi / 2) * std::clamp(down, 0.0, 1.0);
}

// Voices that last as long as they are held: the wave of the phase, with a little vibrato that comes late.
std::vector<float> Sung(const Note& n, double attack, double release, double vibrato,
                        const std::function<double(double phase, double t)>& wave) {
  std::vector<float> out(static_cast<std::size_t>((n.length + release) * kRate));
  double phase = 0;
  const double end = n.slide > 0 ? n.slide : n.pitch, total = n.length + release;
  for (std::size_t i = 0; i < out.size(); ++i) {
    const double t = i / double(kRate);
    const double late = std::clamp((t - 0.15) / 0.3, 0.0, 1.0);
    // A slide covers equal intervals in equal times: from 440 to 880 Hz it is at 622 Hz halfway.
    // Without one the power is 1. The vibrato sets in from 0.15 to 0.45 s.
    const double pitch =
        n.pitch * std::pow(end / n.pitch, t / total) * (1 + vibrato * late * std::sin(kTwoPi * 5.2 * t));
    // Summing up the phase, instead of taking it from `t`, keeps the wave unbroken while the pitch
    // changes.
    phase += pitch / kRate;
    phase -= std::floor(phase);
    out[i] = static_cast<float>(wave(phase, t) * Held(t, n.length, attack, release));
  }
  return out;
}

// The first level is that of the pitch itself, the next that of its double, and so on.
double Harmonics(double phase, std::initializer_list<double> levels) {
  double sum = 0, k = 1;
  for (const double level : levels) sum += level * std::sin(kTwoPi * phase * k++);
  return sum;
}

// A skin: its pitch falls as the blow fades.
std::vector<float> Skin(const Note& n, double fall, double ring, double slap) {
  std::vector<float> out(static_cast<std::size_t>(ring * 7 * kRate));
  Noise noise(n.pitch + 11);
  Band band;
  double phase = 0;
  for (std::size_t i = 0; i < out.size(); ++i) {
    const double t = i / double(kRate);
    // With a `fall` of 1.2 a skin of 100 Hz starts at 220 Hz and is down to about 144 Hz after 25
    // ms.
    phase += n.pitch * (1 + fall * std::exp(-t / 0.025)) / kRate;
    const double thump = std::sin(kTwoPi * phase) * std::exp(-t / ring);
    out[i] = static_cast<float>(thump + band.Next(noise.Next(), n.pitch * 7, 0.9) * slap * std::exp(-t / 0.018));
  }
  return out;
}

// Noise sent through two bands at the pitch, which follow a slide. The breath goes on for half its
// length after it is let go, at least 0.05 s.
std::vector<float> Breath(const Note& n, double width, double attack) {
  const double release = std::max(0.05, n.length * 0.5), total = n.length + release;
  std::vector<float> out(static_cast<std::size_t>(total * kRate));
  Noise noise(n.pitch + n.length * 100);
  Band first, second;
  const double end = n.slide > 0 ? n.slide : n.pitch;
  for (std::size_t i = 0; i < out.size(); ++i) {
    const double t = i / double(kRate), pitch = n.pitch * std::pow(end / n.pitch, t / total);
    const double once = first.Next(noise.Next(), pitch, width);
    out[i] =
        static_cast<float>(second.Next(once, pitch, width * 1.5) * width * 3.5 * Held(t, n.length, attack, release));
  }
  return out;
}

using Player = std::function<std::vector<float>(const Note&)>;

// Built at the first call and then only read. The comparison std::less<> lets a string_view be
// looked up without making a string.
const std::map<std::string, Player, std::less<>>& Players() {
  static const std::map<std::string, Player, std::less<>> players{
      // Bars and blocks of wood.
      {"marimba",
       [](const Note& n) {
         return Struck(n, {{1, 0.8, 1}, {3.93, 0.22, 0.3}, {9.6, 0.07, 0.12}}, 0.32 * std::sqrt(330 / n.pitch), 0.12);
       }},
      {"wood",
       [](const Note& n) {
         return Struck(n, {{1, 0.8, 1}, {2.57, 0.4, 0.6}, {4.9, 0.2, 0.4}}, 0.035, 0.5);
       }},
      // Metal that rings.
      {"bell",
       [](const Note& n) {
         // The partial at half the pitch rings longest, 0.9 * 1.3 = 1.17 s, and so sets the size
         // of the whole.
         return Struck(n,
                       {{0.5, 0.16, 1.3},
                        {1, 0.5, 1},
                        {1.19, 0.16, 0.8},
                        {2, 0.3, 0.7},
                        {2.74, 0.14, 0.45},
                        {4.1, 0.1, 0.3},
                        {5.4, 0.06, 0.2}},
                       0.9, 0.04);
       }},
      {"glock",
       [](const Note& n) {
         return Struck(n, {{1, 0.6, 1}, {2.76, 0.2, 0.45}, {5.4, 0.12, 0.25}, {8.93, 0.04, 0.12}}, 0.45, 0.03);
       }},
      {"gong",
       [](const Note& n) {
         return Struck(n,
                       {{1, 0.5, 1},
                        {1.48, 0.3, 0.9},
                        {1.93, 0.25, 0.8},
                        {2.51, 0.22, 0.6},
                        {3.37, 0.15, 0.5},
                        {4.72, 0.1, 0.3},
                        {6.1, 0.08, 0.25}},
                       1.1, 0.1);
       }},
      {"clank",
       [](const Note& n) {
         return Struck(n, {{1, 0.5, 1}, {1.71, 0.4, 0.8}, {2.43, 0.3, 0.6}, {3.9, 0.2, 0.5}, {5.3, 0.15, 0.3}}, 0.07,
                       0.5);
       }},
      // Strings.
      {"harp", [](const Note& n) { return Plucked(n, 0.16, 0.8 * std::sqrt(260 / n.pitch)); }},
      {"lute", [](const Note& n) { return Plucked(n, 0.3, 0.4 * std::sqrt(260 / n.pitch)); }},
      {"bass",
       [](const Note& n) {
         // Partials at whole multiples sound like a string, although this one is struck and
         // ignores the length of the note.
         return Struck(n, {{1, 0.9, 1}, {2, 0.35, 0.6}, {3, 0.16, 0.35}, {4, 0.06, 0.25}}, 0.32, 0.05);
       }},
      {"strings",
       [](const Note& n) {
         std::vector<float> out;
         // Three sawtooth waves slightly apart beat against each other, at 440 Hz by nearly 2 Hz.
         // `soft` takes off their edge, and 0.34 keeps the sum of the three near 1.
         for (const double detune : {0.9962, 1.0, 1.0041}) {
           Note one = n;
           one.pitch *= detune;
           double soft = 0;
           const double open = std::min(0.5, (900 + n.pitch * 1.5) * kTwoPi / kRate);
           const std::vector<float> part = Sung(one, 0.22, 0.45, 0.004, [&](double phase, double) {
             soft += (2 * phase - 1 - soft) * open;
             return soft * 0.34;
           });
           out.resize(std::max(out.size(), part.size()));
           std::transform(part.begin(), part.end(), out.begin(), out.begin(), std::plus<float>());
         }
         return out;
       }},
      // Wind.
      {"flute",
       [](const Note& n) {
         // Noise and band live outside the wave, which must find them as it left them. The air is
         // strongest at the onset and sinks to a steady 0.03.
         Noise noise(n.pitch);
         Band band;
         return Sung(n, 0.07, 0.14, 0.006, [&](double phase, double t) {
           const double air = band.Next(noise.Next(), n.pitch * 2, 0.5) * (0.03 + 0.14 * std::exp(-t / 0.04));
           return Harmonics(phase, {0.8, 0.16, 0.07}) + air;
         });
       }},
      {"horn",
       [](const Note& n) {
         return Sung(n, 0.06, 0.16, 0.004, [](double phase, double t) {
           // The overtones open over the first 0.09 s, the higher ones later through the square,
           // so the tone starts dull and brightens.
           const double open = std::min(1.0, t / 0.09);
           return Harmonics(
               phase, {0.42, 0.34 * open, 0.26 * open, 0.17 * open * open, 0.1 * open * open, 0.06 * open * open});
         });
       }},
      {"choir",
       [](const Note& n) {
         return Sung(n, 0.25, 0.5, 0.009, [](double phase, double) {
           return Harmonics(phase, {0.5, 0.3, 0.06, 0.12, 0.03});
         });
       }},
      // Skins and small things.
      {"drum", [](const Note& n) { return Skin(n, 1.2, 0.16, 0.35); }},
      {"boom", [](const Note& n) { return Skin(n, 1.8, 0.42, 0.5); }},
      {"tap", [](const Note& n) { return Skin(n, 0.5, 0.05, 0.5); }},
      {"shaker",
       [](const Note& n) {
         Note short_ = n;
         // Pitch and length are fixed, so those of the recipe have no effect on a shaker.
         short_.length = 0.02;
         short_.pitch = 6200;
         std::vector<float> out = Breath(short_, 0.7, 0.012);
         std::transform(out.begin(), out.end(), out.begin(), [](float sample) { return sample * 0.3f; });
         return out;
       }},
      // Air, and tones that slide.
      {"air", [](const Note& n) { return Breath(n, 0.35, std::min(0.12, n.length * 0.4)); }},
      {"gust", [](const Note& n) { return Breath(n, 0.9, 0.004); }},
      {"slide",
       [](const Note& n) {
         return Sung(n, 0.01, 0.08, 0, [](double phase, double) { return Harmonics(phase, {0.8, 0.12, 0.05}); });
       }},
      {"growl",
       [](const Note& n) {
         Noise noise(n.pitch);
         double soft = 0;
         return Sung(n, 0.05, 0.2, 0.03, [&](double phase, double) {
           // Slow noise shakes the loudness, which roughens the tone.
           soft += (noise.Next() - soft) * 0.1;
           return Harmonics(phase, {0.4, 0.35, 0.25, 0.2, 0.12, 0.1}) * (0.75 + soft * 1.6);
         });
       }},
  };
  return players;
}

}  // namespace

bool HasVoice(std::string_view voice) {
  return Players().contains(voice);
}

// The voice must exist, since the result of the search is used at once; Reader checks it before it
// makes a note. For a loop the buffer must already have its full size.
void Play(const Note& note, Stereo& into, bool loop) {
  const std::vector<float> sound = Players().find(note.voice)->second(note);
  const auto start = static_cast<std::size_t>(std::max(0.0, note.at) * kRate);
  // In the middle both sides get the plain volume, and at either end one gets 1.41 times as much
  // and the other nothing, so the power stays the same across the range.
  const double angle = (std::clamp(note.pan, -1.0, 1.0) + 1) * std::numbers::pi / 4;
  const auto left = static_cast<float>(note.volume * std::cos(angle) * std::numbers::sqrt2);
  const auto right = static_cast<float>(note.volume * std::sin(angle) * std::numbers::sqrt2);
  if (!loop && into.left.size() < start + sound.size()) {
    into.left.resize(start + sound.size());
    into.right.resize(start + sound.size());
  }
  const std::size_t size = into.left.size();
  for (std::size_t i = 0; i < sound.size(); ++i) {
    // Without a loop the buffer has just grown far enough and this changes nothing. In a loop a
    // long ringing may go round several times.
    const std::size_t at = (start + i) % size;
    into.left[at] += sound[i] * left;
    into.right[at] += sound[i] * right;
  }
}

}  // namespace sound
