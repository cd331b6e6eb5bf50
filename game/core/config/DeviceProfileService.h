#pragma once

#include <map>

#include "game/core/config/DeviceProfileRules.h"

namespace JQDeviceProfiles {

// What is known about this device and its tier.
class IDeviceProfileService {
 public:
  virtual ~IDeviceProfileService() = default;
  // Empty when no rule fits.
  virtual std::string FindMatchingProfile() const = 0;
  virtual EDeviceTier GetDeviceGrade() const = 0;
  virtual bool IsInBlackList() const = 0;
  virtual const DeviceFacts& Facts() const = 0;

  // The game's own; made when first asked for, once the graphics are known.
  static IDeviceProfileService& Shared();
};

// By the shipped rules: a list of known devices first, then scores.
class RuntimeDeviceProfileService : public IDeviceProfileService {
 public:
  RuntimeDeviceProfileService(FAndroidCommonDeviceProfileConfig rules, DeviceFacts facts);
  // With the shipped rules; without any when they are missing.
  static FAndroidCommonDeviceProfileConfig LoadRules();

  std::string FindMatchingProfile() const override;
  EDeviceTier GetDeviceGrade() const override;
  bool IsInBlackList() const override { return !MatchList(rules_.GradeMatchProfileBlackList, facts_).empty(); }
  const DeviceFacts& Facts() const override { return facts_; }

 private:
  FAndroidCommonDeviceProfileConfig rules_;
  DeviceFacts facts_;
  // Profile to grade.
  std::map<std::string, std::string> profileGradeMap_;
};

}  // namespace JQDeviceProfiles
