#pragma once

#include <map>
#include <string>
#include <string_view>

#include "engine/task/Task.h"

namespace GameModule {

// What developers do to a running game, each under one name; the cheat panel and the debug window list them.
class DeveloperActions {
 public:
  // An unknown name is an error for the log.
  static void Run(std::string_view name);
  static const std::map<std::string_view, void (*)()>& All();

  // Trophies for the highest arena that is open; a full one opens the next.
  static void AddTrophy(int number);
  // Opens the next arena, with the trophies that it takes. The trophies follow from the arenas then, also the most that
  // the player ever had.
  static engine::Task<> LineArenaUnLockNext(bool isAddTrophyUnLock);
  // The balance itself, with the highest count and the rank that belong to trophies.
  static void SetBalance(std::string_view id, int count);
  static void LogTutorialStepStatus();
};

}  // namespace GameModule
