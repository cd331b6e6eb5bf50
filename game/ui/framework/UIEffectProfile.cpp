/*
 * Writes the grey look into a ToneEffect and can put an earlier look back. A look is a filter with
 * its intensity, and Set changes both together.
 */
#include "game/ui/framework/UIEffectProfile.h"

namespace ToolModule {

using engine::ToneEffect;

namespace {

void Set(ToneEffect& effect, ToneEffect::Filter filter, float intensity) {
  effect.SetFilter(filter);
  effect.SetIntensity(intensity);
}

class GrayEffectSnapshot : public IUIEffectSnapshot {
 public:
  // Copies the values, so later changes to the effect do not reach the snapshot.
  explicit GrayEffectSnapshot(const ToneEffect& effect)
      : _toneFilter(effect.GetFilter()), _toneIntensity(effect.Intensity()) {}
  void Restore(ToneEffect& effect) const override { Set(effect, _toneFilter, _toneIntensity); }

 private:
  ToneEffect::Filter _toneFilter;
  float _toneIntensity;
};

}  // namespace

void GrayEffectProfile::Apply(ToneEffect& effect) const {
  Set(effect, ToneEffect::Filter::Grayscale, _grayAmount);
}

// Leaves no filter, whatever was there before Apply; only a snapshot brings that back.
void GrayEffectProfile::Reset(ToneEffect& effect) const {
  Set(effect, ToneEffect::Filter::None, 0);
}

std::unique_ptr<IUIEffectSnapshot> GrayEffectProfile::CreateSnapshot(const ToneEffect& effect) const {
  return std::make_unique<GrayEffectSnapshot>(effect);
}

}  // namespace ToolModule
