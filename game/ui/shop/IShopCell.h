#pragma once

namespace UIModule {

// A cell of the shop with a time or a price. The page is always there, so it tells when it is looked at.
class IShopCell {
 public:
  virtual ~IShopCell() = default;
  // Each second while the page is seen.
  virtual void ShowTimeLeft() {}
};

}  // namespace UIModule
