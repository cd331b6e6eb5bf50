/*
 * Gives a new player a name made of "User" and a drawn number.
 */
#include "game/data/records/PlayerCustomizationData.h"

#include "engine/base/Dice.h"

namespace DataModule {

RECORD_TABLES(PlayerSkinData, PlayerExpressionData, UserLableData, PlayerCustomizationData);

void PlayerCustomizationData::InitFromDefaults() {
  BFServerBaseData::InitFromDefaults();
  int number = 0;
  // Leading zeros vanish: the digits 0, 0, 4, 2, 1, 5 make 4215, so the name becomes "User4215".
  for (int digit = 0; digit < 6; ++digit) number = number * 10 + engine::Dice::Shared().Range(0, 9);
  playerName = "User" + std::to_string(number);
}

}  // namespace DataModule
