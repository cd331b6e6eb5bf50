/*
 * Reads rigs from text and turns them, with the clips on their tracks, into a list of placed
 * pictures. Rigs::Add tries each line and keeps its words; Rigs::Make puts an asset's values in
 * and reads the words again into a SkeletalData. A SkeletalState holds that data: Play sets a clip
 * on a track, and Advance moves the times on and has Apply build the pose anew. Play and
 * ClearTracks leave the pose as it is until the next Advance.
 */
#include "engine/assets/Skeletal.h"

#include <algorithm>
#include <cmath>
#include <cstdio>
#include <cstdlib>

#include "engine/base/Quat.h"
#include "engine/base/Text.h"

namespace engine {

namespace {

// The order is that of Channel: Read casts an index in this list to a Channel, and Apply takes the
// values by number.
constexpr std::array<std::string_view, SkeletalData::kChannels> kNames{"x", "y", "scale", "sx", "sy", "turn", "alpha"};
// What a part has when no clip moves it: offsets and turn add nothing, factors multiply by one.
constexpr std::array<float, SkeletalData::kChannels> kRest{0, 0, 1, 1, 1, 0, 1};

// Needs at least one key, and keys in rising order of time. Before the first and after the last
// key their values hold. Between keys the way is eased: with 0:0 and 1:10, time 0.25 gives t =
// 0.15625 and so 1.5625.
float At(const std::vector<Vec2>& keys, float time) {
  // The first key later than the time, so two keys at one time make a jump and the division below
  // never meets a zero span.
  const auto next = std::upper_bound(keys.begin(), keys.end(), time, [](float t, Vec2 key) { return t < key.x; });
  if (next == keys.begin()) return keys.front().y;
  if (next == keys.end()) return keys.back().y;
  const Vec2 from = *(next - 1);
  const float t = (time - from.x) / (next->x - from.x);
  return Lerp(from.y, next->y, t * t * (3 - 2 * t));
}

Vec2 Pair(const std::string& text) {
  Vec2 value;
  // One number counts for both, so "40" gives 40,40.
  if (std::sscanf(text.c_str(), "%f,%f", &value.x, &value.y) == 1) value.y = value.x;
  return value;
}

}  // namespace

bool SkeletalData::Clip::Still() const {
  // A move with a single key has the same value at every time.
  const auto still = [](const auto& keyed) { return keyed.keys.size() < 2; };
  return std::all_of(moves.begin(), moves.end(), still) && std::all_of(changes.begin(), changes.end(), still);
}

std::string SkeletalData::Rigs::Add(const std::string& file, std::string_view text) {
  std::string problems, name;
  // Lines are read into this only to find mistakes while their number is known. It starts empty at
  // each "rig" line, so a line can only speak of parts and clips from its own block.
  SkeletalData trial;
  int number = 0;
  while (!text.empty()) {
    ++number;
    const std::size_t end = std::min(text.find('\n'), text.size());
    std::vector<std::string> words = SplitWords(text.substr(0, end));
    // Only a blank at the very start puts a line inside a rig; a tab does not.
    const bool inside = end > 0 && text[0] == ' ';
    text.remove_prefix(std::min(end + 1, text.size()));
    if (words.empty() || words[0] == "#") continue;
    std::string problem;
    if (!inside && words[0] == "rig" && words.size() == 2) {
      name = words[1];
      trial = {};
      // "rig a" twice is one rig with the lines of both.
      rigs_[name];
    } else if (!inside || name.empty()) {
      problem = "a rig begins with \"rig NAME\"";
    } else {
      // Words such as "$picture" are still in place here. As a number they read as 0 and as a
      // colour they give the default, so neither counts as a mistake.
      problem = trial.Read(words);
      if (problem.empty()) rigs_[name].push_back(std::move(words));
    }
    if (!problem.empty()) problems += file + ":" + std::to_string(number) + ": " + problem + "\n";
  }
  return problems;
}

std::shared_ptr<const SkeletalData> SkeletalData::Rigs::Make(std::string_view rig, const NameValues& values) const {
  const auto found = rigs_.find(rig);
  if (found == rigs_.end()) return nullptr;
  auto data = std::make_shared<SkeletalData>();
  // A copy, since the kept words must still have their "$" for the next Make.
  for (std::vector<std::string> words : found->second) {
    for (std::string& word : words) {
      // The name runs from "$" to the end of the word: with picture = hero, "big/$picture" becomes
      // "big/hero". A value that is not given leaves nothing behind.
      const std::size_t dollar = word.find('$');
      if (dollar != std::string::npos) {
        const auto value = values.find(std::string_view(word).substr(dollar + 1));
        word = word.substr(0, dollar) + (value == values.end() ? std::string{} : value->second);
      }
    }
    data->Read(words);
  }
  return data;
}

// part NAME PICTURE [in=PART at=x,y size=w,h turn= scale= colour=]
// clip NAME,NAME... LENGTH
// PART CHANNEL TIME:VALUE...  (or PART picture TIME:NAME...), for the clip above
std::string SkeletalData::Read(const std::vector<std::string>& words) {
  // Sees only the parts read so far, and of two with the same name the first.
  const auto find = [&](const std::string& name) {
    const auto part = std::find_if(parts_.begin(), parts_.end(), [&](const Part& p) { return p.name == name; });
    return part == parts_.end() ? -1 : static_cast<int>(part - parts_.begin());
  };
  if (words[0] == "part" && words.size() >= 3) {
    Part part{words[1], words[2], -1, {}, {}, 0, 1, {}};
    for (std::size_t i = 3; i < words.size(); ++i) {
      const std::size_t equals = std::min(words[i].find('='), words[i].size());
      const std::string key = words[i].substr(0, equals),
                        value = words[i].substr(std::min(equals + 1, words[i].size()));
      if (key == "in") {
        // A parent must stand above its children, so its index is always the smaller one. Apply
        // relies on this to place all parts in one pass.
        part.parent = find(value);
        if (part.parent < 0) return "no part '" + value + "' above";
      } else if (key == "at") {
        part.place = Pair(value);
      } else if (key == "size") {
        part.size = Pair(value);
      } else if (key == "turn") {
        part.turn = std::strtof(value.c_str(), nullptr);
      } else if (key == "scale") {
        part.scale = std::strtof(value.c_str(), nullptr);
      } else if (key == "colour") {
        part.colour = Colour::Parse(value).value_or(Colour{});
      } else {
        return "a part has no '" + key + "'";
      }
    }
    parts_.push_back(std::move(part));
    return {};
  }
  if (words[0] == "clip" && words.size() == 3) {
    const std::vector<std::string_view> names = Split(words[1], ',');
    // The least length keeps a looping clip above zero, which Advance needs to wrap its time; a
    // length that is no number ends up here too.
    clips_.push_back({{names.begin(), names.end()}, std::max(0.01f, std::strtof(words[2].c_str(), nullptr)), {}, {}});
    return {};
  }
  const int part = find(words[0]);
  // Keys go to the last clip, so there has to be one; and a move without keys would break At.
  if (part < 0 || words.size() < 3 || clips_.empty()) {
    return "'" + words[0] + "' is no part, or stands before any clip, or has no keys";
  }
  const auto channel = std::find(kNames.begin(), kNames.end(), words[1]);
  if (channel == kNames.end() && words[1] != "picture") return "nothing moves by '" + words[1] + "'";
  // For "picture" the channel is one past the last, but then only the change is kept and this move
  // is dropped.
  Move move{part, static_cast<Channel>(channel - kNames.begin()), {}};
  Change change{part, {}};
  for (std::size_t i = 2; i < words.size(); ++i) {
    const std::size_t colon = words[i].find(':');
    if (colon == std::string::npos) return "'" + words[i] + "' should be TIME:VALUE";
    // The number ends at the colon: "0.5:12" gives time 0.5 and, below, value 12.
    const float time = std::strtof(words[i].c_str(), nullptr);
    if (channel == kNames.end()) {
      change.keys.emplace_back(time, words[i].substr(colon + 1));
    } else {
      move.keys.push_back({time, std::strtof(words[i].c_str() + colon + 1, nullptr)});
    }
  }
  if (channel == kNames.end()) {
    clips_.back().changes.push_back(std::move(change));
  } else {
    clips_.back().moves.push_back(std::move(move));
  }
  return {};
}

const SkeletalData::Clip* SkeletalData::Find(std::string_view name) const {
  for (const Clip& clip : clips_) {
    if (std::find(clip.names.begin(), clip.names.end(), name) != clip.names.end()) return &clip;
  }
  return clips_.empty() ? nullptr : &clips_.front();
}

SkeletalState::SkeletalState(std::shared_ptr<const SkeletalData> data) : data_(std::move(data)) {
  // Gives a pose at rest before anything plays.
  Apply();
}

void SkeletalState::Play(int track, std::string_view clip, bool loop, std::function<void()> completed) {
  tracks_[track] = {data_ ? data_->Find(clip) : nullptr, 0, loop, false, std::move(completed)};
}

void SkeletalState::ClearTracks() {
  tracks_.clear();
}

std::string_view SkeletalState::Playing(int track) const {
  const auto found = tracks_.find(track);
  // An ended track still has its clip and so its name.
  return found == tracks_.end() || !found->second.clip ? std::string_view{} : found->second.clip->names.front();
}

bool SkeletalState::Moving() const {
  return timeScale_ != 0 && std::any_of(tracks_.begin(), tracks_.end(), [](const auto& track) {
           // A track with a listener counts even with no clip or a still one, as only Advance can
           // bring it to its end and make the call.
           return !track.second.ended && (track.second.completed || (track.second.clip && !track.second.clip->Still()));
         });
}

bool SkeletalState::Advance(float seconds) {
  bool came = false;
  // Copies, called after the loop: a listener that calls Play or ClearTracks changes tracks_ and
  // may destroy the very function that is running.
  std::vector<std::function<void()>> completed;
  for (auto& [number, entry] : tracks_) {
    if (entry.ended) continue;
    entry.time += seconds * timeScale_;
    // Without a clip the length is 0, so the track ends at the first Advance, even one of 0
    // seconds.
    const float length = entry.clip ? entry.clip->length : 0;
    if (entry.time < length) continue;
    came = true;
    if (entry.loop && length > 0) {
      // Keeps what runs over: at length 2, 1.75 + 0.5 becomes 0.25. A step over several rounds
      // still makes one call.
      entry.time = std::fmod(entry.time, length);
    } else {
      // The entry stays with its time at the end, so Apply goes on showing the last keys.
      entry.time = length;
      entry.ended = true;
    }
    if (entry.completed) completed.push_back(entry.completed);
  }
  Apply();
  // A listener may play the next clip or clear the tracks.
  for (const std::function<void()>& call : completed) call();
  return came;
}

void SkeletalState::Apply() {
  pose_.clear();
  if (!data_) return;
  const std::span<const SkeletalData::Part> parts = data_->Parts();
  // Kept, so that no frame asks for memory.
  static std::vector<std::array<float, SkeletalData::kChannels>> values;
  static std::vector<std::string_view> pictures;
  static std::vector<Transform2> places;
  static std::vector<float> alphas;
  // These lists are shared by all states, so Apply must not run on two threads at once. The values
  // are reset here; the other lists keep old entries until each is overwritten below, before it is
  // read.
  values.assign(parts.size(), kRest);
  pictures.resize(parts.size());
  places.resize(parts.size());
  alphas.resize(parts.size());
  for (std::size_t i = 0; i < parts.size(); ++i) pictures[i] = parts[i].picture;
  for (const auto& [number, entry] : tracks_) {
    if (!entry.clip) continue;
    for (const SkeletalData::Move& move : entry.clip->moves) {
      // Replaces and does not blend; the map runs from low to high tracks.
      values[move.part][static_cast<std::size_t>(move.channel)] = At(move.keys, entry.time);
    }
    for (const SkeletalData::Change& change : entry.clip->changes) {
      for (const auto& [time, picture] : change.keys) {
        // The last key whose time has come wins. Before the first one, the part's own picture or
        // that of a lower track stays.
        if (time <= entry.time) pictures[change.part] = picture;
      }
    }
  }
  for (std::size_t i = 0; i < parts.size(); ++i) {
    const SkeletalData::Part& part = parts[i];
    const auto& v = values[i];
    const float turn = (part.turn + v[5]) * kDegrees, c = std::cos(turn), s = std::sin(turn);
    const float sx = part.scale * v[2] * v[3], sy = part.scale * v[2] * v[4];
    const Transform2 own{{c * sx, s * sx}, {-s * sy, c * sy}, part.place + Vec2{v[0], v[1]}};
    // The parent's place is already done, as it comes earlier in the list. Its turn and scale
    // carry over to the child.
    places[i] = part.parent < 0 ? own : places[part.parent] * own;
    // Clip alphas multiply down the tree, 0.5 on 0.5 giving 0.25, while the alpha of a part's own
    // colour stays with that part.
    alphas[i] = v[6] * (part.parent < 0 ? 1 : alphas[part.parent]);
    const Colour colour = part.colour.WithAlpha(part.colour.a * Clamp01(alphas[i]));
    // Comes after place and alpha are set, since a part without a picture, or with "-", can still
    // carry children.
    if (!pictures[i].empty() && pictures[i] != "-" && colour.a > 0 && sx != 0 && sy != 0) {
      pose_.push_back({pictures[i], places[i], part.size, colour});
    }
  }
}

}  // namespace engine
