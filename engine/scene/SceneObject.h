#pragma once

#include <array>
#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <typeinfo>
#include <vector>

#include "engine/base/Quat.h"
#include "engine/base/Ref.h"
#include "engine/scene/Component.h"

namespace engine {

// The rectangle of a panel element, relative to its parent's.
struct UiRect {
  // Fractions of the parent's rectangle; y grows upwards.
  Vec2 anchorMin{0.5f, 0.5f}, anchorMax{0.5f, 0.5f};
  Vec2 pivot{0.5f, 0.5f};
  // From the anchors' point at the pivot to the element's pivot.
  Vec2 position;
  // Added to the distance of the anchors: the plain size when both anchors are one point.
  Vec2 size{100, 100};
  bool operator==(const UiRect&) const = default;
};

// A named place in the scene's tree with components. The scene owns all objects; everybody else holds a Ref.
class SceneObject final : public Tracked {
 public:
  // A new object at the scene's root or below a parent. Its components are added afterwards.
  static SceneObject* Create(std::string name = {}, SceneObject* parent = nullptr, bool active = true);

  const std::string& Name() const { return name_; }
  void SetName(std::string name) { name_ = std::move(name); }
  // Unique in the program's run, never 0.
  int Id() const { return id_; }
  const std::string& Tag() const { return tag_; }
  void SetTag(std::string tag) { tag_ = std::move(tag); }
  int Layer() const { return layer_; }
  void SetLayer(int layer, bool withChildren = false);

  bool ActiveSelf() const { return activeSelf_; }
  bool ActiveInTree() const { return activeInTree_; }
  void SetActive(bool active);

  // For pooled objects, when they return to their pool and when they are used again: Life handles to this object, to
  // all below it and to their components go absent, and tasks and tweens of the old life end.
  void BeginNextLife();

  // --- Tree. A destroyed child leaves the list at the frame's end; Child and the searches pass over it at once.
  SceneObject* Parent() const { return parent_; }
  void SetParent(SceneObject* parent, bool keepWorldPlace = true);
  std::span<SceneObject* const> Children() const { return {children_.data(), children_.size()}; }
  int ChildCount() const { return static_cast<int>(children_.size()); }
  // None when there is no such child.
  SceneObject* Child(int index) const;
  // By path "a/b/c" from here, inactive ones too; none when there is none.
  SceneObject* Find(std::string_view path) const;
  // The first of this name below here, depth first.
  SceneObject* FindDeep(std::string_view name) const;
  int SiblingIndex() const;
  void SetSiblingIndex(int index);
  void SetAsFirstSibling() { SetSiblingIndex(0); }
  void SetAsLastSibling() { SetSiblingIndex(1 << 30); }
  bool IsBelow(const SceneObject& ancestor) const;
  // "Root/Child/This".
  std::string Path() const;

  // --- Components
  template <class T, class... Args>
  T* Add(Args&&... args) {
    T* component = new T(std::forward<Args>(args)...);
    component->ticks_ = !std::is_same_v<decltype(&T::OnTick), void (Component::*)()>;
    component->lateTicks_ = !std::is_same_v<decltype(&T::OnLateTick), void (Component::*)()>;
    component->starts_ = !std::is_same_v<decltype(&T::OnStarted), void (Component::*)()>;
    Attach(component);
    return component;
  }
  // The first of this type or derived from it; none when there is none.
  template <class T>
  T* Get() const {
    for (Component* component : components_) {
      if (T* found = As<T>(component)) return found;
    }
    return nullptr;
  }
  template <class T>
  T* GetOrAdd() {
    T* found = Get<T>();
    return found ? found : Add<T>();
  }
  // The first here or below, depth first.
  template <class T>
  T* GetBelow(bool withInactive = false) const {
    if (!withInactive && !activeInTree_) return nullptr;
    if (T* found = Get<T>()) return found;
    for (SceneObject* child : children_) {
      if (!child->Alive()) continue;
      if (T* found = child->GetBelow<T>(withInactive)) return found;
    }
    return nullptr;
  }
  // All here and below, depth first.
  template <class T>
  std::vector<T*> AllBelow(bool withInactive = false) const {
    std::vector<T*> all;
    CollectBelow(all, withInactive);
    return all;
  }
  template <class T>
  void CollectBelow(std::vector<T*>& all, bool withInactive) const {
    if (!withInactive && !activeInTree_) return;
    for (Component* component : components_) {
      if (T* found = As<T>(component)) all.push_back(found);
    }
    for (SceneObject* child : children_) {
      if (child->Alive()) child->CollectBelow(all, withInactive);
    }
  }
  // The first here or above.
  template <class T>
  T* GetAbove() const {
    for (const SceneObject* object = this; object; object = object->parent_) {
      if (T* found = object->Get<T>()) return found;
    }
    return nullptr;
  }
  std::span<Component* const> Components() const { return {components_.data(), components_.size()}; }

