/*
 * Holds the includes below game/ to the order of rooms in game/rooms.txt. A source may include
 * from its own room and from those listed before it; a step up to a later room needs an "up" line
 * that names the source and the room. Such a line must also still be needed, so the list cannot
 * outgrow the code. A second test keeps includes of game and server out of the engine.
 */
#include <filesystem>
#include <fstream>
#include <map>
#include <set>
#include <sstream>

#include "BuildPaths.h"

namespace {

namespace fs = std::filesystem;

// game/rooms.txt.
struct Rooms {
  Rooms() {
    std::ifstream file(BF_SOURCE_DIR "/game/rooms.txt");
    for (std::string line; std::getline(file, line);) {
      std::istringstream words(line);
      std::string what, name;
      words >> what;
      // Every word after "room", the room's own name included, counts as a place. Folders get a
      // slash at the end, so that a place "ui" would not also take in "uikit/".
      if (what == "room") {
        while (words >> name) places[name.ends_with(".h") ? name : name + "/"] = static_cast<int>(names.size());
        std::istringstream(line.substr(5)) >> name;
        // Added only now, because the places above took the size before it as the index of this
        // room.
        names.push_back(name);
      } else if (what == "up") {
        std::string path;
        words >> path;
        while (words >> name) allowed.emplace(path, name);
      }
    }
  }
  // Of a path below game/; what stands in no room may use all of them.
  int Of(const std::string& path) const {
    // The longest matching place wins, so a single header can belong to another room than the
    // folder around it.
    std::size_t longest = 0;
    int room = static_cast<int>(names.size());
    for (const auto& [place, index] : places)
      if (path.starts_with(place) && place.size() > longest) longest = place.size(), room = index;
    return room;
  }
  std::vector<std::string> names;
  std::map<std::string, int> places;
  std::set<std::pair<std::string, std::string>> allowed;
};

TEST(Rooms, ReachOnlyDownwards) {
  const Rooms rooms;
  ASSERT_FALSE(rooms.names.empty());
  // A copy from which each exception met on the way is struck out; what remains at the end is no
  // longer needed.
  auto unused = rooms.allowed;
  for (const auto& entry : fs::recursive_directory_iterator(BF_SOURCE_DIR "/game")) {
    if (entry.path().extension() != ".h" && entry.path().extension() != ".cpp") continue;
    const std::string path = fs::relative(entry.path(), BF_SOURCE_DIR "/game");
    std::ifstream file(entry.path());
    for (std::string line; std::getline(file, line);) {
      constexpr std::string_view kStart = "#include \"game/";
      if (!line.starts_with(kStart)) continue;
      const std::string included = line.substr(kStart.size(), line.rfind('"') - kStart.size());
      const int room = rooms.Of(included);
      if (room <= rooms.Of(path)) continue;
      // An index one past the last room stands for what lies in no room, and an "up" line calls
      // that "game".
      const std::string name = room < static_cast<int>(rooms.names.size()) ? rooms.names[room] : "game";
      unused.erase({path, name});
      EXPECT_TRUE(rooms.allowed.count({path, name})) << "game/" << path << " reaches up into game/" << included;
    }
  }
  for (const auto& [path, room] : unused)
    ADD_FAILURE() << path << " no longer reaches into " << room << ": take it out of game/rooms.txt";
}

TEST(Rooms, TheEngineKnowsNoGame) {
  for (const auto& entry : fs::recursive_directory_iterator(BF_SOURCE_DIR "/engine")) {
    std::ifstream file(entry.path());
    for (std::string line; std::getline(file, line);)
      EXPECT_FALSE(line.starts_with("#include \"game/") || line.starts_with("#include \"server/")) << entry.path();
  }
}

}  // namespace
