// What some panels and widgets also are.
#pragma once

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

}  // namespace UIFramework
