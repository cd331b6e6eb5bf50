/*
 * Creates, switches, runs and frees scene objects and their components around one shared
 * SceneState. UpdateActive is the gate for being switched on or off: it calls the hooks and keeps
 * the lists that Tick and LateTick walk. Destruction has two stages: End marks a whole subtree as
 * ended at once, while freeing waits for EndFrame, so a pointer held during the frame stays valid.
 * EndFrame tears down what is queued, frees it and then builds a requested scene.
 */
#include "engine/scene/Scene.h"

#include "engine/base/GapList.h"
#include "engine/base/Log.h"

namespace engine {

struct SceneState {
  GapList<Component, &Component::tickPlace_> ticking;
  GapList<Component, &Component::lateTickPlace_> lateTicking;
  std::vector<Component*> starting;

  std::vector<SceneObject*> roots;
  std::vector<SceneObject*> endedObjects;
  std::vector<Component*> endedComponents;
  // Torn down; freed when nothing of this frame can hold them any more.
  std::vector<SceneObject*> unusedObjects;
  std::vector<Component*> unusedComponents;

  std::vector<Ref<Component>> assembled;
  int assemblies = 0;
  int lastId = 0;
  std::function<void()> builder;
  bool loading = false;

  static SceneState& Shared() {
    static auto* state = new SceneState;
    return *state;
  }
};

// A hook that throws cannot stop its caller: Cancelled is dropped silently, anything else is
// logged with the component, the hook and the object's path.
void Scene::Run(Component& component, const char* hook, void (Component::*call)()) {
  try {
    (component.*call)();
  } catch (const Cancelled&) {
  } catch (...) {
    Log::Exception(component.TypeName() + "." + hook + ": " + Log::CurrentException(), component.Object().Path());
  }
}

// --- Life of objects and components

SceneObject* SceneObject::Create(std::string name, SceneObject* parent, bool active) {
  SceneState& state = SceneState::Shared();
  auto* object = new SceneObject;
  object->name_ = std::move(name);
  object->id_ = ++state.lastId;
  object->activeSelf_ = active;
  object->parent_ = parent;
  object->activeInTree_ = active && (!parent || parent->activeInTree_);
  if (parent) object->layer_ = parent->layer_;
  (parent ? parent->children_ : state.roots).push_back(object);
  return object;
}

void SceneObject::Attach(Component* component) {
  component->object_ = this;
  components_.push_back(component);
  SceneState& state = SceneState::Shared();
  if (state.assemblies > 0) {
    state.assembled.emplace_back(component);
  } else {
    component->UpdateActive();
  }
}

// Compares whether the component should run with whether it does, and acts only on a difference.
// Creation needs an active object but not enabled_: a disabled component still gets Prepare and
// OnCreated, and OnEnabled once it is enabled.
void Component::UpdateActive() {
  SceneState& state = SceneState::Shared();
  const bool active = Alive() && object_->activeInTree_;
  if (active && !created_) {
    if (state.assemblies > 0) return;
    // Set before the hooks, since one that calls SetEnabled comes back here and must not create a
    // second time.
    created_ = true;
    Scene::Run(*this, "Prepare", &Component::Prepare);
    Scene::Run(*this, "OnCreated", &Component::OnCreated);
  }
  // The hook may have changed it all.
  const bool run = created_ && enabled_ && Alive() && object_->activeInTree_;
  if (run == running_) return;
  running_ = run;
  if (object_->hasRect_) SceneObject::MarkPanelChanged();
  if (run) {
    if (ticks_) state.ticking.Add(this);
    if (lateTicks_) state.lateTicking.Add(this);
    Scene::Run(*this, "OnEnabled", &Component::OnEnabled);
    if (starts_ && !started_) state.starting.push_back(this);
  } else {
    state.ticking.Remove(this);
    state.lateTicking.Remove(this);
    Scene::Run(*this, "OnDisabled", &Component::OnDisabled);
  }
}

void SceneObject::SetActive(bool active) {
  if (activeSelf_ == active) return;
  activeSelf_ = active;
  UpdateActive();
}

void SceneObject::UpdateActive() {
  const bool active = activeSelf_ && (!parent_ || parent_->activeInTree_);
  // What lies below depends on activeInTree_ alone, so an unchanged value ends the walk: switching
  // a child under an inactive parent calls no hook.
  if (active == activeInTree_) return;
  if (hasRect_) MarkPanelChanged();
  activeInTree_ = active;
  // Hooks may add components and children.
  for (std::size_t i = 0; i < components_.size(); ++i) components_[i]->UpdateActive();
  for (std::size_t i = 0; i < children_.size(); ++i) children_[i]->UpdateActive();
}

void SceneObject::SetParent(SceneObject* parent, bool keepWorldPlace) {
  // Moving an object below itself or its own descendant would close a loop that IsBelow and Path
  // could never leave.
  if (parent == parent_ || parent == this || (parent && parent->IsBelow(*this))) return;
  const Vec3 position = Position(), scale = WorldScale();
  const Quat rotation = Rotation();
  auto& from = parent_ ? parent_->children_ : SceneState::Shared().roots;
  std::erase(from, this);
  parent_ = parent;
  (parent ? parent->children_ : SceneState::Shared().roots).push_back(this);
  moved_ = false;
  MarkMoved();
  if (keepWorldPlace) {
    const Vec3 outer = parent ? parent->WorldScale() : Vec3{1, 1, 1};
    // Under a parent scaled by 2, a world scale of 6 becomes a local 3; an outer scale near zero
    // gives 0 instead of a huge or infinite value.
    const auto divide = [](float a, float b) { return std::fabs(b) > 1e-8f ? a / b : 0; };
    scale_ = {divide(scale.x, outer.x), divide(scale.y, outer.y), divide(scale.z, outer.z)};
    SetRotation(rotation);
    SetPosition(position);
  }
  UpdateActive();
}

int SceneObject::SiblingIndex() const {
  const auto& siblings = parent_ ? parent_->children_ : SceneState::Shared().roots;
  return static_cast<int>(std::find(siblings.begin(), siblings.end(), this) - siblings.begin());
}

void SceneObject::SetSiblingIndex(int index) {
  auto& siblings = parent_ ? parent_->children_ : SceneState::Shared().roots;
  std::erase(siblings, this);
  // Clamped after the removal: of 4 siblings 3 are left, so an index of 9 becomes 3, the last
  // place.
  index = std::clamp(index, 0, static_cast<int>(siblings.size()));
  siblings.insert(siblings.begin() + index, this);
  if (hasRect_) MarkPanelChanged();
}

void Scene::End(SceneObject& object) {
  object.MarkEnded();
  for (Component* component : object.components_) component->MarkEnded();
  for (SceneObject* child : object.children_) End(*child);
}

// Only marks and queues; the hooks run in EndFrame. The Alive test keeps an object from being
// queued twice, though a child destroyed before its parent does keep an entry of its own.
void Destroy(SceneObject* object) {
  if (!object || !object->Alive()) return;
  Scene::End(*object);
  SceneState::Shared().endedObjects.push_back(object);
}

void Destroy(Component* component) {
  if (!component || !component->Alive()) return;
  component->MarkEnded();
  SceneState::Shared().endedComponents.push_back(component);
}

void DestroyNow(SceneObject* object) {
  if (!object || !object->Alive()) return;
  Scene::End(*object);
  Scene::TearDown(*object);
  std::erase(object->parent_ ? object->parent_->children_ : SceneState::Shared().roots, object);
  SceneState::Shared().unusedObjects.push_back(object);
}

// For an ended component UpdateActive finds Alive() false and switches it off, with OnDisabled if
// it was running. Clearing created_ lets a second visit do nothing, as when a child and its parent
// are both queued.
void Scene::TearDown(Component& component) {
  component.UpdateActive();
  if (!component.created_) return;
  component.created_ = false;
  Run(component, "OnDestroyed", &Component::OnDestroyed);
}

void Scene::TearDown(SceneObject& object) {
  for (std::size_t i = 0; i < object.components_.size(); ++i) TearDown(*object.components_[i]);
  for (std::size_t i = 0; i < object.children_.size(); ++i) {
    // One that was destroyed on its own is still in its own list.
    TearDown(*object.children_[i]);
  }
}

// --- Scene

std::span<SceneObject* const> Scene::Roots() {
  return SceneState::Shared().roots;
}
void Scene::SetBuilder(std::function<void()> builder) {
  SceneState::Shared().builder = std::move(builder);
}
void Scene::Load() {
  SceneState::Shared().loading = true;
}
void Scene::Survive(SceneObject& object) {
  object.survives_ = true;
}

SceneObject* Scene::Find(std::string_view path) {
  const auto slash = path.find('/');
  for (SceneObject* root : Roots()) {
    if (!root->Alive() || root->Name() != path.substr(0, slash)) continue;
    SceneObject* found = slash == std::string_view::npos ? root : root->Find(path.substr(slash + 1));
    if (found) return found;
  }
  return nullptr;
}

Scene::Assembly::Assembly() {
  ++SceneState::Shared().assemblies;
}

Scene::Assembly::~Assembly() {
  SceneState& state = SceneState::Shared();
  if (--state.assemblies > 0) return;
  const auto assembled = std::exchange(state.assembled, {});
  for (const auto& component : assembled) {
    // The hook of a component earlier in the list may have destroyed this one.
    if (component) component.Get()->UpdateActive();
  }
}

void Scene::Tick() {
  SceneState& state = SceneState::Shared();
  for (Component* component : std::exchange(state.starting, {})) {
    // A component switched off and on again before its start is listed twice; started_ lets it
    // through once. One that is off now is dropped, and UpdateActive lists it again when it is
    // switched on.
    if (!component->Alive() || component->started_ || !component->running_) continue;
    component->started_ = true;
    Run(*component, "OnStarted", &Component::OnStarted);
  }
  state.ticking.ForEach([](Component& component) {
    // One destroyed earlier in this frame stays on the list until it is torn down, so it is passed
    // over here.
    if (component.Alive()) Run(component, "OnTick", &Component::OnTick);
  });
}

void Scene::LateTick() {
  SceneState::Shared().lateTicking.ForEach([](Component& component) {
    if (component.Alive()) Run(component, "OnLateTick", &Component::OnLateTick);
  });
}

void Scene::EndFrame() {
  SceneState& state = SceneState::Shared();
  if (state.loading) {
    for (SceneObject* root : std::vector(state.roots)) {
      if (!root->survives_) Destroy(root);
    }
  }

  // Hooks may destroy more.
  while (!state.endedObjects.empty() || !state.endedComponents.empty()) {
    // Swapped out first, as the hooks may queue more for the next round. Nothing is deleted inside
    // the loop, because a component queued late still goes through object_ to unlink itself.
    const auto components = std::exchange(state.endedComponents, {});
    for (Component* component : components) TearDown(*component);
    for (Component* component : components) {
      std::erase(component->object_->components_, component);
      state.unusedComponents.push_back(component);
    }
    const auto objects = std::exchange(state.endedObjects, {});
    for (SceneObject* object : objects) TearDown(*object);
    for (SceneObject* object : objects) {
      std::erase(object->parent_ ? object->parent_->children_ : state.roots, object);
      state.unusedObjects.push_back(object);
    }
  }

  if (!state.unusedObjects.empty() || !state.unusedComponents.empty()) {
    // Ended tasks may hold pointers to their objects in what they clean up.
    detail::PromiseBase::CleanUpEnded();
    std::erase_if(state.starting, [](Component* component) { return !component->Alive(); });
    for (Component* component : std::exchange(state.unusedComponents, {})) delete component;
    // Objects in unusedObjects have already left their parent's children_, so none is reached a
    // second time from above.
    const auto free = [](auto& self, SceneObject* object) -> void {
      // The last words of a component may ask for a child.
      for (SceneObject* child : std::exchange(object->children_, {})) self(self, child);
      for (Component* component : object->components_) delete component;
      delete object;
    };
    for (SceneObject* object : std::exchange(state.unusedObjects, {})) free(free, object);
  }

  if (state.loading) {
    // Cleared before building, so that a builder that calls Load gets another load at the next
    // EndFrame.
    state.loading = false;
    if (state.builder) state.builder();
  }
}

// With created_ cleared, TearDown leaves out OnDestroyed; running_ is kept, so OnDisabled still
// runs. With loading off, EndFrame builds nothing afterwards.
void Scene::Clear() {
  SceneState& state = SceneState::Shared();
  state.loading = false;
  state.starting.clear();
  for (SceneObject* root : state.roots) {
    End(*root);
    const auto silence = [](auto& self, SceneObject& object) -> void {
      for (Component* component : object.components_) {
        component->created_ = false;
      }
      for (SceneObject* child : object.children_) self(self, *child);
    };
    silence(silence, *root);
    // A root already queued by Destroy must not be entered again, or it would be freed twice.
    if (std::find(state.endedObjects.begin(), state.endedObjects.end(), root) == state.endedObjects.end()) {
      state.endedObjects.push_back(root);
    }
  }
  // What was destroyed below a root goes with it.
  std::erase_if(state.endedObjects, [](const SceneObject* object) { return object->Parent() != nullptr; });
  // These are still in their objects' components_ and are freed along with them.
  state.endedComponents.clear();
  EndFrame();
}

}  // namespace engine
