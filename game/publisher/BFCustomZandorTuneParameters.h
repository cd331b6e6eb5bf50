#pragma once

#include <map>
#include <string>

namespace SDKModule {

// What the remote configuration may know of a player when it chooses the tests to take part in.
struct BFCustomZandorTuneParameters {
  static std::map<std::string, std::string> GetParameters();
  // As last saved on this device; one for a player who never played.
  static std::string GetUnLockArenaCount();
};

}  // namespace SDKModule
