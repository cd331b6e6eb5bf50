/*
 * Turns the device's tier into frame rate, detail, multisampling, HDR and render scale on the
 * shared Quality object. Scale and size limits are reset first, then one of two presets is laid
 * over them. Low tiers can be spared their preset by the configuration, and the weakest one also
 * gets a limit on its pixels. The result stays in DevicePerformanceRuntimeState for other code.
 */
#include "game/data/config/DevicePerformanceSettingsApplier.h"

#include "engine/base/Format.h"
#include "engine/render/Quality.h"
#include "engine/ui/Panels.h"
#include "game/core/tools/DebugExtend.h"
#include "game/data/config/DeviceProfileService.h"
#include "game/data/config/GameConfigManager.h"

namespace GameConfigModule {

using JQDeviceProfiles::EDeviceTier;
using ToolModule::DebugExtend;

namespace {

struct Settings {
  int multisampling;
  bool hdr;
  float renderScale;
};
constexpr Settings kHigh{2, true, 0.9f}, kLow{1, false, 0.75f};

void Apply(const Settings& settings, const char* which, const std::string& tier) {
  engine::Quality& quality = engine::Quality::Shared();
  quality.multisampling = settings.multisampling;
  quality.hdr = settings.hdr;
  quality.renderScale = settings.renderScale;
  DebugExtend::Log(engine::Format("[Perf] {0}-tier {1} targetFrameRate={2}, {3}, {4}, {5}", which, tier,
                                  quality.frameRate, settings.multisampling, settings.hdr, quality.renderScale));
}

// The weakest devices draw no more than 1920 by 1080 pixels, however large the window becomes.
void ClampResolution(const std::string& tier) {
  engine::Quality& quality = engine::Quality::Shared();
  quality.longestSide = 1920;
  quality.shortestSide = 1080;
  const engine::Vec2 screen = engine::Panels::ScreenPixels();
  const float scale = quality.Limit(screen.x, screen.y);
  // Leaves out only the log line; the limits are set by now and stay in force for a larger window.
  if (scale >= 0.9999f) return;
  DebugExtend::Log(engine::Format("[Perf] Tier5 {0} resolution clamp {1}x{2} -> {3}x{4}", tier, screen.x, screen.y,
                                  std::nearbyint(screen.x * scale), std::nearbyint(screen.y * scale)));
}

}  // namespace

void DevicePerformanceSettingsApplier::ApplyOptimalPerformanceSettings() const {
  const EDeviceTier tier = service_.GetDeviceGrade();
  const std::string label = JQDeviceProfiles::DeviceTierGradeHelper::TierToGrade(tier);
  const std::string named = engine::Format("{0} ({1})", label, tier);
  // The comparison takes in VeryLow and Low, and relies on weaker tiers having smaller numbers.
  const bool low = tier <= EDeviceTier::Low;
  DevicePerformanceRuntimeState::CachedDeviceTier = tier;
  // Stays false on both early returns, and becomes true only once the low preset has been applied.
  DevicePerformanceRuntimeState::IsLowDeviceTierRendering = false;

  engine::Quality& quality = engine::Quality::Shared();
  // An earlier call may have left a smaller scale or a size limit behind, and not every branch
  // below sets them again.
  quality.renderScale = 1;
  quality.longestSide = quality.shortestSide = 0;
  quality.detailLimit = low ? 200 : 300;
  quality.frameRate = low ? 50 : 60;
  if (!low) {
    Apply(kHigh, "High", named);
    return;
  }
  const auto* config = GameConfigManager::GameGlobalConfig();
  // Only a configuration that says no skips the preset; without any configuration the downgrade
  // goes ahead. The 50 frames and the detail limit of 200 hold either way.
  if (config && !config->enableLowTierPipelineDowngrade) {
    DebugExtend::Log(
        engine::Format("[Perf] Low-tier {0} targetFrameRate={1}, EnableLowTierPipelineDowngrade=false, "
                       "skip downgrade",
                       named, quality.frameRate));
    return;
  }
  if (tier == EDeviceTier::VeryLow) ClampResolution(label);
  Apply(kLow, "Low", named);
  DevicePerformanceRuntimeState::IsLowDeviceTierRendering = true;
}

}  // namespace GameConfigModule
