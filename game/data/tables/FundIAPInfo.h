#pragma once

#include "game/data/tables/FundIAPInfoColumns.h"

namespace DataModule {

// A fund: its id is the name of its kind.
struct FundIAPInfo : FundIAPInfoColumns {
  // The store products of its tracks, without blank ones.
  std::vector<std::string> GetAllIAPID() const;
  const std::string& FundBtnIconPath() const;
  const std::string& BgIconPath() const;
};

}  // namespace DataModule
