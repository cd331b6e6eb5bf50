#pragma once

#include <functional>

#include "engine/task/Task.h"

// Calls for later. They end with the scene.
namespace ToolModule::TimeTool {

// After so many seconds of game time.
void WaitFor(float time, std::function<void()> callback);
// In the first frame in which the condition holds.
void WaitUntil(std::function<bool()> condition, std::function<void()> callback);
// Of real time.
engine::Task<> Delay(int milliseconds);

}  // namespace ToolModule::TimeTool
