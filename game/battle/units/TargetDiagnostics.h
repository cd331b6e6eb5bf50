#pragma once

#include <string>

#include "engine/base/Vec.h"

namespace GameModule {

class DestinationSetter;
class PathFollower;
class RoleBehaviour;

// Tells the log why a unit of the older movement does not get on: there is no building for it, or no way to the one it
// has. Changes nothing.
class TargetDiagnostics {
 public:
  TargetDiagnostics(const RoleBehaviour& unit, const PathFollower& follower, const DestinationSetter& destination)
      : unit_(unit), follower_(follower), destination_(destination) {}

  void BeginLife();
  // At each of its steps.
  void Check();

 private:
  bool StandsWithoutPath();
  void Log(const char* reason);

  const RoleBehaviour& unit_;
  const PathFollower& follower_;
  const DestinationSetter& destination_;
  // Below 0 as long as it has a way, or moves.
  double begin_ = 0, standsSince_ = -1, nextLine_ = 0;
  engine::Vec3 anchor_;
  std::string lastLine_;
};

}  // namespace GameModule
