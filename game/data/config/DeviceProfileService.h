#pragma once

#include <map>
#include <memory>
#include <optional>

#include "game/data/config/DeviceProfileRules.h"

namespace JQDeviceProfiles {

// What is known about a device and its tier.
class IDeviceProfile {
 public:
  virtual ~IDeviceProfile() = default;
  // Empty when no rule fits.
  virtual std::string FindMatchingProfile() const = 0;
  virtual EDeviceTier GetDeviceGrade() const = 0;
  virtual bool IsInBlackList() const = 0;
  virtual const DeviceFacts& Facts() const = 0;

  const std::string& GetGPUFamily() const { return Facts().GPUFamily; }
  const std::string& GetGLVersion() const { return Facts().GLVersion; }
  const std::string& GetDeviceModel() const { return Facts().DeviceModel; }
  const std::string& GetDeviceMake() const { return Facts().DeviceMake; }
  const std::string& GetOSVersion() const { return Facts().OSVersion; }
  const std::string& GetMemorySizeInGB() const { return Facts().MemorySizeInGB; }
  const std::string& GetCPUNumCores() const { return Facts().CPUNumCores; }
  const std::string& GetCPUMaxFreq() const { return Facts().CPUMaxFreq; }
};

// One way to tell a device's tier. It is asked only after InitData, which reads the facts of this device and the
// shipped rules, unless others were handed over.
class IDeviceProfileSelector : public IDeviceProfile {
 public:
  virtual void InitData() = 0;
};

// By a list of known devices first, then by scores.
class AndroidDeviceProfileSelector : public IDeviceProfileSelector {
 public:
  using Rules = FAndroidCommonDeviceProfileConfig;
  explicit AndroidDeviceProfileSelector(std::optional<DeviceFacts> facts = {}, std::optional<Rules> rules = {})
      : facts_(std::move(facts)), rules_(std::move(rules)) {}
  // Empty when they are missing.
  static Rules LoadRules();

  void InitData() override;

  std::string FindMatchingProfile() const override;
  EDeviceTier GetDeviceGrade() const override;
  bool IsInBlackList() const override { return !MatchList(rules_->GradeMatchProfileBlackList, *facts_).empty(); }
  const DeviceFacts& Facts() const override { return *facts_; }

 private:
  std::optional<DeviceFacts> facts_;
  std::optional<Rules> rules_;
  // Profile to grade.
  std::map<std::string, std::string> profileGradeMap_;
};

// By the numbers in the model's name alone.
class IOSDeviceProfileSelector : public IDeviceProfileSelector {
 public:
  explicit IOSDeviceProfileSelector(std::optional<DeviceFacts> facts = {}) : facts_(std::move(facts)) {}

  void InitData() override;

  std::string FindMatchingProfile() const override { return Profile; }
  EDeviceTier GetDeviceGrade() const override { return QualityGrade; }
  bool IsInBlackList() const override;
  const DeviceFacts& Facts() const override { return *facts_; }

 private:
  std::optional<DeviceFacts> facts_;
  FIOSCommonDeviceProfileConfig rules_;
  std::string Profile;
  EDeviceTier QualityGrade = EDeviceTier::VeryLow;
};

// The best of all devices, whatever it runs on.
class DevelopmentDeviceProfileSelector : public IDeviceProfileSelector {
 public:
  void InitData() override {}
  std::string FindMatchingProfile() const override { return "Development"; }
  EDeviceTier GetDeviceGrade() const override { return EDeviceTier::VeryHigh; }
  bool IsInBlackList() const override { return false; }
  const DeviceFacts& Facts() const override;
};

class IDeviceProfileService : public IDeviceProfile {
 public:
  // The game's own; made when first asked for, once the graphics are known.
  static IDeviceProfileService& Shared();
};

// Asks one selector.
class RuntimeDeviceProfileService : public IDeviceProfileService {
 public:
  // Raises an ArgumentError without a selector.
  explicit RuntimeDeviceProfileService(std::unique_ptr<IDeviceProfileSelector> deviceProfileSelector);

  std::string FindMatchingProfile() const override { return selector_->FindMatchingProfile(); }
  EDeviceTier GetDeviceGrade() const override { return selector_->GetDeviceGrade(); }
  bool IsInBlackList() const override { return selector_->IsInBlackList(); }
  const DeviceFacts& Facts() const override { return selector_->Facts(); }

 private:
  std::unique_ptr<IDeviceProfileSelector> selector_;
};

}  // namespace JQDeviceProfiles
