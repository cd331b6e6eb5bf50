#pragma once

#include <string>

#include "game/meta/cards/TalentSystemVersion.h"

namespace GameModule {

// Asks for the form of a card's gold skill. Any of the ids finds it.
struct GoldTalentVariantResolveRequest {
  std::string CardId, SkillVariantKey;
  DataModule::TalentSystemVersion TalentSystemVersion = DataModule::TalentSystemVersion::LegacyV2;
  std::string LegacyTalentId, LegacyBaseTalentId;
  int LegacyTalentLevel = 0;
  std::string V3TalentId, V3TalentSeriesId;
  int V3TalentLevel = 0;

  // In the system that is asked for.
  int TalentLevel() const {
    return TalentSystemVersion == DataModule::TalentSystemVersion::BattleOverhaulV1 ? V3TalentLevel : LegacyTalentLevel;
  }
};

// The form that a gold skill takes at one level, with its figures.
struct ResolvedGoldSkillVariant {
  std::string SkillVariantKey, VariantId;
  // "A", "B" or "Canonical".
  std::string VariantTag;
  DataModule::TalentSystemVersion TalentSystemVersion = DataModule::TalentSystemVersion::LegacyV2;
  int TalentLevel = 0;
  // What runs it in the older system, and in the newer one.
  std::string LegacyLogicType, V3EffectType;
  float Value1 = 0, Value2 = 0, Value3 = 0, Duration = 0;
  std::string ParamJson;
  std::string UiNameKey, UiDescKey, UiSimpleDescKey, IconPathOverride;
  // Whether screens, and the card's power, go by this form.
  bool UiFollowResolvedVariant = false, PowerFollowResolvedVariant = false;
  // The figures are the talent's own.
  bool UsedCanonicalFallback = false;

  // Units of the older system read the values by number, from 0 on.
  float GetValueOrDefault(int index, float defaultValue) const {
    return index == 0 ? Value1 : index == 1 ? Value2 : index == 2 ? Value3 : defaultValue;
  }
};

}  // namespace GameModule
