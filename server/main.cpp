// Serves one game from one data folder. The game starts it, reads the line "ready SERVERKEY SOCKETFILE" and keeps the
// pipe to its input open: when that closes, the server finishes what it is doing and ends.
#include <fcntl.h>
#include <sys/file.h>
#include <sys/stat.h>
#include <unistd.h>

#include <chrono>
#include <csignal>
#include <cstdio>
#include <cstdlib>
#include <cstring>
#include <filesystem>
#include <string>
#include <string_view>
#include <thread>

#include "server/GameServer.h"

namespace {

// The folder may lie in one into which others write too. What their links lead to is none of ours.
void RefuseFoldersOfOthers(const std::string& folder) {
  struct stat facts {};
  if (lstat(folder.c_str(), &facts) == 0 && facts.st_uid != geteuid() && (geteuid() != 0 || S_ISLNK(facts.st_mode))) {
    throw std::runtime_error(folder + " belongs to somebody else");
  }
}

// The server of a game that is just being restarted may still hold the folder.
bool LockFolder(const std::string& folder) {
  // Held until the process ends, however it ends.
  const std::string path = folder + "/server.lock";
  const int file = open(path.c_str(), O_RDWR | O_CREAT | O_NOFOLLOW | O_CLOEXEC, 0600);
  if (file < 0) throw std::runtime_error(path + ": " + std::strerror(errno));
  for (int tries = 0; tries < 200; ++tries) {
    // Some network disks know no locks.
    if (flock(file, LOCK_EX | LOCK_NB) == 0 || errno != EWOULDBLOCK) return true;
    std::this_thread::sleep_for(std::chrono::milliseconds(50));
  }
  return false;
}

}  // namespace

int main(int count, char** arguments) {
  std::string folder;
  server::Settings settings;
  settings.now = [] { return std::chrono::system_clock::to_time_t(std::chrono::system_clock::now()); };
  for (int i = 1; i + 1 < count; i += 2) {
    const std::string_view name = arguments[i];
    if (name == "--data") folder = arguments[i + 1];
    if (name == "--clash-ceiling") settings.clashCeiling = std::max(1, std::atoi(arguments[i + 1]));
  }
  if (folder.empty()) {
    std::fputs("usage: brackenfall-server --data FOLDER [--clash-ceiling POINTS]\n", stderr);
    return 2;
  }

  // What ends the game often reaches this program too, and the game saves once more before it ends.
  for (const int signal : {SIGINT, SIGHUP, SIGTERM}) std::signal(signal, SIG_IGN);
  std::signal(SIGPIPE, SIG_IGN);
  umask(0077);

  try {
    RefuseFoldersOfOthers(folder);
    std::filesystem::create_directories(folder);
    if (!LockFolder(folder)) {
      std::puts("busy");
      return 3;
    }
    const server::GameServer server(folder + "/server.db", settings);
    std::printf("ready %s %s\n", server.ServerKey().c_str(), server.SocketFile().c_str());
    std::fflush(stdout);

    char ignored[64];
    ssize_t size;
    while ((size = read(STDIN_FILENO, ignored, sizeof ignored)) > 0 || (size < 0 && errno == EINTR)) {
    }
    // Nobody who still holds a connection may keep it from ending; the next start waits longer than this.
    alarm(5);
  } catch (const std::exception& error) {
    // The game tells the player.
    std::puts(error.what());
    return 1;
  }
}
