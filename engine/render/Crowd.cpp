#include "engine/render/Crowd.h"

#include "engine/render/Stage.h"

namespace engine {

int Crowd::Register(const Prototype& prototype) {
  int number = Find(prototype.name);
  if (number < 0) {
    number = int(prototypes_.size());
    for (std::size_t i = 0; i < prototypes_.size(); ++i) {
      if (prototypes_[i].name.empty()) number = int(i);
    }
    if (number == int(prototypes_.size())) prototypes_.emplace_back();
  }
  prototypes_[std::size_t(number)] = prototype;
  return number;
}

int Crowd::Find(std::string_view name) const {
  for (std::size_t i = 0; i < prototypes_.size(); ++i) {
    if (prototypes_[i].name == name && !name.empty()) return int(i);
  }
  return -1;
}

void Crowd::Remove(int id) {
  Instance& instance = instances_[Index(id)];
  if (instance.prototype < 0) return;
  instance = {};
  animations_[2 * Index(id)] = animations_[2 * Index(id) + 1] = {};
  free_.push_back(id);
  --count_;
}

void Crowd::RemovePrototype(int prototype) {
  for (std::size_t i = 0; i < instances_.size(); ++i) {
    if (instances_[i].prototype == prototype) Remove(int(i) + 1);
  }
  prototypes_[std::size_t(prototype)] = {};
}

void Crowd::Clear() {
  instances_.clear();
  animations_.clear();
  controls_.clear();
  free_.clear();
  count_ = 0;
}

int Crowd::Add(int prototype, Vec3 position) {
  int id = int(instances_.size()) + 1;
  if (free_.empty()) {
    instances_.emplace_back();
    animations_.resize(animations_.size() + 2);
    controls_.resize(controls_.size() + 4);
  } else {
    id = free_.back();
    free_.pop_back();
  }
  Instance& instance = instances_[Index(id)];
  instance.prototype = prototype;
  instance.position = position;
  const auto control = controls_.begin() + std::ptrdiff_t(4 * Index(id));
  std::fill(control, control + 4, 0.0);
  control[2] = 1;
  ++count_;
  return id;
}

void Crowd::Face(int id, Vec2 direction) {
  const Vec2 way = direction.Normalised();
  if (way == Vec2{}) return;
  controls_[4 * Index(id) + 2] = way.x;
  controls_[4 * Index(id) + 3] = way.y;
}

void Crowd::Start(int id, const Clip& clip, double now, float speed, float transition, float offset) {
  const std::size_t i = Index(id);
  animations_[2 * i + 1] = animations_[2 * i];
  animations_[2 * i] = {&clip, now, speed, offset};
  controls_[4 * i] = now;
  controls_[4 * i + 1] = transition;
}

void Crowd::SetSpeed(int id, float speed, double now) {
  Animation& a = animations_[2 * Index(id)];
  a = {a.clip, now, speed, a.At(now)};
}

void Crowd::Enter(Stage& stage, double now) const {
  for (std::size_t i = 0; i < instances_.size(); ++i) {
    const Instance& instance = instances_[i];
    if (instance.prototype < 0 || !instance.shown) continue;
    const Prototype& prototype = prototypes_[std::size_t(instance.prototype)];
    const Animation* animation = &animations_[2 * i];
    const double* control = &controls_[4 * i];
    Pose pose;
    if (animation->clip) {
      pose = PoseOf(*animation->clip, animation->At(now));
      const double passed = now - control[0];
      if (passed < control[1] && animation[1].clip) {
        const Pose before = PoseOf(*animation[1].clip, animation[1].At(now));
        pose = Blend(before, pose, float(passed / control[1]));
      }
    }
    const Vec2 facing{float(control[2]), float(control[3])};
    stage.Add(prototype.sprite, {instance.position, prototype.order, prototype.density, instance.scale, facing, pose,
                                 instance.tint * prototype.tint});
  }
}

}  // namespace engine
