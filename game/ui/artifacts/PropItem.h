#pragma once

#include <memory>
#include <string>

#include "engine/tween/Tween.h"
#include "game/ui/bindings/PropItemComponents.h"

namespace DataModule {
struct UserPropData;
}

namespace UIModule {

// One artifact of the collection in the old art. A tap chooses it, and the page tells more about it.
class PropItem : public PropItemComponents {
 public:
  void OnCreated() override;
  // With the artifact's record.
  void UpdateInfo(const PanelArgs& args) override;
  void UpdateUI(bool refreshLight);
  void UpdateSelectedLight(const std::string& selectedPropId);

  void OnButtonExtendPropItemClicked() override;

 private:
  void Hop();

  std::shared_ptr<DataModule::UserPropData> _data;
  engine::Tween _se;
};

}  // namespace UIModule
