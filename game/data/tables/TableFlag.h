#pragma once

namespace DataModule {

// The remote test flags that pick a table's file or one of two columns.
enum class TableFlag {
  None,
  ArtVisualV1IsBTest,
  BattleOverhaulV1IsBTest,
  NewArtifactsPlayIsBTest,
  NewArtifactsPlayV2IsBTest,
  NewCardsV2IsB,
  NewTutorialV3IsBTest,
};

// The rows know nothing of where flags come from: whoever owns them answers here. Without an answer all are off.
using TableFlagReader = bool (*)(TableFlag);
void SetTableFlagReader(TableFlagReader reader);
bool IsOn(TableFlag flag);

}  // namespace DataModule
