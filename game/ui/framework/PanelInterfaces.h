// What some panels and widgets also are.
#pragma once

#include <string>
#include <string_view>

#include "game/ui/framework/PanelArgs.h"

namespace UIFramework {

class UIPanel;

// The screen that holds the lobby's pages and the tabs below them. Its UpdateInfo takes the id of the tab that is
// marked; an empty one marks none.
class IMetaSwitchPanel {
 public:
  // Brings a tab's page into view.
  virtual void JumpToPage(std::string_view metaId, bool playAnim) = 0;
  // Pages are known by the events that show and hide them.
  virtual void ShowChildPanel(std::string_view showEvent, PanelArgs args) = 0;
  virtual void HideChildPanel(std::string_view hideEvent) = 0;
  // Null when there is none.
  virtual UIPanel* TryGetChildPanel(std::string_view showOrHideEvent) const = 0;

 protected:
  ~IMetaSwitchPanel() = default;
};

// A page of the lobby that does something when its tab is tapped again. The page calls these itself. Pages with several
// places are told which comes next, counted from 0; the others always get 0.
class IPanelOnOnSecondClick {
 public:
  virtual void PanelOnOnSecondClickInit() = 0;
  virtual void OnSecondClick(int step) = 0;
  virtual void OnHide() = 0;

 protected:
  ~IPanelOnOnSecondClick() = default;
};

// A card's own page.
class ICardPage {
 public:
  // The card that it shows, or showed last; empty before the first.
  virtual std::string NowPageCardId() const = 0;

 protected:
  ~ICardPage() = default;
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
