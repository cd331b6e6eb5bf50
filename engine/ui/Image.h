#pragma once

#include "engine/base/EnumNames.h"
#include "engine/render/Sprite.h"
#include "engine/ui/Graphic.h"

namespace engine {

// A picture; or, if it was never given one, a plain area with round corners, rim, lower edge, gloss and shadow, which
// is sharp at every size. With an empty picture it shows nothing.
class Image : public Graphic {
 public:
  // Where a fill that grows begins; round goes clockwise from the top.
  NAMED_ENUM_MEMBER(FillFrom, left, right, bottom, top, round);

  const Sprite& GetSprite() const { return sprite_; }
  void SetSprite(Sprite sprite);
  void SetPicture(const std::string& name);
  // Keeps the sprite's proportions inside the element. One that fills the screen always does, and is cut at its edges.
  void SetKeepAspect(bool keep) { Change(keepAspect_, keep); }

  float Fill() const { return fill_; }
  void SetFill(float fill) { Change(fill_, Clamp01(fill)); }
  void SetFillFrom(FillFrom from) { Change(fillFrom_, from); }

  // --- The plain area, in units
  struct Shape {
    float radius = 0, rim = 0, edge = 0, gloss = 0, lit = 0, shadow = 0;
    Colour rimColour{0, 0, 0, 1}, edgeColour{0, 0, 0, 1};
    // Where it is not clear, the colour changes to this one upwards; without round corners.
    Colour top{0, 0, 0, 0};
    bool operator==(const Shape&) const = default;
  };
  const Shape& GetShape() const { return shape_; }
  void SetRadius(float radius) { Change(shape_.radius, radius); }
  void SetRim(float width) { Change(shape_.rim, width); }
  void SetRimColour(Colour colour) { Change(shape_.rimColour, colour); }
  void SetTopColour(Colour colour) { Change(shape_.top, colour); }
  // Darker and thicker below, as if it stood out.
  void SetEdge(float height) { Change(shape_.edge, height); }
  void SetEdgeColour(Colour colour) { Change(shape_.edgeColour, colour); }
  // How bright the upper third is, from 0 to 1.
  void SetGloss(float gloss) { Change(shape_.gloss, gloss); }
  // A lighter line along the upper edge, this high.
  void SetLit(float height) { Change(shape_.lit, height); }
  // How dark the shadow is, from 0 to 1.
  void SetShadow(float shadow) { Change(shape_.shadow, shadow); }

  Vec2 Wanted(float width) override { return {sprite_.width, sprite_.height}; }
  void OnPaint(Painter& painter) override;

  static const TweenValue kFill;

 private:
  bool LooksLikeSurface() const override;
  bool FillsScreen() const;
  void PaintShape(DrawList& list, Rect area) const;
  void PaintRound(DrawList& list, Rect area, const Paint& paint) const;

  Sprite sprite_;
  Shape shape_;
  float fill_ = 1;
  FillFrom fillFrom_ = FillFrom::left;
  bool keepAspect_ = false, pictured_ = false;
};

}  // namespace engine
