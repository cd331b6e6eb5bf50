/*
 * Translates a flag stored as plain data into a question to the test manager. Nothing is cached
 * here, so each call asks again; None is off.
 */
#include "game/data/tables/TableFlag.h"

#include "game/core/abtest/ABTestManager.h"

namespace DataModule {

bool IsOn(TableFlag flag) {
  const auto& tests = SDKModule::ABTestManager::Instance();
  switch (flag) {
    case TableFlag::None:
      return false;
    case TableFlag::ArtVisualV1IsBTest:
      return tests.ArtVisualV1IsBTest();
    case TableFlag::BattleOverhaulV1IsBTest:
      return tests.BattleOverhaulV1IsBTest();
    case TableFlag::NewArtifactsPlayIsBTest:
      return tests.NewArtifactsPlayIsBTest();
    case TableFlag::NewArtifactsPlayV2IsBTest:
      return tests.NewArtifactsPlayV2IsBTest();
    case TableFlag::NewCardsV2IsB:
      return tests.NewCardsV2IsB();
    case TableFlag::ArtifactsUnlockV1IsBTest:
      return tests.ArtifactsUnlockV1IsBTest();
    case TableFlag::NewTutorialV3IsBTest:
      return tests.NewTutorialV3IsBTest();
  }
  // Reached only by a value that is no enumerator. A new flag needs a case of its own above, or it
  // counts as off.
  return false;
}

}  // namespace DataModule
