#pragma once

#include "engine/base/Colour.h"
#include "engine/base/Ref.h"
#include "engine/render/Animator.h"
#include "game/presentation/FigureLook.h"
#include "game/presentation/WorldThing.h"

namespace engine {
class Crowd;
}

namespace GameModule {

class WorldCrowd;

// A unit as it is seen: a card on its foot that hops, strikes and falls. The battle's crowd draws all that it knows;
// others play their movements by themselves.
class WorldFigure final : public WorldThing {
 public:
  explicit WorldFigure(std::shared_ptr<const FigureLook> look) : look_(std::move(look)) {}

  const FigureLook& Look() const { return *look_; }

  // Becomes one of the crowd where there is one that knows its look. True when it is.
  bool JoinCrowd();
  // Its number in the crowd; below 1 without one.
  int CrowdId() const { return crowd_ ? crowdId_ : 0; }

  // In the crowd, a movement of its look from the beginning.
  void StartInCrowd(const engine::Clip& clip, float speed, float transition = 0.1f);
  // By itself.
  engine::Animator& Animator();
  // Of one movement, once it has played by itself.
  void SetOwnSpeed(const engine::Clip& clip, float speed);

  // How fast the movement plays that it is in now, whoever draws it. At 0 it stands as it is.
  float PlayingSpeed() const;
  void SetPlayingSpeed(float speed);

  // How far its picture, shadow and bar are seen from where it stands, since others stand there too.
  engine::Vec3 Aside() const { return aside_; }
  void SetAside(engine::Vec3 aside) { aside_ = aside; }

  // How its object lies: rolled about the way that it faces, and sunk into the ground.
  engine::Pose Stance() const;

  // What it holds ready is gone for so long.
  void Throw(float seconds);
  // Its picture at present.
  const engine::Sprite& Sprite() const;

  engine::Colour Tint() const { return tint_; }
  void SetTint(engine::Colour tint);

  void OnEnabled() override;
  void OnDisabled() override;
  void OnDestroyed() override;
  void Enter(engine::Stage& stage) override;

 private:
  friend class WorldCrowd;
  // None without one.
  engine::Crowd* InCrowd() const;
  // The crowd is gone. Unless it is to be seen at once, the figure comes back when it is next switched on.
  void LeaveCrowd(bool seen);

  std::shared_ptr<const FigureLook> look_;
  // Made when it is first needed.
  std::unique_ptr<engine::Animator> animator_;
  double animated_ = 0, thrownUntil_ = 0;
  engine::Colour tint_;
  engine::Vec3 aside_;
  engine::Ref<WorldCrowd> crowd_;
  int crowdId_ = 0;
  bool unseen_ = false;
};

}  // namespace GameModule
