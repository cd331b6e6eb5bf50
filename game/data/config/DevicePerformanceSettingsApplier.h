#pragma once

#include "game/data/config/DeviceProfileRules.h"

namespace JQDeviceProfiles {
class IDeviceProfileService;
}

namespace GameConfigModule {

// What the applier has decided last.
struct DevicePerformanceRuntimeState {
  static inline JQDeviceProfiles::EDeviceTier CachedDeviceTier = JQDeviceProfiles::EDeviceTier::Mid;
  static inline bool IsLowDeviceTierRendering = false;
};

// Turns the device's tier into frame rate and quality of the picture.
class DevicePerformanceSettingsApplier {
 public:
  explicit DevicePerformanceSettingsApplier(const JQDeviceProfiles::IDeviceProfileService& deviceProfileService)
      : service_(deviceProfileService) {}

  void ApplyOptimalPerformanceSettings() const;

 private:
  const JQDeviceProfiles::IDeviceProfileService& service_;
};

}  // namespace GameConfigModule
