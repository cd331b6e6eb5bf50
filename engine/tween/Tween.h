// Values that move over time.
#pragma once

#include <functional>
#include <initializer_list>

#include "engine/base/Ref.h"
#include "engine/task/Completion.h"
#include "engine/tween/Ease.h"

namespace engine {

// How a tween reads and writes up to four floats of its target. One constant for each kind of value; a component that
// has something to animate declares its own beside itself.
struct TweenValue {
  int count;
  void (*read)(const Tracked& target, float* values);
  void (*write)(Tracked& target, const float* values);
};

enum class TweenLoop { Restart, Yoyo, Incremental };
enum class TweenTurn { None, Shortest, Full };

namespace detail {
struct TweenState;
}

// A handle to a running tween, cheap to copy. Once the tween is over it reads as inactive and every call does nothing,
// unless Keep was asked for. A tween ends by itself, without its callbacks, when its target or owner is destroyed.
//
// A new tween runs from the next pass on and takes its start value when it begins to move, after its delay.
class Tween {
 public:
  Tween() = default;

  // Moves a value of the target to the given end.
  static Tween To(Tracked* target, const TweenValue& value, std::initializer_list<float> end, float seconds);
  // Calls the setter with values from `from` to `to`; the owner may be none.
  static Tween Value(float from, float to, float seconds, std::function<void(float)> setter, Tracked* owner = nullptr);
  // Calls `apply` with the eased time from 0 to 1, after `begin` was called once when it starts.
  static Tween Custom(Tracked* target, float seconds, std::function<void(float)> apply,
                      std::function<void()> begin = {});

  Tween& SetEase(Ease ease, float amplitude = 1, float period = 0);
  Tween& SetEase(std::function<float(float)> curve);
  Tween& SetDelay(float seconds);
  // -1 is endless.
  Tween& SetLoops(int count, TweenLoop kind = TweenLoop::Restart);
  // For angles in degrees.
  Tween& SetTurn(TweenTurn turn);
  Tween& SetOwner(Tracked* owner);
  // Stays usable after it is complete, until it is killed.
  Tween& Keep();
  // Runs on while the game is paused.
  Tween& SetRealTime();

  Tween& OnUpdate(std::function<void()> call);
  // After each loop.
  Tween& OnStep(std::function<void()> call);
  Tween& OnComplete(std::function<void()> call);
  Tween& OnKill(std::function<void()> call);
  // When it has been played backwards to its start.
  Tween& OnRewind(std::function<void()> call);

  void Play();
  void Pause();
  void PlayBackwards();
  // To the start, and stands.
  void Rewind();
  void Restart();
  // To the end at once, with its callbacks; an endless one just ends.
  void Complete();
  void Kill(bool complete = false);

  bool IsActive() const { return State() != nullptr; }
  bool IsPlaying() const;
  bool IsComplete() const;
  float Duration() const;

  // Awaiting a tween ends when it is complete or killed.
  auto operator co_await() const { return Over().operator co_await(); }
  Completion<> Over() const;

  // All tweens of a target. Returns how many there were.
  static int KillTarget(const Tracked* target, bool complete = false);
  static bool IsTweening(const Tracked* target);

  // --- Called by the main loop
  static void UpdateAll(float gameSeconds, float realSeconds);
  static void Clear();

 protected:
  explicit Tween(detail::TweenState* state);
  detail::TweenState* State() const;

 private:
  detail::TweenState* state_ = nullptr;
  std::uint32_t generation_ = 0;
};

// Several tweens and calls as one. Everything is added before it begins to run.
class Sequence : public Tween {
 public:
  static Sequence Make(Tracked* owner = nullptr);

  Sequence& Append(const Tween& tween);
  // Beside what was appended last.
  Sequence& Join(const Tween& tween);
  Sequence& Insert(float atSeconds, const Tween& tween);
  Sequence& AppendInterval(float seconds);
  Sequence& AppendCall(std::function<void()> call);
  Sequence& InsertCall(float atSeconds, std::function<void()> call);

 private:
  using Tween::Tween;
};

}  // namespace engine
