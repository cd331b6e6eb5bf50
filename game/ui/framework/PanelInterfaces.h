// What some panels and widgets also are.
#pragma once

#include <string>

namespace UIFramework {

// A page of the lobby that does something when its tab is tapped again. The page calls these itself.
class IPanelOnOnSecondClick {
 public:
  virtual void PanelOnOnSecondClickInit() = 0;
  virtual void OnSecondClick() = 0;
  virtual void OnHide() = 0;

 protected:
  ~IPanelOnOnSecondClick() = default;
};

class UITweenerInterface {
 public:
  virtual void ToOpen() = 0;
  virtual void ToClose() = 0;

 protected:
  ~UITweenerInterface() = default;
};

// A shop page that can scroll to what is missing.
class IMetaShopPanelJump {
 public:
  virtual void JumpToResPos(const std::string& resId) = 0;
  virtual void JumpToUniversalCardPos() = 0;

 protected:
  ~IMetaShopPanelJump() = default;
};

}  // namespace UIFramework
