/*
 * Keeps every tween and sequence as a state in one shared store and moves them once per UpdateAll
 * pass. A handle holds a state and its generation, and State gives null once the two no longer
 * agree. UpdateAll calls Advance, which counts off the delay and hands the new time to Goto; Goto
 * writes a value or moves the parts of a sequence, then runs the callbacks. Release marks a state
 * as over at once, but its slot is wiped and reused only in the sweep that ends a pass. Callbacks
 * may kill or start tweens, so used is tested again after they run.
 */
#include "engine/tween/Tween.h"

#include <algorithm>
#include <cmath>
#include <deque>

#include "engine/base/Log.h"

namespace engine {
namespace detail {

// Holds either a tween or a call, at a time in seconds within one loop. Parts lie sorted by that
// time, and those of equal time in the order they were added.
struct SequencePart {
  float at = 0;
  TweenState* tween = nullptr;
  std::function<void()> call;
};

struct TweenState {
  // Raised by Release and kept when the slot is wiped, so a handle from an earlier use never
  // matches a later one.
  std::uint32_t generation = 0;
  bool used = false, playing = true, backwards = false, keep = false, begun = false;
  // The two has flags tell a target or owner that was destroyed from one that was never given. A
  // nested tween is moved by its sequence and skipped by the pass.
  bool realTime = false, nested = false, complete = false, hasTarget = false, hasOwner = false;
  bool isSequence = false;
  TweenTurn turn = TweenTurn::None;
  TweenLoop loop = TweenLoop::Restart;
  Ease ease = Ease::OutQuad;
  int loops = 1;
  float amplitude = 1, period = 0;
  // Duration is the length of one loop, not of all of them.
  float duration = 0, delay = 0;
  // Time run, without the delay, over all loops.
  double position = 0;
  float waited = 0;

  Ref<Tracked> target, owner;
  const TweenValue* value = nullptr;
  // Start is filled by Begin, not when the tween is made.
  float start[4] = {}, end[4] = {};

  std::function<void(float)> apply;
  std::function<void()> begin;
  std::function<float(float)> curve;
  std::function<void()> onUpdate, onStep, onComplete, onKill, onRewind;
  std::vector<SequencePart> parts;
  float lastAppend = 0;
  // Made when somebody first asks for it through Over.
  std::optional<Completion<>> over;

  bool Orphaned() const { return (hasTarget && !target) || (hasOwner && !owner); }
  // An endless tween gets a length it will not reach, so the clamp in Goto needs no case of its
  // own.
  double Total() const { return loops < 0 ? 1e30 : static_cast<double>(duration) * loops; }
  // An endless child counts as one loop. With a delay of 0.5 and a duration of 2, three loops take
  // 6.5 and an endless one takes 2.5.
  double LengthInSequence() const { return delay + (loops < 0 ? duration : Total()); }
};

namespace {

struct Store {
  // A deque does not move its elements when it grows at the end, so the pointers held by handles,
  // parts and both lists stay valid.
  std::deque<TweenState> states;
  std::vector<TweenState*> unused;
  std::vector<TweenState*> running;

  static Store& Shared() {
    // Never deleted, so handles can still be asked while other statics are being destroyed.
    static auto* store = new Store;
    return *store;
  }

