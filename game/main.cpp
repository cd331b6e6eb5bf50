/*
 * Reads the command line, starts the application and then runs one of three things: a view, a
 * developers' tool or the game. Errors go to stderr, and the exit code is 2 for bad options, 1 for
 * a failure later on and 0 otherwise.
 */
#include <csignal>
#include <cstdio>
#include <filesystem>

#include "engine/platform/Desktop.h"
#include "engine/platform/Program.h"
#include "game/Application.h"
#include "game/core/abtest/ABTestManager.h"
#include "game/data/config/DisableAllWarnings.h"
#include "game/devtools/tools/DeveloperScenes.h"
#include "game/startup/StartScene.h"

int main(int count, char** words) {
  const auto options = Options::Parse({words + 1, words + count});
  if (!options) {
    std::fprintf(stderr, "%s\n", options.Error().c_str());
    return 2;
  }
  if (options->help) {
    std::fputs(Options::Help().c_str(), stdout);
    return 0;
  }
  // Naming a tool switches development on even without the developer option.
  engine::Program::SetDevelopment(options->developer || !options->tool.empty());
  // Whoever reads the log in the terminal may go away first.
  std::signal(SIGPIPE, [](int) {});
  CoreModule::DisableAllWarnings::InitSubsystem();
  {
    // The application lives only in this block, so it is destroyed before a restart begins below.
    auto application = Application::Start(*options);
    if (!application) {
      std::fprintf(stderr, "%s\n", application.Error().c_str());
      return 1;
    }
    // Other relative paths are the player's folder's.
    if (!options->flags.empty()) SDKModule::ABTestManager::UseFile(std::filesystem::absolute(options->flags));
    // Views end the program here, before any game or tool is started.
    if (!options->view.empty() || !options->viewAll.empty()) {
      const std::string error = (*application)->View();
      if (!error.empty()) std::fprintf(stderr, "%s\n", error.c_str());
      return error.empty() ? 0 : 1;
    }
    const auto started =
        options->tool.empty() ? CoreModule::StartGame() : GameModule::DeveloperScenes::Start(options->tool);
    if (!started) {
      std::fprintf(stderr, "%s\n", started.Error().c_str());
      engine::Desktop::Shared().alert("Brackenfall", started.Error());
      return 1;
    }
    engine::Program::EndOnSignals();
    if (const auto run = (*application)->Run(); !run) {
      std::fprintf(stderr, "%s\n", run.Error().c_str());
      return 1;
    }
  }
  // Reached only after a run without error, as each failure has returned by now.
  if (engine::Program::RestartAsked()) engine::Program::StartAnew();
  return 0;
}
