#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/scene/SceneObject.h"

namespace engine {

// All objects of the running game. There is one scene; loading it again destroys what was not marked to survive.
class Scene {
 public:
  static std::span<SceneObject* const> Roots();

  // What builds the start scene; called by Load and by every reload.
  static void SetBuilder(std::function<void()> builder);
  // At the end of this frame: destroys all but the survivors, then builds the scene anew.
  static void Load();
  // The object, which must be a root, and all below it outlive every load.
  static void Survive(SceneObject& object);

  // By path from a root, "Base/UICamera"; inactive ones too.
  static SceneObject* Find(std::string_view path);
  // The first active one in the scene, or also an inactive one.
  template <class T>
  static T* FindFirst(bool withInactive = false) {
    for (SceneObject* root : Roots()) {
      if (!root->Alive()) continue;
      if (T* found = root->GetBelow<T>(withInactive)) return found;
    }
    return nullptr;
  }
  template <class T>
  static std::vector<T*> FindAll(bool withInactive = false) {
    std::vector<T*> all;
    for (SceneObject* root : Roots()) {
      if (root->Alive()) root->CollectBelow(all, withInactive);
    }
    return all;
  }

  // Objects created while this exists get their components' hooks only when it goes, in the order in which they were
  // added, so that a template can set all values of a whole tree before anything of it runs.
  class Assembly {
   public:
    Assembly();
    ~Assembly();
    Assembly(const Assembly&) = delete;
    Assembly& operator=(const Assembly&) = delete;
  };

  // --- Called by the main loop
  static void Tick();
  static void LateTick();
  // Frees what was destroyed and carries out a load.
  static void EndFrame();
  // Destroys everything without OnDestroyed, as at the program's end.
  static void Clear();

 private:
  friend class SceneObject;
  friend class Component;
  friend void Destroy(SceneObject*);
  friend void Destroy(Component*);
  friend void DestroyNow(SceneObject*);

  static void End(SceneObject& object);
  static void TearDown(SceneObject& object);
  static void TearDown(Component& component);
  static void Run(Component& component, const char* hook, void (Component::*call)());
};

}  // namespace engine
