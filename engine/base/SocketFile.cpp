#include "engine/base/SocketFile.h"

#include <fcntl.h>
#include <sys/un.h>

#include <filesystem>

namespace engine {

std::string ShortWayTo(const std::string& socketFile) {
  if (socketFile.size() < sizeof(sockaddr_un::sun_path)) return socketFile;
  const std::filesystem::path path(socketFile);
  // Stays open: the way leads through it. Programs that are started from here don't get it.
  const int folder = open(path.parent_path().c_str(), O_PATH | O_DIRECTORY | O_CLOEXEC);
  return "/proc/self/fd/" + std::to_string(folder) + "/" + path.filename().string();
}

}  // namespace engine
