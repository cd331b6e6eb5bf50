#pragma once

#include "game/ui/bindings/BoxShowIconComponents.h"

namespace DataModule {
struct UserBoxData;
}

namespace UIModule {

// A chest of the lobby's places, small, with the time that it still takes.
class BoxShowIcon : public BoxShowIconComponents {
 public:
  void InItInfo(std::shared_ptr<DataModule::UserBoxData> chest);
  void OnTick() override;

 private:
  std::shared_ptr<DataModule::UserBoxData> _data;
};

}  // namespace UIModule
