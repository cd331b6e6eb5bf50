/*
 * Looks up list positions by key hash in an open table with linear probing. Reset sizes the table
 * before any Insert, and a search ends at the first empty slot, so one must remain.
 */
#include "engine/base/OrderedMap.h"

#include <bit>

namespace engine::detail {

void PositionIndex::Reset(std::size_t positions) {
  slots_.assign(std::bit_ceil(positions * 4), Slot{});
}

void PositionIndex::Insert(std::size_t hash, std::uint32_t position) {
  const std::uint32_t mixed = Mix(hash);
  std::size_t i = mixed & Mask();
  while (slots_[i].position != kNone) i = (i + 1) & Mask();
  slots_[i] = {position, mixed};
}

void PositionIndex::Remove(std::size_t hash, std::uint32_t position) {
  std::size_t hole = Mix(hash) & Mask();
  while (slots_[hole].position != position) hole = (hole + 1) & Mask();
  // Whoever a collision had pushed past the hole moves back into it.
  for (std::size_t i = (hole + 1) & Mask(); slots_[i].position != kNone; i = (i + 1) & Mask()) {
    const std::size_t home = slots_[i].mixed & Mask();
    // A slot moves only if the hole lies between its home and its present place; otherwise a
    // search from home would miss it.
    if (((i - home) & Mask()) >= ((i - hole) & Mask())) {
      slots_[hole] = slots_[i];
      hole = i;
    }
  }
  slots_[hole] = {};
  for (Slot& slot : slots_) {
    if (slot.position != kNone && slot.position > position) --slot.position;
  }
}

}  // namespace engine::detail
