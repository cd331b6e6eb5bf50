/*
 * Runs a frame as a fixed sequence: the clock advances first and Scene::EndFrame frees destroyed
 * objects last, so the phases between share one time and may still hold pointers to them.
 */
#include "engine/scene/MainLoop.h"

#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/scene/Scene.h"
#include "engine/task/Waits.h"
#include "engine/tween/Tween.h"

namespace engine {
namespace {

void Run(const std::function<void()>& phase) {
  if (!phase) return;
  try {
    phase();
  } catch (...) {
    // An exception ends only the phase that threw it; the rest of the frame, EndFrame included,
    // still runs.
    Log::Exception(Log::CurrentException(), "frame");
  }
}

}  // namespace

MainLoop::Phases& MainLoop::Hooks() {
  static Phases phases;
  return phases;
}

void MainLoop::Frame(double seconds) {
  Clock::Advance(seconds);
  Run(Hooks().input);
  Scene::Tick();
  Waits::Update();
  Tween::UpdateAll(Clock::DeltaTime(), Clock::RealDeltaTime());
  Scene::LateTick();
  Run(Hooks().layout);
  Run(Hooks().draw);
  Waits::AtEndOfFrame();
  Scene::EndFrame();
}

void MainLoop::RestingFrame() {
  Run(Hooks().input);
}

void MainLoop::SteppedFrame(double seconds, bool waitForCalls) {
  if (waitForCalls && !CallInFlight::WaitForAll()) Log::Error("a call in flight does not come back");
  Frame(seconds);
}

}  // namespace engine
