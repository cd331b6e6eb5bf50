#pragma once

#include <atomic>
#include <string>

namespace engine {

// Facts about the running program, and its end.
class Program {
 public:
  // "0.1.0"
  static std::string Version();
  // Shows the developer's tools.
  static bool IsDevelopment() { return state_.development; }
  static void SetDevelopment(bool development) { state_.development = development; }
  // The folder of what is shipped with the program and only read.
  static std::string ShippedFolder();
  static void SetShippedFolder(std::string folder);

  // Asks the main loop to end after this frame, and the program to start anew if told so.
  static void Quit(bool restart = false);
  static bool EndAsked() { return state_.end || signalled_; }
  // From now on a signal that would end the process (the desktop logs out, the terminal closes, Ctrl-C) asks for the
  // end instead. The second one of its kind does not ask.
  static void EndOnSignals();
  static bool RestartAsked() { return state_.restart; }
  // For tests, which go on after it.
  static void ForgetEnd() { state_.end = state_.restart = signalled_ = false; }
  // Replaces this process by a new one with the same arguments. To be called last in main; returns only when it fails.
  static void StartAnew();

 private:
  struct State {
    bool development = false, end = false, restart = false;
  };
  static State state_;
  static std::atomic<bool> signalled_;
};

}  // namespace engine
