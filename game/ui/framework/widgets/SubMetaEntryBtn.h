#pragma once

#include "game/ui/bindings/SubMetaEntryBtnComponents.h"

namespace DataModule {
struct GlobalSubMetaModuleInfo;
}

namespace UIModule {

// The way to something that lies beside the lobby's tabs.
class SubMetaEntryBtn : public SubMetaEntryBtnComponents {
 public:
  using SubMetaEntryBtnComponents::UpdateInfo;
  // A tap does nothing before the icon is there.
  engine::Task<> UpdateInfo(const DataModule::GlobalSubMetaModuleInfo* info);
  void BindButtonEvent() override;

 private:
  void Click();

  std::string _clickEvent;
};

}  // namespace UIModule
