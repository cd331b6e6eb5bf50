/*
 * Writes the current TrustedTime, formatted to the second, to its label at every tick, and does
 * nothing without a label.
 */
#include "game/backend/services/time/DebugVisualizer.h"

#include "engine/ui/Label.h"
#include "game/backend/services/time/TrustedTime.h"

namespace Zandor::Utils {

DebugVisualizer::DebugVisualizer(engine::Ref<engine::Label> timeDisplay) : timeDisplay_(timeDisplay) {}

void DebugVisualizer::OnTick() {
  if (timeDisplay_) timeDisplay_->SetText(TrustedTime::ToString(TrustedTime::Timestamp(), "yyyy-MM-dd HH:mm:ss"));
}

}  // namespace Zandor::Utils
