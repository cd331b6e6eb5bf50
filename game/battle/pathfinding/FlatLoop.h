#pragma once

#include "engine/scene/Scene.h"

namespace GameModule {

// Work that is done once a frame for many, instead of a tick for each of them.
class FrameLoop final : public engine::Component {
 public:
  explicit FrameLoop(void (*work)()) : work_(work) {}
  void OnTick() override { work_(); }

  // Starts the loop unless it runs. It outlives every load of the scene.
  static void Ensure(engine::Ref<engine::SceneObject>& loop, const char* name, void (*work)()) {
    if (loop) return;
    loop = engine::SceneObject::Create(name);
    engine::Scene::Survive(*loop);
    loop->Add<FrameLoop>(work);
  }

 private:
  void (*work_)();
};

// All enabled components of one class side by side. T has an int `place`, -1 at first.
template <class T>
class FlatList {
 public:
  void Join(T& member) {
    if (member.place >= 0) return;
    member.place = static_cast<int>(all_.size());
    all_.push_back(&member);
  }
  void Leave(T& member) {
    if (member.place < 0) return;
    all_[member.place] = all_.back();
    all_[member.place]->place = member.place;
    all_.pop_back();
    member.place = -1;
  }
  auto begin() const { return all_.begin(); }
  auto end() const { return all_.end(); }

 private:
  std::vector<T*> all_;
};

}  // namespace GameModule
