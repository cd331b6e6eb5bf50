/*
 * Turns recipe text into scores and scores into finished stereo sound. ReadScores goes through the
 * text once and lets one Reader make notes of it: single notes directly, tunes, figures and beats
 * by way of sections, which must be written before they are played. Perform mixes the notes
 * through Play, adds the room, evens out the loudness and trims what is not a loop. The two halves
 * meet only in the Score, whose loop length decides whether the buffer has a fixed size and wraps
 * round or grows with the notes.
 */
#include "tools/sound/Score.h"

#include <algorithm>
#include <array>
#include <cctype>
#include <cmath>
#include <cstdlib>
#include <map>
#include <numbers>
#include <optional>
#include <utility>

#include "engine/assets/NameRules.h"

namespace sound {

namespace {

// "c4", "f#5", "bb3" or hertz; lower-case letters, octave 4 holds the a of 440 Hz.
std::optional<double> Pitch(std::string_view text) {
  if (text.empty()) return std::nullopt;
  // The copy gives atof the closing zero that a string_view need not have.
  if (std::isdigit(static_cast<unsigned char>(text[0]))) return std::atof(std::string(text).c_str());
  // Semitones above c for the letters a to g, since an octave is counted from its c.
  static constexpr std::array<int, 7> kSteps{9, 11, 0, 2, 4, 5, 7};
  if (text[0] < 'a' || text[0] > 'g') return std::nullopt;
  int key = kSteps[static_cast<std::size_t>(text[0] - 'a')];
  std::size_t i = 1;
  for (; i < text.size() && (text[i] == '#' || text[i] == 'b'); ++i) key += text[i] == '#' ? 1 : -1;
  const int octave = i < text.size() ? text[i] - '0' : 4;
  // An a has key 9, so in octave 4 the exponent is 0. For "f#5" the key is 6, the exponent -3 / 12
  // + 1 = 0.75 and the pitch about 740 Hz; "bb3" has key 10 and gives about 233 Hz.
  return 440 * std::pow(2, (key - 9) / 12.0 + octave - 4);
}

// "Am", "F", "G7", "Dsus": the pitches of its tones from the third octave upwards, over three octaves.
std::vector<double> Chord(std::string_view text) {
  // Pitch takes only small letters. The text must hold at least one character.
  std::string root(1, static_cast<char>(std::tolower(static_cast<unsigned char>(text[0]))));
  std::size_t i = 1;
  for (; i < text.size() && (text[i] == '#' || text[i] == 'b'); ++i) root += text[i];
  const std::string_view kind = text.substr(i);
  // A root that is no note falls back to 130 Hz, close to c3, instead of failing.
  const double base = Pitch(root + "3").value_or(130);
  // "Am" gives 0, 3, 7 and so 220, 262 and 330 Hz. The ending is looked at apart from the
  // beginning, so "Am7" gets both the small third and the 10.
  std::vector<int> steps{0, kind.starts_with("m") ? 3 : kind.starts_with("sus") ? 5 : 4, 7};
  if (kind.ends_with("7")) steps.push_back(10);
  std::vector<double> tones;
  for (int octave = 0; octave < 4; ++octave) {
    // The tones must rise, because Lay picks them by their place: the fourth is the root an octave
    // up in "G" but the seventh in "G7".
    for (const int step : steps) tones.push_back(base * std::pow(2, octave + step / 12.0));
  }
  return tones;
}

// The notes stay text until Lay, because a figure needs the chords of its section.
struct Line {
  std::string name, voice, kind, notes;
  double volume = 0.3, pan = 0, octave = 0;
};
struct Section {
  std::vector<std::string> chords;
  std::vector<Line> lines;
};

// What the lines of a file share while they are read: the place named in complaints, the caller's
// list of problems, and the seconds of one beat, which ReadScores sets anew for each sound.
struct Reader {
  std::string place;
  std::vector<std::string>& problems;
  double beat = 0.3;

  void Complain(const std::string& text) { problems.push_back(place + ": " + text); }

  // The name must be followed at once by '=', so "volume=1" does not count as "vol". The first
  // match wins, and a value that is no number reads as 0.
  static double Option(const std::vector<std::string>& words, std::string_view name, double otherwise) {
    for (const std::string& word : words) {
      if (word.starts_with(name) && word.size() > name.size() && word[name.size()] == '=') {
        return std::atof(word.c_str() + name.size() + 1);
      }
    }
    return otherwise;
  }

