#pragma once

#include "game/data/tables/Enums.h"
#include "game/ui/bindings/BtnChooseCardComponents.h"

namespace UIModule {

// A card or artifact that can be chosen for a pack.
class BtnChooseCard : public BtnChooseCardComponents {
 public:
  void Init(const std::string& id, int count, DataModule::RareLevel rare, bool isCard);
  void OnButtonExtendBtnChooseCardClicked() override;

 private:
  std::string id_;
  DataModule::RareLevel _rareLevel = DataModule::RareLevel::Null;
};

}  // namespace UIModule
