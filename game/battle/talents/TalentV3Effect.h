// What the talents of the newer system do. An effect is a constant object with what one row says, shared by all who
// have the talent; what it remembers of an owner is its State. It says with methods what it hears:
//
//   struct ChanceApplyStun : Arguments::ChanceApplyStun {
//     void AfterAttack(EntityBase& owner, CombatEvent& hit) const { ... }
//   };
//   struct SameTargetHitCountDamageBonus : Arguments::SameTargetHitCountDamageBonus {
//     struct State { ... };
//     void OnDetach(EntityBase& owner, State& state) const { ... }
//     void BeforeAttack(EntityBase& owner, State& state, CombatEvent& hit) const { ... }
//   };
//   const TalentV3Effects<ChanceApplyStun, SameTargetHitCountDamageBonus> effects;
//
// One that comes round again has Act, which says whether it found anything to do; if not, it is asked again after a
// second. Its State, if it needs one, is a TalentPeriod with more to it, and a task may hold it up:
//
//   bool Act(RoleBehaviour& owner, TalentPeriod& period) const {
//     Slam(owner, period.Cast()).Forget();
//     return true;
//   }
#pragma once

#include <memory>

#include "engine/base/ClassName.h"
#include "engine/base/Registry.h"
#include "game/battle/effects/Timers.h"
#include "game/battle/talents/EffectArguments.h"
#include "game/battle/talents/EntityTalents.h"
#include "game/battle/units/RoleBehaviour.h"
#include "game/meta/cards/TalentV3ConfigEntries.h"

// A method that nothing calls is a misspelt event. This holds for the rest of each file that includes this one.
#pragma clang diagnostic error "-Wunused-member-function"

namespace GameModule {

struct TalentPeriod {
  // Whoever holds it casts; time stands still for the talent until nobody does.
  using Hold = std::shared_ptr<const void>;

  PeriodicCast timer;
  std::weak_ptr<const void> cast;

  Hold Cast() {
    const Hold hold = std::make_shared<char>();
    cast = hold;
    return hold;
  }
};

class TalentV3Effect {
 public:
  virtual ~TalentV3Effect() = default;

  bool Hears(CombatEventType type) const { return hears_ >> static_cast<int>(type) & 1; }
  virtual std::string_view EffectType() const = 0;

  // The State of one owner, made in a place of this size that suits every type.
  virtual std::size_t StateSize() const = 0;
  virtual void MakeState(void* place) const = 0;
  virtual void EndState(void* state) const = 0;

  virtual void Attach(EntityBase& owner, void* state) const = 0;
  virtual void Detach(EntityBase& owner, void* state) const = 0;
  virtual void Handle(EntityBase& owner, void* state, CombatEvent& event) const = 0;

 protected:
  unsigned hears_ = 0;
};

// Both raise an error for a row that they cannot read.
using MakeTalentV3Effect = std::unique_ptr<const TalentV3Effect> (*)(const TalentV3TalentConfigEntry& row);
struct TalentV3EffectRegistry : engine::Registry<TalentV3EffectRegistry, MakeTalentV3Effect, engine::FoldedNames> {};

template <class E>
class TalentV3EffectOf final : public TalentV3Effect {
  static constexpr bool kComesRound = requires { &E::Act; };
  struct NoState {};
  static auto AnyState() {
    if constexpr (requires { typename E::State; }) {
      return typename E::State();
    } else if constexpr (kComesRound) {
      return TalentPeriod();
    } else {
      return NoState();
    }
  }
  using State = decltype(AnyState());
  static constexpr bool kBegins = requires(const E& effect, EntityBase& owner, State& state) {
    effect.OnAttach(owner, state);
  }
  || requires(const E& effect, EntityBase& owner) { effect.OnAttach(owner); };

