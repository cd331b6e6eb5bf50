/*
 * Holds back cards 1040 to 1047 until the NewCardsV2IsB flag is on.
 */
#include "game/data/tables/HeldBackCards.h"

#include "game/data/tables/TableFlag.h"

namespace DataModule {

bool IsHeldBack(int card) {
  return card >= 1040 && card <= 1047 && !IsOn(TableFlag::NewCardsV2IsB);
}

}  // namespace DataModule