  // --- Place. For an element with a rectangle the local position follows from it.
  Vec3 LocalPosition() const;
  void SetLocalPosition(Vec3 position);
  Quat LocalRotation() const { return rotation_; }
  void SetLocalRotation(Quat rotation);
  Vec3 LocalScale() const { return scale_; }
  void SetLocalScale(Vec3 scale);
  void SetLocalScale(float scale) { SetLocalScale(Vec3{scale, scale, scale}); }
  Vec3 LocalEuler() const { return rotation_.ToEuler(); }
  void SetLocalEuler(Vec3 degrees) { SetLocalRotation(Quat::Euler(degrees)); }

  Vec3 Position() const { return World().t; }
  void SetPosition(Vec3 position);
  Quat Rotation() const;
  void SetRotation(Quat rotation);
  Vec3 Euler() const { return Rotation().ToEuler(); }
  void SetEuler(Vec3 degrees) { SetRotation(Quat::Euler(degrees)); }
  Vec3 WorldScale() const;
  Vec3 Forward() const { return Rotation() * Vec3{0, 0, 1}; }
  Vec3 Up() const { return Rotation() * Vec3{0, 1, 0}; }
  void LookAt(Vec3 point, Vec3 up = {0, 1, 0}) { SetRotation(Quat::Look(point - Position(), up)); }
  void Translate(Vec3 step, bool local = true);
  void Rotate(Vec3 axis, float degrees, bool local = true);
  const Affine& World() const;
  // For lists that keep places beside their objects: once this object was asked for, WatchedMoves rises whenever it is
  // put elsewhere, but not when only its parent is.
  void WatchPlace() { watched_ = true; }
  static std::uint32_t WatchedMoves() { return watchedMoves_; }
  Vec3 ToWorld(Vec3 local) const { return World().Point(local); }
  Vec3 ToLocal(Vec3 world) const { return World().Inverse().Point(world); }

  // --- Rectangle of a panel element; none for plain objects.
  const UiRect* Rect() const { return hasRect_ ? &rect_ : nullptr; }
  void SetRect(const UiRect& rect);
  Vec2 RectPosition() const { return hasRect_ ? rect_.position : Vec2{}; }
  void SetRectPosition(Vec2 position);
  // The size it really has, whatever its anchors.
  Vec2 RectSize() const;
  // Keeps anchors and pivot.
  void SetRectSize(Vec2 size);
  // Its own rectangle in local units, around the pivot.
  engine::Rect LocalRect() const;
  // The part of it in which its children hang: all of it, or where it has a page, a column in its middle that is no
  // wider than that. Children that are across hang in all of it even so. The layout tells both.
  engine::Rect Room() const;
  float Page() const { return page_; }
  void SetPage(float width);
  bool Across() const { return across_; }
  void SetAcross(bool across);
  // Lower left, upper left, upper right, lower right.
  std::array<Vec3, 4> WorldCorners() const;
  // Rises whenever something with a rectangle has moved, come, gone or changed its look, so that panels that stand
  // still are neither laid out nor drawn again.
  static std::uint32_t PanelChanges() { return panelChanges_; }
  static void MarkPanelChanged() { ++panelChanges_; }

 private:
  friend class Component;
  friend class Scene;
  friend void DestroyNow(SceneObject*);

  SceneObject();
  ~SceneObject() override;

  template <class T>
  static T* As(Component* component) {
    if (!component->Alive()) return nullptr;
    if (typeid(*component) == typeid(T)) return static_cast<T*>(component);
    if constexpr (std::is_final_v<T>) return nullptr;
    return dynamic_cast<T*>(component);
  }

  void Attach(Component* component);
  void UpdateActive();
  void MarkMoved() const;
  // What its anchors are fractions of; empty without a parent that has a rectangle.
  engine::Rect Around() const;

  std::string name_, tag_;
  SceneObject* parent_ = nullptr;
  std::vector<SceneObject*> children_;
  std::vector<Component*> components_;
  // Counts only with hasRect_.
  UiRect rect_;
  Vec3 position_, scale_{1, 1, 1};
  Quat rotation_;
  mutable Affine world_;
  mutable bool moved_ = true;
  bool activeSelf_ = true, activeInTree_ = false;
  bool survives_ = false, hasRect_ = false, watched_ = false, across_ = false;
  float page_ = 0;
  int id_ = 0, layer_ = 0;
  static inline std::uint32_t panelChanges_ = 0, watchedMoves_ = 0;
};

// Ends an object with all below it, or a component. Every Ref reads as absent at once; OnDisabled and OnDestroyed
// follow, and the memory is freed, at the frame's end.
void Destroy(SceneObject* object);
void Destroy(Component* component);
void Destroy(SceneObject* object, float afterSeconds);
// OnDisabled and OnDestroyed run now.
void DestroyNow(SceneObject* object);

}  // namespace engine
