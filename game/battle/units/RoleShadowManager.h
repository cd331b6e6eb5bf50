#pragma once

#include <vector>

#include "engine/base/Ref.h"
#include "game/core/startup/ManagerBase.h"
#include "game/presentation/SceneTemplates.h"

namespace GameModule {

class RoleBehaviour;

// Gives every unit of a battle a shadow that follows it over the ground, however high it flies.
class RoleShadowManager : public ToolModule::ManagerBase<RoleShadowManager> {
 public:
  engine::Task<> Init() override;

  // Once the unit has its id; one shadow, however often it is asked for. It goes by itself when the unit is gone.
  void Bind(RoleBehaviour* role);
  void Unbind(const RoleBehaviour* role);
  void Unbind(int roleId);
  void RecycleAll();
  int Count() const { return static_cast<int>(bindings_.size()); }

  void OnLateTick() override;

 private:
  struct ShadowBinding {
    int id = 0;
    engine::Ref<RoleBehaviour> role;
    // None until the template is loaded.
    engine::Ref<engine::SceneObject> shadow;
  };
  engine::Task<> EnsureShadowPrefabLoaded();
  void CreateShadowForRole(ShadowBinding& binding);
  void Drop(std::size_t index);

  // In no order.
  std::vector<ShadowBinding> bindings_;
  AssetsModule::Template shadowPrefab_;
  bool loadingPrefab_ = false;
};

}  // namespace GameModule
