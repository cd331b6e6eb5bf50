/*
 * Gives handles a slot whose generation tells them when an object has ended, and tells dependants
 * when their owner ends. MarkEnded raises the generation before it runs OwnerEnded, so handles
 * already read as absent there. Slots go back to one shared store for reuse.
 */
#include "engine/base/Ref.h"

#include <array>
#include <deque>
#include <vector>

namespace engine {
namespace {

// Never destroyed: handles may be asked until the very end.
struct SlotStore {
  // Many at a time, so that a frame rarely asks for memory.
  std::deque<std::array<detail::Slot, 1024>> blocks;
  std::vector<detail::Slot*> unused;
};

SlotStore& Store() {
  static SlotStore* store = new SlotStore;
  return *store;
}

}  // namespace

void EndsWithOwner::JoinOwner(const Tracked& owner) {
  LeaveOwner();
  if (owner.ended_) {
    OwnerEnded();
    return;
  }
  next_ = owner.dependants_;
  // Holds the address of the pointer that leads here, the owner's head or a neighbour's next_, so
  // LeaveOwner needs neither owner nor search.
  previous_ = &owner.dependants_;
  if (next_) next_->previous_ = &next_;
  owner.dependants_ = this;
}

void EndsWithOwner::LeaveOwner() {
  if (!previous_) return;
  *previous_ = next_;
  if (next_) next_->previous_ = previous_;
  previous_ = nullptr;
  next_ = nullptr;
}

detail::Slot* Tracked::NewSlot() {
  SlotStore& store = Store();
  if (store.unused.empty()) {
    for (detail::Slot& slot : store.blocks.emplace_back()) store.unused.push_back(&slot);
  }
  detail::Slot* slot = store.unused.back();
  store.unused.pop_back();
  return slot;
}

Tracked::~Tracked() {
  MarkEnded();
  if (slot_) Store().unused.push_back(slot_);
}

void Tracked::EndDependants() {
  while (EndsWithOwner* dependant = dependants_) {
    // Unlinked first, so that OwnerEnded may destroy the dependant; the loop then reads the head
    // afresh.
    dependant->LeaveOwner();
    dependant->OwnerEnded();
  }
}

void Tracked::MarkEnded() {
  if (ended_) return;
  ended_ = true;
  if (slot_) ++slot_->generation;
  EndDependants();
}

void Tracked::BeginNextLife() {
  ++LazySlot()->life;
  EndDependants();
}

}  // namespace engine
