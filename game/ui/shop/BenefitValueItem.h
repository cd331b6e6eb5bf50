#pragma once

#include <string_view>

#include "game/ui/bindings/BenefitValueItemComponents.h"

namespace UIModule {

// How much more than its price an offer is worth, "300% value".
class BenefitValueItem : public BenefitValueItemComponents {
 public:
  // By the product's row; what is not sold leaves the badge as it is.
  void Init(std::string_view iapId);
  void Init(int value);

 private:
  void Write(const std::string& figure);
};

}  // namespace UIModule
