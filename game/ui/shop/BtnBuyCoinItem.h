#pragma once

#include <string>

#include "game/ui/bindings/BtnBuyCoinItemComponents.h"
#include "game/ui/shop/IShopCell.h"

namespace DataModule {
struct GlobalShopInfo;
}

namespace UIModule {

// A cell of coins, wood or talent stones, in either art. Without a row it is the free one: a few for a video, five
// times a day. With a row it sells for gems.
class BtnBuyCoinItem : public BtnBuyCoinItemComponents, public IShopCell {
 public:
  void Init(const DataModule::GlobalShopInfo* shopInfo, bool isMostExpensive);
  // Whether the player can pay it.
  void ShowTimeLeft() override;
  void OnButtonExtendBtnBuyCoinItemClicked() override;

 private:
  struct Kind;
  const Kind& OfResource() const;
  // Videos that are still left today.
  int& Left() const;
  void ShowFree();
  void ShowPaid();
  void AdCallBack();
  void TimeToZeroRefreshFreeResUI();
  // For the flight of what was bought: "Resources:20005,1000;2", with the cell that it begins at.
  std::string FlyText(std::string_view count, char cell) const;

  // Each layout has its own.
  engine::Image* Icon() const;
  engine::Label* Amount() const;

  const DataModule::GlobalShopInfo* shopInfo = nullptr;
  bool listens_ = false;
};

}  // namespace UIModule
