/*
 * Collects messages for the player under one mutex: Tell logs and queues a text, and Take empties
 * the queue.
 */
#include "engine/base/Notices.h"

#include <algorithm>
#include <mutex>

#include "engine/base/Log.h"

namespace engine {

namespace {

std::mutex& Mutex() {
  // Never destroyed, so it can still be locked while other statics are torn down.
  static std::mutex* mutex = new std::mutex;
  return *mutex;
}
std::vector<std::string>& Waiting() {
  static auto* waiting = new std::vector<std::string>;
  return *waiting;
}

}  // namespace

void Notices::Tell(std::string text) {
  Log::Error(text);
  const std::lock_guard lock(Mutex());
  std::vector<std::string>& waiting = Waiting();
  if (std::find(waiting.begin(), waiting.end(), text) == waiting.end()) waiting.push_back(std::move(text));
}

std::vector<std::string> Notices::Take() {
  const std::lock_guard lock(Mutex());
  return std::exchange(Waiting(), {});
}

}  // namespace engine
