#pragma once

namespace GameModule {

struct Hit;

// What a building or a wall gives back of each hit, for as long as an artifact lets it.
class DamageReflection {
 public:
  // A share of the damage; below 0 nothing comes back any more.
  void AddTempDamageReflect(float ratio);
  // A fixed number, which comes before the share, and a stun. Below 0 both end.
  void AddTempDamageReflectFixed(int fixedDamage, float stunDuration);
  // Hurts the unit behind the hit, whatever carried it.
  void Apply(const Hit& hit) const;

  // While such an artifact works, each unit is stunned once.
  static void OpenStunWindow();
  static void CloseStunWindow();

 private:
  float ratio_ = 0, stunDuration_ = 0;
  int fixedDamage_ = 0;
};

}  // namespace GameModule
