/*
 * Gives graphics their colour, grey tone and hit rules. GetPaint joins the colour with the tone
 * that Grey collects from the effects and replicas on the same object, and PaintMaterial hands
 * that paint to a material. The hit checks are static, so that parts without a graphic of their
 * own can use them.
 */
#include "engine/ui/Graphic.h"

#include "engine/render/DrawList.h"
#include "engine/render/Material.h"

namespace engine {

float ToneReplica::Grey() const {
  if (!Enabled()) return 0;
  // A target that is set decides alone, even if it gives 0; the preset is not asked then.
  if (target_) return target_->Grey();
  return preset_ ? preset_->Grey() : 0;
}

const TweenValue Graphic::kColour{4,
                                  [](const Tracked& target, float* v) {
                                    const Colour c = static_cast<const Graphic&>(target).colour_;
                                    v[0] = c.r, v[1] = c.g, v[2] = c.b, v[3] = c.a;
                                  },
                                  [](Tracked& target, const float* v) {
                                    static_cast<Graphic&>(target).SetColour({v[0], v[1], v[2], v[3]});
                                  }};
const TweenValue Graphic::kAlpha{
    1, [](const Tracked& target, float* v) { v[0] = static_cast<const Graphic&>(target).colour_.a; },
    [](Tracked& target, const float* v) { static_cast<Graphic&>(target).SetAlpha(v[0]); }};

bool Graphic::MayHit(const SceneObject& object) {
  const Graphic* graphic = object.Get<Graphic>();
  // Only an outright No counts here; an object without a graphic, or with one never told, may be
  // hit.
  return !graphic || graphic->hitTarget_ != Hit::No;
}
bool Graphic::CanHit(const SceneObject& object, Vec2 point) {
  return MayHit(object) && object.LocalRect().Contains(point);
}

float Graphic::Grey() const {
  float grey = 0;
  for (Component* component : Object().Components()) {
    if (!component->Alive()) continue;
    // The strongest tone wins instead of adding up: 0.3 and 0.7 give 0.7.
    if (const auto* effect = dynamic_cast<ToneEffect*>(component)) grey = std::max(grey, effect->Grey());
    if (const auto* replica = dynamic_cast<ToneReplica*>(component)) grey = std::max(grey, replica->Grey());
  }
  return grey;
}

bool Graphic::PaintMaterial(Painter& painter) const {
  // On false the caller still has to paint its own picture.
  if (!material_ || material_->kind == Material::Kind::Plain) return false;
  material_->Draw(painter.list, Object().LocalRect(), GetPaint());
  return true;
}

Paint Graphic::GetPaint() const {
  return {colour_, Grey()};
}

}  // namespace engine
