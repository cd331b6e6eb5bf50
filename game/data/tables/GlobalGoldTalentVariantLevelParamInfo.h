#pragma once

#include "engine/base/Text.h"
#include "game/data/tables/GlobalGoldTalentVariantLevelParamInfoColumns.h"

namespace DataModule {

// The values of one variant in one talent system at one level.
struct GlobalGoldTalentVariantLevelParamInfo : GlobalGoldTalentVariantLevelParamInfoColumns {
  // "variant|system|level".
  std::string UniqueParamKey() const {
    std::string key(engine::Trim(variantId));
    key.append("|").append(engine::Trim(talentSystemVersion));
    return key.append("|").append(std::to_string(talentLevel));
  }
};

}  // namespace DataModule
