#pragma once

#include <memory>
#include <string_view>

#include "engine/ui/Graphic.h"

namespace ToolModule {

// What an effect looked like before something was done to it.
class IUIEffectSnapshot {
 public:
  virtual ~IUIEffectSnapshot() = default;
  virtual void Restore(engine::ToneEffect& effect) const = 0;
};

// A look that elements can take on and lose again; see UIEffectTools.
class IUIEffectProfile {
 public:
  virtual ~IUIEffectProfile() = default;
  // An element has one look of each key.
  virtual std::string_view EffectKey() const = 0;
  virtual bool IsActive() const = 0;
  virtual void Apply(engine::ToneEffect& effect) const = 0;
  virtual void Reset(engine::ToneEffect& effect) const = 0;
  virtual std::unique_ptr<IUIEffectSnapshot> CreateSnapshot(const engine::ToneEffect& effect) const = 0;
};

class GrayEffectProfile : public IUIEffectProfile {
 public:
  static constexpr std::string_view Key = "Gray";

  // From 0 to 1.
  explicit GrayEffectProfile(float grayAmount) : _grayAmount(engine::Clamp01(grayAmount)) {}

  std::string_view EffectKey() const override { return Key; }
  bool IsActive() const override { return _grayAmount > 0; }
  void Apply(engine::ToneEffect& effect) const override;
  void Reset(engine::ToneEffect& effect) const override;
  std::unique_ptr<IUIEffectSnapshot> CreateSnapshot(const engine::ToneEffect& effect) const override;

 private:
  float _grayAmount;
};

}  // namespace ToolModule
