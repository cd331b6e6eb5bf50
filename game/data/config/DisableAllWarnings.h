#pragma once

namespace CoreModule {

// Keeps warnings out of the log from the first line on.
struct DisableAllWarnings {
  // Once, before the first scene; a second call changes nothing.
  static void InitSubsystem();
};

}  // namespace CoreModule
