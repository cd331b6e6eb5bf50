#pragma once

#include "game/ui/bindings/NewMainCityItemComponents.h"

namespace UIModule {

// What the city is worth: its title and the way to the next one, its share in the main tower, its idle time.
class NewMainCityItem : public NewMainCityItemComponents {
 public:
  void OnCreated() override;
  void OnTick() override;
  void UpdateUI();

  void OnButtonExtendIdleInfosClicked() override;

 private:
  void UpdateProperty();
  void UpdateProgress();
  void OnSecondClick();
};

}  // namespace UIModule
