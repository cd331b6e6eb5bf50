/*
 * Keeps a pooled shadow on the ground under each bound unit, keyed by the unit's number. Bind
 * records the unit and takes a shadow at once, or starts loading the template and leaves the
 * binding without one; the end of the load then serves those that wait. Every late tick moves the
 * shadows and drops bindings whose unit or shadow is gone. The list closes gaps with its last
 * entry, so an index or reference into it holds only until the next change.
 */
#include "game/battle/units/RoleShadowManager.h"

#include <algorithm>

#include "engine/base/Log.h"
#include "engine/base/Number.h"
#include "engine/scene/SceneTemplate.h"
#include "game/battle/units/RoleBehaviour.h"
#include "game/presentation/AssetsManager.h"
#include "game/presentation/ObjPoolManager.h"
#include "game/presentation/WorldFigure.h"

namespace GameModule {

using AssetsModule::ObjPoolManager;
using engine::Vec3;

namespace {

constexpr const char* kShadow = "02CoreGameBundle/Prefabs/CoreGame/Shadow/CoreGame_RoleShadow.prefab";
// Room reserved at the start, not a limit: the list grows beyond it if need be.
constexpr int kMostRoles = 512;

Vec3 Under(const RoleBehaviour& role) {
  const auto* figure = role.Object().Get<WorldFigure>();
  // A figure may be drawn beside its object's position; the shadow belongs under the picture, so
  // that offset is added.
  const Vec3 place = role.Object().Position() + (figure ? figure->Aside() : Vec3{});
  return {place.x, 0, place.z};
}

}  // namespace

engine::Task<> RoleShadowManager::Init() {
  bindings_.reserve(kMostRoles);
  co_await EnsureShadowPrefabLoaded();
}

engine::Task<> RoleShadowManager::EnsureShadowPrefabLoaded() {
  // Many units can be bound while the template is on its way; only the first of them starts a
  // load.
  if (shadowPrefab_ || loadingPrefab_) co_return;
  loadingPrefab_ = true;
  try {
    shadowPrefab_ = co_await AssetsModule::AssetsManager::Instance().LoadAssetAsync<engine::SceneTemplate>(kShadow);
  } catch (...) {
    // The next unit tries again.
    loadingPrefab_ = false;
    throw;
  }
  loadingPrefab_ = false;
  ObjPoolManager::Instance().CreatePool(shadowPrefab_, 3);
  // Units bound during the load have no shadow yet. Those that have left since are skipped inside.
  for (ShadowBinding& binding : bindings_) CreateShadowForRole(binding);
}

void RoleShadowManager::Bind(RoleBehaviour* role) {
  if (!role || !role->Alive()) return;
  if (role->_instanceID == 0) {
    return engine::Log::Warning("RoleShadowManager.Bind: role._instanceID is 0, skipping bind. Role: " +
                                role->Object().Name());
  }
  auto binding = std::find_if(bindings_.begin(), bindings_.end(),
                              [&](const ShadowBinding& each) { return each.id == role->_instanceID; });
  // insert returns the new entry's place, so binding is valid below even if the list had to move
  // in memory.
  if (binding == bindings_.end()) binding = bindings_.insert(binding, ShadowBinding{role->_instanceID});
  binding->role = role;
  if (shadowPrefab_) {
    CreateShadowForRole(*binding);
  } else {
    EnsureShadowPrefabLoaded().Forget();
  }
}

void RoleShadowManager::CreateShadowForRole(ShadowBinding& binding) {
  if (binding.shadow || !binding.role) return;
  engine::SceneObject* shadow = ObjPoolManager::Instance().GetFromPool(shadowPrefab_, -1, true, 16);
  if (shadow->Parent() != &Object()) shadow->SetParent(&Object());
  shadow->SetPosition(Under(*binding.role));
  binding.shadow = shadow;
}

void RoleShadowManager::Unbind(const RoleBehaviour* role) {
  if (role) Unbind(role->_instanceID);
}

void RoleShadowManager::Unbind(int roleId) {
  for (std::size_t i = 0; i < bindings_.size(); ++i) {
    // Bind keeps numbers unique, so the first match is the only one, and the loop must not go on
    // over a list that Drop has reordered.
    if (bindings_[i].id == roleId) return Drop(i);
  }
}

void RoleShadowManager::Drop(std::size_t index) {
  if (engine::SceneObject* shadow = bindings_[index].shadow.Get()) ObjPoolManager::Instance().Recycle(shadow);
  // The last entry fills the gap: dropping index 1 of four moves index 3 there, without shifting
  // the rest.
  bindings_[index] = bindings_.back();
  bindings_.pop_back();
}

void RoleShadowManager::RecycleAll() {
  while (!bindings_.empty()) Drop(bindings_.size() - 1);
}

void RoleShadowManager::OnLateTick() {
  // Back to front, because Drop(i) puts the last entry at i, and that one has already been seen in
  // this tick. Going forwards would skip it.
  for (std::size_t i = bindings_.size(); i-- > 0;) {
    const ShadowBinding& binding = bindings_[i];
    const RoleBehaviour* role = binding.role.Get();
    // A binding that still waits for the template has no shadow either, and must not be dropped as
    // if it had lost one.
    const bool pending = !shadowPrefab_ && !binding.shadow.Identity();
    if (!role || role->hadRecycle || (!binding.shadow && !pending)) {
      Drop(i);
    } else if (!pending) {
      const Vec3 under = Under(*role), now = binding.shadow->Position();
      if (!engine::Approximately(under.x, now.x) || !engine::Approximately(under.z, now.z)) {
        binding.shadow->SetPosition(under);
      }
    }
  }
}

}  // namespace GameModule
