#pragma once

#include <memory>
#include <string>

#include "game/ui/bindings/ForgelItemComponents.h"

namespace DataModule {
struct UserPropData;
}

namespace UIModule {

// The place of a trait among others. A tap on a trait leads to where it is forged anew.
class ForgelItem : public ForgelItemComponents {
 public:
  // The cells below an element get the places of an artifact's traits.
  static void FillList(engine::SceneObject* cells, const std::shared_ptr<DataModule::UserPropData>& record);
  void Init(std::shared_ptr<DataModule::UserPropData> record, std::string traitId, int unlockLevel);

  void OnButtonExtendForgelItemClicked() override;

 private:
  std::shared_ptr<DataModule::UserPropData> _userData;
  std::string _currentTraitId;
  int _unlockLevel = 0;
  bool isFilled_ = false;
};

}  // namespace UIModule
