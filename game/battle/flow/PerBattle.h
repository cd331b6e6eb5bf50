#pragma once

namespace GameModule {

// Something that a battle must not leave to the next one. It enrols itself and lasts as long as the program.
class BattleMemory {
 public:
  // When a battle begins, and when the player leaves it.
  static void ForgetAll();

 protected:
  BattleMemory();
  ~BattleMemory() = default;
  virtual void Forget() = 0;
};

// A value that is as new whenever a battle begins: caches, counts, who slows whom.
template <class T>
class PerBattle final : BattleMemory {
 public:
  T* operator->() { return &value_; }
  T& operator*() { return value_; }

 private:
  void Forget() override { value_ = T(); }
  T value_;
};

// Which battle it was when this was made: for what waits, and must not come into the next one.
class SameBattle {
 public:
  SameBattle();
  // That battle still runs.
  explicit operator bool() const;

 private:
  int battle_;
};

}  // namespace GameModule
