#pragma once

#include <memory>

#include "engine/tween/Tween.h"
#include "engine/ui/UiPart.h"

namespace engine {

class Material;
struct Paint;

// Changes the tones of the graphic on the same object.
class ToneEffect : public UiPart {
 public:
  enum class Filter { None, Grayscale };

  Filter GetFilter() const { return filter_; }
  void SetFilter(Filter filter) { Change(filter_, filter); }
  // From 0 to 1.
  float Intensity() const { return intensity_; }
  void SetIntensity(float intensity) { Change(intensity_, Clamp01(intensity)); }
  float Grey() const { return Enabled() && filter_ == Filter::Grayscale ? intensity_ : 0; }

 private:
  Filter filter_ = Filter::None;
  float intensity_ = 0;
};

// Takes the tones of an effect elsewhere: of its target, or of its preset where there is no target.
class ToneReplica : public UiPart {
 public:
  ToneEffect* Target() const { return target_.Get(); }
  void SetTarget(ToneEffect* effect) { Change(target_, Ref<ToneEffect>(effect)); }
  ToneEffect* Preset() const { return preset_.Get(); }
  void SetPreset(ToneEffect* effect) { Change(preset_, Ref<ToneEffect>(effect)); }
  float Grey() const;

 private:
  Ref<ToneEffect> target_, preset_;
};

// Something that is drawn on an element.
class Graphic : public UiPart {
 public:
  Colour GetColour() const { return colour_; }
  void SetColour(Colour colour) { Change(colour_, colour); }
  float Alpha() const { return colour_.a; }
  void SetAlpha(float alpha) { Change(colour_.a, alpha); }
  // Whether a touch reaches it, or goes on to what lies below. Until it is told, it does where it looks like a surface,
  // and all over a button and the like on the same object; told not to be one, it keeps them from being touched too.
  bool HitTarget() const { return hitTarget_ == Hit::Yes || (hitTarget_ == Hit::Untold && LooksLikeSurface()); }
  void SetHitTarget(bool hitTarget) { hitTarget_ = hitTarget ? Hit::Yes : Hit::No; }
  // Paints the element's area in the place of the graphic's own picture, unless it is a plain one.
  void SetMaterial(std::shared_ptr<Material> material) { Change(material_, material); }

  bool HitAt(Vec2 point) const override { return HitTarget() && Object().LocalRect().Contains(point); }
  // For parts that can be touched all over their element, unless its graphic was told not to be a target.
  static bool MayHit(const SceneObject& object);
  static bool CanHit(const SceneObject& object, Vec2 point);

  static const TweenValue kColour, kAlpha;

 protected:
  // Nobody expects to touch what lies behind it.
  virtual bool LooksLikeSurface() const { return false; }
  // The graphic's colour, greyed as its effects say.
  Paint GetPaint() const;
  float Grey() const;
  // True when a material has painted it.
  bool PaintMaterial(Painter& painter) const;

 private:
  Colour colour_;
  enum class Hit : std::uint8_t { Untold, No, Yes } hitTarget_ = Hit::Untold;
  std::shared_ptr<Material> material_;
};

}  // namespace engine
