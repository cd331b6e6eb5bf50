// Checked handles to objects that somebody else owns.
#pragma once

#include <concepts>
#include <cstddef>
#include <cstdint>
#include <stdexcept>

namespace engine {

class Tracked;

namespace detail {

// Outlives its object, so that handles can ask it at any time. Slots are reused under a new generation.
struct Slot {
  std::uint32_t generation = 0;
  std::uint32_t life = 0;
};

}  // namespace detail

// Something that ends with an object, or with its present life: a task, a tween, a listener.
class EndsWithOwner {
 public:
  virtual void OwnerEnded() = 0;

  bool HasOwner() const { return previous_ != nullptr; }

 protected:
  EndsWithOwner() = default;
  ~EndsWithOwner() { LeaveOwner(); }
  EndsWithOwner(const EndsWithOwner&) = delete;
  EndsWithOwner& operator=(const EndsWithOwner&) = delete;

  // Calls OwnerEnded at once when the owner has already ended.
  void JoinOwner(const Tracked& owner);
  void LeaveOwner();

 private:
  friend class Tracked;
  EndsWithOwner* next_ = nullptr;
  EndsWithOwner** previous_ = nullptr;
};

// The base of everything that Ref and Life can point to. Used on the main thread only.
class Tracked {
 public:
  Tracked(const Tracked&) = delete;
  Tracked& operator=(const Tracked&) = delete;

  // False from the moment the object was destroyed, though its memory may last until the frame's end.
  bool Alive() const { return !ended_; }
  std::uint32_t LifeNumber() const { return LazySlot()->life; }

 protected:
  Tracked() = default;
  virtual ~Tracked();

  // Every handle reads as absent from now on; tasks, tweens and listeners of the object end.
  void MarkEnded();
  // For pooled objects, when they return to their pool and when they are used again: Life handles go absent, tasks and
  // tweens of the old life end, Ref handles stay.
  void BeginNextLife();

 private:
  friend class EndsWithOwner;
  template <class T>
  friend class Ref;
  template <class T>
  friend class Life;

  detail::Slot* LazySlot() const {
    if (!slot_) slot_ = NewSlot();
    return slot_;
  }
  static detail::Slot* NewSlot();
  void EndDependants();

  mutable detail::Slot* slot_ = nullptr;
  mutable EndsWithOwner* dependants_ = nullptr;
  bool ended_ = false;
};

// Using a handle whose object is gone. Ticks, tasks and event passes catch and log it; the game goes on.
class AbsentError : public std::logic_error {
 public:
  AbsentError() : std::logic_error("the object is gone") {}
};

// A handle to an object that somebody else owns. Reads as absent from the moment the object is destroyed.
template <class T>
class Ref {
 public:
  Ref() = default;
  Ref(std::nullptr_t) {}
  template <class U>
  requires std::convertible_to<U*, T*> Ref(U* object) {
    if (object && static_cast<const Tracked*>(object)->Alive()) {
      object_ = object;
      slot_ = static_cast<const Tracked*>(object)->LazySlot();
      generation_ = slot_->generation;
    }
  }
  template <class U>
  requires std::convertible_to<U*, T*> Ref(const Ref<U>& other) : Ref(other.Get()) {}

  T* Get() const { return slot_ && slot_->generation == generation_ ? object_ : nullptr; }
  explicit operator bool() const { return Get() != nullptr; }
  T* operator->() const {
    T* object = Get();
    if (!object) throw AbsentError();
    return object;
  }
  T& operator*() const { return *operator->(); }
  // The object's address even after its end, to tell handles apart; never to be used as an object.
  const void* Identity() const { return object_; }

  friend bool operator==(const Ref& a, const Ref& b) { return a.Get() == b.Get(); }
  friend bool operator==(const Ref& a, const T* b) { return a.Get() == b; }
  friend bool operator==(const Ref& a, std::nullptr_t) { return a.Get() == nullptr; }

 private:
  T* object_ = nullptr;
  detail::Slot* slot_ = nullptr;
  std::uint32_t generation_ = 0;
};

// A handle that also goes absent when the pooled object begins its next life.
template <class T>
class Life {
 public:
  Life() = default;
  Life(std::nullptr_t) {}
  template <class U>
  requires std::convertible_to<U*, T*> Life(U* object) : ref_(object), life_(ref_ ? object->LifeNumber() : 0) {}

  T* Get() const {
    T* object = ref_.Get();
    return object && static_cast<const Tracked*>(object)->LifeNumber() == life_ ? object : nullptr;
  }
  explicit operator bool() const { return Get() != nullptr; }
  T* operator->() const {
    T* object = Get();
    if (!object) throw AbsentError();
    return object;
  }
  T& operator*() const { return *operator->(); }

  friend bool operator==(const Life& a, const Life& b) { return a.Get() == b.Get(); }
  friend bool operator==(const Life& a, const T* b) { return a.Get() == b; }

 private:
  Ref<T> ref_;
  std::uint32_t life_ = 0;
};

}  // namespace engine
