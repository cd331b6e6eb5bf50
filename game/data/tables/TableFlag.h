#pragma once

namespace DataModule {

// The remote test flags that pick a table's file or one of two columns, so that row classes need not know their owner.
enum class TableFlag {
  None,
  ArtVisualV1IsBTest,
  BattleOverhaulV1IsBTest,
  NewArtifactsPlayIsBTest,
  NewArtifactsPlayV2IsBTest,
  NewCardsV2IsB,
  NewTutorialV3IsBTest,
  ArtifactsUnlockV1IsBTest,
};

bool IsOn(TableFlag flag);

}  // namespace DataModule
