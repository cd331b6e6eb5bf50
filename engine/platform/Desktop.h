#pragma once

#include <functional>
#include <string>

namespace engine {

enum class Haptic { Selection, LightImpact, MediumImpact, HeavyImpact, Success, Warning, Failure };
enum class Reachability { None, Carrier, Local };

// What the program asks of the desktop around it. A test replaces the functions.
struct Desktop {
  static Desktop& Shared();

  // Without a window the clipboard is the program's own.
  std::function<std::string()> clipboard;
  std::function<void(const std::string&)> setClipboard;
  // Opens a web or mail address in the program that the desktop has for it; false for every other address.
  std::function<bool(const std::string&)> openUrl;
  // Computers feel like nothing, so this does nothing.
  std::function<void(Haptic)> playHaptic;
  // All servers of this program run on this computer, so they can always be reached.
  std::function<Reachability()> reachability;
  // Shows a text in a window of its own until the player has read it; nothing without a screen.
  std::function<void(const std::string& title, const std::string& text)> alert;
  // Seconds since the computer was switched on, and how many of them it has slept. The program's own clock stands still
  // meanwhile.
  std::function<double()> upTime, slept;
};

}  // namespace engine
