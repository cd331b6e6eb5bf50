#pragma once

#include <string>

#include "game/ui/bindings/FetterShowCardItemComponents.h"

namespace UIModule {

// A small card that shows what a synergy is made of, and whether the player has it.
class FetterShowCardItem : public FetterShowCardItemComponents {
 public:
  void Init(const std::string& id);
};

}  // namespace UIModule