  // AT VOICE PITCH[,PITCH...] LENGTH [vol= pan= to= step=]: several pitches follow each other by "step" seconds.
  void Single(const std::vector<std::string>& words, Score& score) {
    if (words.size() < 4 || !HasVoice(words[1])) {
      return Complain(words.size() < 4 ? "a note is AT VOICE PITCH LENGTH" : "no voice '" + words[1] + "'");
    }
    Note note{std::atof(words[0].c_str()), words[1], 0, std::atof(words[3].c_str()), Option(words, "vol", 0.5),
              Option(words, "pan", 0),     0};
    for (const std::string& word : words) {
      if (word.starts_with("to=")) note.slide = Pitch(std::string_view(word).substr(3)).value_or(0);
    }
    const double step = Option(words, "step", 0);
    std::string_view pitches = words[2];
    // "c4,e4,g4" with step=0.1 becomes three notes 0.1 s apart; without a step they start
    // together. Clamping to the size lets the last pitch, which has no comma after it, empty the
    // text and end the loop.
    while (!pitches.empty()) {
      const std::size_t comma = std::min(pitches.find(','), pitches.size());
      const std::optional<double> pitch = Pitch(pitches.substr(0, comma));
      if (!pitch) return Complain("'" + words[2] + "' is no pitch");
      note.pitch = *pitch;
      score.notes.push_back(note);
      note.at += step;
      pitches.remove_prefix(std::min(comma + 1, pitches.size()));
    }
  }

