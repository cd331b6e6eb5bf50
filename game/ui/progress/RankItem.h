#pragma once

#include "game/ui/bindings/RankItemComponents.h"

namespace DataModule {
struct RankItemData;
}

namespace UIModule {

// A place in the list of ranks, counted from 1; without a row it is an empty place.
class RankItem : public RankItemComponents {
 public:
  void InitInfo(const DataModule::RankItemData* info, int rank);
};

}  // namespace UIModule