 public:
  explicit TalentV3EffectOf(const TalentV3TalentConfigEntry& row) : isGold_(row.talentColor == "Gold") {
    if constexpr (requires { effect_.Read(row, row.parsedJsonArgs.rawValues); }) {
      effect_.Read(row, row.parsedJsonArgs.rawValues);
    }
    constexpr unsigned kHears = [] {
      unsigned hears = kComesRound ? 1u << static_cast<int>(CombatEventType::OnTick) : 0;
#define TALENT_HEARS(Event)                                                                               \
  if constexpr (                                                                                          \
      requires(const E& effect, EntityBase& owner, CombatEvent& event) { effect.Event(owner, event); } || \
      requires(const E& effect, EntityBase& owner, State& state, CombatEvent& event) {                    \
        effect.Event(owner, state, event);                                                                \
      })                                                                                                  \
    hears |= 1u << static_cast<int>(CombatEventType::Event);
#define TALENT_EVENTS(Do)                                                                                          \
  Do(OnSpawn) Do(BeforeAttack) Do(AfterAttack) Do(BeforeHurt) Do(AfterHurt) Do(OnKill) Do(OnTick) Do(OnDeathStart) \
      Do(OnDeath)
      TALENT_EVENTS(TALENT_HEARS)
#undef TALENT_HEARS
      return hears;
    }();
    static_assert(kBegins || kHears != 0,
                  "Nothing ever calls this effect: it has none of the methods, or misspells it.");
    hears_ = kHears;
  }

  std::string_view EffectType() const override {
    return engine::SimpleName(engine::ClassName<E>());
  }
  std::size_t StateSize() const override {
    return sizeof(State);
  }
  void MakeState(void* place) const override {
    new (place) State();
  }
  void EndState(void* state) const override {
    static_cast<State*>(state)->~State();
  }

  void Attach(EntityBase& owner, void* memory) const override {
    [[maybe_unused]] State& state = *static_cast<State*>(memory);
    if constexpr (requires { effect_.OnAttach(owner, state); }) {
      effect_.OnAttach(owner, state);
    } else if constexpr (requires { effect_.OnAttach(owner); }) {
      effect_.OnAttach(owner);
    }
  }
  void Detach(EntityBase& owner, void* memory) const override {
    [[maybe_unused]] State& state = *static_cast<State*>(memory);
    if constexpr (requires { effect_.OnDetach(owner, state); }) effect_.OnDetach(owner, state);
  }
  void Handle(EntityBase& owner, void* memory, CombatEvent& event) const override {
    State& state = *static_cast<State*>(memory);
    switch (event.type) {
#define TALENT_HANDLES(Event)                                         \
  case CombatEventType::Event:                                        \
    if constexpr (requires { effect_.Event(owner, state, event); }) { \
      effect_.Event(owner, state, event);                             \
    } else if constexpr (requires { effect_.Event(owner, event); }) { \
      effect_.Event(owner, event);                                    \
    }                                                                 \
    break;
      TALENT_EVENTS(TALENT_HANDLES)
#undef TALENT_HANDLES
#undef TALENT_EVENTS
      default:
        break;
    }
    if constexpr (kComesRound) {
      if (event.type != CombatEventType::OnTick) return;
      TalentPeriod& period = state;
      period.timer.inFlight = !period.cast.expired();
      if (period.timer.Due(event.deltaTime, effect_.interval, isGold_)) period.timer.Done(Act(owner, state));
    }
  }

 private:
  // What only units can do, a building tries in vain; and so does whoever is locked in ice.
  bool Act(EntityBase& owner, State& state) const {
    RoleBehaviour* unit = owner.AsRole();
    if (unit && unit->isFreeze) return false;
    if constexpr (requires { effect_.Act(owner, state); }) {
      return effect_.Act(owner, state);
    } else if constexpr (requires { effect_.Act(owner); }) {
      return effect_.Act(owner);
    } else {
      if constexpr (requires { effect_.Act(*unit, state); }) {
        return unit && effect_.Act(*unit, state);
      } else {
        return unit && effect_.Act(*unit);
      }
    }
  }

  E effect_;
  bool isGold_;
};

// Enters effects under their own names.
template <class... E>
struct TalentV3Effects {
  TalentV3Effects() {
    (TalentV3EffectRegistry::Entry(std::string(engine::SimpleName(engine::ClassName<E>())),
                                   [](const TalentV3TalentConfigEntry& row) -> std::unique_ptr<const TalentV3Effect> {
                                     return std::make_unique<TalentV3EffectOf<E>>(row);
                                   }),
     ...);
  }
};

}  // namespace GameModule