  // One line of a section, laid from `start`; bars have eight beats. A tune is written out ("e5:3 g5 -:4"), a figure
  // counts the tones of each bar's chord ("1 3 5 8"), a beat is x, o (soft) and -.
  void Lay(const Section& section, const Line& line, double start, Score& score) {
    const double end = start + section.chords.size() * 8 * beat;
    std::vector<std::string> notes = engine::SplitWords(line.notes);
    std::erase(notes, "|");
    if (line.kind == "beat") {
      std::vector<std::string> single;
      // Each character is a step of its own, so "x-o-" and "x - o -" mean the same.
      for (const std::string& word : notes) {
        for (const char c : word) single.emplace_back(1, c);
      }
      notes = std::move(single);
    }
    double at = start;
    // Figures and beats start over until the section is full, while a tune goes through once. The
    // margin keeps rounding in the summed lengths from adding a note at the very end.
    for (std::size_t i = 0; at < end - 1e-6; ++i) {
      if (i >= notes.size() && (line.kind == "tune" || notes.empty())) break;
      const std::string& word = notes[i % notes.size()];
      const std::size_t colon = std::min(word.find(':'), word.size());
      // "e5:3" at tempo 100 lasts 3 * 0.3 = 0.9 s; without a colon it is one beat.
      const double length = (colon < word.size() ? std::atof(word.c_str() + colon + 1) : 1) * beat;
      const std::string what = word.substr(0, colon);
      if (what != "-") {
        Note note{at, line.voice, 0, length * 0.92, line.volume, line.pan, 0};
        // Nobody plays quite in time, nor two notes alike.
        const double sway = std::sin(at * 91.7 + line.pan * 13);
        // The sway comes from time and pan alone, so a recipe gives the same notes each time. It
        // lies between -1 and 1, which makes a note 2 to 14 ms late. Only the note is moved, not
        // `at`, so the delays do not add up.
        note.at += sway * 0.006 + 0.008;
        note.volume *= 1 + 0.09 * sway;
        if (line.kind == "tune") {
          note.pitch = Pitch(what).value_or(0);
        } else if (line.kind == "figure") {
          // The margin puts a note on a bar line into the new bar even when the summed lengths
          // fall a hair short of it.
          const auto bar = static_cast<std::size_t>((at - start) / (8 * beat) + 1e-6);
          const std::vector<double> tones = Chord(section.chords[bar]);
          const int degree = std::atoi(what.c_str());
          // Degrees count from 1. One outside the chord becomes 0, the mark for a bad note that
          // the check below reports for all kinds.
          note.pitch = degree >= 1 && degree <= static_cast<int>(tones.size()) ? tones[degree - 1] : 0;
        } else {
          note.pitch = what == "x" || what == "o" ? 110 : 0;
          note.volume *= what == "o" ? 0.5 : 1;
        }
        if (note.pitch <= 0) return Complain("'" + word + "' is nothing that a " + line.kind + " has");
        note.pitch *= std::pow(2, line.octave);
        score.notes.push_back(std::move(note));
      }
      at += length;
    }
    // Only a tune has a length of its own to compare. A hundredth of a beat is allowed for
    // rounding.
    if (line.kind == "tune" && std::abs(at - end) > beat * 0.01) {
      Complain("the tune '" + line.name + "' lasts " + std::to_string((at - start) / beat) + " beats, its section " +
               std::to_string(section.chords.size() * 8));
    }
  }
};

// Four combs and two all-passes for each side; a loop is played twice so that its start hears its end.
void AddRoom(std::vector<float>& side, double level, int spread, bool loop) {
  // The echo is gathered apart, because a loop reads the side a second time and must find it dry.
  std::vector<float> wet(side.size());
  struct Comb {
    std::vector<float> line;
    std::size_t at = 0;
    float soft = 0;
  };
  std::array<Comb, 4> combs;
  std::array<Comb, 2> passes;
  static constexpr std::array<int, 4> kCombs{1557, 1617, 1491, 1422};
  static constexpr std::array<int, 2> kPasses{556, 341};
  // `spread` lengthens each delay, so that the two sides echo at different moments. With 0 the
  // first comb repeats after 1557 samples, about 35 ms.
  for (std::size_t i = 0; i < combs.size(); ++i) combs[i].line.resize(static_cast<std::size_t>(kCombs[i] + spread));
  for (std::size_t i = 0; i < passes.size(); ++i) passes[i].line.resize(static_cast<std::size_t>(kPasses[i] + spread));
  // The first round of a loop fills the delay lines; the second overwrites `wet`, now with the
  // tail of the end in its start. Other sounds take one round from silence.
  for (int round = loop ? 0 : 1; round < 2; ++round) {
    for (std::size_t i = 0; i < side.size(); ++i) {
      float sum = 0;
      for (Comb& comb : combs) {
        float& cell = comb.line[comb.at];
        sum += cell;
        // Smoothing on each trip makes high tones die before low ones, and the factor 0.82 below
        // lets the whole fade.
        comb.soft += (cell - comb.soft) * 0.62f;
        cell = side[i] * 0.25f + comb.soft * 0.82f;
        comb.at = (comb.at + 1) % comb.line.size();
      }
      for (Comb& pass : passes) {
        float& cell = pass.line[pass.at];
        const float out = cell - sum * 0.5f;
        cell = sum + cell * 0.5f;
        sum = out;
        pass.at = (pass.at + 1) % pass.line.size();
      }
      wet[i] = sum;
    }
  }
  for (std::size_t i = 0; i < side.size(); ++i) side[i] += wet[i] * static_cast<float>(level);
}

// How loud the loudest tenth of a second seems to the ear, which makes little of the lowest notes.
double Loudness(const std::vector<float>& side) {
  constexpr std::size_t kStep = kRate / 20;
  constexpr double kKeep = 1 / (1 + 2 * std::numbers::pi * 200 / kRate);
  double loudest = 0, before = 0, sum = 0, last = 0, once = 0, twice = 0;
  for (std::size_t i = 0; i < side.size(); ++i) {
    // Two equal high-pass stages at about 200 Hz. Both need the values of the sample before, so
    // `once` and `last` move on only afterwards.
    const double next = kKeep * (once + side[i] - last);
    twice = kKeep * (twice + next - once);
    once = next;
    last = side[i];
    sum += twice * twice;
    // Squares are summed over twentieths of a second and two neighbours make the tenth, so the
    // windows overlap by half.
    if ((i + 1) % kStep == 0 || i + 1 == side.size()) {
      loudest = std::max(loudest, before + sum);
      before = std::exchange(sum, 0);
    }
  }
  // The divisor is a full tenth even for shorter sounds, so 50 ms of a tone count as about 0.71 of
  // the same tone held on.
  return std::sqrt(loudest / (2 * kStep));
}

}  // namespace

std::vector<Score> ReadScores(const std::string& path, std::string_view text, std::vector<std::string>& problems) {
  std::vector<Score> scores;
  std::map<std::string, Section> sections;
  // Points into `sections`. A map does not move its elements when others are added, but clearing
  // it for a new sound ends them, so this is reset there too.
  Section* section = nullptr;
  Reader reader{{}, problems};
  double at = 0;
  for (int number = 1; !text.empty(); ++number) {
    const std::size_t end = std::min(text.find('\n'), text.size());
    const std::string_view line = text.substr(0, end);
    text.remove_prefix(std::min(end + 1, text.size()));
    const std::vector<std::string> words = engine::SplitWords(line);
    if (words.empty() || words[0] == "#") continue;
    reader.place = path + ":" + std::to_string(number);
    const bool inside = std::isspace(static_cast<unsigned char>(line.front()));
    if (!inside) {
      if (words[0] != "sound" || words.size() < 2) {
        reader.Complain("a recipe begins with \"sound NAME\"");
        continue;
      }
      scores.push_back({words[1],
                        {},
                        0,
                        Reader::Option(words, "gain", 0.7),
                        Reader::Option(words, "room", 0.12),
                        Reader::Option(words, "end", 0),
                        {}});
      // Eighth notes are the beats of a tune.
      reader.beat = 30 / Reader::Option(words, "tempo", 100);
      sections.clear();
      section = nullptr;
      at = 0;
    }
    if (scores.empty()) continue;
    Score& score = scores.back();
    // The head goes in like the body. Blank lines and comments were skipped above, so changing
    // those leaves the text as it was.
    score.text.append(line).append("\n");
    if (!inside) continue;
    if (words[0] == "section" && words.size() > 2) {
      section = &sections[words[1]];
      section->chords.assign(words.begin() + 2, words.end());
    } else if (words[0] == "line" && words.size() >= 5 && section) {
      // line NAME VOICE tune|figure|beat "NOTES" [vol= pan= octave=]
      if (!HasVoice(words[2])) {
        reader.Complain("no voice '" + words[2] + "'");
        continue;
      }
      section->lines.push_back({words[1], words[2], words[3], words[4], Reader::Option(words, "vol", 0.3),
                                Reader::Option(words, "pan", 0), Reader::Option(words, "octave", 0)});
    } else if (words[0] == "play" && words.size() >= 3) {
      // play SECTION line...
      const auto found = sections.find(words[1]);
      if (found == sections.end()) {
        reader.Complain("no section '" + words[1] + "'");
        continue;
      }
      for (std::size_t i = 2; i < words.size(); ++i) {
        const auto& lines = found->second.lines;
        const auto named = std::find_if(lines.begin(), lines.end(), [&](const Line& l) { return l.name == words[i]; });
        if (named == lines.end()) {
          reader.Complain("no line '" + words[i] + "'");
        } else {
          reader.Lay(found->second, *named, at, score);
        }
      }
      // The named lines all start together, and the next play follows this one: 4 chords at tempo
      // 100 last 4 * 8 * 0.3 = 9.6 s. Setting the loop here makes a sound with sections repeat,
      // while one of single notes has an end.
      at += found->second.chords.size() * 8 * reader.beat;
      score.loop = at;
    } else {
      reader.Single(words, score);
    }
  }
  return scores;
}

Stereo Perform(const Score& score) {
  Stereo out;
  const bool loop = score.loop > 0;
  if (loop) {
    // Play wraps round the size it finds, so a loop needs its full length before the first note.
    out.left.resize(static_cast<std::size_t>(score.loop * kRate));
    out.right.resize(out.left.size());
  }
  for (const Note& note : score.notes) Play(note, out, loop);
  if (!loop) {
    // Silence for the echo to ring into, 0.48 s for a room of 0.12.
    out.left.resize(out.left.size() + static_cast<std::size_t>(score.room * 4 * kRate));
    out.right.resize(out.left.size());
  }
  if (score.room > 0) {
    AddRoom(out.left, score.room * 4, 0, loop);
    AddRoom(out.right, score.room * 4, 23, loop);
  }
  // Equal gains sound equally loud; peaks bend instead of breaking off.
  float peak = 1e-6f;
  for (const std::vector<float>* side : {&out.left, &out.right}) {
    for (const float sample : *side) peak = std::max(peak, std::abs(sample));
  }
  const double loudness = std::max(Loudness(out.left), Loudness(out.right));
  // The smaller of two limits: the loudness asked for, and a peak of 1.5, which the bend turns
  // into about 0.84. A sharp click may thus stay quieter than its gain asks. The tiny floors keep
  // silence from dividing by zero.
  const double grow = std::min(score.gain * 0.32 / std::max(loudness, 1e-6), 1.5 / peak);
  const auto bend = [&](float sample) { return static_cast<float>(std::tanh(sample * grow / 0.9) * 0.9); };
  std::transform(out.left.begin(), out.left.end(), out.left.begin(), bend);
  std::transform(out.right.begin(), out.right.end(), out.right.begin(), bend);
  if (!loop) {
    // No longer than it can be heard: the game counts a sound as playing for its whole length.
    std::size_t last = out.left.size();
    if (score.end > 0) last = std::min(last, static_cast<std::size_t>(score.end * kRate));
    const auto silent = static_cast<float>(score.gain * 0.015);
    while (last > kRate / 50 && std::abs(out.left[last - 1]) < silent && std::abs(out.right[last - 1]) < silent) --last;
    out.left.resize(last);
    out.right.resize(last);
    // The last third falls in a straight line to exactly 0, so that the cut does not click.
    const std::size_t fade = last / 3;
    for (std::size_t i = 0; i < fade; ++i) {
      out.left[last - 1 - i] *= static_cast<float>(i) / fade;
      out.right[last - 1 - i] *= static_cast<float>(i) / fade;
    }
  }
  return out;
}

}  // namespace sound
