#pragma once

#include "game/data/tables/Enums.h"
#include "game/ui/bindings/FetterItemComponents.h"

namespace GameModule {
class BattleDeck;
}

namespace UIModule {

// A synergy of a deck: its kind and level, and how many cards count for it.
class FetterItem : public FetterItemComponents {
 public:
  // A badge for each synergy that the deck has.
  static void FillWith(engine::SceneObject* parent, const GameModule::BattleDeck& deck);
  // The kind as its picture is called.
  void Init(const char* kind, int level, int count);
};

}  // namespace UIModule