  TweenState* Take() {
    TweenState* state;
    if (unused.empty()) {
      state = &states.emplace_back();
    } else {
      state = unused.back();
      unused.pop_back();
    }
    state->used = true;
    // A new state joins the list at once, even in the middle of a pass.
    running.push_back(state);
    return state;
  }
};

void Call(const std::function<void()>& call) {
  if (!call) return;
  // The callback may kill the tween that holds it.
  const auto keep = call;
  // What a callback throws is logged here, so it does not stop the move that called it.
  try {
    keep();
  } catch (...) {
    Log::Exception("tween callback: " + Log::CurrentException());
  }
}

// Ends the tween; its slot is reused after the pass.
void Release(TweenState& state) {
  if (!state.used) return;
  state.used = false;
  // Raised before any callback runs: inside onKill the tween's own handles already read as
  // inactive, and killing it again does nothing.
  ++state.generation;
  for (SequencePart& part : state.parts) {
    if (part.tween) Release(*part.tween);
  }
  auto over = std::move(state.over);
  // Runs at every release, also after a normal completion. Children are released before it, and
  // waiters are woken after it.
  Call(state.onKill);
  if (over) over->Set();
}

void Begin(TweenState& state) {
  // Stays set through Rewind, so a tween that is played again keeps its first start value and does
  // not call begin twice.
  state.begun = true;
  if (state.value && state.target) {
    state.value->read(*state.target.Get(), state.start);
    for (int i = 0; state.turn == TweenTurn::Shortest && i < state.value->count; ++i) {
      // Moves the end to the nearest equal angle. From 350 to 10 the difference of -340 becomes
      // 20, so the end becomes 370 and the turn goes forward through 360.
      state.end[i] = state.start[i] + std::remainder(state.end[i] - state.start[i], 360.f);
    }
  }
  Call(state.begin);
}

void Goto(TweenState& state, double position, bool callbacks);

// Moves the parts of a sequence from one time to another, in the order in which they lie on the way. `first` is true
// when `from` itself has not been played yet.
void MoveParts(TweenState& state, double from, double to, bool first, bool callbacks) {
  const auto play = [&](SequencePart& part) {
    if (part.call) {
      // The time left behind does not count and the time reached does, so a call on the border of
      // two passes runs once. Going from 1 to 2 plays a call at 2, but one at 1 only if `first` is
      // set.
      const bool crossed = to >= from ? (part.at > from || (first && part.at == from)) && part.at <= to
                                      : part.at < from && part.at >= to;
      if (crossed && callbacks) Call(part.call);
      return;
    }
    TweenState& child = *part.tween;
    if (!child.used || child.Orphaned()) return;
    const double end = part.at + child.LengthInSequence();
    const double low = std::min(from, to), high = std::max(from, to);
    // Skips a part that the stretch does not reach. Going forward, a part that already lies behind
    // is still brought to its end unless it is complete.
    if (high < part.at || (low > end && child.complete == (to >= from))) return;
    // Time in the child's own run, without its delay and held at its end. For a part at 2 with a
    // delay of 0.5 and a duration of 1, time 3 gives 0.5 and time 10 gives 1.
    const double local = std::min(to, end) - part.at - child.delay;
    // Still in its delay, so it must not begin and read its start value too early. One that has
    // begun is put back to 0 instead.
    if (local < 0 && !child.begun) return;
    Goto(child, std::max(local, 0.0), callbacks);
  };
  if (to >= from) {
    for (std::size_t i = 0; i < state.parts.size() && state.used; ++i) play(state.parts[i]);
  } else {
    for (std::size_t i = state.parts.size(); i-- > 0 && state.used;) play(state.parts[i]);
  }
}

void ApplySequence(TweenState& state, double from, double to, bool first, bool callbacks) {
  const double length = state.duration;
  // With no length there are no loops to count, and dividing by it must be avoided.
  if (length <= 0) {
    MoveParts(state, 0, 0, first, callbacks);
    return;
  }
  const auto local = [&](double position, long cycle) {
    const double t = std::clamp(position - cycle * length, 0.0, length);
    return state.loop == TweenLoop::Yoyo && cycle % 2 ? length - t : t;
  };
  // Index of the last loop. At the very end, position 6 with three loops of 2, the division gives
  // 3, which is held at 2 so that the end still belongs to the last loop.
  const long last = state.loops < 0 ? std::numeric_limits<int>::max() : std::max(state.loops - 1, 0);
  const auto cycleOf = [&](double position) { return std::min(static_cast<long>(position / length), last); };
  long cycle = cycleOf(from);
  const long target = cycleOf(to);
  double at = local(from, cycle);
  // Cuts the move at each loop border. With a length of 2, going from 1.5 to 2.5 plays 1.5 to 2,
  // puts the parts back to 0 and plays 0 to 0.5. With Yoyo the next loop starts where this one
  // ended, so nothing is put back.
  while (cycle != target && state.used) {
    const long next = cycle + (target > cycle ? 1 : -1);
    const double edge = target > cycle ? local((cycle + 1) * length, cycle) : local(cycle * length, cycle);
    MoveParts(state, at, edge, first, callbacks);
    // Calls at the very start of the new loop have not been played in it yet.
    first = true;
    cycle = next;
    const double restart = target >= cycle ? local(cycle * length, cycle) : local((cycle + 1) * length, cycle);
    // A restart puts every part back without telling anybody.
    if (restart != edge) MoveParts(state, edge, restart, false, false);
    at = restart;
  }
  MoveParts(state, at, local(to, cycle), first, callbacks);
}

void ApplyValue(TweenState& state) {
  double t = 1;
  long cycle = 0;
  if (state.duration > 0) {
    const double cycles = state.position / state.duration;
    cycle = static_cast<long>(cycles);
    // At the end of the last loop this keeps t at 1 rather than 0 of a loop that does not exist.
    // Three loops of 2 at position 6 give cycle 2 and t 1.
    if (state.loops >= 0 && cycle >= state.loops) cycle = state.loops - 1;
    t = cycles - cycle;
  } else if (state.backwards) {
    t = 0;
  }
  // Every second loop runs from end to start: a t of 0.25 becomes 0.75.
  if (state.loop == TweenLoop::Yoyo && cycle % 2) t = 1 - t;
  const float time = static_cast<float>(std::clamp(t, 0.0, 1.0));
  float eased = state.curve ? state.curve(time) : Evaluate(state.ease, time, state.amplitude, state.period);
  // Each finished loop adds the whole distance. From 10 to 15, halfway through the third loop with
  // even easing, eased is 2.5 and the value 22.5.
  if (state.loop == TweenLoop::Incremental) eased += static_cast<float>(cycle);
  if (state.value) {
    float values[4];
    for (int i = 0; i < state.value->count; ++i) {
      // Writes the end itself, free of rounding. Eased is not clamped, so a curve may carry the
      // value past either end.
      values[i] = eased == 1 ? state.end[i] : state.start[i] + (state.end[i] - state.start[i]) * eased;
    }
    state.value->write(*state.target.Get(), values);
  } else if (state.apply) {
    state.apply(eased);
  }
}

// Brings a tween to a time of its own run.
void Goto(TweenState& state, double position, bool callbacks) {
  if (state.Orphaned()) return;
  const bool first = !state.begun;
  if (first) Begin(state);
  // Begin runs a callback that may have killed the tween or destroyed its target, and the write
  // below needs both.
  if (!state.used || state.Orphaned()) return;
  const double total = state.Total();
  const double from = state.position;
  state.position = std::clamp(position, 0.0, total);
  const bool forward = state.position >= from;
  if (state.isSequence) {
    ApplySequence(state, from, state.position, first, callbacks);
  } else {
    ApplyValue(state);
  }
  if (!state.used) return;
  // Worked out anew on each move, so going back from the end clears it. An endless tween never
  // becomes complete.
  const bool wasComplete = std::exchange(state.complete, state.loops >= 0 && state.position >= total);
  if (!callbacks) return;
  Call(state.onUpdate);
  if (state.used && state.duration > 0 && forward && state.onStep) {
    // Counts the loop borders passed in this move: with a duration of 0.5, going from 0.4 to 1.6
    // makes three steps.
    const long steps = static_cast<long>(state.position / state.duration) - static_cast<long>(from / state.duration);
    for (long i = 0; i < steps && state.used; ++i) Call(state.onStep);
  }
  // Runs on the move that reaches the end, not again while the tween stands there.
  if (state.used && state.complete && !wasComplete && (forward || first)) Call(state.onComplete);
}

void Advance(TweenState& state, float seconds) {
  // Only the time left over after the delay moves the tween: with a delay of 1, 0.9 waited and a
  // frame of 0.3, it runs 0.2. Once begun, a tween does not wait again, even after Restart.
  if (!state.begun && state.waited < state.delay) {
    state.waited += seconds;
    if (state.waited < state.delay) return;
    seconds = state.waited - state.delay;
  }
  Goto(state, state.position + (state.backwards ? -seconds : seconds), true);
  // The flags below are read after the callbacks. An onComplete that calls Restart clears
  // complete, and the tween plays on.
  if (!state.used) return;
  if (state.backwards && state.position <= 0) {
    // Back at its start the tween stands still and keeps its slot, so it can be played again.
    state.playing = false;
    Call(state.onRewind);
  } else if (state.complete && !state.backwards) {
    state.playing = false;
    if (!state.keep) {
      Release(state);
    } else if (state.over) {
      // Emptied as it is set, so a later run of a kept tween gets a new one.
      std::exchange(state.over, std::nullopt)->Set();
    }
  }
}

template <class Test>
int KillAll(Test test, bool complete) {
  int count = 0;
  auto& running = Store::Shared().running;
  // Goes by index because callbacks may add to the list while it is walked. Released states stay
  // in it until the next sweep.
  for (std::size_t i = 0; i < running.size(); ++i) {
    TweenState& state = *running[i];
    if (!state.used || state.nested || !test(state)) continue;
    ++count;
    // An endless tween has no end to go to and is just released.
    if (complete && state.loops >= 0) Goto(state, state.Total(), true);
    Release(state);
  }
  return count;
}

}  // namespace
}  // namespace detail

using detail::Store;
using detail::TweenState;

Tween::Tween(TweenState* state) : state_(state), generation_(state->generation) {}

TweenState* Tween::State() const {
  // The one gate to the state: null for an empty handle, a tween that is over, or a slot that now
  // serves another.
  return state_ && state_->used && state_->generation == generation_ ? state_ : nullptr;
}

Tween Tween::To(Tracked* target, const TweenValue& value, std::initializer_list<float> end, float seconds) {
  TweenState* state = Store::Shared().Take();
  state->target = target;
  state->hasTarget = true;
  // Kept by address, so the description must outlive the tween, as a constant does.
  state->value = &value;
  std::copy(end.begin(), end.end(), state->end);
  state->duration = seconds;
  return Tween(state);
}

Tween Tween::Value(float from, float to, float seconds, std::function<void(float)> setter, Tracked* owner) {
  // The owner is passed as the target, so its destruction and KillTarget both end the tween. At 1
  // the setter gets exactly `to`.
  return Custom(owner, seconds,
                [from, to, setter = std::move(setter)](float t) { setter(t == 1 ? to : from + (to - from) * t); });
}

Tween Tween::Custom(Tracked* target, float seconds, std::function<void(float)> apply, std::function<void()> begin) {
  TweenState* state = Store::Shared().Take();
  state->target = target;
  state->hasTarget = target != nullptr;
  state->apply = std::move(apply);
  state->begin = std::move(begin);
  state->duration = seconds;
  return Tween(state);
}

// Every option does nothing on a tween that is over.
#define BF_TWEEN_OPTION(change)      \
  if (TweenState* state = State()) { \
    change;                          \
  }                                  \
  return *this

Tween& Tween::SetEase(Ease ease, float amplitude, float period) {
  // ApplyValue prefers a curve to an ease, so an earlier curve has to go.
  BF_TWEEN_OPTION((state->ease = ease, state->amplitude = amplitude, state->period = period, state->curve = nullptr));
}
Tween& Tween::SetEase(std::function<float(float)> curve) {
  BF_TWEEN_OPTION(state->curve = std::move(curve));
}
Tween& Tween::SetDelay(float seconds) {
  // To count in a sequence's length, delay and loops must be set before the tween is inserted.
  BF_TWEEN_OPTION(state->delay = seconds);
}
Tween& Tween::SetLoops(int count, TweenLoop kind) {
  BF_TWEEN_OPTION((state->loops = count == 0 ? 1 : count, state->loop = kind));
}
Tween& Tween::SetTurn(TweenTurn turn) {
  BF_TWEEN_OPTION(state->turn = turn);
}
Tween& Tween::SetOwner(Tracked* owner) {
  BF_TWEEN_OPTION((state->owner = owner, state->hasOwner = owner != nullptr));
}
Tween& Tween::Keep() {
  BF_TWEEN_OPTION(state->keep = true);
}
Tween& Tween::SetRealTime() {
  BF_TWEEN_OPTION(state->realTime = true);
}
Tween& Tween::OnUpdate(std::function<void()> call) {
  BF_TWEEN_OPTION(state->onUpdate = std::move(call));
}
Tween& Tween::OnStep(std::function<void()> call) {
  BF_TWEEN_OPTION(state->onStep = std::move(call));
}
Tween& Tween::OnComplete(std::function<void()> call) {
  BF_TWEEN_OPTION(state->onComplete = std::move(call));
}
Tween& Tween::OnKill(std::function<void()> call) {
  BF_TWEEN_OPTION(state->onKill = std::move(call));
}
Tween& Tween::OnRewind(std::function<void()> call) {
  BF_TWEEN_OPTION(state->onRewind = std::move(call));
}
#undef BF_TWEEN_OPTION

void Tween::Play() {
  if (TweenState* state = State()) {
    state->backwards = false;
    // A complete tween stays at its end; Restart goes through Rewind first, which clears that.
    state->playing = !state->complete;
  }
}

void Tween::Pause() {
  if (TweenState* state = State()) state->playing = false;
}

void Tween::PlayBackwards() {
  if (TweenState* state = State()) {
    state->backwards = true;
    state->playing = true;
  }
}

void Tween::Rewind() {
  TweenState* state = State();
  if (!state) return;
  // One that has not begun has no start value to go back to, so nothing is written; its delay just
  // starts over.
  if (state->begun) detail::Goto(*state, 0, false);
  state->waited = 0;
  state->playing = false;
}

void Tween::Restart() {
  Rewind();
  Play();
}

void Tween::Complete() {
  TweenState* state = State();
  if (!state) return;
  // Goes straight to the end, past any delay left.
  if (state->loops >= 0) detail::Goto(*state, state->Total(), true);
  if (!state->used) return;
  state->playing = false;
  if (!state->keep || state->loops < 0) detail::Release(*state);
}

void Tween::Kill(bool complete) {
  if (complete) Complete();
  // After Complete there is a state left only if the tween was kept.
  if (TweenState* state = State()) detail::Release(*state);
}

bool Tween::IsPlaying() const {
  return State() && State()->playing;
}
bool Tween::IsComplete() const {
  return State() && State()->complete;
}
float Tween::Duration() const {
  return State() ? State()->duration : 0;
}

Completion<> Tween::Over() const {
  TweenState* state = State();
  // Nothing more will happen to such a tween, so a waiter gets one that is already set instead of
  // waiting for ever.
  if (!state || (state->complete && !state->playing)) {
    Completion<> done;
    done.Set();
    return done;
  }
  if (!state->over) state->over.emplace();
  return *state->over;
}

int Tween::KillTarget(const Tracked* target, bool complete) {
  // Null matches nothing; without that test it would match every tween that has no target or no
  // owner. Children of sequences are left alone.
  return detail::KillAll(
      [target](const TweenState& state) { return target && (state.target == target || state.owner == target); },
      complete);
}

bool Tween::IsTweening(const Tracked* target) {
  const auto& running = Store::Shared().running;
  return std::any_of(running.begin(), running.end(), [target](const TweenState* state) {
    // Looks at the target, not the owner. A child of a sequence counts too, even before its turn,
    // since its own playing flag is set from the start.
    return state->used && state->playing && state->target == target && target;
  });
}

void Tween::UpdateAll(float gameSeconds, float realSeconds) {
  Store& store = Store::Shared();
  // What is begun during the pass runs from the next one on.
  const std::size_t count = store.running.size();
  for (std::size_t i = 0; i < count; ++i) {
    TweenState& state = *store.running[i];
    if (!state.used || state.nested) continue;
    if (state.Orphaned()) {
      detail::Release(state);
    } else if (state.playing) {
      // Setters, curves and value writers run outside Call. If one throws, its tween is ended and
      // the others go on.
      try {
        detail::Advance(state, state.realTime ? realSeconds : gameSeconds);
      } catch (...) {
        Log::Exception("tween: " + Log::CurrentException());
        detail::Release(state);
      }
    }
  }
  // Closes the gaps while keeping the order. Slots become free only here, after the loop that
  // holds references to them.
  std::size_t place = 0;
  for (TweenState* state : store.running) {
    if (state->used) {
      store.running[place++] = state;
    } else {
      const std::uint32_t generation = state->generation;
      *state = TweenState{};
      state->generation = generation;
      store.unused.push_back(state);
    }
  }
  store.running.resize(place);
}

void Tween::Clear() {
  // Whoever waited for one may begin the next at once, and some do so for ever.
  constexpr std::size_t kMore = 1000;
  const auto& running = Store::Shared().running;
  // The size is read again on each turn to catch tweens begun meanwhile, but up to a bound: with
  // 20 running, at most 1020 are released.
  const std::size_t most = running.size() + kMore;
  for (std::size_t i = 0; i < running.size() && i < most; ++i) {
    running[i]->onKill = nullptr;
    detail::Release(*running[i]);
  }
  // A pass of no time, for its sweep.
  UpdateAll(0, 0);
}

// --- Sequence

Sequence Sequence::Make(Tracked* owner) {
  TweenState* state = Store::Shared().Take();
  state->isSequence = true;
  state->owner = owner;
  state->hasOwner = owner != nullptr;
  return Sequence(state);
}

Sequence& Sequence::Insert(float atSeconds, const Tween& tween) {
  TweenState* state = State();
  // State is protected in Tween and can be reached on another object only as a Sequence.
  TweenState* child = static_cast<const Sequence&>(tween).State();
  if (!state || !child || child == state) return *this;
  // From here on the pass leaves it to the sequence, which also releases it.
  child->nested = true;
  const auto after = std::upper_bound(state->parts.begin(), state->parts.end(), atSeconds,
                                      [](float at, const detail::SequencePart& part) { return at < part.at; });
  state->parts.insert(after, {atSeconds, child, {}});
  state->lastAppend = atSeconds;
  // The length is measured now. At 1, a child with a delay of 0.5 and two loops of 1 stretches the
  // sequence to 3.5.
  state->duration = std::max(state->duration, atSeconds + static_cast<float>(child->LengthInSequence()));
  return *this;
}

Sequence& Sequence::Append(const Tween& tween) {
  // Starts at the end of the longest part so far, not of the one added last.
  return Insert(Duration(), tween);
}

Sequence& Sequence::Join(const Tween& tween) {
  return State() ? Insert(State()->lastAppend, tween) : *this;
}

Sequence& Sequence::AppendInterval(float seconds) {
  if (TweenState* state = State()) {
    // A Join after this starts together with the pause, an Append after it.
    state->lastAppend = state->duration;
    state->duration += seconds;
  }
  return *this;
}

Sequence& Sequence::AppendCall(std::function<void()> call) {
  return InsertCall(Duration(), std::move(call));
}

Sequence& Sequence::InsertCall(float atSeconds, std::function<void()> call) {
  TweenState* state = State();
  if (!state) return *this;
  const auto after = std::upper_bound(state->parts.begin(), state->parts.end(), atSeconds,
                                      [](float at, const detail::SequencePart& part) { return at < part.at; });
  // Leaves lastAppend alone, so a Join after a call still goes beside the last tween or interval.
  state->parts.insert(after, {atSeconds, nullptr, std::move(call)});
  state->duration = std::max(state->duration, atSeconds);
  return *this;
}

}  // namespace engine
