#pragma once

#include "game/data/records/BFServerBaseData.h"

namespace DataModule {

struct PlayerGuideData : BFServerBaseData {
  RECORD(PlayerGuideData, BFServerBaseData);
  // The first battle is not finished yet.
  STORED_AS(isFirstThroghGame, "iftg", bool) = false;

  void InitFromDefaults() override {
    BFServerBaseData::InitFromDefaults();
    isFirstThroghGame = true;
  }
};

}  // namespace DataModule
