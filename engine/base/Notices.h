#pragma once

#include <string>
#include <vector>

namespace engine {

// What went wrong and the player should know: a damaged file, a full disk. Whoever draws the screen takes the texts and
// shows them; each is also in the log. Safe to call from every thread.
class Notices {
 public:
  static void Tell(std::string text);
  // All that was told since the last call, each text once.
  static std::vector<std::string> Take();
};

}  // namespace engine
