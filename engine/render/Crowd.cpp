/*
 * Keeps figures as plain records in a vector, addressed by ids that are one above their index.
 * Start and SetSpeed note only when and from where a clip plays; Enter computes the poses from the
 * clock and hands the shown instances to the stage. Removed instances and prototypes leave slots
 * that are filled again, so the other numbers stay valid.
 */
#include "engine/render/Crowd.h"

#include "engine/render/Stage.h"

namespace engine {

int Crowd::Register(const Prototype& prototype) {
  int number = Find(prototype.name);
  if (number < 0) {
    number = int(prototypes_.size());
    for (std::size_t i = 0; i < prototypes_.size(); ++i) {
      // An empty name marks the slot of a removed prototype.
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
  // A second removal must not put the id into the free list twice, or two later instances would
  // share it.
  if (instance.prototype < 0) return;
  // Add sets just prototype and position, so everything else has to be back at its defaults here.
  instance = {};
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
  free_.clear();
  count_ = 0;
}

int Crowd::Add(int prototype, Vec3 position) {
  int id = int(instances_.size()) + 1;
  if (free_.empty()) {
    instances_.emplace_back();
  } else {
    id = free_.back();
    free_.pop_back();
  }
  Instance& instance = instances_[Index(id)];
  instance.prototype = prototype;
  instance.position = position;
  ++count_;
  return id;
}

void Crowd::Face(int id, Vec2 direction) {
  const Vec2 way = direction.Normalised();
  // A direction without length keeps the old facing.
  if (way != Vec2{}) instances_[Index(id)].facing = way;
}

void Crowd::Start(int id, const Clip& clip, double now, float speed, float transition, float offset) {
  Instance& instance = instances_[Index(id)];
  // The former clip keeps its start and speed and so goes on moving during the transition.
  instance.before = instance.playing;
  instance.playing = {&clip, now, speed, offset};
  instance.changed = now;
  instance.transition = transition;
}

void Crowd::SetSpeed(int id, float speed, double now) {
  Animation& playing = instances_[Index(id)].playing;
  // What has been played becomes the new starting point, so nothing jumps. Started at 10 with
  // speed 1, it has played 2 seconds at 12; with speed 3 from then on it stands at 5 when the
  // clock shows 13.
  playing = {playing.clip, now, speed, playing.At(now)};
}

void Crowd::Enter(Stage& stage, double now) const {
  for (const Instance& instance : instances_) {
    if (instance.prototype < 0 || !instance.shown) continue;
    const Prototype& prototype = prototypes_[std::size_t(instance.prototype)];
    Pose pose;
    if (const Clip* clip = instance.playing.clip) {
      pose = PoseOf(*clip, instance.playing.At(now));
      const float passed = float(now - instance.changed);
      // With a transition of 0 this fails at once, which also keeps the division below from
      // dividing by zero.
      if (passed < instance.transition && instance.before.clip) {
        pose = Blend(PoseOf(*instance.before.clip, instance.before.At(now)), pose, passed / instance.transition);
      }
    }
    stage.Add(instance.worn ? *instance.worn : prototype.sprite,
              {instance.position, prototype.order, prototype.density, instance.scale, instance.facing,
               pose + instance.stance, instance.tint * prototype.tint});
  }
}

}  // namespace engine
