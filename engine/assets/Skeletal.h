#pragma once

#include <array>
#include <functional>
#include <map>
#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "engine/assets/NameRules.h"
#include "engine/base/Colour.h"
#include "engine/render/Transform2.h"

namespace engine {

// A moving picture: parts that hang on each other, and clips that move them by keys. Made from a rig
// (content/art/rigs), in which $picture and the like stand for what the asset key says. Shared and never changed.
class SkeletalData {
 public:
  // What a clip can move. Turns are in degrees against the clock.
  enum class Channel { X, Y, Scale, ScaleX, ScaleY, Turn, Alpha };
  static constexpr int kChannels = 7;

  struct Part {
    std::string name, picture;
    int parent = -1;
    Vec2 place;
    // In units; zero for the picture's own size.
    Vec2 size;
    float turn = 0, scale = 1;
    Colour colour;
  };
  struct Move {
    int part = 0;
    Channel channel = Channel::X;
    std::vector<Vec2> keys;  // time, value
  };
  struct Change {
    int part = 0;
    std::vector<std::pair<float, std::string>> keys;
  };
  struct Clip {
    std::vector<std::string> names;
    float length = 1;
    std::vector<Move> moves;
    std::vector<Change> changes;
    // A pose.
    bool Still() const;
  };

  // Parses the rigs of a file into their lines; a rig takes its pictures when it is made.
  class Rigs {
   public:
    // Complains as "file:line: text", one to a line.
    std::string Add(const std::string& file, std::string_view text);
    // The rig with these values put in; none when there is no such rig.
    std::shared_ptr<const SkeletalData> Make(std::string_view rig, const NameValues& values) const;

   private:
    std::map<std::string, std::vector<std::vector<std::string>>, std::less<>> rigs_;
  };

  std::span<const Part> Parts() const { return parts_; }
  std::span<const Clip> Clips() const { return clips_; }
  // By any of its names; a name that no clip has gives the first clip, so that something fitting plays. None when the
  // data has no clips.
  const Clip* Find(std::string_view name) const;

 private:
  // Empty when the line is right.
  std::string Read(const std::vector<std::string>& words);

  std::vector<Part> parts_;
  std::vector<Clip> clips_;
};

// What one element shows of the data: which clips run on which tracks, and how far they are.
class SkeletalState {
 public:
  struct Posed {
    std::string_view picture;
    // From the part's own units, around its middle, to the element's.
    Transform2 place;
    Vec2 size;
    Colour colour;
    bool operator==(const Posed&) const = default;
  };

  // No data is fine: nothing shows, and clips end at once.
  explicit SkeletalState(std::shared_ptr<const SkeletalData> data = nullptr);

  // Takes the place of what the track played. `completed` is called whenever the clip reaches its end, each time round.
  void Play(int track, std::string_view clip, bool loop, std::function<void()> completed = nullptr);
  void ClearTracks();
  void SetTimeScale(float scale) { timeScale_ = scale; }
  float TimeScale() const { return timeScale_; }
  // The first name of the clip that a track plays; empty when it plays none.
  std::string_view Playing(int track) const;

  // Whether any track still plays; a pose that stands need not be drawn again.
  bool Moving() const;

  // With 0 it only applies what has been set. Whether a clip has come to its end, also one that begins anew.
  bool Advance(float seconds);
  // From the back to the front; without what cannot be seen.
  std::span<const Posed> Pose() const { return pose_; }

 private:
  struct Entry {
    const SkeletalData::Clip* clip = nullptr;
    float time = 0;
    bool loop = false, ended = false;
    std::function<void()> completed;
  };
  void Apply();

  std::shared_ptr<const SkeletalData> data_;
  // Higher tracks win where they move the same.
  std::map<int, Entry> tracks_;
  std::vector<Posed> pose_;
  float timeScale_ = 1;
};

}  // namespace engine
