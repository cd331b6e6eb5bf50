#pragma once

#include <string>
#include <vector>

#include "engine/scene/SceneObject.h"

namespace UIModule {

// Tells the player what the engine has noticed: a damaged file, a full disk. One after the other, from the first
// picture of the game on.
class NoticePanel : public engine::Component {
 public:
  // Made once; outlives reloads of the scene.
  static void Ensure();

  void OnCreated() override;
  void OnTick() override;

 private:
  void Next();

  std::vector<std::string> waiting_;
  double until_ = 0;
};

}  // namespace UIModule
