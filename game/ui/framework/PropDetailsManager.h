#pragma once

#include <string>
#include <string_view>

#include "game/core/startup/ManagerBase.h"
#include "game/data/tables/Enums.h"

namespace DataModule {
class IGlobalAssetsInfo;
}

namespace UIModule {

class PropDetailsPanel;

// Tells in a bubble what something is: PropDetailsManager::Instance().ShowDetails(&Object(), row), from whatever stands
// for it on the screen.
class PropDetailsManager : public ToolModule::ManagerBase<PropDetailsManager> {
 public:
  engine::Task<> Init() override;

  void ShowDetails(const engine::SceneObject* element, const DataModule::IGlobalAssetsInfo* assetsInfo);
  // Resources, vouchers for cards (Card) and chests.
  void ShowDetailsFindId(const engine::SceneObject* element, std::string_view id, DataModule::GlobalAssetsType type);
  void ShowDetailsString(const engine::SceneObject* element, std::string_view name, std::string_view des);

 private:
  engine::Ref<PropDetailsPanel> _propDetailsPanel;
};

}  // namespace UIModule
