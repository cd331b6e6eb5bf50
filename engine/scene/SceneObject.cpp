/*
 * Works out where objects stand in their tree, either as plain transforms or as rectangles
 * anchored in a parent's rectangle. Setters change local values and call MarkMoved, which spreads
 * a mark downwards; World() recomputes a marked matrix only when asked. A rectangle's local x and
 * y are not stored but derived from its anchors, its pivot and Around, so a parent's change of
 * size also moves what is below it. Searches by name and the delayed Destroy are here too.
 */
#include "engine/scene/SceneObject.h"

#include "engine/scene/Scene.h"
#include "engine/task/Waits.h"

namespace engine {
namespace {

Vec2 AnchorSpan(const UiRect& rect) {
  return rect.anchorMax - rect.anchorMin;
}

}  // namespace

SceneObject::SceneObject() = default;
SceneObject::~SceneObject() = default;

SceneObject* SceneObject::Child(int index) const {
  // Null can also mean a child that has ended but is still listed, not just an index out of range.
  return index >= 0 && index < ChildCount() && children_[index]->Alive() ? children_[index] : nullptr;
}

// Siblings may share a name: where one lacks the rest of the path, the next of that name is tried.
SceneObject* SceneObject::Find(std::string_view path) const {
  const auto slash = path.find('/');
  const std::string_view name = path.substr(0, slash);
  for (SceneObject* child : children_) {
    if (!child->Alive() || child->name_ != name) continue;
    if (slash == std::string_view::npos) return child;
    if (SceneObject* found = child->Find(path.substr(slash + 1))) return found;
  }
  return nullptr;
}

// Depth first: a match anywhere below the first child wins over the second child itself.
SceneObject* SceneObject::FindDeep(std::string_view name) const {
  for (SceneObject* child : children_) {
    if (!child->Alive()) continue;
    if (child->name_ == name) return child;
    if (SceneObject* found = child->FindDeep(name)) return found;
  }
  return nullptr;
}

bool SceneObject::IsBelow(const SceneObject& ancestor) const {
  for (const SceneObject* object = parent_; object; object = object->parent_) {
    if (object == &ancestor) return true;
  }
  return false;
}

std::string SceneObject::Path() const {
  return parent_ ? parent_->Path() + "/" + name_ : name_;
}

void SceneObject::SetLayer(int layer, bool withChildren) {
  layer_ = layer;
  if (!withChildren) return;
  for (SceneObject* child : children_) child->SetLayer(layer, true);
}

void SceneObject::BeginNextLife() {
  Tracked::BeginNextLife();
  // What ends may add components and children.
  for (std::size_t i = 0; i < components_.size(); ++i) components_[i]->BeginNextLife();
  for (std::size_t i = 0; i < children_.size(); ++i) children_[i]->BeginNextLife();
}

// --- Place

Vec3 SceneObject::LocalPosition() const {
  if (!hasRect_) return position_;
  const engine::Rect around = Around();
  // The pivot picks a point between the anchors. With anchors 0 and 1 and pivot 0.5 that is 0.5;
  // in a surrounding span from -50 with width 100 it lies at 0, and a rect position of 10 puts the
  // object at 10.
  const Vec2 anchor = rect_.anchorMin + AnchorSpan(rect_) * rect_.pivot;
  const Vec2 place = around.Min() + anchor * around.Size() + rect_.position;
  return {place.x, place.y, position_.z};
}

void SceneObject::SetLocalPosition(Vec3 position) {
  if (hasRect_) {
    // Only the difference goes into the rect, which leaves the anchors as they are: from 10 to a
    // wanted 25, rect_.position.x grows by 15.
    const Vec3 now = LocalPosition();
    rect_.position += Vec2{position.x - now.x, position.y - now.y};
    position_.z = position.z;
  } else {
    position_ = position;
  }
  if (watched_) ++watchedMoves_;
  MarkMoved();
}

void SceneObject::SetLocalRotation(Quat rotation) {
  rotation_ = rotation;
  MarkMoved();
}

void SceneObject::SetLocalScale(Vec3 scale) {
  scale_ = scale;
  MarkMoved();
}

void SceneObject::SetPosition(Vec3 position) {
  SetLocalPosition(parent_ ? parent_->ToLocal(position) : position);
}

Quat SceneObject::Rotation() const {
  return parent_ ? parent_->Rotation() * rotation_ : rotation_;
}

void SceneObject::SetRotation(Quat rotation) {
  SetLocalRotation(parent_ ? (parent_->Rotation().Inverse() * rotation).Normalised() : rotation);
}

Vec3 SceneObject::WorldScale() const {
  const Affine& world = World();
  return {world.x.Length(), world.y.Length(), world.z.Length()};
}

void SceneObject::Translate(Vec3 step, bool local) {
  SetPosition(Position() + (local ? Rotation() * step : step));
}

void SceneObject::Rotate(Vec3 axis, float degrees, bool local) {
  const Quat turn = Quat::AxisAngle(axis, degrees);
  if (local) {
    // Multiplied on the right, the turn is about the object's own axes; on the left, as below,
    // about the world's.
    SetLocalRotation((rotation_ * turn).Normalised());
  } else {
    SetRotation((turn * Rotation()).Normalised());
  }
}

const Affine& SceneObject::World() const {
  // Asking the parent first clears the marks from the top down, so an unmarked object never has a
  // marked ancestor. MarkMoved relies on this when it stops early.
  if (moved_) {
    const Affine local = Affine::Make(LocalPosition(), rotation_, scale_);
    world_ = parent_ ? parent_->World() * local : local;
    moved_ = false;
  }
  return world_;
}

void SceneObject::MarkMoved() const {
  // Hidden ones change no picture until they are shown.
  if (hasRect_ && activeInTree_) MarkPanelChanged();
  // Below an object that has moved since it was last asked, all are marked already.
  if (moved_) return;
  moved_ = true;
  for (const SceneObject* child : children_) child->MarkMoved();
}

// --- Rectangle

void SceneObject::SetRect(const UiRect& rect) {
  if (hasRect_ && rect_ == rect) return;
  hasRect_ = true;
  rect_ = rect;
  MarkMoved();
}

void SceneObject::SetRectPosition(Vec2 position) {
  if (!hasRect_ || rect_.position == position) return;
  rect_.position = position;
  MarkMoved();
}

Vec2 SceneObject::RectSize() const {
  if (!hasRect_) return {};
  const Vec2 span = AnchorSpan(rect_);
  if (span.x == 0 && span.y == 0) return rect_.size;
  // Stretched anchors add their share of the surroundings: from 0 to 1 in a width of 200, a size
  // of -20 gives 180.
  return rect_.size + span * Around().Size();
}

void SceneObject::SetRectSize(Vec2 size) {
  if (!hasRect_) return;
  // Setting that 180 to 150 therefore takes the stored size from -20 to -50.
  rect_.size += size - RectSize();
  MarkMoved();
}

engine::Rect SceneObject::LocalRect() const {
  const Vec2 size = RectSize(), pivot = hasRect_ ? rect_.pivot : Vec2{};
  return {-pivot.x * size.x, -pivot.y * size.y, size.x, size.y};
}

engine::Rect SceneObject::Room() const {
  engine::Rect room = LocalRect();
  // A page narrower than the rectangle is centred in it: for a width of 1000 and a page of 600, x
  // moves by 200.
  if (page_ > 0 && room.width > page_) {
    room.x += (room.width - page_) / 2;
    room.width = page_;
  }
  return room;
}

engine::Rect SceneObject::Around() const {
  if (!parent_ || !parent_->hasRect_) return {};
  return across_ ? parent_->LocalRect() : parent_->Room();
}

void SceneObject::SetPage(float width) {
  if (page_ == width) return;
  page_ = width;
  MarkMoved();
}

void SceneObject::SetAcross(bool across) {
  if (across_ == across) return;
  across_ = across;
  MarkMoved();
}

std::array<Vec3, 4> SceneObject::WorldCorners() const {
  const engine::Rect r = LocalRect();
  // Starts at the corner with the smallest x and y and goes along the height first.
  return {ToWorld({r.x, r.y, 0}), ToWorld({r.x, r.y + r.height, 0}), ToWorld({r.x + r.width, r.y + r.height, 0}),
          ToWorld({r.x + r.width, r.y, 0})};
}

void Destroy(SceneObject* object, float afterSeconds) {
  // The lambda captures nothing: its arguments are kept in the coroutine's frame, while captures
  // would be gone with the lambda before the wait ends.
  const auto later = [](Ref<SceneObject> object, float seconds) -> Task<> {
    co_await Seconds(seconds);
    Destroy(object.Get());
  };
  later(object, afterSeconds).Forget();
}

}  // namespace engine
