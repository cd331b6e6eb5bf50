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

  // By one id, at the first level. Without a version, in the system that the run plays by.
  using Version = DataModule::TalentSystemVersion;
  using Found = std::optional<ResolvedGoldSkillVariant>;
  static Found TryResolveByCardId(const std::string& cardId, std::optional<Version> version = {});
  static Found TryResolveBySkillVariantKey(const std::string& cardId, const std::string& skillVariantKey,
                                           std::optional<Version> version = {});
  static Found TryResolveByLegacyBaseTalentId(const std::string& cardId, const std::string& legacyBaseTalentId,
                                              Version version = Version::LegacyV2);
  static Found TryResolveByV3TalentId(const std::string& cardId, const std::string& v3TalentId,
                                      Version version = Version::BattleOverhaulV1);
  static Found TryResolveByV3TalentSeriesId(const std::string& cardId, const std::string& v3TalentSeriesId,
                                            Version version = Version::BattleOverhaulV1);

  // The form that a skill takes for the rest of the run, whatever the tables and the test say. Nothing changes for
  // units that are out already.
  static void SetRuntimeForcedVariant(std::string_view skillVariantKey, std::string_view variantId);
  static void ClearRuntimeForcedVariant(std::string_view skillVariantKey) {
    SetRuntimeForcedVariant(skillVariantKey, {});
  }
  static void ClearAllRuntimeForcedVariants();

  // Only the second form changes what is shown.
  static GoldTalentVariantUiOverrideInfo ResolveV3UiOverride(const std::string& cardId, const std::string& talentId,
                                                             const std::string& talentSeriesId, int talentLevel);
  // Base and level may be left out, as "" and 0.
  static GoldTalentVariantUiOverrideInfo ResolveLegacyUiOverride(const std::string& cardId,
                                                                 const std::string& legacyTalentId,
                                                                 std::string legacyBaseTalentId, int legacyTalentLevel);
};

}  // namespace GameModule
