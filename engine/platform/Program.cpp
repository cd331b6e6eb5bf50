/*
 * Keeps the facts of the running process and the request to end it. Quit and the signal handler
 * just set flags, which EndAsked joins, so the main loop can finish its frame first. StartAnew
 * then swaps the process for a fresh one.
 */
#include "engine/platform/Program.h"

#include <unistd.h>

#include <csignal>
#include <filesystem>
#include <fstream>

#include "engine/base/Log.h"
#include "engine/storage/Files.h"

namespace engine {

namespace {

// Handed out by reference, so SetShippedFolder overwrites the very string that is read later.
std::string& Shipped() {
  static std::string folder = [] {
    std::error_code error;
    return std::filesystem::read_symlink("/proc/self/exe", error).parent_path().string() + "/assets";
  }();
  return folder;
}

}  // namespace

Program::State Program::state_;
std::atomic<bool> Program::signalled_;

std::string Program::Version() {
  return BF_VERSION;
}

std::string Program::ShippedFolder() {
  return Shipped();
}

void Program::SetShippedFolder(std::string folder) {
  Shipped() = std::move(folder);
}

void Program::Quit(bool restart) {
  state_.end = true;
  state_.restart = restart;
}

void Program::EndOnSignals() {
  for (const int signal : {SIGINT, SIGTERM, SIGHUP}) {
    struct sigaction action {};
    // Whoever started the program may have told it to ignore one.
    if (sigaction(signal, nullptr, &action) || action.sa_handler == SIG_IGN) continue;
    action = {};
    action.sa_handler = [](int) { signalled_ = true; };
    // After the first signal the default action is back, so a second Ctrl-C ends a program that
    // hangs. Interrupted system calls resume where they can.
    action.sa_flags = SA_RESTART | static_cast<int>(SA_RESETHAND);
    sigaction(signal, &action, nullptr);
  }
}

void Program::StartAnew() {
  // A successful execv runs no destructors, so files are finished first.
  Files::Finish();
  std::ifstream file("/proc/self/cmdline");
  std::vector<std::string> arguments;
  for (std::string argument; std::getline(file, argument, '\0');) arguments.push_back(argument);
  std::vector<char*> pointers;
  // Pointers are taken once the vector no longer grows, since growth could move the strings.
  for (std::string& argument : arguments) pointers.push_back(argument.data());
  pointers.push_back(nullptr);
  execv("/proc/self/exe", pointers.data());
  Log::Error("The program could not be started anew.");
}

}  // namespace engine
