/*
 * Runs callbacks later by starting coroutines on one shared component and letting go of their
 * tasks, while Delay is a task of its own for the caller to await.
 */
#include "game/data/time/TimeTool.h"

#include "engine/scene/SceneObject.h"
#include "engine/task/Waits.h"

namespace ToolModule::TimeTool {

namespace {

// Owns the waiting calls, so that a change of the scene ends them.
class TimeToolMono : public engine::Component {
 public:
  static TimeToolMono& Inst() {
    static engine::Ref<TimeToolMono> inst;
    // Made at first use, and again whenever the reference has become empty.
    if (!inst) inst = engine::SceneObject::Create("TimeTool")->Add<TimeToolMono>();
    return *inst;
  }
  // The callback is taken by value, because the coroutine needs it after the caller has returned.
  engine::Task<> WaitForRun(float time, std::function<void()> callback) {
    co_await engine::Seconds(time);
    if (callback) callback();
  }
  engine::Task<> WaitUntilRun(std::function<bool()> condition, std::function<void()> callback) {
    co_await engine::Until(std::move(condition));
    if (callback) callback();
  }
};

}  // namespace

void WaitFor(float time, std::function<void()> callback) {
  TimeToolMono::Inst().WaitForRun(time, std::move(callback)).Forget();
}

void WaitUntil(std::function<bool()> condition, std::function<void()> callback) {
  TimeToolMono::Inst().WaitUntilRun(std::move(condition), std::move(callback)).Forget();
}

engine::Task<> Delay(int milliseconds) {
  // Dividing by 1000.0 keeps the fraction: 250 gives 0.25 seconds, where whole numbers would give
  // 0.
  co_await engine::RealSeconds(milliseconds / 1000.0);
}

}  // namespace ToolModule::TimeTool
