#pragma once

#include "game/ui/bindings/BoxItemComponents.h"

namespace DataModule {
struct UserBoxData;
}

namespace UIModule {

// A chest in one of the lobby's places: how long it takes, how long it still takes, or that it can be opened.
class BoxItem : public BoxItemComponents {
 public:
  // None for a place that is free.
  void InItInfo(std::shared_ptr<DataModule::UserBoxData> chest);

  // It can be opened from now on, and everybody hears of it.
  static void Unlocked(const std::shared_ptr<DataModule::UserBoxData>& chest);

  void OnCreated() override;
  void OnButtonExtendBoxItemClicked() override;
  void OnButtonExtendBtnAdClicked() override;

 private:
  void RefreshUI();

  std::shared_ptr<DataModule::UserBoxData> _data;
  bool banClick = false;
  // What the chest does now.
  const char* clip_ = nullptr;
};

}  // namespace UIModule
