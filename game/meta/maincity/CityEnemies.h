#pragma once

#include <vector>

namespace DataModule {
struct UserTileData;
}

namespace GameModule {

// The opponents who hold land against the player. Their decks are saved with the land, so they are kept playable.
struct CityEnemies {
  // An open camp without an opponent gets one, and one of an earlier version its strength.
  static void Meet(DataModule::UserTileData& tile);
  static int Power(DataModule::UserTileData& tile);

  // At the start of a run: decks with cards that there are no more get the first deck, and under the older talent
  // system nobody keeps talents that his card's level does not allow.
  static void RepairDecks();
  static void PruneTalents();
  // Under the newer one each card has a profile. Once that system is ready.
  static void EnsurePeripheralEnemyTalentProfilesReady();
  // True when one was missing.
  static bool TryEnsurePeripheralEnemyTalentProfile(DataModule::UserTileData& tile);
};

}  // namespace GameModule
