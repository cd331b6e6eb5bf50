/*
 * Resolves the variant settings of a gold talent for two talent systems, legacy and V3. Each
 * system has its own columns, and a blank one gives way to the shared column through Or. The
 * switches are text columns read through StringTool::ToBool.
 */
#pragma once

#include "engine/base/Text.h"
#include "game/core/tools/StringTool.h"
#include "game/data/tables/GlobalGoldTalentVariantRouteInfoColumns.h"

namespace DataModule {

// Which variant of a gold talent holds: columns of one talent system go before those of both.
struct GlobalGoldTalentVariantRouteInfo : GlobalGoldTalentVariantRouteInfoColumns {
  const std::string& EffectiveLegacyVariantAId() const { return Or(legacyVariantAId, variantAId); }
  const std::string& EffectiveLegacyVariantBId() const { return Or(legacyVariantBId, variantBId); }
  const std::string& EffectiveLegacyForceVariantId() const { return Or(legacyForceVariantId, forceVariantId); }
  // Tries the legacy default, the shared default, then variant A by its own rule. With both
  // defaults and legacyVariantAId blank, a variantAId of "x" gives "x".
  const std::string& EffectiveLegacyDefaultVariantId() const {
    return Or(legacyDefaultVariantId, Or(defaultVariantId, EffectiveLegacyVariantAId()));
  }
  const std::string& EffectiveV3VariantAId() const { return Or(v3VariantAId, variantAId); }
  const std::string& EffectiveV3VariantBId() const { return Or(v3VariantBId, variantBId); }
  const std::string& EffectiveV3ForceVariantId() const { return Or(v3ForceVariantId, forceVariantId); }
  const std::string& EffectiveV3DefaultVariantId() const {
    return Or(v3DefaultVariantId, Or(defaultVariantId, EffectiveV3VariantAId()));
  }

  bool UiFollowResolvedVariant() const { return ToolModule::StringTool::ToBool(uiFollowResolvedVariant); }
  bool PowerFollowResolvedVariant() const { return ToolModule::StringTool::ToBool(powerFollowResolvedVariant); }
  bool EnableInLegacyV2() const { return ToolModule::StringTool::ToBool(enableInLegacyV2); }
  bool EnableInV3() const { return ToolModule::StringTool::ToBool(enableInV3); }

 private:
  // Returns one of its arguments by reference, so pass only columns of the row, never a temporary.
  static const std::string& Or(const std::string& own, const std::string& other) {
    return engine::IsBlank(own) ? other : own;
  }
};

}  // namespace DataModule
