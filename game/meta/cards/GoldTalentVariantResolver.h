#pragma once

#include <optional>

#include "game/meta/cards/ResolvedGoldSkillVariant.h"

namespace GameModule {

// What the talent screens show in place of a talent's own texts, icon and figures.
struct GoldTalentVariantUiOverrideInfo {
  std::string NameKey, DescKey, SimpleDescKey, IconPath;
  std::optional<float> Value1, Value2, Value3, Duration;

  // The figures come all or none.
  bool HasAnyOverride() const { return Value1.has_value(); }
};

// Seven cards have a gold skill of which a test tries out a second form. This tells which one a card gets.
struct GoldTalentVariantResolver {
  // None, with a warning once, for what is no such skill.
  static std::optional<ResolvedGoldSkillVariant> TryResolve(const GoldTalentVariantResolveRequest& request);

  // Only the second form changes what is shown.
  static GoldTalentVariantUiOverrideInfo ResolveV3UiOverride(const std::string& cardId, const std::string& talentId,
                                                             const std::string& talentSeriesId, int talentLevel);
  // Base and level may be left out, as "" and 0.
  static GoldTalentVariantUiOverrideInfo ResolveLegacyUiOverride(const std::string& cardId,
                                                                 const std::string& legacyTalentId,
                                                                 std::string legacyBaseTalentId, int legacyTalentLevel);
};

}  // namespace GameModule
