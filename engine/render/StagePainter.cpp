#include "engine/render/StagePainter.h"

#include "engine/base/Log.h"

namespace engine {
namespace {

// In the order in which they lie upon each other.
std::vector<StagePainter*> painters;
// One has come or gone since the last picture.
bool changed = true;

}  // namespace

void StagePainter::OnEnabled() {
  const auto after = std::upper_bound(painters.begin(), painters.end(), order_,
                                      [](int order, const StagePainter* other) { return order < other->order_; });
  painters.insert(after, this);
  changed = true;
}

void StagePainter::OnDisabled() {
  std::erase(painters, this);
  changed = true;
}

bool StagePainter::AnyHasChanged() {
  return changed || std::any_of(painters.begin(), painters.end(), [](auto* painter) { return painter->HasChanged(); });
}

void StagePainter::PaintAll(DrawList& list) {
  changed = false;
  for (StagePainter* painter : painters) {
    try {
      painter->Paint(list);
    } catch (...) {
      Log::Exception(Log::CurrentException(), painter->TypeName());
    }
  }
}

}  // namespace engine
